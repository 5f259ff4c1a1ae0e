#include "app/config/mvc/game_root.h"

#include "app/config/mvc/platform_config.h"
#include "platform/core/time.h"
#include "platform/display/fonts.h"
#include "platform/display/images.h"
#include "platform/display/text_field.h"
#include "platform/system/application.h"
#include "platform/system/file.h"
#include "platform/system/window.h"
#include "services/config/build_settings.h"
#include "services/model/assets/game_assets.h"
#include "services/model/service/error_reports.h"

namespace config {

void GameRoot::init() {
    // Whatever goes wrong before the game has loaded its fonts can be told in this one. Without it
    // there is no game, and whoever started it must tell the player.
    Fonts::setFiles({{File::installation().at("asseets/fonts/Comfortaa-Bold.ttf").path(), 0.012}});
    Fonts::add("normal_ui", {});

    display_->stage().setMultiTouch(false);
    logo_ = make<view::StartLogo>(&display_->stage());
    display_->stage().addChild(logo_);

    Injector& injector = context_->injector();
    injector.map<UncaughtErrors>().toValue(errors_);
    injector.map<Application>().toValue(&display_->application());
    injector.map<Window>().toValue(&display_->window());
    injector.map<Stage>().toValue(&display_->stage());
    injector.map<view::StartLogo>().toValue(logo_);
    injector.map<BuildSettings>().toValue(BuildSettings::read());

    // What was put off to the next turn still belongs to what is saved at the end.
    display_->application().ending.add(this, [] { Timers::run(); });
    // The name is on the screen before anything else takes time.
    constexpr double firstPictureMs = 10;
    Timers::once(this, firstPictureMs, [this] { start(); });
}

void GameRoot::start() {
    try {
        reportErrors();
        application_ = make<ApplicationConfig>(context_, display_, env_, platform_);
    } catch (...) {
        fail(std::current_exception());
        throw;
    }
}

/// Sends errors to the server for as long as the game's name is shown: nobody else would.
void GameRoot::reportErrors() {
    model::service::mapTransport(injector(), *env_);
    reports_ = injector().get<model::service::ErrorReports>();
    errors_->happened.add(this, [this](const UncaughtErrors::Event& event) {
        if (logo_->parent()) reports_->sendError(event.error);
    });
}

void GameRoot::fail(const std::exception_ptr& error) {
    constexpr uint32_t black = 0x000000;
    constexpr uint32_t rose = 0xFFA0A0;
    Stage& stage = display_->stage();
    const auto text = make<TextField>(stage.stageWidth(), stage.stageHeight(), messageOf(error),
                                      "normal_ui", display_->window().screen().dpi / 2, rose);
    text->setName("#error");
    stage.addChild(make<Quad>(stage.stageWidth(), stage.stageHeight(), black));
    stage.addChild(text);
    logo_->hide();
    if (reports_) reports_->sendError(error);
    // The player closes the window; whoever started the program learns that it failed.
    display_->application().ending.add(this, [this] { display_->application().fail(1); });
}

void GameRoot::onDestroy() {
    if (application_) application_->destroy();
    context_->destroy();
    errors_->destroy();
}

Ref<ConfigEnvironment> desktopEnvironment(ApplicationMode* mode) {
    const BuildSettings build = BuildSettings::read();
    const auto env = make<ConfigEnvironment>(mode, appDescriptorId(), appDescriptorVersion("%d.%d"),
                                             appDescriptorVersion("%d.%d.%d"));
    env->setLogLevel(LogLevel::Warn).setLogIgnore({classOf<model::GameAssets>()});
    // Whoever makes levels needs the bot and the generator, and is no player to be taught.
    if (mode == ApplicationMode::MATH3_EDITOR) env->setDeveloperMode().setNoLessons();
    if (!build.contentServer.empty()) env->setResourceRoot(build.contentServer + "/static/%s/");
    if (!build.gameServer.empty()) env->setServicesRoot(build.gameServer);
    return env;
}

PlatformConfigurations desktopConfigurations() {
    return PlatformConfigurations()
        .add<DeviceRuntimeConfig>()
        .add<DesktopConfig>()
        .add<GameConfig>();
}

Ref<GameRoot> startOnDesktop(const Ref<Display>& display, ApplicationMode* mode) {
    return make<GameRoot>(display, desktopEnvironment(mode), desktopConfigurations());
}

}  // namespace config
