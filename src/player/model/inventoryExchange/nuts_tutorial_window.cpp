/*
 * Puts a tutorial window into the application's queue and shows a dialog along with it. When the
 * dialog completes, the window is released and the player is offered the current level, provided
 * that neither an active food board nor a running level stands in the way.
 */
#include "player/model/inventoryExchange/nuts_tutorial_window.h"

#include "board/model/gameStatus/game_status.h"
#include "data/dialogs.h"
#include "level/model/gameLevels/game_levels.h"
#include "level/model/gameWindows/game_windows.h"
#include "player/model/flags/flags.h"
#include "player/view/windows/nutsWindow/nuts_tutorial_window_view.h"
#include "screens/view/application/application_view.h"
#include "story/model/diary/dialog_assets.h"
#include "ui/dialog_nuts_tutorial_part.h"

namespace model::inventoryExchange {

Ref<view::IOfferHandle> NutsTutorialWindow::display() {
    const auto window = make<view::NutsTutorialWindowView>(
        ui::dialog_nuts_tutorial_part::create(injector_), injector_.get<Clock>());
    const auto handle =
        view::offer(injector_.get<view::IApplicationView>()->windowsQueue(), window);
    injector_.get<diary::DialogAssetsList>()
        ->dialog(data::Dialogs::Not_enough_nuts, false)
        ->onScreen("*")
        ->onLayout("application")
        ->show()
        ->addCompleteListener(this, [this, handle] {
            // The listener holds the same handle that the caller gets, so the window is given up
            // here even if the caller does nothing.
            handle->release();
            offerLevel();
        });
    return handle;
}

/// Not while there is food on the board, which the player could sell, nor on a level's screen.
void NutsTutorialWindow::offerLevel() {
    if (injector_.get<flags::IFlag>("food_board_active")->triggerValue()) return;
    if (injector_.get<gameStatus::IGameStatus>()->inGame()->triggerValue()) return;
    const auto sequence = injector_.get<gameLevels::IGameLevels>()->mainSequence();
    const auto level = sequence->currentLevel();
    // Nothing is offered when there is no current level or its resource can't be spent.
    if (!level || !sequence->canSpendResource(*level)) return;
    injector_.get<view::IApplicationView>()->windowsQueue().clear();
    injector_.get<gameWindows::IGameEnterWindow>()->display(sequence, true, false);
}

}  // namespace model::inventoryExchange
