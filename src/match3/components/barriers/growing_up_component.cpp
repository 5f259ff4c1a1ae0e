/*
 * Decides where ivy, moss and honey spread and turns that into a destroy plan. The manager keeps a
 * census of layers per kind in before_ and compares it with a fresh count at each check. A kind
 * whose total is unchanged grows by one piece: grow() collects the places offered by
 * getCellsCanGrowUpIn of all its pieces and draws one. Signals for finished steps, shuffles,
 * bonuses and field updates renew the census, so the comparison starts from the latest of these.
 */
#include "match3/components/barriers/growing_up_component.h"

#include <algorithm>

#include "match3/core/draw.h"
#include "match3/destroyer/destroy_plan.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"

namespace match3 {

using enum GameComponentType;

namespace {

/// Moss eats what it grows over. These are its places, the best one first.
enum class Taste { ITEM, EMPTY, THUNDERBOLT, FROG_FOOD, NOTHING };

Taste tasteOfMoss(const GameCell& cell) {
    // Going by the order of the tests, getTopComponent() is only asked for its type once the cell
    // is known not to be empty.
    if (cell.hasFreeItem()) return Taste::ITEM;
    if (cell.isEmpty()) return Taste::EMPTY;
    const GameComponentType top = cell.getTopComponent()->type();
    if (top == THUNDERBOLT) return Taste::THUNDERBOLT;
    return top == FROG_FOOD ? Taste::FROG_FOOD : Taste::NOTHING;
}

}  // namespace

void GrowingUpComponent::init() {
    if (scope()) scope()->get<GrowingUpComponentsManager>();
}

FixedList<GameCell*, 5> GrowingUpComponent::getCellsCanGrowUpIn() const {
    FixedList<GameCell*, 5> cells;
    const bool under = specification().isUnderGameItem;
    // A kind that lies under items cannot spread at all while a blockage is on top of its own
    // cell, nor grow thicker there.
    if (under && cell()->getTopComponent()->specification().isBlockage) return cells;
    for (GameCell* each : cell()->getAllNeighborCells(true, true)) {
        if (each->contains(type())) continue;
        if (under ? canGrowUnder(*each) : canGrowOver(*each)) cells.push_back(each);
    }
    if (level() < specification().levelsCount) cells.push_back(cell());
    return cells;
}

bool GrowingUpComponent::canGrowUnder(const GameCell& target) const {
    const std::span<const Ref<GameComponent>> stack = target.components();
    if (stack.empty()) return true;
    if (stack.back()->specification().isBlockage) return false;
    // Ends one past the topmost component that lies under items. For a stack of one such component
    // and an item above it, floor is 1: stack[0] is what this piece would cover and stack[1] is
    // the first thing above. With no such component floor is 0.
    size_t floor = stack.size();
    while (floor > 0 && !stack[floor - 1]->specification().isUnderGameItem) --floor;
    if (floor > 0 && !specification().canHideComponent(stack[floor - 1]->type())) return false;
    // Returning here when nothing lies above the floor also keeps stack[floor] below within
    // bounds.
    if (floor > 0 && (floor == stack.size() || target.hasItem())) return true;
    return stack[floor]->specification().canHideComponent(type());
}

bool GrowingUpComponent::canGrowOver(const GameCell& target) const {
    if (type() == MOSS) return tasteOfMoss(target) != Taste::NOTHING;
    return target.hasFreeItem() || target.isEmpty() ||
           specification().canHideComponent(target.getTopComponent()->type());
}

void GrowingUpComponentsManager::init() {
    scope_.get<PrestepCompleteGameObjectCreatorManager>().register_(*this);
    // Renews a census but never makes the first one, so these three signals cannot start growth on
    // their own. NtfGameFieldUpdated sets it in either case.
    const auto countAgain = [this] {
        if (before_) before_ = count();
    };
    scope_.signal<NtfGameStepCompeted>().add(this, countAgain);
    scope_.signal<NtfGameFieldShuffleCompleted>().add(this, countAgain);
    scope_.signal<NtfBonusToCellApplied>().add(this, countAgain);
    scope_.signal<NtfGameFieldUpdated>().add(this, [this] { before_ = count(); });
}

GrowingUpComponentsManager::Census GrowingUpComponentsManager::count() const {
    Census census;
    for (const GameCell& cell : scope_.field().gameCells()) {
        for (const Ref<GameComponent>& each : cell.components()) {
            if (!growingUp.has(each->type())) continue;
            const auto known =
                std::find_if(census.begin(), census.end(),
                             [&](const Growth& growth) { return growth.type == each->type(); });
            if (known == census.end()) {
                census.push_back({each->type(), each->level()});
            } else {
                // Layers of a kind are summed over all cells. Pieces of level 2 and 1 give 3, and
                // a layer lost in one cell but gained in another leaves the total as it was.
                known->layers += each->level();
            }
        }
    }
    return census;
}

void GrowingUpComponentsManager::checkGameObjectsToCreate() {
    if (before_) {
        GameComponentCreationWave grown;
        DestroyWave eaten;
        for (const Growth& each : count()) {
            // Kind and total must both match. Ivy with 5 layers before and 5 now grows; with 4
            // now, it was hit and waits until a later check finds the total unchanged.
            if (before_->contains(each)) grow(each.type, grown, eaten);
        }
        if (!grown.nodes.empty()) {
            const Ref<DestroyPlan> plan = make<DestroyPlan>(DestroyerType::GROWING_UP_COMPONENT);
            plan->addWave().componentCreationPlan.waves.push_back(std::move(grown));
            // The new piece is there before it eats.
            if (!eaten.nodes.empty()) plan->addWave().nodes = std::move(eaten.nodes);
            scope_.signal<NtfDestroyPlanCreated>().dispatch(plan.get());
        }
    }
    before_ = count();
}

void GrowingUpComponentsManager::grow(GameComponentType type, GameComponentCreationWave& grown,
                                      DestroyWave& eaten) const {
    struct Place {
        GameCell* cell;
        GrowingUpComponent* procreator;
    };
    std::vector<Place> places;
    Taste best = Taste::NOTHING;
    // A cell beside two pieces is listed once, with the first piece as its procreator, so it is no
    // likelier to be drawn. Cells in grown belong to kinds that grew earlier in this check, and
    // two kinds must not take the same one.
    const auto isTaken = [&](const GameCell* cell) {
        const auto isHere = [cell](const auto& each) { return each.cell == cell; };
        return std::any_of(places.begin(), places.end(), isHere) ||
               std::any_of(grown.nodes.begin(), grown.nodes.end(), isHere);
    };
    for (GameCell& cell : scope_.field().gameCells()) {
        auto* piece = static_cast<GrowingUpComponent*>(cell.getComponentByComponentType(type));
        if (!piece) continue;
        for (GameCell* each : piece->getCellsCanGrowUpIn()) {
            if (isTaken(each)) continue;
            if (type == MOSS) {
                const Taste taste = tasteOfMoss(*each);
                // Smaller values of Taste are better. If two EMPTY cells are listed and an ITEM
                // cell turns up, the list is cleared and starts again with that cell; later EMPTY
                // cells are skipped. Cells of equal taste all stay in the draw.
                if (taste > best) continue;
                if (taste < best) places.clear();
                best = taste;
            }
            places.push_back({each, piece});
        }
    }
    if (places.empty()) return;

    const Place place = draw(places, scope_.random());
    const GameComponent* thicker = place.cell->getComponentByComponentType(type);
    GameComponentCreationParams params(*place.cell, GameComponentParams(type));
    // A piece already on the drawn cell gets one layer more, from 1 to 2 for example, and
    // newComponent is then false.
    if (thicker) params.level = thicker->level() + 1;
    params.procreator = Ref<GameComponent>(place.procreator);
    grown.nodes.emplace_back(*place.cell, creatorType(), std::move(params)).newComponent = !thicker;

    if (type != MOSS || best == Taste::EMPTY) return;
    GameComponent* top = place.cell->getTopComponent();
    eaten.nodes.emplace_back(*place.cell, DestroyerType::GROWING_UP_COMPONENT)
        .destroyTargets.push_back(best == Taste::ITEM
                                      ? DestroyTarget::ofItem(place.cell->itemType())
                                      : DestroyTarget::ofComponent(*top, top->level(), 0));
}

}  // namespace match3
