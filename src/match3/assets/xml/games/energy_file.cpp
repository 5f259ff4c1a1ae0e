#include "match3/assets/xml/games/energy_file.h"

#include "match3/assets/xml/games/record_list.h"
#include "match3/components/game_component_specification.h"

namespace match3 {
namespace {

/// A `component` element.
struct ComponentRecord final : assets::AssetItem {
    ComponentRecord(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element) {
        energy.componentType = parse<GameComponentType>(name());
        for (int level = 1; level <= specificationOf(energy.componentType).levelsCount; ++level) {
            energy.units.push_back(getFirstInt(format("level%s", level), 0));
        }
        energy.multiCoefficient = getFirstBool("multiCoefficient", false);
    }
    ComponentEnergyAsset energy;
};

}  // namespace

EnergyFile::EnergyFile(assets::IAssetsContainer& container, XmlElement& document)
    : AssetItem(container, document) {
    energy_.unitsCountToCreateComponent =
        getFirstInt("unitsCountToCreateComponent", energy_.unitsCountToCreateComponent);
    const auto components = make<RecordList<ComponentRecord>>(*this, document, "component");
    for (const auto& each : components->list()) energy_.components.push_back(each->energy);
}

}  // namespace match3
