/*
 * Registers the window services as singletons, the command that opens an input window, and the
 * mediators that windows get by the interface they implement.
 */
#include "screens/model/windows/windows_config.h"

#include "screens/model/windows/banner_window.h"
#include "screens/model/windows/window_catcher.h"
#include "screens/view/windows/input/input_window.h"
#include "screens/view/windows/window_behaviours.h"

namespace model::windows {

using namespace view;

void WindowsConfig::configure() {
    map<IWindowCatcher>().toSingleton();
    map<IBannerWindow>().toSingleton();
    command<NtfRequestInput, ShowInputWindow>();
    mediator<InputMessageView, InputMessageMediator>();
    mediator<IWindowWithPresentationSound, WindowWithPresentationSoundMediator>();
    mediator<IWindowWithButtonBack, WindowWithButtonBackMediator>();
    // The counterpart of the mapping above: it covers windows that don't implement
    // `IWindowWithButtonBack`.
    context()
        .mediators()
        .mapUnless<IWindow, IWindowWithButtonBack, WindowWithOutButtonBackMediator>();
}

}  // namespace model::windows
