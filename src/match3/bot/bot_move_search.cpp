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
    start_.emplace(*board_);
    firstMoves_ = depth_ > 0 ? possibleMoves() : std::vector<BotMove>();
    tried_ = 0;
    finalLines_.clear();
}

bool BotMoveSearch::tryNext() {
    if (tried_ == firstMoves_.size()) return false;
    if (tried_ > 0) start_->loadFieldState(*board_);
    const BotMove& move = firstMoves_[tried_++];
    runNextMove(move, {.firstMove = move}, 1);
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

void BotMoveSearch::runNextMove(const BotMove& move, BotGameMoveInfo line, int depth) {
    move.play(*board_);
    line.gamePreciseProgressAfterMove = board_->tasks().preciseProgress();
    if (board_->tasks().isCompleted()) line.movesToWin = depth;
    for (const Ref<DestroyPlan>& each : plans_) line.totalDepthDestructionInfo.add(*each);
    plans_.clear();

    const std::vector<BotMove> next = depth < depth_ ? possibleMoves() : std::vector<BotMove>();
    if (next.empty()) return finalLines_.push_back(line);
    const BotGameFieldCurrentStateSaver position(*board_);
    for (const BotMove& each : next) {
        if (&each != &next.front()) position.loadFieldState(*board_);
        runNextMove(each, line, depth + 1);
    }
}

}  // namespace match3
