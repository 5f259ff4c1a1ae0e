/*
 * Takes the player from the wish to play to an open level. `TryStartGame` settles on a sequence
 * and a level, lets `LevelEnterAttempt` judge them, and then either requests the board at once or
 * displays the start window. The window's result decides the rest: a `GameScreenRequest` may open
 * the level, another result may lead back to the root screen of the sequence. A refused attempt
 * goes out through `NtfGameEnterFault`, which `EnterGameEvents` passes on by the error's name.
 */
#include "level/model/gameWindows/game_enter_window.h"

#include "data/dialogs.h"
#include "level/model/gameLevels/level_enter_attempt.h"
#include "level/view/gameWindows/game_enter_window_view.h"
#include "level/view/gameWindows/window_parts.h"
#include "player/model/profile/game_results.h"
#include "screens/model/tutorialTip/advice.h"
#include "screens/view/application/application_view.h"
#include "ui/game_enter_window.h"

namespace model::gameWindows {

namespace {

void tellAllWon(Injector& injector) {
    injector.get<tutorialTip::IAdvice>()->advise(data::Dialogs::All_levels_won);
}

}  // namespace

TryStartGame::TryStartGame(Inject in)
    : injector_(in.injector()), sequence_(in.optional()), level_(in.optional()) {}

void TryStartGame::execute() {
    // Both are replaced even if just one is missing, so that a given level isn't paired with the
    // main sequence by chance.
    if (!sequence_ || !level_) {
        sequence_ = injector_.get<gameLevels::IGameLevels>()->mainSequence();
        level_ = sequence_->currentLevel();
    }
    make<gameLevels::LevelEnterAttempt>(sequence_, level_, true)
        ->handle(&injector_, [self = Ref(this)](const Value& error, const Value&) {
            if (error.isNone()) return self->enter();
            auto* fault = error.object<profile::GameEnterError>();
            self->injector_.get<notify::NtfGameEnterFault>()->call(fault);
            if (fault == profile::GameEnterError::NO_MORE_LEVELS) tellAllWon(self->injector_);
        });
}

void TryStartGame::enter() {
    constexpr int LEVELS_WITHOUT_WINDOW = 2;
    const int index = sequence_->currentIndex().value();
    // Index 2 still calls the level directly; index 3 displays the window, and `autoEnter` opens
    // the level from there.
    if (index > LEVELS_WITHOUT_WINDOW) {
        injector_.get<IGameEnterWindow>()->display(sequence_, true, false);
    } else {
        injector_.get<notify::NtfRequestGameScreen>()->callLevel(sequence_, index);
    }
}

Ref<view::IOfferHandle> GameEnterWindow::display(
    const Ref<gameLevels::ILevelsSequence>& levelsSequence, bool autoEnter, bool gotoHome) {
    using namespace view::gameWindows;
    const Ref<gameLevels::ILevelId> level = levelsSequence->currentLevel();
    // The current level lies past the last one when all are won. No window is made then, so a
    // caller that uses the handle must allow for null.
    if (level->index() > levelsSequence->maxLevelIndex()) {
        tellAllWon(injector_);
        if (gotoHome) levelsSequence->navigateToRootScreen();
        return nullptr;
    }
    const auto clip = createInSkin<ui::I_game_enter_window, ui::game_enter_window_special,
                                   ui::game_enter_window_hard, ui::game_enter_window_normal>(
        injector_, *levelsSequence, *level, "game_enter_window");
    const Ref<view::IOfferHandle> handle =
        offer(injector_.get<view::IApplicationView>()->windowsQueue(),
              make<GameEnterWindowView>(clip, levelsSequence));
    handle->result()->handle(this, [=, this](const Value&, const Value& result) {
        if (auto* request = result.object<notify::GameScreenRequest>()) {
            // Without `autoEnter` a request has no effect here, nor does it lead home; whoever
            // holds the returned handle can act on it.
            if (autoEnter) injector_.get<notify::NtfRequestGameScreen>()->call(request);
        } else if (gotoHome) {
            levelsSequence->navigateToRootScreen();
        }
    });
    return handle;
}

void EnterGameEvents::init() {
    fault_->add(this, [this](profile::GameEnterError* error) { event_->call(error->name()); });
}

}  // namespace model::gameWindows
