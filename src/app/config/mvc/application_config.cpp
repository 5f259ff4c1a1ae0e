/*
 * Puts the whole game together on the stage and takes it apart again. At the start it maps the
 * basic values, applies the configurations of the build, of all modules and of the chosen mode,
 * announces the start and only then builds the root view. At the end it silences windows and
 * scenes, destroys the context and then the view. The order matters throughout, because later
 * steps take from the injector what earlier ones have mapped.
 */
#include "app/config/mvc/application_config.h"

#include "app/config/games/game_window_config.h"
#include "app/config/games/match3_bot_config.h"
#include "app/config/games/match3_editor_config.h"
#include "app/config/mvc/view_config.h"
#include "app/view/developer/developers_config.h"
#include "app/view/developer/statistics_panel.h"
#include "app/view/preloader/static_preloader.h"
#include "cauldron/model/inventoryRecipes/inventory_recipes_config.h"
#include "datafiles/model/script/script_context.h"
#include "datafiles/model/text/text_config.h"
#include "events/model/questsHolidays/holidays_config.h"
#include "events/model/questsTimedChain/timed_quests.h"
#include "home/config/home_config.h"
#include "home/model/decor/decor_config.h"
#include "home/model/interior/interior.h"
#include "home/model/location/location_config.h"
#include "pet/model/character/character_config.h"
#include "platform/display/mediate_stage.h"
#include "player/model/inventory/inventory.h"
#include "player/model/profile/profile_config.h"
#include "rewards/model/chest/chest.h"
#include "rewards/model/chests/chests_config.h"
#include "rewards/model/drop/drop_config.h"
#include "rewards/model/offers/offers_config.h"
#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/model/windows/windows_config.h"
#include "screens/module/display/dragndrop/drag_n_drop.h"
#include "screens/module/display/flyaway/fly_away_config.h"
#include "screens/module/display/focus/focus.h"
#include "screens/module/display/movable/movable.h"
#include "screens/view/application/application_view.h"
#include "screens/view/application/invalidate_status_view.h"
#include "screens/view/windows/window_behaviours.h"
#include "services/config/main_config.h"
#include "services/model/assets/assets_config.h"
#include "services/model/data/data_config.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/events/game_events.h"
#include "services/model/timers/timers.h"
#include "shop/model/bank/bank.h"
#include "shop/model/store/store.h"
#include "social/model/friends/friends.h"
#include "social/model/gifts/gifts.h"
#include "social/model/social/social_config.h"
#include "social/model/socialOffline/offline_friends.h"
#include "story/model/diary/diary_config.h"
#include "story/model/quests/quests_config.h"
#include "story/view/achievements/achievements_config.h"
#include "tutorial/model/tutorial/tutorial_config.h"
#include "utils/errors.h"

