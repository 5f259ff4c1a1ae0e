#include "level/model/gameStatus/end_actions.h"

#include "board/field/game_field_mediator.h"
#include "level/view/games/result_line.h"
#include "screens/model/display/screen_suspender.h"
#include "utils/trigger/on_triggered.h"

namespace model::gameStatus {

using namespace view::games;

void EndAction::execute() {
    const Ref<IGameFieldView> board = injector_.get<IGameFieldView>();
    board->suspendUserInteraction(this);
    board->setSelectedCell(nullptr);
    // The last things land on their goals first.
    onTriggered(board.get(), board->animationQueue().animationsReadyToRelease(),
                [self = Ref(this)] {
                    const auto next = [self] { self->goOn(); };
                    if (!uncaught::guard([&] { self->show(next); })) next();
                });
}

void EndAction::show(std::function<void()> next) {
    showResultLine(injector_, *result_, std::move(next));
}

void DoCompleteGame::show(std::function<void()> next) {
    const auto tasks = make<notify::GameCompleteAnimationsRequest>();
    injector_.get<notify::NtfRequestGameCompleteAnimations>()->call(*tasks);
    const Ref<ISuspended> screen = injector_.get<display::IScreenSuspender>()->suspend(this);
    tasks->start(make<SuspendedWithCallback>(unsuspendAndCall(screen, std::move(next))));
}

void DoCompleteGame::goOn() {
    const Ref<gameLevels::ILevelId> next = request_->levelID->getNextLevel();
    if (!next) return request_->levelsSequence->navigateToRootScreen();
    injector_.get<notify::NtfRequestGameScreen>()->callLevel(request_->levelsSequence,
                                                             next->index());
}

void DoRestartGame::goOn() {
    injector_.get<notify::NtfRequestGameScreen>()->call(make<notify::GameScreenRequest>(
        request_->levelsSequence, request_->levelID->index(), notify::GameScreenRequest::Bonuses(),
        request_->levelAsset));
}

void ShowGameWinnerWindow::start(const Ref<ISuspended>& done) {
    const auto next = [done] { done->release(); };
    if (!uncaught::guard([&] { showResultLine(injector_, *GameResult::SUCCESS, next); })) next();
}

}  // namespace model::gameStatus
