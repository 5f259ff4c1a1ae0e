/*
 * Takes moves from caterpillars before a step completes. They enter and leave the manager's
 * registry as they are set up and released; when a move begins the manager copies the registry,
 * and apply turns that copy into one destroy plan and sends it out by signal. A caterpillar that
 * such a plan destroys then asks for a successor.
 */
#include "match3/components/moving_down/caterpillar.h"

#include "match3/destroyer/destroy_plan.h"
#include "match3/level/level_scope.h"

namespace match3 {

void Caterpillar::init() {
    if (scope()) scope()->get<CaterpillarManager>().register_(*this);
}

void Caterpillar::applyDestroy(const DestroyNode& node, const DestroyTarget& target) {
    GameComponent::applyDestroy(node, target);
    // Only a caterpillar that flies away is replaced here. For one that reached its exit, the
    // counter has asked already.
    if (scope() && destroyed() && node.destroyerType == DestroyerType::CATERPILLAR_MANAGER) {
        scope()->signal<NtfMovingDownGameComponentGenerateNext>().dispatch(type(), false);
    }
}

void Caterpillar::release() {
    GameComponent::release();
    if (scope()) scope()->get<CaterpillarManager>().unregister(*this);
}

void CaterpillarManager::init() {
    // A copy is kept because caterpillars can register during the move: one that comes midway
    // isn't in it and loses nothing until the next move.
    const auto moveBegins = [this] { thereSinceMoveBegan_ = registered_.copy(); };
    scope_.signal<NtfMatch3GameStarted>().add(this, moveBegins);
    scope_.signal<NtfGameStepCompeted>().add(this, moveBegins);
    scope_.signal<NtfBonusToCellApplied>().add(this, moveBegins);
    scope_.signal<NtfGameFieldUpdated>().add(this, moveBegins);
}

void CaterpillarManager::register_(Caterpillar& caterpillar) {
    registered_.add(caterpillar);
    scope_.get<PreStepCompleteActionManager>().register_(*this);
}

void CaterpillarManager::unregister(Caterpillar& caterpillar) {
    registered_.remove(caterpillar);
    // The manager keeps its turn before the step completes only while at least one caterpillar is
    // registered.
    if (registered_.empty()) scope_.get<PreStepCompleteActionManager>().unregister(*this);
}

void CaterpillarManager::apply() {
    Ref<DestroyPlan> plan = make<DestroyPlan>(DestroyerType::CATERPILLAR_MANAGER);
    DestroyWave& wave = plan->addWave();
    for (const Ref<Caterpillar>& each : thereSinceMoveBegan_) {
        if (GameCell* cell = each->cell()) {
            wave.nodes.emplace_back(*cell, DestroyerType::CATERPILLAR_MANAGER);
        }
    }
    if (wave.nodes.empty()) return;
    plan = DestroyPlan::createProgressiveDestroyPlan(DestroyerType::CATERPILLAR_MANAGER,
                                                     std::move(plan));
    scope_.signal<NtfDestroyPlanCreated>().dispatch(plan.get());
}

}  // namespace match3
