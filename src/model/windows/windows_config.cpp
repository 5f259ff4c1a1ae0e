/*
 * Connects the window services, the input request and the mediators that serve windows by the
 * interfaces they implement.
 */
#include "model/windows/windows_config.h"

#include "model/windows/banner_window.h"
#include "model/windows/window_catcher.h"
#include "view/windows/input/input_window.h"
#include "view/windows/window_behaviours.h"

namespace model::windows {

using namespace view;

void WindowsConfig::configure() {
    map<IWindowCatcher>().toSingleton();
    map<IBannerWindow>().toSingleton();
    command<NtfRequestInput, ShowInputWindow>();
    mediator<InputMessageView, InputMessageMediator>();
    mediator<IWindowWithPresentationSound, WindowWithPresentationSoundMediator>();
    mediator<IWindowWithButtonBack, WindowWithButtonBackMediator>();
    // Covers windows that lack IWindowWithButtonBack, so a window gets one of the two back button
    // mediators and not both.
    context()
        .mediators()
        .mapUnless<IWindow, IWindowWithButtonBack, WindowWithOutButtonBackMediator>();
}

}  // namespace model::windows
