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
    begin(running);
    while (tryNext()) {
    }
    return bestMove();
}

void BotMoveSearch::begin(LevelScope& running) {
    BotGameFieldCurrentStateSaver(running).loadFieldState(*board_);
    positions_.clear();
    finalLines_.clear();
    goOnFromHere({});
}

bool BotMoveSearch::tryNext() {
    while (!positions_.empty() && positions_.back().tried == positions_.back().moves.size()) {
        positions_.pop_back();
    }
    if (positions_.empty()) return false;

    Position& from = positions_.back();
    if (from.tried > 0) from.state.loadFieldState(*board_);
    const BotMove& move = from.moves[from.tried++];
    move.play(*board_);

    const int depth = static_cast<int>(positions_.size());
    BotGameMoveInfo line = from.line;
    if (depth == 1) line.firstMove = move;
    line.gamePreciseProgressAfterMove = board_->tasks().preciseProgress();
    if (board_->tasks().isCompleted()) line.movesToWin = depth;
    for (const Ref<DestroyPlan>& each : plans_) line.totalDepthDestructionInfo.add(*each);
    plans_.clear();
    if (!goOnFromHere(line)) finalLines_.push_back(line);
    return true;
}

std::optional<BotMove> BotMoveSearch::bestMove() const {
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

bool BotMoveSearch::goOnFromHere(const BotGameMoveInfo& line) {
    if (std::ssize(positions_) >= depth_) return false;
    std::vector<BotMove> moves = possibleMoves();
    if (moves.empty()) return false;
    positions_.push_back({BotGameFieldCurrentStateSaver(*board_), std::move(moves), line});
    return true;
}

}  // namespace match3
