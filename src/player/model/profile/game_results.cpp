/*
 * Gathers the open level, its goals, its move limit and its step count into one result and sends
 * that as the won or the lost notice, as the constructor's flag says.
 */
#include "player/model/profile/game_results.h"

#include "match3/level/level_asset.h"
#include "match3/steps/game_steps_counter.h"
#include "match3/tasks/game_tasks_list.h"

namespace model::profile {

AnnounceGameResult::AnnounceGameResult(Inject in, bool success)
    : success_(success),
      level_(in),
      asset_(in),
      tasks_(in),
      steps_(in),
      winned_(in),
      faulted_(in) {}

void AnnounceGameResult::execute() {
    const auto result = make<GameResult>(level_, success_, tasks_->preciseProgress(),
                                         asset_->movesLimit, steps_->stepsComleted());
    success_ ? winned_->call(*result) : faulted_->call(*result);
}

}  // namespace model::profile
