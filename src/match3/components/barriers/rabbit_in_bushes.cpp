/*
 * Hides rabbits in bushes and moves them between bushes that touch. A rabbit is only the flag
 * hasHiddenRabbit, and a node of the manager's destroyer type flips it, so the same kind of plan
 * serves for hiding, leaving and arriving. At the start the plan is applied to the field directly;
 * after a move apply() dispatches it as a signal. Between moves rememberHits collects the bushes
 * whose rabbits must stay, and apply() uses and clears that list.
 */
#include "match3/components/barriers/rabbit_in_bushes.h"

#include <algorithm>

#include "match3/core/draw.h"
#include "match3/destroyer/destroy_plan.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"

namespace match3 {

void RabbitInBushes::init() {
    if (scope()) scope()->get<RabbitBushesManager>().register_(*this);
}

void RabbitInBushes::release() {
    if (scope()) scope()->get<RabbitBushesManager>().unregister(*this);
    GameComponent::release();
}

void RabbitInBushes::applyDestroy(const DestroyNode& node, const DestroyTarget& target) {
    if (node.destroyerType == DestroyerType::RABBIT_IN_BUSHES_MANAGER) {
        // A flip, not a set: a node must name an empty bush to put a rabbit in and an occupied one
        // to take it out.
        params_.hasHiddenRabbit = !params_.hasHiddenRabbit;
    } else {
        GameComponent::applyDestroy(node, target);
    }
}

namespace {

bool isEmpty(const RabbitInBushes* bush) {
    return !bush->hasHiddenRabbit();
}

Ref<DestroyPlan> progressive(Ref<DestroyPlan> plan) {
    return DestroyPlan::createProgressiveDestroyPlan(DestroyerType::RABBIT_IN_BUSHES_MANAGER,
                                                     std::move(plan));
}

}  // namespace

void RabbitBushesManager::init() {
    scope_.signal<NtfDestroyPlanApplied>().add(this,
                                               [this](DestroyPlan* plan) { rememberHits(*plan); });
}

void RabbitBushesManager::register_(RabbitInBushes& bush) {
    bushes_.add(bush);
    scope_.get<PreStepCompleteActionManager>().register_(*this);
}

// A bush has to leave both registries, or apply() could still find it among the hit ones.
void RabbitBushesManager::unregister(RabbitInBushes& bush) {
    bushes_.remove(bush);
    hit_.remove(bush);
}

void RabbitBushesManager::reset() {
    bushes_.clear();
    hit_.clear();
}

std::vector<RabbitBushesManager::Region> RabbitBushesManager::continuousRegions() const {
    Region rest;
    for (const Ref<RabbitInBushes>& each : bushes_) rest.push_back(each.get());
    std::vector<Region> regions;
    while (!rest.empty()) {
        Region region{rest.back()};
        rest.pop_back();
        // A flood fill: bushes found beside region[i] are appended and visited later by the same
        // loop, which therefore goes by index, as appending may move the elements. Taking each one
        // out of rest puts every bush into exactly one region.
        for (size_t i = 0; i < region.size(); ++i) {
            for (const GameCell* cell : region[i]->cell()->getAllNeighborCells(true, true)) {
                const auto next = std::find_if(rest.begin(), rest.end(), [&](const auto* bush) {
                    return bush->cell() == cell;
                });
                if (next == rest.end()) continue;
                region.push_back(*next);
                rest.erase(next);
            }
        }
        regions.push_back(std::move(region));
    }
    return regions;
}

void RabbitBushesManager::addAndHideRabbitsInStartGame(int count) {
    if (count < 1) return;
    const int bushes = static_cast<int>(bushes_.size());
    const int empty = static_cast<int>(
        std::count_if(bushes_.begin(), bushes_.end(),
                      [](const Ref<RabbitInBushes>& each) { return isEmpty(each.get()); }));
    // Thrown before anything is changed. It also covers a level without bushes, so the division by
    // bushes below never has a zero divisor.
    if (empty < count) {
        throw Error(
            format("%s:: Попытка создать зайцев (%s) больше, чем свободных кустов на поле (%s).",
                   "match3::RabbitBushesManager", count, empty));
    }
    // Counts the rabbits already hidden as well, because the shares are meant for the total and
    // not just for the new ones.
    const int rabbits = bushes - empty + count;

    // Shares are rounded up; the largest regions come first and get the odd rabbits.
    std::vector<Region> regions = continuousRegions();
    std::stable_sort(regions.begin(), regions.end(),
                     [](const Region& a, const Region& b) { return a.size() > b.size(); });
    const Ref<DestroyPlan> plan = make<DestroyPlan>(DestroyerType::RABBIT_IN_BUSHES_MANAGER);
    DestroyWave& wave = plan->addWave();
    for (Region& region : regions) {
        const int size = static_cast<int>(region.size());
        // Rounded up, so the shares can add up to more than there are rabbits. With 10 bushes in
        // regions of 5, 3 and 2 and 4 new rabbits, the shares are 2, 2 and 1; count is used up
        // after the second region and the last gets none.
        const int share = (size * rabbits + bushes - 1) / bushes;
        std::erase_if(region, [](const RabbitInBushes* each) { return !isEmpty(each); });
        const int free = static_cast<int>(region.size());
        // size - free is the number of rabbits the region already has. If that exceeds its share,
        // missing is negative and the loop does not run.
        for (int missing = std::min({share - (size - free), free, count}); missing > 0; --missing) {
            wave.nodes.emplace_back(*draw(region, scope_.random())->cell(),
                                    DestroyerType::RABBIT_IN_BUSHES_MANAGER);
            --count;
        }
    }
    scope_.field().applyDestroyToCells(*progressive(plan), false);
}

void RabbitBushesManager::apply() {
    std::vector<DestroyNode> departures;
    std::vector<DestroyNode> arrivals;
    for (const Region& region : continuousRegions()) {
        Region running;
        Region thick;
        Region thin;
        for (RabbitInBushes* each : region) {
            // Sorted before anything moves, so a bush that a rabbit leaves in this turn is no
            // shelter for another. Rabbits in bushes of more than one layer, and those in hit_,
            // are in none of the lists and stay.
            if (isEmpty(each)) {
                (each->level() > 1 ? thick : thin).push_back(each);
            } else if (each->level() == 1 && !hit_.contains(*each)) {
                running.push_back(each);
            }
        }
        scope_.random().shuffle(running);
        for (const RabbitInBushes* each : running) {
            // Thin bushes serve only when no thick one is at hand. In a region without an empty
            // bush the rabbits stay where they are.
            Region& shelter = thick.empty() ? thin : thick;
            if (shelter.empty()) break;
            departures.emplace_back(*each->cell(), DestroyerType::RABBIT_IN_BUSHES_MANAGER);
            arrivals.emplace_back(*draw(shelter, scope_.random())->cell(),
                                  DestroyerType::RABBIT_IN_BUSHES_MANAGER);
        }
    }
    // Cleared even if no rabbit runs, so that a hit holds a rabbit back for one move only.
    hit_.clear();
    if (departures.empty()) return;
    const Ref<DestroyPlan> plan = make<DestroyPlan>(DestroyerType::RABBIT_IN_BUSHES_MANAGER);
    // All departures share the first wave and all arrivals the second, so the rabbits leave before
    // they turn up elsewhere.
    plan->addWave().nodes = std::move(departures);
    plan->addWave().nodes = std::move(arrivals);
    scope_.signal<NtfDestroyPlanCreated>().dispatch(progressive(plan).get());
}

void RabbitBushesManager::rememberHits(const DestroyPlan& plan) {
    // The manager's own plans come through the same signal. Without this test a rabbit that has
    // just arrived would count as hit and be held back in the next move.
    if (plan.destroyerType == DestroyerType::RABBIT_IN_BUSHES_MANAGER) return;
    for (const DestroyWave& wave : plan.waves) {
        for (const DestroyNode& node : wave.nodes) {
            const DestroyTarget* target =
                node.getDestroyTargetForComponentType(GameComponentType::RABBIT_IN_BUSHES);
            if (!target || target->targetComponentDestroyed()) continue;
            RabbitInBushes& bush = static_cast<RabbitInBushes&>(*target->targetComponent);
            if (bush.hasHiddenRabbit()) hit_.add(bush);
        }
    }
}

}  // namespace match3
