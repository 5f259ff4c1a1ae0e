/*
 * Starts the application and takes it down again. init() first fills the context, then sends the
 * init notice, and only then builds the view, because showView() asks the injector for services.
 * The environment's mode picks the last group of configurations, and the environment itself is
 * handed to the context once all of them are applied. onDestroy() ends the context before the
 * view.
 */
#include "config/mvc/application_config.h"

#include "config/games/match3_game_config.h"
#include "config/main_config.h"
#include "config/mvc/modules.h"
#include "config/mvc/view_config.h"
#include "model/assets/assets_config.h"
#include "model/data/data_config.h"
#include "model/dataStorage/data_storage.h"
#include "model/events/game_events.h"
#include "model/inventory/inventory.h"
#include "model/script/script_context.h"
#include "model/text/text_config.h"
#include "model/timers/timers.h"
#include "model/tutorial/tutorial_config.h"
#include "model/windows/windows_config.h"
#include "module/display/dragndrop/drag_n_drop.h"
#include "module/display/flyaway/fly_away_config.h"
#include "module/display/focus/focus.h"
#include "module/display/movable/movable.h"
#include "platform/display/mediate_stage.h"
#include "utils/errors.h"
#include "view/application_view.h"
#include "view/developer/developers_config.h"
#include "view/invalidate_status_view.h"
#include "view/static_preloader.h"
#include "view/windows/window_behaviours.h"

namespace config {

using model::AssetsConfig;
using model::DataConfig;
using model::dataStorage::DataStorageConfig;
using model::events::EventsConfig;
using model::inventory::InventoryConfig;
using model::script::ScriptConfig;
using model::text::TextConfig;
using model::timers::TimersConfig;
using model::tutorial::TutorialConfig;
using model::windows::WindowsConfig;
using module::display::DragNDropConfig;
using module::display::FlyAwayConfig;
using module::display::FocusConfig;
using module::display::MovableConfig;
using view::DevelopersConfig;

namespace {

/// In this order, each with those that it names itself before it.
template <class... Configurations>
void apply(Context& context) {
    (context.configure<Configurations>(), ...);
}

// The normal game and the match-3 test share one set of configurations, the editor gets its own
// with the bot. Any other mode throws, which ends configure() before the environment reaches the
// context.
void applyMode(Context& context, const ApplicationMode* mode) {
    if (mode == ApplicationMode::NORMAL || mode == ApplicationMode::MATH3_TEST) {
        apply<Match3GameConfig, GameWindowConfig, view::LineBehavioursConfig>(context);
    } else if (mode == ApplicationMode::MATH3_EDITOR) {
        apply<Match3EditorConfig, Match3BotConfig>(context);
    } else {
        NoMatchError::throwError();
    }
}

}  // namespace

void ApplicationConfig::init() {
    configure();
    Injector& injector = context_->injector();
    // The context is complete here but view_ isn't made yet, so whoever hears this notice can't
    // count on the view.
    injector.get<NtfInit>()->call();
    showView();
    // The notice is looked up once, here, and the listener keeps it, so a deactivation needs no
    // injector.
    display_->application().deactivated.add(
        this, [notice = injector.get<NtfDeactivate>()] { notice->call(); });
}

void ApplicationConfig::configure() {
    Injector& injector = context_->injector();
    // These values are mapped before any configuration is applied, so that each of those can
    // already ask for them.
    injector.map<ApplicationMode>().toValue(env_->mode());
    injector.map<IClientVersion>().toValue(env_->toClientVersion());
    injector.map<Clock>(view::MAIN_CLOCK).toValue(&display_->stage().clock());
    mediateStage(display_->stage(), context_->mediators());

    platform_.apply(*context_);
    apply<MainConfig, DataConfig, SocialConfig, SocialOfflineConfig, FriendsConfig,
          DevelopersConfig, DataStorageConfig, AssetsConfig, EventsConfig, TextConfig,
          WindowsConfig, TimersConfig, ProfileConfig, ScriptConfig, DropConfig, ViewConfig,
          CharacterConfig, OffersConfig, HomeConfig, InventoryConfig, ChestConfig, DecorConfig,
          BankConfig, InteriorConfig, LocationConfig, DiaryConfig, GiftsConfig, QuestsConfig,
          TutorialConfig, DragNDropConfig, FlyAwayConfig, MovableConfig, FocusConfig>(*context_);
    applyMode(*context_, env_->mode());
    // Comes after the configurations because they add handlers for the environment: ViewConfig's
    // handler maps the home screen command by the mode.
    context_->configure(env_);
    injector.map<ConfigEnvironment>().toValue(env_);
}

void ApplicationConfig::showView() {
    Injector& injector = context_->injector();
    view_ = make<view::ApplicationView>(env_->developerMode(),
                                        injector.get<model::display::IScreenSuspender>(),
                                        injector.get<model::IInvalidateResources>());
    // The game's name stays on top until the preloader has its pictures.
    Stage& stage = display_->stage();
    stage.addChildAt(view_, 0);
    // Goes right below the topmost child. If the stage held one child before, it is now [view,
    // child]; numChildren() - 1 is 1, which gives [view, status, child].
    stage.addChildAt(injector.create<view::InvalidateStatusView>(), stage.numChildren() - 1);
    view_->setScreen(make<view::StaticPreloaderScreenView>());
}

void ApplicationConfig::onDestroy() {
    // Mediators end first, while all that they know is whole.
    context_->destroy();
    // view_ is set in showView(), so it is still null when init() failed earlier, for instance on
    // an unknown mode.
    if (view_) view_->destroy();
}

}  // namespace config
