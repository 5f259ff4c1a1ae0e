/*
 * Moves the frog along its open trail in exchange for destroyed food. Applied destroy plans go
 * through countFood, which adds earned steps and asks for new food; apply then spends the steps
 * one by one, as jumps or bites. It is reached as a registered action or, after a booster, from
 * the stabilized signal. Reaching the finish makes the manager inactive, which stops both the
 * counting and the moving.
 */
#include "match3/components/trails/frog_trail.h"

#include <algorithm>

#include "match3/destroyer/destroy_plan.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"

namespace match3 {
namespace {

constexpr TrailRules frogTrails = {
    .roadPart = GameComponentType::FROG_ROAD_PART,
    .movingGameObject = GameComponentType::FROG,
    .closed = false,
    .manager = "match3::FrogTrailManager",
    .nobodyOnIt = "На лягушачьей дорожке нет лягушки.",
    .leadsNowhere = "Лягушачья дорожка не имеет финишной части.",
    .headingsDisagree = "Несогласованные направления.",
    .partsLeftOver = "Не корректное состояние лягушачьей дорожки.",
};

}  // namespace

Ref<GameObjectTrail> findFrogTrail(GameField& field) {
    const std::vector<Ref<GameObjectTrail>> trails = findTrails(field, frogTrails);
    if (trails.size() > 1) frogTrails.fail("На поле может быть только одна лягушачья дорожка.");
    return trails.empty() ? nullptr : trails.front();
}

void FrogRoadPart::init() {
    // The frog's manager begins with the first piece of road.
    if (scope()) scope()->get<FrogTrailManager>();
}

void FrogTrailManager::init() {
    scope_.signal<NtfMatch3GameStarted>().add(this, [this] { onBoardReady(); });
    scope_.signal<NtfGameFieldUpdated>().add(this, [this] { onBoardReady(); });
    scope_.signal<NtfDestroyPlanApplied>().add(this, [this](DestroyPlan* plan) {
        if (active_) countFood(*plan);
    });
    scope_.signal<NtfGameFieldStabilized>().add(this, [this] {
        if (actsOnStableBoard_) apply();
    });
}

void FrogTrailManager::onBoardReady() {
    // Setting the same value again looks idle, but for an active frog it is what enters the
    // manager in both lists.
    setActive(active_);
    if (!trail_) trail_ = findFrogTrail(scope_.field());
}

void FrogTrailManager::setActive(bool active) {
    active_ = active;
    auto& actions = scope_.get<PreStepCompleteActionManager>();
    if (active) {
        actions.register_(*this);
        // An inactive frog stays registered here, and so keeps its turn: the bot may go back to a
        // position in which it was active.
        scope_.get<ComponentsCreationByMAGicRequiringManager>().register_(*this);
    } else {
        actions.unregister(*this);
    }
}

// ---- Where it is ----

TrailMovingGameObject* FrogTrailManager::trailMovingGameObject() const {
    if (!trail_) return nullptr;
    for (const GameObjectTrailPart& each : trail_->trailParts()) {
        if (TrailMovingGameObject* frog = each.trailMovingGameObject()) return frog;
    }
    return nullptr;
}

const GameObjectTrailPart* FrogTrailManager::getTrailPartForCell(const GameCell& cell) const {
    return trail_ ? trail_->getTrailPartForCell(cell) : nullptr;
}

bool FrogTrailManager::isCellFrogNeedMoveOn(const GameCell& cell) const {
    const TrailMovingGameObject* frog = trailMovingGameObject();
    const GameObjectTrailPart* part = getTrailPartForCell(cell);
    // The parts lie in one vector in walking order, so comparing their addresses compares their
    // places on the trail.
    return frog && part && part > getTrailPartForCell(*frog->cell());
}

std::vector<GameCell*> FrogTrailManager::getTrailCellsNeedMoveOn() const {
    const TrailMovingGameObject* frog = trailMovingGameObject();
    if (!frog) return {};
    std::vector<GameCell*> cells = trail_->trailPartsCells();
    // Drops the cells up to and including the frog's. On a trail of five with the frog on the
    // second, three remain, and with the frog on the finish none.
    cells.erase(cells.begin(), std::find(cells.begin(), cells.end(), frog->cell()) + 1);
    return cells;
}

// ---- What it eats ----

void FrogTrailManager::countFood(const DestroyPlan& plan) {
    for (const DestroyWave& wave : plan.waves) {
        for (const DestroyNode& node : wave.nodes) {
            if (!node.getDestroyTargetForComponentType(GameComponentType::FROG_FOOD)) continue;
            // New food is asked for before looking at what destroyed the old, so lost food is
            // replaced too but earns no step.
            requestFood();
            // Food that moss grows over is lost.
            if (node.destroyerType != DestroyerType::GROWING_UP_COMPONENT) {
                ++frogFoodDestroyedCount_;
            }
        }
    }
    if (powerupsDestroyerTypes.has(plan.destroyerType)) actsOnStableBoard_ = true;
}

void FrogTrailManager::requestFood() {
    requests_.add(*make<GameComponentByMAGicCreationHelper>(GameComponentType::FROG_FOOD));
}

// ---- How it goes ----

void FrogTrailManager::apply() {
    // Cleared first, so that a booster set off by the steps below can raise it again and bring
    // another run once the board is stable.
    actsOnStableBoard_ = false;
    // What its own bites and jumps destroy may earn it further steps.
    while (frogFoodDestroyedCount_ > 0 && active_) {
        // A bite and a jump cost the same. With two steps earned and something immovable ahead,
        // the first goes on the bite, and the second is a jump if that freed the cell.
        --frogFoodDestroyedCount_;
        const std::vector<GameCell*> ahead = getTrailCellsNeedMoveOn();
        if (ahead.empty()) return;
        GameCell& here = *trailMovingGameObject()->cell();
        GameCell& next = *ahead.front();
        // One cell left means that it is the finish, which the frog enters whatever lies there.
        const bool home = ahead.size() == 1;
        if (home || next.canSwap() || next.isEmpty()) {
            jump(here, next, home);
        } else {
            bite(here, next);
        }
    }
}

void FrogTrailManager::bite(GameCell& from, GameCell& victim) {
    Ref<DestroyPlan> plan = make<DestroyPlan>(DestroyerType::FROG);
    // The frog's own cell makes the first wave and the victim the second. The frog itself ignores
    // the hit.
    for (GameCell* each : {&from, &victim}) {
        plan->addWave().nodes.emplace_back(*each, DestroyerType::FROG);
    }
    plan = DestroyPlan::createProgressiveDestroyPlan(DestroyerType::FROG, std::move(plan));
    scope_.signal<NtfDestroyPlanCreated>().dispatch(plan.get());
}

void FrogTrailManager::jump(GameCell& from, GameCell& to, bool home) {
    scope_.signal<NtfFrogMoveApplied>().dispatch(moveAlongTrail({&from, &to}));
    if (home) {
        scope_.signal<NtfFrogTrailCompleted>().dispatch();
        // This also ends the loop in apply, even when earned steps are left.
        setActive(false);
    }
    scope_.field().createMAGic();
}

// ---- The bot's positions ----

void FrogTrailManager::saveProgress(ProgressWriter& out) const {
    out.write(active_);
    out.write(frogFoodDestroyedCount_);
    // The number is enough, as all requests are for frog food. loadProgress has to read the three
    // values in this same order.
    out.write(static_cast<int>(requests_.size()));
}

void FrogTrailManager::loadProgress(ProgressReader& in) {
    setActive(in.read() != 0);
    frogFoodDestroyedCount_ = in.read();
    // Without this, requests from the position being left would add to the loaded ones.
    requests_.clear();
    for (int wanted = in.read(); wanted > 0; --wanted) requestFood();
}

}  // namespace match3
