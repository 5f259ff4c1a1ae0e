/*
 * Explains in five pictures where nuts come from and then, through offerLevel(), may open the
 * window of the current level. The offer is the last step of a chain of checks, and the first one
 * that fails ends it without a word to the player.
 */
#include "tutorial/model/inventoryExchange/nuts_tutorial_window.h"

#include "board/model/gameStatus/game_status.h"
#include "data/dialogs.h"
#include "level/model/gameLevels/game_levels.h"
#include "level/model/gameWindows/game_windows.h"
#include "level/view/gameWindows/game_enter_window_view.h"
#include "player/model/flags/flags.h"
#include "screens/view/application/application_view.h"
#include "social/model/friends/friends.h"
#include "tutorial/view/tutorial/picture_steps_window.h"
#include "ui/dialog_nuts_tutorial_part.h"

namespace model::inventoryExchange {

Ref<view::IOfferHandle> NutsTutorialWindow::display() {
    const auto clip = ui::dialog_nuts_tutorial_part::create(injector_);
    // The callback holds a plain `this`, so this object has to outlive the window that it
    // explains.
    return view::explainPictures(injector_, clip,
                                 {{clip->group0(), nullptr, 0.2},
                                  {clip->group1(), clip->arrow1(), 0.4},
                                  {clip->group2(), clip->arrow2(), 0.6},
                                  {clip->group3(), clip->arrow3(), 0.8},
                                  {clip->group4(), clip->arrow4(), 1}},
                                 data::Dialogs::Not_enough_nuts, [this] { offerLevel(); });
}

/// Offers the next level, unless there is food on the board, which the player could sell, or he is
/// at a friend's, or has a level before him already, be it one of a trip.
void NutsTutorialWindow::offerLevel() {
    if (injector_.get<flags::IFlag>("food_board_active")->triggerValue()) return;
    if (injector_.get<friends::IFriends>()->currentFriend()) return;
    if (injector_.get<gameStatus::IGameStatus>()->inGame()->triggerValue()) return;
    auto& windows = injector_.get<view::IApplicationView>()->windowsQueue();
    // A level window that is already in the queue stays; clearing and displaying again would
    // replace it.
    if (!windows.selectWindows<view::gameWindows::GameEnterWindowView>().empty()) return;
    const auto sequence = injector_.get<gameLevels::IGameLevels>()->mainSequence();
    const auto level = sequence->currentLevel();
    // There may be no current level, and one that the player can't pay for isn't offered either.
    if (!level || !sequence->canSpendResource(*level)) return;
    // Cleared before display(), because the level window goes into this same queue and would be
    // swept out with the rest.
    windows.clear();
    injector_.get<gameWindows::IGameEnterWindow>()->display(sequence, true, false);
}

}  // namespace model::inventoryExchange
