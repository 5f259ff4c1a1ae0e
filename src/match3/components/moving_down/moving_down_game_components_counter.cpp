/*
 * Follows snails and caterpillars down to their exits, asks for successors and plans the
 * destruction of those that have arrived. One that comes near an exit is announced by signal and
 * noted in notified_, so that its arrival asks for no second successor; those near an exit from
 * the start wait in ignored_ until they change rows or arrive. Requests come in by another signal
 * and stay in requests_ until setComponentCreated takes them out. All three lists go into saved
 * progress.
 */
#include "match3/components/moving_down/moving_down_game_components_counter.h"

#include <algorithm>

#include "match3/destroyer/destroy_plan.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"

namespace match3 {
namespace {

constexpr GameComponentTypes movingDown = {GameComponentType::SNAIL,
                                           GameComponentType::CATERPILLAR};

/// The snail or caterpillar on top of a cell.
GameComponent* movingDownOn(const GameCell& cell) {
    GameComponent* top = cell.getTopComponent();
    return top && movingDown.has(top->type()) ? top : nullptr;
}

/// The same, also when honey covers it.
GameComponent* movingDownIn(const GameCell& cell) {
    for (const Ref<GameComponent>& each : cell.components()) {
        if (movingDown.has(each->type())) return each.get();
    }
    return nullptr;
}

/// Two rows above an exit, or closer. What is above a portal has a longer way.
bool isNearExit(const GameCell& cell) {
    if (cell.isAboveDisappearPortal() || !cell.isAboveExitPoint()) return false;
    // With the exit in a bottom row 8, a cell in row 6 sees the exit itself and one in row 7 looks
    // past the board and finds no cell; both are near. Row 5 sees row 7 and isn't.
    const GameCell* ahead = cell.getDirectionCellByDepth(DirectionType::BOTTOM, 2, false);
    return !ahead || ahead->isExitPoint();
}

}  // namespace

void MovingDownGameComponentsCounter::init() {
    scope_.signal<NtfMatch3GameStarted>().add(this, [this] { rememberStart(); });
    scope_.signal<NtfMovingDownGameComponentCreate>().add(this, [this](GameComponentType type) {
        requests_.add(*make<GameComponentByMAGicCreationHelper>(type));
    });
}

void MovingDownGameComponentsCounter::activateIfNeed() {
    const std::span<GameCell> cells = scope_.field().gameCells();
    setActive(std::any_of(cells.begin(), cells.end(), movingDownIn));
}

void MovingDownGameComponentsCounter::setActive(bool active) {
    active_ = active;
    // An inactive counter stays registered, and so keeps its turn: the bot may go back to a
    // position in which it was active.
    if (active) scope_.get<ComponentsCreationByMAGicRequiringManager>().register_(*this);
}

void MovingDownGameComponentsCounter::rememberStart() {
    // activateIfNeed has to come before the start signal, or nothing is remembered.
    if (!active_) return;
    for (GameCell& cell : scope_.field().gameCells()) {
        GameComponent* component = movingDownOn(cell);
        if (component && isNearExit(cell))
            ignored_.push_back({Ref<GameComponent>(component), &cell});
    }
}

void MovingDownGameComponentsCounter::requestNext(const GameComponent& component) {
    // The true marks a successor for one that reaches its exit; a caterpillar that flies away
    // sends false.
    scope_.signal<NtfMovingDownGameComponentGenerateNext>().dispatch(component.type(), true);
}

std::vector<Ref<GameComponentByMAGicCreationHelper>>
MovingDownGameComponentsCounter::getComponentsToCreateList() {
    if (active_) {
        for (GameCell& cell : scope_.field().gameCells()) {
            GameComponent* component = movingDownOn(cell);
            if (!component || notified_.contains(*component) || !isNearExit(cell)) continue;
            const auto atStart =
                std::find_if(ignored_.begin(), ignored_.end(),
                             [&](const AtStart& each) { return each.component == component; });
            if (atStart != ignored_.end()) {
                // A sideways shift keeps it ignored. One that began in row 6 is announced only
                // once it is found in another row, such as 7.
                if (atStart->cell->rowIndex() == cell.rowIndex()) continue;
                ignored_.erase(atStart);
            }
            requestNext(*component);
            notified_.add(*component);
        }
    }
    // The caller gets a copy, so it can call setComponentCreated while going through the list. A
    // request not yet fulfilled is returned again next time.
    return requests_.copy();
}

void MovingDownGameComponentsCounter::setComponentCreated(
    const GameComponentByMAGicCreationHelper& request) {
    requests_.remove(request);
}

std::vector<Ref<DestroyPlan>>
MovingDownGameComponentsCounter::getComponentsMovingDownCompletedDestroyPlans() {
    std::vector<Ref<DestroyPlan>> plans;
    if (!active_) return plans;
    std::vector<GameCell*> exits;
    for (GameCell& cell : scope_.field().gameCells()) {
        GameComponent* component = movingDownOn(cell);
        if (!component || !cell.isExitPoint()) continue;
        const size_t stayed = std::erase_if(
            ignored_, [&](const AtStart& each) { return each.component == component; });
        // One announced on its way has asked for its successor already. One that fell the whole
        // way at once, or was still in ignored_, has not, so it asks now.
        if (stayed > 0 || !notified_.contains(*component)) requestNext(*component);
        notified_.remove(*component);
        exits.push_back(&cell);
    }
    for (GameCell* cell : exits) {
        // The cell is read again after signals have gone out, so their listeners must leave the
        // arrived object on top of it.
        GameComponent& component = *movingDownOn(*cell);
        const Ref<DestroyPlan> plan = make<DestroyPlan>(DestroyerType::MOVING_DOWN_COMPLETE);
        // The target goes from the current level straight to 0: a caterpillar with 4 moves left
        // goes in one hit.
        plan->addWave()
            .nodes.emplace_back(*cell, DestroyerType::MOVING_DOWN_COMPLETE)
            .destroyTargets.push_back(DestroyTarget::ofComponent(component, component.level(), 0));
        plans.push_back(plan);
        scope_.signal<NtfMovingDownGameComponentComplete>().dispatch(&component, plan.get());
    }
    return plans;
}

Ref<DestroyPlan> MovingDownGameComponentsCounter::getMergedDestroyPlan() {
    std::vector<Ref<DestroyPlan>> plans = getComponentsMovingDownCompletedDestroyPlans();
    if (plans.empty()) return nullptr;
    return DestroyPlan::mergePlans(std::move(plans), DestroyerType::MOVING_DOWN_COMPLETE);
}

void MovingDownGameComponentsCounter::saveProgress(ProgressWriter& out) const {
    out.write(active_);
    // Objects are written as the index of the cell they are on, where loadProgress finds them
    // again; one without a cell is left out.
    std::vector<int> cells;
    for (const Ref<GameComponent>& each : notified_) {
        if (each->cell()) cells.push_back(each->cell()->index());
    }
    out.writeList(cells);
    cells.clear();
    for (const AtStart& each : ignored_) {
        if (!each.component->cell()) continue;
        cells.insert(cells.end(), {each.component->cell()->index(), each.cell->index()});
    }
    out.writeList(cells);
    std::vector<int> types;
    for (const auto& each : requests_) types.push_back(indexOf(each->componentType()));
    out.writeList(types);
}

void MovingDownGameComponentsCounter::loadProgress(ProgressReader& in) {
    const std::span<GameCell> cells = scope_.field().gameCells();
    // The values are read in the order in which saveProgress writes them. The field must already
    // hold its objects, since they are looked up by cell.
    setActive(in.read() != 0);
    notified_.clear();
    for (int each : in.readList()) {
        if (GameComponent* component = movingDownIn(cells[static_cast<size_t>(each)])) {
            notified_.add(*component);
        }
    }
    ignored_.clear();
    const std::vector<int> nowAndAtStart = in.readList();
    // The values come in pairs, the cell now and the cell at the start: 12, 3 is an object in cell
    // 12 that began in cell 3.
    for (size_t i = 0; i < nowAndAtStart.size(); i += 2) {
        if (GameComponent* component = movingDownIn(cells[static_cast<size_t>(nowAndAtStart[i])])) {
            ignored_.push_back(
                {Ref<GameComponent>(component), &cells[static_cast<size_t>(nowAndAtStart[i + 1])]});
        }
    }
    requests_.clear();
    for (int each : in.readList()) {
        requests_.add(
            *make<GameComponentByMAGicCreationHelper>(static_cast<GameComponentType>(each)));
    }
}

}  // namespace match3
