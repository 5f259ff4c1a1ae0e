/*
 * Runs the spiders: each counts the steps spent in its state, and the manager lets them spin webs
 * or wake up. A spider's state is stored as its level, so an ordinary destroy target can change
 * it. checkGameObjectsToCreate sorts out which spiders act, spin() picks cells for their webs, and
 * both results leave in one wave of one plan. spin() works on virtual stacks, so webs chosen
 * earlier in the call count for later ones while the field stays unchanged.
 */
#include "match3/components/barriers/spider.h"

#include <algorithm>

#include "match3/core/draw.h"
#include "match3/creators/game_cell_operations_virtual_stack.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"
#include "match3/tasks/game_tasks_list.h"

namespace match3 {
namespace {

constexpr int activateStepsPeriod = 1;
constexpr int thunderstruckStepsPeriod = 2;
constexpr int taskObstructStepsPeriod = 3;

// One level per state, in the order of SpiderState; the assertion stops the build when a state has
// none. The levels must differ, because getStateByLevel takes the first match.
constexpr int levels[] = {1, 2, -1};
static_assert(std::ssize(levels) == countOf<SpiderState>());

}  // namespace

int Spider::levelOf(SpiderState state) {
    return levels[indexOf(state)];
}

SpiderState Spider::getStateByLevel(int level) {
    const auto found = std::find(std::begin(levels), std::end(levels), level);
    // The position in the table is the state. A level that is not there, such as 0, gives DEFAULT.
    return found == std::end(levels) ? SpiderState::DEFAULT
                                     : static_cast<SpiderState>(found - std::begin(levels));
}

Spider::Spider(const GameComponentParams& params, LevelScope* scope)
    : GameComponent(params, scope) {
    // The level follows from spiderState, whatever level the params carry. save() goes the other
    // way and writes the current state back.
    setLevel(levelOf(params.spiderState));
}

void Spider::init() {
    if (scope()) scope()->get<SpiderManager>().register_(*this);
}

void Spider::release() {
    if (scope()) scope()->get<SpiderManager>().unregister(*this);
    GameComponent::release();
}

void Spider::setState(SpiderState state) {
    setLevel(levelOf(state));
    // Every change of state starts the count again, even one to the same state, so a spider struck
    // anew waits its full period.
    stepsInState_ = 0;
}

void Spider::applyDestroy(const DestroyNode&, const DestroyTarget& target) {
    // The level after the hit is read as the next state and not as layers left.
    setState(getStateByLevel(target.targetComponentLevelAfterDestroy));
}

GameComponentParams Spider::save() const {
    GameComponentParams now = params();
    now.spiderState = state();
    return now;
}

// ---- All spiders ----

void SpiderManager::init() {
    scope_.signal<NtfGameStepCompeted>().add(this, [this] {
        for (const Ref<Spider>& each : spiders_) each->setStepsInState(each->stepsInState() + 1);
    });
}

void SpiderManager::register_(Spider& spider) {
    spiders_.add(spider);
    scope_.get<PrestepCompleteGameObjectCreatorManager>().register_(*this);
}

void SpiderManager::checkGameObjectsToCreate() {
    // While activated_ is unset, a call only sets it and returns; spiders act from the next call
    // on.
    if (!std::exchange(activated_, true)) return;
    const Ref<DestroyPlan> plan = make<DestroyPlan>(DestroyerType::SPIDER_MANAGER);
    DestroyWave& wave = plan->addWave();
    std::vector<Spider*> spinners;
    for (const Ref<Spider>& each : spiders_) {
        if (each->state() == SpiderState::THUNDERSTRUCK) {
            // A struck spider starts at 0 and is passed over at 1 completed step. At 2 it gets the
            // waking hit, which makes it DEFAULT with a count of 0, so it needs one more step
            // before it spins.
            if (each->stepsInState() < thunderstruckStepsPeriod) continue;
            // The spider wakes with this hit.
            wave.nodes.emplace_back(*each->cell(), DestroyerType::SPIDER_MANAGER)
                .destroyTargets.push_back(DestroyTarget::ofComponent(
                    *each, each->level(), Spider::levelOf(SpiderState::DEFAULT)));
        } else if (each->state() == SpiderState::ACTIVATED ||
                   each->stepsInState() >= activateStepsPeriod) {
            // Done before a cell is sought, so a spider that finds no place for its web has its
            // count restarted too. An ACTIVATED spider gets here without waiting for a step.
            each->setState(SpiderState::DEFAULT);
            spinners.push_back(each.get());
        }
    }
    if (!spinners.empty()) {
        GameComponentCreationWave webs = spin(std::move(spinners));
        if (!webs.nodes.empty()) wave.componentCreationPlan.waves.push_back(std::move(webs));
    }
    if (wave.nodes.empty() && wave.componentCreationPlan.empty()) return;
    scope_.signal<NtfDestroyPlanCreated>().dispatch(plan.get());
}

namespace {

/// A strength of web, with the cells that can still get one.
struct Web {
    GameComponentCreationParams params;
    std::vector<GameCell*> fitting = {};
    /// Cells of these that open goals need, once for each such goal.
    std::vector<GameCell*> obstructing = {};

