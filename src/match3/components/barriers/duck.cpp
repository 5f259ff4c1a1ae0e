/*
 * Lets ducks drink new water and then removes them. Before a water plan is applied, letDrink adds
 * water on the cells of ducks beside the new water and notes those ducks in drank_. Both the
 * signal for a stable board and apply() lead to seeOff, which sends a destroy plan for the noted
 * ducks and empties drank_, so a second call returns at once.
 */
#include "match3/components/barriers/duck.h"

#include "match3/components/barriers/water.h"
#include "match3/destroyer/destroy_plan.h"
#include "match3/field/game_cell.h"
#include "match3/level/level_scope.h"

namespace match3 {

void Duck::init() {
    if (scope()) scope()->get<DuckManager>().register_(*this);
}

void Duck::release() {
    if (scope()) scope()->get<DuckManager>().unregister(*this);
    GameComponent::release();
}

void DuckManager::init() {
    scope_.signal<NtfWaterCreatingPlanReadyToApply>().add(
        this, [this](DestroyPlan* plan) { letDrink(*plan); });
    scope_.signal<NtfGameFieldStabilized>().add(this, [this] { seeOff(); });
}

void DuckManager::register_(Duck&) {
    scope_.get<PreStepCompleteActionManager>().register_(*this);
}

void DuckManager::letDrink(DestroyPlan& plan) {
    std::vector<GameCell*> drinking;
    const auto fill = [&drinking](DestroyWave& wave) {
        if (!drinking.empty()) {
            WaterManager::addWater(wave, drinking, GameObjectCreatorType::DUCK_MANAGER);
        }
    };
    for (DestroyWave& wave : plan.waves) {
        // Looked up per wave, but filled one wave later: water created in wave 0 fills the duck's
        // cell in wave 1. Ducks beside the last wave get a wave of their own, added after the loop
        // because plan.waves must not grow while it is walked.
        std::vector<GameCell*> next = cellsOfDucksBeside(wave);
        fill(wave);
        drinking = std::move(next);
    }
    if (!drinking.empty()) fill(plan.addWave());
}

std::vector<GameCell*> DuckManager::cellsOfDucksBeside(const DestroyWave& wave) {
    std::vector<GameCell*> cells;
    for (const GameComponentCreationParams& water :
         wave.componentCreationPlan.getAllCreatedComponents(GameObjectCreatorType::WATER_MANAGER)) {
        for (GameCell* each : water.cell->getAllNeighborCells(true, true)) {
            GameComponent* duck = each->getComponentByComponentType(GameComponentType::DUCK);
            const bool drinks = duck && !each->contains(GameComponentType::WATER);
            // drinks is tested first, so a duck that already has water on its cell never gets into
            // drank_.
            if (drinks && drank_.add(*duck)) cells.push_back(each);
        }
    }
    return cells;
}

void DuckManager::seeOff() {
    if (drank_.empty()) return;
    const Ref<DestroyPlan> plan = make<DestroyPlan>(DestroyerType::DUCKS_MANAGER);
    DestroyWave& wave = plan->addWave();
    for (const Ref<GameComponent>& each : drank_) {
        wave.nodes.emplace_back(*each->cell(), DestroyerType::DUCKS_MANAGER);
    }
    drank_.clear();
    const Ref<DestroyPlan> hits =
        DestroyPlan::createProgressiveDestroyPlan(DestroyerType::DUCKS_MANAGER, plan);
    scope_.signal<NtfDestroyPlanCreated>().dispatch(hits.get());
}

}  // namespace match3
