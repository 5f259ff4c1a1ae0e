#include "match3/bot/bot_move_search.h"

#include "match3/bot/bot_game_field_current_state_saver.h"
#include "match3/field/match3_game_field.h"
#include "match3/steps/game_steps_counter.h"
#include "match3/tasks/game_tasks_list.h"

namespace match3 {

void startWithoutScreen(LevelScope& level) {
    const Turn turn;
    level.field().start();
    level.field().checkGameObjectsToCreate();
    level.field().checkMoveVariantsExists();
}

BotMoveSearch::BotMoveSearch(LevelAsset& level, int depth, uint64_t seed)
    : board_(make<LevelScope>(Ref<LevelAsset>(&level), make<Match3Signals>(), make<Random>(seed))),
      depth_(depth) {}

void BotMoveSearch::init() {
    startWithoutScreen(*board_);
    board_->signal<NtfDestroyPlanCreated>().add(this, [this](DestroyPlan* plan) {
        if (plan) plans_.emplace_back(plan);
    });
}

std::optional<BotMove> BotMoveSearch::chooseMove(LevelScope& running) {
    BotGameFieldCurrentStateSaver(running).loadFieldState(*board_);
    finalLines_.clear();
    runNextMove({}, 0);
    if (finalLines_.empty()) return std::nullopt;
    return getMaxProgressMoveInfo(finalLines_).firstMove;
}

std::vector<BotMove> BotMoveSearch::possibleMoves() {
    std::vector<BotMove> moves;
    if (board_->tasks().isCompleted() || board_->stepsCounter().stepsLeft() < 1) return moves;
    for (const MoveVariant& each :
         board_->field().getAllMoveVariants(MoveVariantInfoType::JUST_MOVE_VARIANT)) {
        moves.push_back({each.fromCell->position(), each.toCell->position()});
    }
    return moves;
}

void BotMoveSearch::runNextMove(const BotGameMoveInfo& line, int depth) {
    const std::vector<BotMove> moves = depth < depth_ ? possibleMoves() : std::vector<BotMove>();
    if (moves.empty()) {
        if (depth > 0) finalLines_.push_back(line);
        return;
    }
    const BotGameFieldCurrentStateSaver position(*board_);
    for (const BotMove& move : moves) {
        if (&move != &moves.front()) position.loadFieldState(*board_);
        move.play(*board_);

        BotGameMoveInfo longer = line;
        if (depth == 0) longer.firstMove = move;
        longer.gamePreciseProgressAfterMove = board_->tasks().preciseProgress();
        if (board_->tasks().isCompleted()) longer.movesToWin = depth + 1;
        for (const Ref<DestroyPlan>& each : plans_) longer.totalDepthDestructionInfo.add(*each);
        plans_.clear();
        runNextMove(longer, depth + 1);
    }
}

}  // namespace match3
