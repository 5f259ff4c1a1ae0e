// What the home screen costs: the way there from the start of the program, and the frames while the
// player pushes about the fullest scene. The work of the graphics driver is left out of the frames,
// but not out of the memory.

#include <sys/resource.h>

#include <algorithm>
#include <cmath>
#include <ctime>
#include <numeric>

#include "bench.h"
#include "game.h"
#include "home/model/decor/decor_list.h"
#include "home/view/home/location/location_view.h"
#include "level_player.h"
#include "platform/controls/scroller.h"
#include "platform/display/dry_painter.h"
#include "platform/display/renderer.h"
#include "platform/system/application.h"

namespace {

constexpr int DECOR = 40;
constexpr double SECONDS = 10;

/// One piece after another of all that can stand in a place.
void fillWithDecor(Injector& game) {
    using namespace model::inventory;
    std::vector<Ref<DecorInventoryItemAsset>> all;
    for (const auto& each : game.get<InventoryItemAssetsList>()->list()) {
        if (auto decor = cast<DecorInventoryItemAsset>(each)) all.push_back(decor);
    }
    for (size_t i = 0; i < DECOR; ++i) {
        game.get<model::decor::IDecorList>()->createDecor(all[i % all.size()]);
    }
}

const Benchmark home("home", [](const Benchmark::Options& options) {
    Scenario scenario(playGame("normal", {}, false, {}, playerOf(options)));
    scenario.setSize(1280, 960);  // in which the game opens
    LevelPlayer player(scenario);
    player.waitForHome();
    // Of all threads since the program began: pictures are decoded beside the game.
    const double start = 1000.0 * static_cast<double>(std::clock()) / CLOCKS_PER_SEC;

    Injector& game = injectorOf(scenario);
    if (options.empty()) fillWithDecor(game);
    scenario.wait(60);  // each of them is shown as it lands

    Stage& stage = scenario.display().stage();
    auto& scene =
        dynamic_cast<Scroller&>(*game.get<view::home::ICurrentLocationView>()->worldClip().clip());
    Renderer renderer;
    std::vector<double> frames;
    int drawCalls = 0;
    for (double time = 0; time < SECONDS; time += Application::tickSeconds) {
        scene.scrollTo((0.5 + 0.5 * std::sin(time)) * scene.maxScrollX(),
                       (0.5 + 0.5 * std::cos(1.7 * time)) * scene.maxScrollY());
        const double before = threadMs();
        scenario.wait(Application::tickSeconds);
        DryPainter().draw(stage);
        frames.push_back(threadMs() - before);
        if (frames.size() % 30 == 1) {
            stage.setRequiresRedraw();
            renderer.draw(stage, 64, 48);
            drawCalls = std::max(drawCalls, renderer.figures().drawCalls);
        }
        scenario.rethrowUncaught();
    }
    std::ranges::sort(frames);
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    const double total = std::accumulate(frames.begin(), frames.end(), 0.0);
    return Benchmark::Figures{{"ms_per_frame", total / static_cast<double>(frames.size())},
                              {"worst_frame_ms", frames.back()},
                              {"draw_calls", drawCalls},
                              {"start_to_home_ms", start},
                              {"peak_mb", usage.ru_maxrss / 1024}};
});

}  // namespace
