/*
 * Runs a move from the swap or booster to the signals that close it. The cascade is a recursion
 * through signals: a destroy plan arrives in onDestroyPlanCreated, applyDestroyToCells carries it
 * out, createMAGic refills the board and has the fitter search again, and the fitter's answer
 * arrives in onDestroyPlanCreated once more, one level deeper. A null plan ends the chain and
 * marks the board as stable. The flag multipleCheckGameObjectsToCreate_ is shared by all these
 * steps and tells the first stable board of a move from later ones.
 */
#include "match3/field/match3_game_field.h"

#include "match3/components/moving_down/moving_down_game_components_counter.h"
#include "match3/creators/prestep_complete_game_object_creator.h"
#include "match3/fitter/fitter.h"
#include "match3/generators/probabilities_generator.h"
#include "match3/level/level_scope.h"
#include "match3/powerups/powerup_activator.h"
#include "match3/refill/refill.h"
#include "match3/tasks/game_tasks_list.h"
#include "platform/core/turn.h"
#include "utils/workflow/finally.h"

namespace match3 {
namespace {

// Counted in nested calls, so it also limits how much stack a chain of matches can use.
constexpr int maxCascadeDepth = 200;

}  // namespace

Match3GameField::Match3GameField(LevelScope& scope) : GameField(&scope), level_(scope) {}

void Match3GameField::init() {
    level_.signal<NtfDestroyPlanCreated>().add(
        this, [this](DestroyPlan* plan) { onDestroyPlanCreated(plan); });
    // A powerup that was activated without a swap closes the move through the same steps as a swap
    // does.
    level_.signal<NtfGameComponentActivated>().add(this, [this] { onStepCompleted(); });
    level_.signal<NtfGameCellDoubleTouch>().add(this, [this](GameCell* cell) {
        multipleCheckGameObjectsToCreate_ = false;  // as when a swap begins
        GameComponent* top = cell->getTopComponent();
        // The touch is withheld from further listeners when the top component has made use of it.
        if (top && top->onDoubleTouch()) {
            level_.signal<NtfGameCellDoubleTouch>().stopPropagation();
        }
    });
    level_.signal<NtfCreateGameComponentsByPlansRequest>().add(
        this, [this](std::vector<GameComponentCreationPlan>& plans) {
            // The plans are passed by reference and filled in with the created components, so the
            // signal below hands on the finished nodes.
            for (GameComponentCreationPlan& each : plans) createGameComponentsByPlan(each);
            level_.signal<NtfGameComponentsCreatedByPlans>().dispatch(plans);
        });
    level_.signal<NtfApplyBonusToCellRequest>().add(
        this, [this](IGameBonus* bonus, GameCell* cell) { applyBonusToCell(*bonus, *cell); });
}

void Match3GameField::start() {
    generateCells(level_.asset());
    // The fitter collects its objects from the cells, so it is initiated after the board has been
    // generated and filled.
    level_.get<ProbabilitiesGenerator>().generateOnStart();
    level_.get<MovingDownGameComponentsCounter>().activateIfNeed();
    level_.fitter().initiate();
    multipleCheckGameObjectsToCreate_ = false;
    level_.signal<NtfMatch3GameStarted>().dispatch(this);
    level_.tasks();  // the goals read the board as it begins
}

void Match3GameField::generateCells(const LevelAsset& level) {
    GameField::generateCells(level);
    level_.signal<NtfGameFieldGenerated>().dispatch();
}

void Match3GameField::updateCellsFromLevelAsset(std::span<const GameCellAsset> cells) {
    GameField::updateCellsFromLevelAsset(cells);
    // The cells now hold other objects, and the fitter's list of clean-up objects has to be
    // gathered anew from them.
    level_.fitter().initiate();
    multipleCheckGameObjectsToCreate_ = false;
    level_.signal<NtfGameFieldUpdated>().dispatch();
}

void Match3GameField::release() {
    GameField::release();
}

// ---- Moves ----

void Match3GameField::swap(GameCell& first, GameCell& second) {
    const Turn turn;  // what the move destroys is freed when it is over
    // An error may have broken the last move off.
    multipleCheckGameObjectsToCreate_ = false;
    // Asked before the contents change places, because afterwards the two cells hold each other's
    // pieces.
    const bool activated = first.activatingOnSwapWith(second) || second.activatingOnSwapWith(first);
    const SwapPlan plan = first.swapWith(second);
    level_.signal<NtfGameCellsSwaped>().dispatch(plan);
    // Of two powerups that change places one answers for both.
    const auto takesOver = [&](const CellSwapPlan& half) {
        // onSwapped is called on the component now leading this half and both acts and reports
        // whether it took the move over. The second half is asked only if the first one declined,
        // otherwise two powerups would both go off.
        return !half.components.empty() &&
               half.components.front().targetComponent->onSwapped(first, second);
    };
    if (!takesOver(plan.cellSwapPlan1)) takesOver(plan.cellSwapPlan2);
    // With an activated powerup no search for matches starts here; the cascade then comes from the
    // powerup.
    if (!activated) level_.fitter().checkFitCellsFor(first, second);
    onStepCompleted();
}

void Match3GameField::applyBonusToCell(IGameBonus& bonus, GameCell& cell) {
    const Turn turn;
    // Makes the first stable board count as a repeated one, so creators that act once per move
    // stay out of a booster's cascade.
    multipleCheckGameObjectsToCreate_ = true;
    if (const Ref<IPowerupActivator> activator = createPowerupActivator(bonus, level_)) {
        activator->applyToCell(cell);
    }
    // Sent even if no activator could be made for the bonus, and the closing signals follow in
    // that case too.
    level_.signal<NtfBonusToCellApplied>().dispatch(&bonus, &cell);
    checkMoveVariantsExists();
    level_.signal<NtfBonusToCellApplyCompleted>().dispatch();
    level_.signal<NtfCheckCompleteGameConditionsRequest>().dispatch();
    multipleCheckGameObjectsToCreate_ = false;
}

void Match3GameField::onStepCompleted() {
    // The actions of this request may still change the board, so the check for possible moves
    // comes after it, and the completed step is announced once a shuffle is over.
    level_.signal<NtfPreStepCompleteActionsRequest>().dispatch();
    checkMoveVariantsExists();
    level_.signal<NtfGameStepCompeted>().dispatch();
    level_.signal<NtfCheckCompleteGameConditionsRequest>().dispatch();
    multipleCheckGameObjectsToCreate_ = false;
}

// ---- The cascade ----

void Match3GameField::onDestroyPlanCreated(DestroyPlan* announced) {
    // New items that match again and again would go on for ever. After so many refills matches are
    // left lying. Other plans are still carried out: their senders don't ask twice, and they run
    // out.
    const bool leftLying = cascadeDepth_ >= maxCascadeDepth && announced &&
                           announced->destroyerType == DestroyerType::FITTER;
    // Undoes the count on each way out, an exception included; otherwise one broken cascade would
    // shorten those that follow.
    struct Deeper {
        explicit Deeper(int& depth) : depth_(depth) { ++depth_; }
        ~Deeper() { --depth_; }
        int& depth_;
    } const deeper(cascadeDepth_);

    // A match left lying is passed on as null, yet objects standing on an exit can still supply a
    // plan of their own. If they don't, the board counts as stable.
    const Ref<DestroyPlan> plan = withThoseWhoLeave(leftLying ? nullptr : announced);
    if (plan) {
        level_.signal<NtfDestroyPlanReadyToApply>().dispatch(plan.get());
        applyDestroyToCells(*plan);
        return;
    }
    // The first stable board of a move finds false here and lets all creators act. Cascades that
    // those creators start find true and are handled as repeated.
    const bool repeated = std::exchange(multipleCheckGameObjectsToCreate_, true);
    checkGameObjectsToCreate(repeated);
    level_.signal<NtfGameFieldStabilized>().dispatch();
}

/// Snails and caterpillars that stand on an exit leave with whatever is destroyed next.
Ref<DestroyPlan> Match3GameField::withThoseWhoLeave(DestroyPlan* announced) {
    MovingDownGameComponentsCounter& movingDown = level_.get<MovingDownGameComponentsCounter>();
    Ref<DestroyPlan> leaving = movingDown.active() ? movingDown.getMergedDestroyPlan() : nullptr;
    // The counter's plan is the sole one or there is none, so the announced plan goes on
    // untouched, null included.
    if (!leaving) return Ref<DestroyPlan>(announced);
    if (!announced) return leaving;

    // Merging consumes a plan, so a copy is merged: whoever hears of the announced plan after the
    // board must find it whole.
    Ref<DestroyPlan> copy = make<DestroyPlan>(announced->destroyerType);
    copy->waves = announced->waves;
    copy->componentsToCreateAfterDestroy = announced->componentsToCreateAfterDestroy;
    copy->cellsSwaped = announced->cellsSwaped;
    copy->swapedBaseCell = announced->swapedBaseCell;
    copy->swapedWithCell = announced->swapedWithCell;
    Ref<DestroyPlan> merged = DestroyPlan::mergePlans({std::move(copy), std::move(leaving)},
                                                      announced->destroyerType, false);
    // These fields were not put into the copy and are set on the merged result directly.
    merged->nextDestroyPlans = announced->nextDestroyPlans;
    merged->ignoreCreationComponents = announced->ignoreCreationComponents;
    merged->destroyedFittedCells = announced->destroyedFittedCells;
    return merged;
}

void Match3GameField::applyDestroyToCells(DestroyPlan& plan, bool refill) {
    for (DestroyPlan* each : plan.getQueue()) {
        for (DestroyWave& wave : each->waves) {
            // A wave is destroyed completely before its own creations are placed, so a new object
            // isn't hit by the wave that brings it.
            for (const DestroyNode& node : wave.nodes) node.cell->applyDestroy(node);
            createGameComponentsByPlan(wave.componentCreationPlan);
        }
        level_.signal<NtfDestroyPlanApplied>().dispatch(each);
        // ignoreCreationComponents marks plans whose objects were already placed while the plan
        // was worked out; creating them here would double them.
        if (!each->componentsToCreateAfterDestroy.empty() && !each->ignoreCreationComponents) {
            createGameComponents(each->componentsToCreateAfterDestroy,
                                 GameObjectCreatorType::DEFAULT);
        }
    }
    level_.signal<NtfAllQuequeDestroyPlanApplied>().dispatch(&plan);
    // Without a refill the gaps stay and no new search starts from here, so the caller has to see
    // to both.
    if (refill) createMAGic();
}

void Match3GameField::createMAGic() {
    {
        // The block ends the refill plan before the search, because the search may nest many
        // further refills and each would otherwise keep its plan alive meanwhile.
        const MAGic magic = Refill(level_).run();
        if (magic.stepCount() > 0) MAGicCreated.dispatch(magic);
    }
    // Needed even if nothing moved: an unsuccessful search sends the null plan by which the board
    // learns that it is stable.
    level_.fitter().checkFitCells();
}

void Match3GameField::checkGameObjectsToCreate(bool repeated) {
    // What a creator destroys leads to further stable boards.
    const bool before = std::exchange(multipleCheckGameObjectsToCreate_, true);
    const Finally restore([&] { multipleCheckGameObjectsToCreate_ = before; });
    level_.get<PrestepCompleteGameObjectCreatorManager>().checkGameObjectsToCreate(repeated);
}

// ---- New objects ----

std::vector<Ref<GameComponent>> Match3GameField::createGameComponents(
    const std::vector<GameComponentCreationParams>& params, GameObjectCreatorType by) {
    std::vector<Ref<GameComponent>> created;
    created.reserve(params.size());
    for (const GameComponentCreationParams& each : params) {
        // Each component is placed before the next is made, and the result keeps the order of the
        // parameters. One signal then covers them all.
        created.push_back(createComponentInstance(&level_, each));
        each.cell->placeComponent(created.back());
    }
    level_.signal<NtfGameComponentsCreated>().dispatch(created, by);
    return created;
}

void Match3GameField::createGameComponentsByPlan(GameComponentCreationPlan& plan) {
    for (GameComponentCreationWave& wave : plan.waves) {
        for (GameComponentCreationNode& node : wave.nodes) {
            if (node.skip()) continue;
            if (node.newComponent) {
                // A component that the plan already carries is placed as it is; creationParams is
                // needed just when there is none.
                if (!node.createdComponent) {
                    node.createdComponent = createComponentInstance(&level_, *node.creationParams);
                }
                node.cell->placeComponent(node.createdComponent);
                continue;
            }
            // This node raises a component that is already in the cell. If the cell has none of
            // that type, the node does nothing.
            if (!node.createdComponent) {
                node.createdComponent = Ref<GameComponent>(
                    node.cell->getComponentByComponentType(node.creationParams->componentType));
            }
            if (node.createdComponent) {
                node.createdComponent->increaseLevelTo(node.creatingComponentLevel());
            }
        }
    }
}

}  // namespace match3
