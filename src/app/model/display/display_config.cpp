#include "app/model/display/display_config.h"

#include "app/assets/ui/vantor_ui_builder.h"
#include "app/view/windows/settings/settings_window.h"
#include "home/controller/show_start_logo.h"
#include "platform/system/application.h"
#include "screens/assets/ui/atlas_image_loader.h"
#include "screens/controller/show_fatal_error_window.h"
#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/model/display/clouds_mediator.h"
#include "screens/model/display/error_message.h"
#include "screens/model/display/screen_assets_group.h"
#include "screens/model/display/waiting_window.h"
#include "screens/model/display/working_status.h"
#include "screens/model/displayAnimation/display_animation_config.h"
#include "screens/model/displayImage/display_image_config.h"
#include "screens/model/displayInformation/information_panel.h"
#include "screens/model/video/display_video.h"
#include "screens/view/application/notify.h"
#include "screens/view/panels/full_screen_memory.h"
#include "screens/view/panels/fullscreen_button.h"
#include "services/model/logger/logger.h"

namespace model::display {
namespace {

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
    mediator<assets::AtlasImageLoader, assets::AtlasImageLoaderMediator>();
    mediator<view::ApplicationView, CloudsMediator>();
    mediator<view::ApplicationView, view::FullScreenMemory>();
    mediator<view::IFullscreenButton, view::FullscreenButtonMediator>();
    mediator<view::IFullscreenButtonSlide, view::FullscreenButtonSlideMediator>();
    map<video::IDisplayVideo>().toSingleton<video::DisplayVideo>();
    Config::configure<displayAnimation::DisplayAnimationConfig, displayImage::DisplayImageConfig,
                      displayInformation::DisplayInformationConfig,
                      displayScreen::DisplayScreenConfig, view::DisplaySettingsWindowConfig>();
    command<displayScreen::NtfRequestScreenEnterTasks, controller::ShowStartLogo>();
    map<FatalAction>("fatalAction").toValue(fatalAction_);
    command<logger::NtfErrorHappend, controller::ShowFatalErrorWindow>();
}

void DisplayDeviceConfig::configure() {
    const FatalAction end = [application = injector().get<Application>()](const auto& error) {
        application->fail(idOf(error));
    };
    context().configure(injector().create<DisplayConfig>(end));
}

}  // namespace model::display
