// What a level costs on the screen: opening it, and the frames in which a whole board of the
// largest size bursts and falls. The work of the graphics driver is left out of both.

#include <algorithm>
#include <ctime>
#include <numeric>

#include "bench.h"
#include "game.h"
#include "level_player.h"
#include "match3/boards.h"
#include "platform/display/dry_painter.h"
#include "platform/display/renderer.h"
#include "platform/system/application.h"

namespace {

/// Of all threads: pictures are decoded beside the game.
double processMs() {
    return 1000.0 * static_cast<double>(std::clock()) / CLOCKS_PER_SEC;
}

/// Nine rows of eleven on gold, with two blenders that clear it all.
Ref<match3::LevelAsset> fullestBoard() {
    std::string drawing;
    for (int row = 0; row < 9; ++row) {
        for (int column = 0; column < 11; ++column) {
            const bool blender = row == 4 && (column == 4 || column == 5);
            drawing += row == 0 ? "^" : "";
            drawing += blender ? ".+blender " : "?+typed_cell_silver ";
        }
        drawing += "\n";
    }
    const Ref<match3::LevelAsset> level = match3::test::levelOf(drawing);
    level->tasks = {{.id = "item1", .count = 500}, {.id = "item2", .count = 500}};
    return level;
}

const Benchmark level("level", [](const Benchmark::Options& options) {
    Scenario scenario(playGame("normal", {}, false, {}, playerOf(options)));
    LevelPlayer player(scenario);
    Stage& stage = scenario.display().stage();
    Renderer renderer;
    // As many calls as for a whole screen, though few pixels are filled.
    const auto draw = [&] {
        stage.setRequiresRedraw();
        renderer.draw(stage, 64, 48);
        return renderer.figures().drawCalls;
    };
    scenario.wait(5);

    std::vector<double> openings;
    for (const int index : {1, 10, 20, 30, 40}) {
        const double start = processMs();
        player.open(index);
        openings.push_back(processMs() - start);
    }

    player.open(fullestBoard());
    player.swap({4, 4}, {4, 5});
    std::vector<double> frames;
    int drawCalls = 0;
    while (!player.free()) {
        const double start = threadMs();
        scenario.wait(Application::tickSeconds);
        DryPainter().draw(stage);
        frames.push_back(threadMs() - start);
        drawCalls = std::max(drawCalls, draw());
        scenario.rethrowUncaught();
    }
    std::ranges::sort(frames);
    const double total = std::accumulate(frames.begin(), frames.end(), 0.0);
    return Benchmark::Figures{{"first_open_ms", openings.front()},
                              {"open_ms", *std::max_element(openings.begin() + 1, openings.end())},
                              {"frames", frames.size()},
                              {"ms_per_frame", total / static_cast<double>(frames.size())},
                              {"worst_frame_ms", frames.back()},
                              {"draw_calls", drawCalls}};
});

}  // namespace