namespace config {

using model::AssetsConfig;
using model::DataConfig;
using model::bank::BankConfig;
using model::character::CharacterConfig;
using model::chest::ChestConfig;
using model::chests::ChestsConfig;
using model::dataStorage::DataStorageConfig;
using model::decor::DecorConfig;
using model::diary::DiaryConfig;
using model::drop::DropConfig;
using model::events::EventsConfig;
using model::friends::FriendsConfig;
using model::gifts::GiftsConfig;
using model::interior::InteriorConfig;
using model::inventory::InventoryConfig;
using model::inventoryRecipes::InventoryRecipesConfig;
using model::location::LocationConfig;
using model::offers::OffersConfig;
using model::profile::ProfileConfig;
using model::quests::QuestsConfig;
using model::questsHolidays::QuestsHolidaysConfig;
using model::questsTimedChain::QuestsTimedChainConfig;
using model::script::ScriptConfig;
using model::social::SocialConfig;
using model::socialOffline::SocialOfflineConfig;
using model::store::StoreConfig;
using model::text::TextConfig;
using model::timers::TimersConfig;
using model::tutorial::TutorialConfig;
using model::windows::WindowsConfig;
using module::display::DragNDropConfig;
using module::display::FlyAwayConfig;
using module::display::FocusConfig;
using module::display::MovableConfig;
using view::DevelopersConfig;
using view::achievements::AchievementsConfig;

namespace {

/// Applies configurations in this order. Those that one names itself take effect before it.
template <class... Configurations>
void apply(Context& context) {
    (context.configure<Configurations>(), ...);
}

// Modes are compared as pointers, so the mode must be one of the constants themselves; a copy with
// the same content would match none.
void applyMode(Context& context, const ApplicationMode* mode) {
    if (mode == ApplicationMode::NORMAL || mode == ApplicationMode::MATH3_TEST) {
        // The test mode gets the same configurations as the normal game.
        apply<GameWindowConfig, view::LineBehavioursConfig>(context);
    } else if (mode == ApplicationMode::MATH3_EDITOR) {
        // The editor has no road through levels: GameWindowConfig, with its status and reward
        // screens, is left out.
        apply<Match3EditorConfig, Match3BotConfig>(context);
    } else {
        // An unknown mode stops the start. The error leaves through configure() and init() to
        // GameRoot, which shows its message to the player.
        NoMatchError::throwError();
    }
}

}  // namespace

// All configurations are applied before the signal of the start is called, so the listeners they
// have added hear it. The root view does not exist yet at that moment.
void ApplicationConfig::init() {
    configure();
    Injector& injector = context_->injector();
    injector.get<NtfInit>()->call();
    showView();
    // The signal is looked up once and kept by the listener, so leaving the foreground needs no
    // injector.
    display_->application().deactivated.add(
        this, [notice = injector.get<NtfDeactivate>()] { notice->call(); });
}

// Values come first, so that any configuration can inject them. Then follow the build, the common
// modules, the mode and at last the environment.
void ApplicationConfig::configure() {
    Injector& injector = context_->injector();
    injector.map<ApplicationMode>().toValue(env_->mode());
    injector.map<IClientVersion>().toValue(env_->toClientVersion());
    // This is the stage's own clock under a name, not a new one, so its users keep the same time
    // as the stage.
    injector.map<Clock>(view::MAIN_CLOCK).toValue(&display_->stage().clock());
    // Must come before showView() adds the root view, so that mediators are ready for the views.
    mediateStage(display_->stage(), context_->mediators());

    // The build's own configurations go ahead of the modules. StartLevelConfig relies on it: its
    // listener for the home screen must be added before others, so that its level is asked for
    // first.
    platform_.apply(*context_);
    // The list is applied from left to right, so moving a name changes what is already mapped when
    // its configuration runs.
    apply<MainConfig, DataConfig, SocialConfig, SocialOfflineConfig, FriendsConfig,
          DevelopersConfig, DataStorageConfig, AssetsConfig, EventsConfig, TextConfig,
          WindowsConfig, TimersConfig, ProfileConfig, ScriptConfig, DropConfig, ViewConfig,
          CharacterConfig, OffersConfig, HomeConfig, InventoryConfig, ChestsConfig,
          InventoryRecipesConfig, ChestConfig, StoreConfig, DecorConfig, BankConfig, InteriorConfig,
          LocationConfig, DiaryConfig, GiftsConfig, QuestsConfig, QuestsHolidaysConfig,
          QuestsTimedChainConfig, AchievementsConfig, TutorialConfig, DragNDropConfig,
          FlyAwayConfig, MovableConfig, FocusConfig>(*context_);
    applyMode(*context_, env_->mode());
    // The environment takes part as a configuration itself, after all others, and is then mapped
    // for those who want to read it.
    context_->configure(env_);
    injector.map<ConfigEnvironment>().toValue(env_);
}

void ApplicationConfig::showView() {
    Injector& injector = context_->injector();
    // The view needs two services from the injector, so it can be made only after configure().
    view_ = make<view::ApplicationView>(env_->developerMode(),
                                        injector.get<model::display::IScreenSuspender>(),
                                        injector.get<model::IInvalidateResources>());
    // The game's name stays on top until the preloader has its pictures.
    Stage& stage = display_->stage();
    // Index 0 puts the game beneath all that the stage already holds, such as the logo from
    // GameRoot.
    stage.addChildAt(view_, 0);
    // Goes just under the topmost child. With the view and the logo there are two children, so the
    // index is 1 and the order becomes view, status, logo.
    stage.addChildAt(injector.create<view::InvalidateStatusView>(), stage.numChildren() - 1);
    view_->setScreen(make<view::StaticPreloaderScreenView>());
    // The editor turns developer mode on by itself, so it has to be excluded here by its mode.
    // Elsewhere the panel is added last and lies above everything, even the logo.
    if (env_->developerMode() && env_->mode() != ApplicationMode::MATH3_EDITOR) {
        stage.addChild(make<view::StatisticsPanel>(*display_));
    }
}

// Also runs when the start has failed before showView(); then there is no view, and only the
// context has to go.
void ApplicationConfig::onDestroy() {
    // What ends with the game makes room for nothing else: no window, no scene.
    if (view_) {
        // Listeners are dropped before the queue is stopped, so that windows which close during
        // the end wake nobody.
        view_->windowsQueue().hasWindows()->triggerSignal().removeAll();
        // The queue has to be fetched while the context is still whole, which is why this comes
        // before its destruction.
        context_->injector().get<model::display::IAsyncScreenTasksQueue>()->stop();
    }
    // Mediators end first, while all that they know is whole.
    context_->destroy();
    // The view goes after the context, so that mediators can still reach their views while they
    // end.
    if (view_) view_->destroy();
}

}  // namespace config
