/*
 * Builds one modifier per element through the factory that its type names, multiplies their
 * factors into one chance, and passes the outcome of a drop on to all of them.
 */
#include "rewards/model/dropModf/drop_modf.h"

#include <set>

#include "utils/text/format.h"

namespace model::dropModf {

DropModfAssetsList::DropModfAssetsList(assets::IAssetsContainer& container, XmlElement& element,
                                       std::string_view tag)
    : AssetStorage(container, element, tag) {
    std::set<std::string> types;
    for (const Ref<DropModfAsset>& each : list()) {
        const auto factory = env().injector().get<IDropModfFactory>(each->type);
        // The modifiers of a record share one state, where each kind keeps its data under a fixed
        // key. Two of the same type would overwrite each other's history, so the second one is
        // refused.
        if (!types.insert(each->type).second) {
            throw Error(format("Модификатор %s уже зарегистрирован",
                               each->hasName() ? each->name() : each->type));
        }
        modifiers_.push_back(factory->fromString(each->value));
    }
}

// An empty list gives 1 and leaves the chance alone. A single 0 decides the product: 0.75 * 0 = 0.
double DropModfAssetsList::calcChance(const settings::ISettingsO& state) const {
    double factor = 1;
    for (const Ref<IDropModf>& each : modifiers_) factor *= each->calcChance(state);
    return factor;
}

void DropModfAssetsList::onSuccess(settings::ISettingsIO& state) {
    for (const Ref<IDropModf>& each : modifiers_) each->onSuccess(state);
}

void DropModfAssetsList::onFault(settings::ISettingsIO& state) {
    for (const Ref<IDropModf>& each : modifiers_) each->onFault(state);
}

}  // namespace model::dropModf
