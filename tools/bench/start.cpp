// How long a player waits for the game's first picture: from the start of the program until it is
// on the screen.

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>

#include "app/config/mvc/game_root.h"
#include "bench.h"
#include "platform/system/application.h"
#include "platform/system/file.h"
#include "platform/system/window.h"

namespace {

constexpr const char* CHILD = "child";

/// Starts the game as `pomki` does and ends at once when the first picture is shown.
void playUntilFirstPicture() {
    const File folder = File::makeTemporary();
    File::setStorage(folder.path());
    const auto application = make<Application>();
    const auto window = make<Window>("Pomki", 1280, 960);
    const auto display = make<Display>(application, window);
    const auto game = config::startOnDesktop(display, config::ApplicationMode::NORMAL);
    // The next turn begins when the picture is out.
    application->drawing.addOnce(nullptr, [&folder] {
        Timers::once(nullptr, 0, [&folder] {
            (void)!write(STDOUT_FILENO, "!", 1);
            folder.remove();
            _exit(0);
        });
    });
    application->run(*window);
}

double firstPictureMs() {
    int out[2];
    if (pipe(out) != 0) throw Error("No pipe");
    const auto start = std::chrono::steady_clock::now();
    const pid_t child = fork();
    if (child == 0) {
        dup2(out[1], STDOUT_FILENO);
        close(out[0]);
        close(out[1]);
        execl("/proc/self/exe", "pomki-bench", "start", CHILD, nullptr);
        _exit(1);
    }
    close(out[1]);
    char sign = 0;
    const bool shown = read(out[0], &sign, 1) == 1;
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
    close(out[0]);
    waitpid(child, nullptr, 0);
    if (!shown) throw Error("The game ended without a picture");
    return time.count();
}

const Benchmark start("start", [](const Benchmark::Options& options) {
    if (!options.empty() && options.front() == CHILD) playUntilFirstPicture();
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    firstPictureMs();  // warms the files
    std::vector<double> times;
    for (int i = 0; i < 9; ++i) times.push_back(firstPictureMs());
    std::ranges::sort(times);
    return Benchmark::Figures{{"first_picture_ms", times[times.size() / 2]}};
});

}  // namespace
