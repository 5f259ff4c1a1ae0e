/*
 * Sends one finger's touches to a view on a bare stage and compares the signals it gives, in
 * order, with the expected text. A touch counts as a tap until it strays far enough along one
 * axis; then the view reports a single move and no click.
 */
#include "board/field/touchable_view.h"

#include <gtest/gtest.h>

#include "platform/display/images.h"
#include "platform/display/stage.h"

namespace view::games {
namespace {

TEST(TouchableViewTest, TellsTapsFromDrags) {
    struct Case {
        std::vector<Point> way;
        const char* told;
        double scale = 1;
        bool enabled = true;
    };
    // At 29 on both axes it is still a tap, so the axes are measured apart, while 30 on one is a
    // drag. At half scale, 15 on the stage is enough. A release at 100 lies beyond the quad's 90
    // and is no click.
    const Case cases[] = {
        {{{40, 40}}, "touched clicked "},
        {{{40, 40}, {69, 69}}, "touched clicked "},
        {{{40, 40}, {70, 40}, {85, 40}}, "touched moved 30,0 "},
        {{{40, 40}, {45, 10}}, "touched moved 5,-30 "},
        {{{80, 40}, {100, 40}}, "touched "},
        {{{20, 20}, {35, 20}}, "touched moved 15,0 ", 0.5},
        {{{40, 40}, {80, 40}}, "", 1, false},
    };
    for (const Case& each : cases) {
        const auto stage = make<Stage>(200, 200);
        const auto surface = make<TouchableView>();
        surface->addChild(make<Quad>(90, 90));
        surface->setScale(each.scale);
        surface->setMinMoveOffset(30);
        // Enabled first, so that the last case switches off a view that was on.
        surface->setEnabled(true);
        surface->setEnabled(each.enabled);
        stage->addChild(surface);
        std::ostringstream told;
        surface->touched.add(nullptr, [&] { told << "touched "; });
        surface->clicked.add(nullptr, [&] { told << "clicked "; });
        surface->moved.add(
            nullptr, [&](const Point& by) { told << "moved " << by.x << "," << by.y << " "; });

        stage->touchBegan(1, each.way.front());
        for (const Point& place : each.way) stage->touchMoved(1, place);
        stage->touchEnded(1, each.way.back());
        EXPECT_EQ(told.str(), each.told);
        stage->destroy();
    }
}

}  // namespace
}  // namespace view::games