    std::vector<GameCell*>& choice() { return obstructing.empty() ? fitting : obstructing; }

    /// A cell that got a web is one time less in the lists, and out of them if this web would make
    /// that one no stronger.
    void passOver(GameCell* cell, const GameCellOperationsVirtualStack& now) {
        // The stack must already hold the new web here, since the question is whether this one
        // could still go on top of it.
        const bool strengthens = now.canCreateComponent(params);
        for (std::vector<GameCell*>* cells : {&fitting, &obstructing}) {
            const auto found = std::find(cells->begin(), cells->end(), cell);
            if (found == cells->end()) continue;
            cells->erase(found);
            if (!strengthens) std::erase(*cells, cell);
        }
    }
};

}  // namespace

GameComponentCreationWave SpiderManager::spin(std::vector<Spider*> spinners) {
    const auto strength = [](const Spider* spider) { return spider->params().innerLevel; };
    // Equal strengths must stand next to each other, because the loop below compares only with the
    // last web. Spiders of strengths 1, 1 and 2 give two entries, for 1 and 2. The weaker webs are
    // also placed first.
    std::stable_sort(spinners.begin(), spinners.end(),
                     [&](const Spider* a, const Spider* b) { return strength(a) < strength(b); });

    GameCellOperationsVirtualStackList stacks;
    std::vector<Web> webs;
    for (const Spider* each : spinners) {
        if (!webs.empty() && webs.back().params.level == strength(each)) continue;
        GameComponentParams chain(*each->specification().creatingComponentType);
        chain.level = strength(each);
        // The spider's cell only fills the field for now; the drawn cell replaces it before the
        // params are used for a node.
        webs.push_back({GameComponentCreationParams(*each->cell(), chain)});
    }
    // Goals are considered when this comes to 0. From 0 it runs 1, 2, 0, so that is every third
    // call in which spiders spin; in the others obstructing stays empty and choice() falls back on
    // fitting.
    taskObstructStepsBefore_ = (taskObstructStepsBefore_ + 1) % taskObstructStepsPeriod;
    for (Web& web : webs) {
        for (GameCell& each : scope_.field().gameCells()) {
            if (stacks.get(each).canCreateComponent(web.params)) web.fitting.push_back(&each);
        }
        if (taskObstructStepsBefore_ > 0) continue;
        for (GameCell* cell : web.fitting) {
            for (const Ref<GameTask>& task : scope_.tasks().tasks()) {
                if (!task->isCompleted() && task->canCellHelpTask(*cell)) {
                    web.obstructing.push_back(cell);
                }
            }
        }
    }

    GameComponentCreationWave wave;
    for (Spider* each : spinners) {
        Web& web = *std::find_if(webs.begin(), webs.end(), [&](const Web& candidate) {
            return candidate.params.level == strength(each);
        });
        // Only this spider goes without; the next ones may have another strength and still find a
        // cell.
        if (web.choice().empty()) continue;
        GameCell* cell = draw(web.choice(), scope_.random());
        web.params.cell = cell;
        GameComponentCreationNode& node = wave.nodes.emplace_back(
            *cell, GameObjectCreatorType::SPIDER, web.params, Ref<IGameObjectCreator>(each));
        // Has to come before passOver, which reads this stack. All webs are told, since a web of
        // one strength can rule out the cell for the others.
        stacks.get(*cell).applyCreationNode(node, scope_);
        for (Web& other : webs) other.passOver(cell, stacks.get(*cell));
    }
    return wave;
}

void SpiderManager::saveProgress(ProgressWriter& out) const {
    std::vector<int> steps;
    // Steps are stored by position without any id, so loading depends on the spiders being
    // registered in the same order.
    for (const Ref<Spider>& each : spiders_) steps.push_back(each->stepsInState());
    out.writeList(steps);
    out.write(taskObstructStepsBefore_);
}

void SpiderManager::loadProgress(ProgressReader& in) {
    const std::vector<int> steps = in.readList();
    // With lists of different length only the common part is used; further spiders keep the count
    // they have. The reads follow the order of the writes, list first.
    for (size_t i = 0; i < std::min(steps.size(), spiders_.size()); ++i) {
        spiders_[i]->setStepsInState(steps[i]);
    }
    taskObstructStepsBefore_ = in.read();
}

}  // namespace match3
