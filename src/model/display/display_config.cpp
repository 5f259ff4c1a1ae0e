/*
 * Wires up what screens and windows share: singletons, mediators, commands and the configs of the
 * narrower areas. What happens on a fatal error is not decided in DisplayConfig but handed to its
 * constructor. DisplayDeviceConfig is one such supplier: it builds an action that ends the
 * application and then configures DisplayConfig with it.
 */
#include "model/display/display_config.h"

#include "assets/ui/vantor_ui_builder.h"
#include "controller/show_fatal_error_window.h"
#include "controller/show_start_logo.h"
#include "model/display/async_screen_tasks_queue.h"
#include "model/display/clouds_mediator.h"
#include "model/display/error_message.h"
#include "model/display/screen_assets_group.h"
#include "model/display/waiting_window.h"
#include "model/display/working_status.h"
#include "model/displayAnimation/display_animation_config.h"
#include "model/displayImage/display_image_config.h"
#include "model/displayInformation/information_panel.h"
#include "model/logger/logger.h"
#include "model/video/display_video.h"
#include "platform/system/application.h"
#include "view/fullscreen_button.h"
#include "view/notify.h"
#include "view/windows/settings/settings_window.h"

namespace model::display {
namespace {

// An exception_ptr can't be inspected directly, so it is rethrown and caught by type. An Error
// with id 7 gives 7, and an exception of another type gives 0. The pointer must not be null, as
// rethrowing a null one is undefined.
int idOf(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const Error& known) {
        return known.id();
    } catch (...) {
        return 0;
    }
}

}  // namespace

void DisplayConfig::configure() {
    // The qualified name is needed: the configure() of this class hides the base's template of the
    // same name.
    Config::configure<logger::LoggerConfig>();
    injector().ensure<view::NtfWindowAdded>();
    injector().ensure<view::NtfWindowRemoved>();
    injector().ensure<NtfRequestDisplayData>();
    map<IScreenAssetsGroup>().toSingleton();
    map<LayoutBuilder>().toSingleton<assets::VantorUIBuilder>();
    map<IDisplayData>().toSingleton<DisplayData>();
    map<WorkingCutSceneStatus>().toSingleton();
    map<IScreenSuspender>().toSingleton();
    map<IAsyncScreenTasksQueue>().toSingleton();
    map<IWaitingWindow>().toSingleton();
    map<IErrorMessage>().toSingleton();
    mediator<view::ApplicationView, CloudsMediator>();
    mediator<view::IFullscreenButton, view::FullscreenButtonMediator>();
    mediator<view::IFullscreenButtonSlide, view::FullscreenButtonSlideMediator>();
    map<video::IDisplayVideo>().toSingleton<video::NoDisplayVideo>();
    Config::configure<displayAnimation::DisplayAnimationConfig, displayImage::DisplayImageConfig,
                      displayInformation::DisplayInformationConfig,
                      displayScreen::DisplayScreenConfig, view::DisplaySettingsWindowConfig>();
    command<displayScreen::NtfRequestScreenEnterTasks, controller::ShowStartLogo>();
    map<FatalAction>("fatalAction").toValue(fatalAction_);
    command<logger::NtfErrorHappend, controller::ShowFatalErrorWindow>();
}

void DisplayDeviceConfig::configure() {
    // The application is fetched now and captured by value, so the action needs neither this
    // config nor the injector when an error comes much later.
    const FatalAction end = [application = injector().get<Application>()](const auto& error) {
        application->fail(idOf(error));
    };
    // The action goes in as the constructor argument that follows Inject.
    context().configure(injector().create<DisplayConfig>(end));
}

}  // namespace model::display
