#include "match3/energy/energy_accumulator.h"

#include "match3/core/draw.h"
#include "match3/creators/item_replacement.h"
#include "match3/destroyer/destroy_plan.h"
#include "match3/level/level_scope.h"

namespace match3 {

int ComponentEnergyAsset::getReleasingEnergyForLevel(int level) const {
    const int levels = specificationOf(componentType).levelsCount;
    if (level < 1 || level > levels) {
        throw RangeError(
            format("%s:: Некорректный уровень компонента. Ожидался в диапазоне [%s, "
                   "%s]. Получен - %s-й.",
                   "match3::ComponentEnergyAsset", 1, levels, level));
    }
    const size_t index = static_cast<size_t>(level) - 1;
    return index < units.size() ? units[index] : 0;
}

int releasedEnergy(DestroyPlan& plan, const EnergyAsset& energy) {
    int total = 0;
    for (const ComponentEnergyAsset& kind : energy.components) {
        int sum = 0;
        int count = 0;
        for (DestroyPlan* each : plan.getQueue()) {
            for (const GameComponent* destroyed :
                 each->getDestroyedComponentsByType(kind.componentType)) {
                const int units = kind.getReleasingEnergyForLevel(destroyed->level());
                sum += sum == 0 ? units : 2 * units;
                ++count;
            }
        }
        total += kind.multiCoefficient ? sum * count : sum;
    }
    return total;
}

void EnergyAccumulator::init() {
    scope_.signal<NtfAllQuequeDestroyPlanApplied>().add(this, [this](DestroyPlan* plan) {
        const int units = releasedEnergy(*plan, scope_.asset().energy);
        if (units > 0) scope_.signal<NtfGameEnergyReleased>().dispatch(units);
    });
    scope_.signal<NtfGameEnergyReleased>().add(this, [this](int units) {
        if (!full_) add(units);
    });
    scope_.signal<NtfGameAllTasksCompleted>().add(this, [this] { full_ = true; });
}

int EnergyAccumulator::unitsCountToCreateComponent() const {
    return scope_.asset().energy.unitsCountToCreateComponent;
}

const std::string& EnergyAccumulator::componentId() const {
    return allInnerTypeIDs(componentType()).front();
}

void EnergyAccumulator::add(int units) {
    units_ += units;
    notify("totalUnitsCount", units_);
}

void EnergyAccumulator::checkGameObjectsToCreate() {
    const int measure = unitsCountToCreateComponent();
    if (measure <= 0 || units_ < measure) return;
    std::vector<GameCell*> cells = cellsWithSpareItems(scope_);
    std::vector<GameComponentCreationParams> blenders;
    for (int left = units_ / measure; left > 0 && !cells.empty(); --left) {
        blenders.push_back(getCreationParams(*draw(cells, scope_.random()), componentId()));
    }
    if (blenders.empty()) return;
    const int spent = measure * static_cast<int>(blenders.size());
    replaceItems(scope_, std::move(blenders), DestroyerType::ENERGY_ACCUMULATOR, creatorType());
    add(-spent);
}

void EnergyAccumulator::saveProgress(ProgressWriter& out) const {
    out.write(units_);
    out.write(full_);
}

void EnergyAccumulator::loadProgress(ProgressReader& in) {
    units_ = in.read();
    full_ = in.read() != 0;
}

const PropertyTable* EnergyAccumulator::properties() const {
    static const PropertyTable table =
        PropertyTable()
            .add<&EnergyAccumulator::totalUnitsCount>("totalUnitsCount")
            .add<&EnergyAccumulator::unitsCountToCreateComponent>("unitsCountToCreateComponent");
    return &table;
}

}  // namespace match3
