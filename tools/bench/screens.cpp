// The longest frame while the clouds move and while a window drops in: all that the game does in
// it, with handing the picture to the graphics card.

#include <algorithm>
#include <cstdlib>

#include "app/config/mvc/game_root.h"
#include "app/view/windows/settings/settings_window.h"
#include "bench.h"
#include "board/notify/game/game_signals.h"
#include "platform/system/application.h"
#include "platform/system/file.h"
#include "platform/system/jobs.h"
#include "platform/system/window.h"
#include "screens/model/display/error_message.h"
#include "screens/view/application/notify.h"
#include "screens/view/windows/language/language_choose_window.h"

namespace {

/// In milliseconds.
struct WorstFrames {
    double clouds = 0;
    /// While they are closed, screens are loaded and built.
    double behindClouds = 0;
    double windows = 0;
};

// Goes from the opening of the game through windows laid over it, into a game and back home. The
// order matters, since each step starts from what the one before left on the screen.
WorstFrames play(Display& display, Injector& injector) {
    // What `act` costs falls into the same measured time as the tick and the drawing after it.
    const auto frame = [&](const std::function<void()>& act = [] {}) {
        const double start = threadMs();
        act();
        display.application().advance(TickClock::tickMs);
        display.application().draw(display.window());
        return threadMs() - start;
    };
    WorstFrames worst;
    const auto changeScreen = [&] {
        const auto clouds = injector.get<model::display::IClounds>();
        // A fixed number of frames: what the clouds still do after 180 of them isn't counted here.
        for (int i = 0; i < 180; ++i) {
            const bool wasClear = clouds->clearStatus()->triggerValue();
            const bool wasClosed = clouds->closedStatus()->triggerValue();
            const double ms = frame();
            // The state is read before and after the frame. Closed at either end counts as behind
            // the clouds. A frame that begins clear and doesn't end closed counts nowhere, so the
            // one in which the clouds set out is left out.
            if (wasClosed || clouds->closedStatus()->triggerValue()) {
                worst.behindClouds = std::max(worst.behindClouds, ms);
            } else if (!wasClear) {
                worst.clouds = std::max(worst.clouds, ms);
            }
        }
    };
    // The frame of the opening and 40 more. It serves for clearing the queue too, so the frames in
    // which windows go away count in `windows` as well.
    const auto dropIn = [&](const std::function<void()>& open) {
        worst.windows = std::max(worst.windows, frame(open));
        for (int i = 0; i < 40; ++i) worst.windows = std::max(worst.windows, frame());
    };

    // The times of these two are dropped, so the very first frames enter no figure.
    for (int i = 0; i < 2; ++i) frame();
    changeScreen();
    dropIn([&] { injector.get<view::ISettingsWindow>()->display(); });
    dropIn([&] { injector.get<view::ILanguageChooseWindow>()->display(); });
    dropIn([&] { injector.get<view::IApplicationView>()->windowsQueue().clear(); });
    dropIn([&] { injector.get<model::display::IErrorMessage>()->requestNoInternet(); });
    dropIn([&] { injector.get<view::IApplicationView>()->windowsQueue().clear(); });
    injector.get<notify::NtfGameButtonClicked>()->call(nullptr, nullptr);
    changeScreen();
    injector.get<view::NtfRequestHomeScreen>()->call();
    changeScreen();
    return worst;
}

const Benchmark screens("screens", [](const Benchmark::Options&) {
    // The last argument, 0, leaves alone a value that is already set, so other drivers can be
    // chosen from outside.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    // A driver without a graphics card compiles shaders and paints on our thread. That isn't ours.
    setenv("GALLIUM_NOOP", "1", 0);
    TimeSource::setCurrent(make<VirtualTime>());
    const File folder = File::makeTemporary();
    File::setStorage(folder.path());
    const auto window = make<Window>("Pomki", 1280, 960);
    const auto display = make<Display>(make<Application>(), window);
    const auto game = config::startOnDesktop(display, config::ApplicationMode::NORMAL);
    const WorstFrames worst = play(*display, game->injector());
    // Taken apart in the reverse order of making. The folder goes last, after the jobs have
    // finished, because the storage points to it.
    game->destroy();
    display->destroy();
    window->destroy();
    Jobs::finish();
    folder.remove();
    return Benchmark::Figures{{"clouds_worst_ms", worst.clouds},
                              {"windows_worst_ms", worst.windows},
                              {"behind_clouds_worst_ms", worst.behindClouds}};
});

}  // namespace
