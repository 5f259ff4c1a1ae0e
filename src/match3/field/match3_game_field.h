#pragma once

#include "match3/field/game_field.h"
#include "match3/field/move_variant.h"
#include "match3/notify/match3_signals.h"

namespace match3 {

class Fitter;
class MAGic;
class MovingDownGameComponentsCounter;
class PrestepCompleteGameObjectCreatorManager;

/// The board of a running level, with the loop of a move.
///
/// A move runs as a whole inside the call that starts it. The player's swap sets off a powerup or a
/// search for matches, either answers with a destroy plan; the board applies the plan, refills
/// itself and searches again, until nothing more is destroyed; then the creators of the stable
/// board, the actions that come once per move and the signals of the completed move have their
/// turn. Each stage is announced by a signal, and whoever hears it may start a further cascade
/// inside.
class Match3GameField final : public GameField {
public:
    explicit Match3GameField(LevelScope& scope);
    void init() override;

    /// Builds and fills the board. Nothing is matched or created yet.
    void start();

    // ---- Moves ----

    bool canSwap(GameCell& first, GameCell& second) const { return first.canSwapWith(second); }
    /// The player moved a piece from the first cell into the second. The pair must have been
    /// tested.
    void swap(GameCell& first, GameCell& second);
    /// A booster costs no move.
    void applyBonusToCell(IGameBonus& bonus, GameCell& cell);

    bool moveVariantExists() const;
    std::vector<MoveVariant> getAllMoveVariants(MoveVariantInfoType info);
    /// Shuffles until there is a move, at most three times; then gives the level up.
    void checkMoveVariantsExists();
    void shuffleGameCells();

    // ---- What the objects on the board do to it ----

    void applyDestroyToCells(DestroyPlan& plan, bool refill = true);
    std::vector<Ref<GameComponent>> createGameComponents(
        const std::vector<GameComponentCreationParams>& params, GameObjectCreatorType by);
    /// Lets everything fall, fills the board up and searches it for matches.
    void createMAGic();
    /// Lets the creators of the stable board have their turn; on a repeated check only those that
    /// act more than once per move.
    void checkGameObjectsToCreate(bool repeated = false);

    void generateCells(const LevelAsset& level) override;
    void updateCellsFromLevelAsset(std::span<const GameCellAsset> cells) override;
    void release() override;

    /// Announces a shuffle that was made.
    Signal<const CycledSwapPlan&> shuffled;
    /// Announces a refill that moved something. The plan is gone afterwards.
    Signal<const MAGic&> MAGicCreated;

protected:
    void onDestroy() override { release(); }

private:
    void onDestroyPlanCreated(DestroyPlan* announced);
    Ref<DestroyPlan> withThoseWhoLeave(DestroyPlan* announced);
    void onStepCompleted();
    void createGameComponentsByPlan(GameComponentCreationPlan& plan);

    MoveVariant doubleTouchOf(GameCell& cell, IDestroyer& powerup, MoveVariantInfoType info);
    void addSwaps(GameCell& a, GameCell& b, MoveVariantInfoType info,
                  std::vector<MoveVariant>& moves);
    void removePreviewed(DestroyPlan& plan);

    LevelScope& level_;
    /// The first stable board of a move has been reached: creators that act once are through.
    bool multipleCheckGameObjectsToCreate_ = false;
    /// Each refill that makes new matches runs inside the one before.
    int cascadeDepth_ = 0;
    int noMoveVariantsCount_ = 0;
    bool noMoveVariantsNotified_ = false;
};

using IMatch3GameField = Match3GameField;

}  // namespace match3
