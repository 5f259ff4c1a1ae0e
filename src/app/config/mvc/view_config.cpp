#include "app/config/mvc/view_config.h"

#include "app/view/preloader/static_preloader.h"
#include "editor/controller/game/editor/show_match3_editor_screen.h"
#include "editor/view/math3Home/math3_home_view.h"
#include "home/controller/show_home_screen.h"
#include "home/model/hidddenObject/hidden_objects.h"
#include "screens/view/application/application_errors_mediator.h"
#include "screens/view/application/application_mediator.h"
#include "screens/view/application/back_button_service.h"
#include "screens/view/screen/active_screen_rule.h"
#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "screens/view/screen/screen_mediator.h"
#include "screens/view/windows/confirm_window.h"
#include "screens/view/windows/window_mediator.h"
#include "services/config/config_environment.h"
#include "services/model/data/load_system_static_data.h"
#include "tutorial/controller/show_welcome_screen.h"
#include "utils/errors.h"

namespace config {
namespace {

void mapFirstScreen(CommandMap& commands, const ApplicationMode* mode) {
    using namespace controller;
    using view::NtfRequestHomeScreen;
    if (mode == ApplicationMode::NORMAL) {
        commands.map<NtfRequestHomeScreen, ShowHomeScreen, IsWelcomTutorialCompleted>();
        commands.map<NtfRequestHomeScreen, ShowWelcomeScreen, IsNOTWelcomTutorialCompleted>();
    } else if (mode == ApplicationMode::MATH3_TEST) {
        commands.map<NtfRequestHomeScreen, ShowMath3TestHomeScreen>();
    } else if (mode == ApplicationMode::MATH3_EDITOR) {
        commands.map<NtfRequestHomeScreen, ShowMatch3EditorScreen>();
    } else {
        NoMatchError::throwError();
    }
}

}  // namespace

void ViewConfig::configure() {
    Config::configure<model::hidddenObject::HiddenObjectConfig>();
    context().addConfigHandler<ConfigEnvironment>([&context = context()](ConfigEnvironment& env) {
        context.injector().map<IScreenResolution>().toProvider(
            make<ScreenResolutionProvider>(env.forcedScaleFactor()));
        mapFirstScreen(context.commands(), env.mode());
    });
    map<view::IActiveScreenTriggerFabric>().toSingleton();
    model::rules::Type::add<view::ActiveScreenAsset>("activeScreen");
    map<view::IBackButtonService>().toSingleton();
    injector().ensure<view::NtfActiveScreenAdded>();
    injector().ensure<view::NtfActiveScreenRemoved>();
    injector().ensure<view::NtfApplicationViewReady>();
    command<model::NtfRequestStaticData, model::LoadViewStaticData>();
    mediator<view::ApplicationView, view::ApplicationMediator>();
    mediator<view::ApplicationView, view::ApplicationErrorsMediator>();
    mediator<view::IScreenView, view::ScreenMediator>();
    mediator<view::IWindow, view::WindowMediator>();
    mediator<view::ConfirmWindowView, view::ConfirmWindowMediator>();
    mediator<view::StaticPreloaderScreenView, view::StaticPreloaderScreenMediator>();
    mediator<view::StaticProfilePreloaderView, view::StaticProfilePreloaderMediator>();
}

}  // namespace config
