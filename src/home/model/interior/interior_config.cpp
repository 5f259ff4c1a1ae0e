/*
 * Wires up the interior module: shared objects, effects by name, the loading of
 * locationInterior.xml on a request for static data, and the mediator of the location view.
 */
#include "home/model/interior/choose_interior_window.h"
#include "home/model/interior/interior_effects.h"
#include "home/view/home/interior/interior_mediators.h"
#include "services/model/data/load_static_data_abstract.h"

namespace model::interior {
namespace {

class LoadInteriorStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<InteriorAssetsList>(assets().xmlDataFile("locationInterior.xml"));
    }
};

}  // namespace

void InteriorConfig::configure() {
    map<NtfInteriorClicked>().toSingleton();
    // InteriorAsset asks for an Effect under the name in its record, so these strings have to
    // match the data; renaming one here alone would break the lookup.
    map<Effect>("clearing").toSingleton<ClearingEffect>();
    map<Effect>("flash").toSingleton<FlashEffect>();
    map<Effect>("scale").toSingleton<ScaleEffect>();
    map<ILocationInterior>().toSingleton();
    map<IChooseInteriorWindow>().toSingleton();
    command<NtfRequestStaticData, LoadInteriorStaticData>();
    mediator<view::home::UserLocationView, view::home::UserInteriorMediator>();
}

}  // namespace model::interior
