/*
 * Prepares the context for the view: services, notices, the command that loads static data and the
 * mediator for application errors. The home screen command can't be chosen at once, since it
 * depends on the mode, so a handler maps it when the environment is given to the context.
 */
#include "config/mvc/view_config.h"

#include "config/config_environment.h"
#include "config/mvc/modules.h"
#include "model/data/load_system_static_data.h"
#include "utils/errors.h"
#include "view/active_screen_rule.h"
#include "view/active_screen_trigger_fabric.h"
#include "view/application_errors_mediator.h"
#include "view/back_button_service.h"
#include "view/first_screen.h"

namespace config {
namespace {

void mapFirstScreen(CommandMap& commands, const ApplicationMode* mode) {
    using view::NtfRequestHomeScreen;
    if (mode == ApplicationMode::NORMAL) {
        commands.map<NtfRequestHomeScreen, view::ShowHomeScreen>();
    } else if (mode == ApplicationMode::MATH3_TEST) {
        commands.map<NtfRequestHomeScreen, view::ShowMath3TestHomeScreen>();
    } else {
        NoMatchError::throwError();
    }
}

}  // namespace

void ViewConfig::configure() {
    Config::configure<HiddenObjectConfig>();
    // The handler holds a reference to the command map and not to this object, so it needs the map
    // to be alive when it runs, but not this configuration.
    context().addConfigHandler<ConfigEnvironment>(
        [&commands = context().commands()](ConfigEnvironment& env) {
            mapFirstScreen(commands, env.mode());
        });
    map<view::IActiveScreenTriggerFabric>().toSingleton();
    model::rules::Type::add<view::ActiveScreenAsset>("activeScreen");
    map<view::IBackButtonService>().toSingleton();
    injector().ensure<view::NtfActiveScreenAdded>();
    injector().ensure<view::NtfActiveScreenRemoved>();
    injector().ensure<view::NtfApplicationViewReady>();
    command<model::NtfRequestStaticData, model::LoadViewStaticData>();
    mediator<view::ApplicationView, view::ApplicationErrorsMediator>();
}

}  // namespace config
