/*
 * Connects the windows around a level with the injector, and signals with the commands that answer
 * them. Other code asks for the mapped interfaces and needn't know the classes behind them. The
 * guards on the play button choose between trying a level and going home, and the request that
 * opens a level also resets the marked boosters.
 */
#include "level/model/gameWindows/level_windows_config.h"

#include "home/controller/show_home_location.h"
#include "level/controller/game/show_leave_game_screen_confirm_window.h"
#include "level/model/gameWindows/game_enter_window.h"
#include "level/model/gameWindows/game_lines.h"
#include "level/model/gameWindows/no_more_steps_window.h"
#include "level/model/gameWindows/reward_window.h"
#include "level/view/gameWindows/buy_powerup_window.h"
#include "level/view/gameWindows/powerup_offers.h"
#include "pet/model/character/character_guards.h"
#include "services/config/config_environment.h"
#include "shop/view/bank/sun_animation_window_mediator.h"

namespace model::gameWindows {

void LevelWindowsConfig::configure() {
    using namespace notify;
    using namespace view::gameWindows;
    // A singleton, since whoever marks a booster, observes the marks or clears them must deal with
    // the same object.
    map<IGameEnterWindowState>().toSingleton();
    map<IGameEnterWindow>().toSingleton<GameEnterWindow>();
    map<IGameLines>().toType<GameLines>();
    map<INoMoreStepsWindow>().toType<NoMoreStepsWindow>();
    map<IGameFaultWindow>().toType<GameFaultWindow>();
    map<IRewardWindow>().toSingleton<RewardWindow>();
    // Mapped under the factory name of the category, so a lookup has to pass that name to get the
    // confirmation for boosters.
    map<inventoryExchange::IBuyConfirmation>(
        inventory::InventoryCategory::GAME_BONUS->factoryName())
        .toSingleton<inventoryExchange::BuyConfirmation<ShowPowerupBuyConfirmWindow>>();

    // No command is bound to this signal here, yet `TryStartGame` and `EnterGameEvents` both ask
    // the injector for it.
    injector().ensure<NtfGameEnterFault>();
    command<events::NtfRequestGameEvents, RegisterEnterGameEvents>();
    // `TryStartGame` comes first: after the end of the visit its guard would let the level begin,
    // too.
    command<NtfGameButtonClicked, TryStartGame, character::IsNotHungryOrWearyAtFriends>();
    command<NtfGameButtonClicked, controller::ShowHomeLocation,
            character::IsHungryOrWearyAtFriends>();
    // The signal that opens a level clears the marks, so `selectedPowerups` has to be read before
    // this command has run.
    command<NtfRequestGameScreen, ResetEnterWindowState>();
    command<NtfLeaveGameScreenButtonClicked, controller::ShowLeaveGameScreenConfirmWindow>();

    mediator<GameEnterWindowView, GameEnterWindowMediator>();
    mediator<GameEnterWindowView, PowerupAdOfferMediator>();
    mediator<GameEnterPowerupView, GameEnterPowerupMediator>();
    mediator<view::ISunAnimationWindow, view::bank::SunAnimationWindowMediator>();
    context().addConfigHandler<config::ConfigEnvironment>(
        [&mediators = context().mediators()](config::ConfigEnvironment& env) {
            // Developer mode is known only from the loaded config, so this further mediator of the
            // start window is mapped in the handler.
            if (env.developerMode())
                mediators.map<GameEnterWindowView, GameEnterWindowDevelopersMediator>();
        });
}

}  // namespace model::gameWindows
