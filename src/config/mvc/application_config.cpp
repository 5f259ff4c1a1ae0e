#include "config/mvc/application_config.h"

#include "config/main_config.h"
#include "config/mvc/modules.h"
#include "config/mvc/view_config.h"
#include "model/assets/assets_config.h"
#include "model/data/data_config.h"
#include "model/dataStorage/data_storage.h"
#include "model/events/game_events.h"
#include "model/script/script_context.h"
#include "model/text/text_config.h"
#include "model/timers/timers.h"
#include "model/tutorial/tutorial_config.h"
#include "platform/display/mediate_stage.h"
#include "utils/errors.h"
#include "utils/on_triggered.h"
#include "view/first_screen.h"

namespace config {

using model::AssetsConfig;
using model::DataConfig;
using model::dataStorage::DataStorageConfig;
using model::events::EventsConfig;
using model::script::ScriptConfig;
using model::text::TextConfig;
using model::timers::TimersConfig;
using model::tutorial::TutorialConfig;

namespace {

/// In this order, each with those that it names itself before it.
template <class... Configurations>
void apply(Context& context) {
    (context.configure<Configurations>(), ...);
}

void applyMode(Context& context, const ApplicationMode* mode) {
    if (mode == ApplicationMode::NORMAL || mode == ApplicationMode::MATH3_TEST) {
        apply<Match3GameConfig, GameWindowConfig>(context);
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
    injector.get<NtfInit>()->call();
    showView();
    display_->application().deactivated.add(
        this, [notice = injector.get<NtfDeactivate>()] { notice->call(); });
}

void ApplicationConfig::configure() {
    Injector& injector = context_->injector();
    injector.map<ApplicationMode>().toValue(env_->mode());
    injector.map<IClientVersion>().toValue(env_->toClientVersion());
    mediateStage(display_->stage(), context_->mediators());

    platform_.apply(*context_);
    apply<MainConfig, DataConfig, SocialConfig, SocialOfflineConfig, FriendsConfig,
          DevelopersConfig, DataStorageConfig, AssetsConfig, EventsConfig, TextConfig,
          WindowsConfig, TimersConfig, ProfileConfig, ScriptConfig, DropConfig, ViewConfig,
          CharacterConfig, OffersConfig, HomeConfig, InventoryConfig, ChestConfig, DecorConfig,
          BankConfig, InteriorConfig, LocationConfig, DiaryConfig, GiftsConfig, QuestsConfig,
          TutorialConfig, DragNDropConfig, FlyAwayConfig, MovableConfig, FocusConfig>(*context_);
    applyMode(*context_, env_->mode());
    context_->configure(env_);
    injector.map<ConfigEnvironment>().toValue(env_);
}

void ApplicationConfig::showView() {
    Injector& injector = context_->injector();
    injector.ensure<model::display::IScreenSuspender>();
    const auto view = make<view::ApplicationView>(env_->developerMode(),
                                                  injector.get<model::display::IScreenSuspender>(),
                                                  injector.get<model::IInvalidateResources>());
    injector.map<view::IApplicationView>().toValue(view);
    Stage& stage = display_->stage();
    stage.addChildAt(view, 0);
    stage.clock().add(view);
    const auto fit = [&stage, view = view.get()] {
        view->setWidth(stage.stageWidth());
        view->setHeight(stage.stageHeight());
    };
    stage.on(DisplayEvent::Type::Resize, view.get(), fit);
    fit();

    const auto data = injector.get<model::IStaticData>();
    const auto storage = injector.get<model::dataStorage::IDataStorage>();
    onTriggered(this, allTrue(data->readyStatus(), storage->readyStatus()),
                [request = injector.get<view::NtfRequestHomeScreen>()] { request->call(); });
    data->start();
}

}  // namespace config
