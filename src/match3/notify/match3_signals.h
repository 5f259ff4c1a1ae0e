#pragma once

#include <tuple>
#include <vector>

#include "match3/components/game_component.h"
#include "match3/creators/game_component_creation_plan.h"
#include "match3/notify/game_event.h"
#include "match3/powerups/bonus_type.h"
#include "match3/swaper/swap_plan.h"
#include "platform/core/signal.h"

namespace match3 {

class AntTrailMovePlan;
class CloverPlan;
class DestroyPlan;
class GamePowerupsManager;
class GameTask;
class Match3GameField;

// The signals by which the parts of a level, its views and the modules around it hear of each
// other. They are sent synchronously and nest: a whole move runs inside the call that starts it.

// ---- The course of a move ----

/// The player exchanged the contents of two cells.
class NtfGameCellsSwaped final : public StoppableNotice<const SwapPlan&> {};
/// The player tapped the selected cell again.
class NtfGameCellDoubleTouch final : public StoppableNotice<GameCell*> {};
/// A powerup or a booster was set off. The board completes the move.
class NtfGameComponentActivated final : public Notice<GameComponent*, GameComponentActivatorType> {
};
/// Somebody wants to destroy something; the board does it at once. Null: a search for matches found
/// nothing more, the board becomes stable.
class NtfDestroyPlanCreated final : public Notice<DestroyPlan*> {};
/// Last call before the plan is applied: water and ducks add what they create.
class NtfDestroyPlanReadyToApply final : public Notice<DestroyPlan*> {};
/// The plan will create water.
class NtfWaterCreatingPlanReadyToApply final : public Notice<DestroyPlan*> {};
/// The plan is applied: goals count from it, views replay it. Sent for each plan of a queue.
class NtfDestroyPlanApplied final : public Notice<DestroyPlan*> {};
/// The whole queue is applied; the refill comes next.
class NtfAllQuequeDestroyPlanApplied final : public Notice<DestroyPlan*> {};
/// Nothing matches any more, and the creators have had their turn.
class NtfGameFieldStabilized final : public Notice<> {};
/// The move is about to complete: ants, clovers, caterpillars, ducks, frog and rabbits act.
class NtfPreStepCompleteActionsRequest final : public Notice<> {};
class NtfGameStepCompeted final : public Notice<> {};
/// Are the goals reached?
class NtfCheckCompleteGameConditionsRequest final : public Notice<> {};

// ---- What appears on the board ----

class NtfGameComponentsCreated final
    : public Notice<const std::vector<Ref<GameComponent>>&, GameObjectCreatorType> {};
class NtfGameComponentsCreatedByPlans final
    : public Notice<const std::vector<GameComponentCreationPlan>&> {};
class NtfCreateGameComponentsByPlansRequest final
    : public Notice<std::vector<GameComponentCreationPlan>&> {};
/// Item creators changed the items of some cells.
class NtfGameItemsCreated final : public Notice<const std::vector<GameItemCreationPlan>&> {};
class NtfCloverPlansCreated final : public Notice<const std::vector<Ref<CloverPlan>>&> {};
class NtfAntTrailMoveApplied final : public Notice<const std::vector<Ref<AntTrailMovePlan>>&> {};
/// The frog jumped from the first cell to the second.
class NtfFrogMoveApplied final : public Notice<const CycledSwapPlan&> {};
class NtfFrogTrailCompleted final : public Notice<> {};
/// One more snail or caterpillar may come. The flag tells a regular successor, which counts, from a
/// replacement for one that got lost.
class NtfMovingDownGameComponentGenerateNext final
    : public StoppableNotice<GameComponentType, bool> {};
/// The goal lets that snail or caterpillar come.
class NtfMovingDownGameComponentCreate final : public Notice<GameComponentType> {};
/// A snail or caterpillar has reached its exit.
class NtfMovingDownGameComponentComplete final
    : public StoppableNotice<GameComponent*, DestroyPlan*> {};

// ---- Shuffles ----

/// The board found no way to go on.
class NtfNoMoveVariants final : public Notice<> {};
/// A shuffle and all that it set off are over.
class NtfGameFieldShuffleCompleted final : public Notice<> {};
/// The board view showed a shuffle.
class NtfGameFieldShuffled final : public Notice<> {};

// ---- Bonuses ----

class NtfPowerupUsed final : public Notice<IGameBonus*> {};
class NtfPowerupSelected final : public Notice<PowerupType> {};
class NtfBonusAlertRequest final : public Notice<BonusType> {};
/// The player tapped a cell while a booster is armed.
class NtfActivePowerupApplyRequest final : public Notice<IGameBonus*, GameCell*> {};
/// The armed booster reached the cell.
class NtfApplyBonusToCellRequest final : public Notice<IGameBonus*, GameCell*> {};
class NtfBonusToCellApplied final : public Notice<IGameBonus*, GameCell*> {};
class NtfBonusToCellApplyCompleted final : public Notice<> {};
/// A booster acted, or the first powerup of a bonus is placed.
class NtfPowerupActivateComplete final : public Notice<IGameBonus*> {};
/// The level ended before some of its bonuses found a place.
class NtfPowerupsNotActivated final : public Notice<GamePowerupsManager*> {};

// ---- The level ----

class NtfGameStarted final : public Notice<> {};
class NtfGameCompleted final : public Notice<> {};
/// The board has its cells but no items yet.
class NtfGameFieldGenerated final : public Notice<> {};
class NtfMatch3GameStarted final : public Notice<Match3GameField*> {};
/// The board was loaded anew.
class NtfGameFieldUpdated final : public Notice<> {};
class NtfGameTaskCompleted final : public Notice<GameTask*> {};
class NtfGameAllTasksCompleted final : public Notice<> {};
class NtfGameEnergyReleased final : public Notice<int> {};

// ---- Between the board's views ----

class NtfGameCellTouched final : public Notice<GameCell*> {};
class NtfGameCellClicked final : public Notice<GameCell*> {};
/// The player drags what lies on the cell, so far from where he began.
class NtfGameCellObjectMoved final : public Notice<GameCell*, double, double> {};
class NtfGameFieldShowComplete final : public Notice<> {};
class NtfSuspendUserInteractionChanged final : public Notice<bool> {};
class NtfGameFieldBlowShakeRequest final : public Notice<int> {};
class NtfGameStartAnimationsCompleted final : public Notice<> {};

/// One of each. The set lives as long as the application, so what belongs to a level names itself
/// as the owner of its listeners and is rid of them when it ends.
class Match3Signals final : public virtual Object {
public:
    template <class Ntf>
    Ntf& get() const {
        return *std::get<Ref<Ntf>>(all_);
    }
    /// Calls `visit` with a `Ref` to each signal, for the application's container.
    template <class Visit>
    void each(Visit&& visit) const {
        std::apply([&](const auto&... signal) { (visit(signal), ...); }, all_);
    }

private:
    template <class... Ntf>
    struct Set {
        using All = std::tuple<Ref<Ntf>...>;
        static All create() { return All(make<Ntf>()...); }
    };
    using Signals =
        Set<NtfGameCellsSwaped, NtfGameCellDoubleTouch, NtfGameComponentActivated,
            NtfDestroyPlanCreated, NtfDestroyPlanReadyToApply, NtfWaterCreatingPlanReadyToApply,
            NtfDestroyPlanApplied, NtfAllQuequeDestroyPlanApplied, NtfGameFieldStabilized,
            NtfPreStepCompleteActionsRequest, NtfGameStepCompeted,
            NtfCheckCompleteGameConditionsRequest, NtfGameComponentsCreated,
            NtfGameComponentsCreatedByPlans, NtfCreateGameComponentsByPlansRequest,
            NtfGameItemsCreated, NtfCloverPlansCreated, NtfAntTrailMoveApplied, NtfFrogMoveApplied,
            NtfFrogTrailCompleted, NtfMovingDownGameComponentGenerateNext,
            NtfMovingDownGameComponentCreate, NtfMovingDownGameComponentComplete, NtfNoMoveVariants,
            NtfGameFieldShuffleCompleted, NtfGameFieldShuffled, NtfPowerupUsed, NtfPowerupSelected,
            NtfBonusAlertRequest, NtfActivePowerupApplyRequest, NtfApplyBonusToCellRequest,
            NtfBonusToCellApplied, NtfBonusToCellApplyCompleted, NtfPowerupActivateComplete,
            NtfPowerupsNotActivated, NtfGameStarted, NtfGameCompleted, NtfGameFieldGenerated,
            NtfMatch3GameStarted, NtfGameFieldUpdated, NtfGameTaskCompleted,
            NtfGameAllTasksCompleted, NtfGameEnergyReleased, NtfGameCellTouched, NtfGameCellClicked,
            NtfGameCellObjectMoved, NtfGameFieldShowComplete, NtfSuspendUserInteractionChanged,
            NtfGameFieldBlowShakeRequest, NtfGameStartAnimationsCompleted, NtfGameEvent>;

    Signals::All all_ = Signals::create();
};

}  // namespace match3
