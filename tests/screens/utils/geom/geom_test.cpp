/*
 * Checks pure geometry against numbers worked out by hand: fitting and aligning a rectangle in a
 * box, rectangles that move or grow as they show and hide, and points given as shares of a size.
 */
#include <gtest/gtest.h>

#include "platform/display/easing.h"
#include "screens/utils/geom/point_in_rect.h"
#include "screens/utils/geom/rectangle_effects.h"
#include "screens/utils/geom/rectangle_strategies.h"

namespace utils {
namespace {

TEST(RectangleFitStragegy, SizesARectangleForABox) {
    using Fit = RectangleFitStragegy;
    const Rectangle rect{7, 8, 100, 50};
    // FIT shrinks but doesn't enlarge: a box 50 wide turns 100 by 50 into 50 by 25. EXTEND grows
    // the rectangle by 4 until it touches two sides and centres it at y = 100. FIT_ALL grows it by
    // 8 to cover the box, so it overhangs by 200 on the left and on the right.
    const struct {
        Fit* strategy;
        double width, height;
        Rectangle result;
    } cases[] = {
        {Fit::NONE, 10, 10, rect},
        {Fit::FIT, 400, 400, rect},
        {Fit::FIT, 50, 50, {7, 8, 50, 25}},
        {Fit::EXTEND, 400, 400, {0, 100, 400, 200}},
        {Fit::FIT_ALL, 400, 400, {-200, 0, 800, 400}},
        {Fit::SCALE, 300, 10, {7, 8, 300, 10}},
        {Fit::ONLY_WIDTH, 300, 10, {7, 8, 300, 150}},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(each.strategy->apply({0, 0, each.width, each.height}, rect), each.result)
            << each.strategy->name();
    }
    // An empty rectangle has no proportions to scale by and comes back as it is.
    EXPECT_EQ(Fit::FIT->apply({0, 0, 10, 10}, {1, 2, 0, 0}), (Rectangle{1, 2, 0, 0}));
}

TEST(RectangleAlignStrategy, PlacesARectangleInABox) {
    using Align = RectangleAlignStrategy;
    // The box has 200 by 150 units to spare. Centring adds half of that to its corner at (10, 20),
    // which gives (110, 95).
    const std::pair<Align*, Point> cases[] = {{Align::CENTER, {110, 95}},
                                              {Align::BOTTOM, {110, 170}},
                                              {Align::BOTTOM_LEFT, {10, 170}},
                                              {Align::RIGHT, {210, 95}}};
    for (const auto& [strategy, place] : cases) {
        EXPECT_EQ(strategy->apply({10, 20, 300, 200}, {0, 0, 100, 50}),
                  (Rectangle{place.x, place.y, 100, 50}))
            << strategy->name();
    }
}

TEST(ShiftRectangle, ComesFromItsSideAndLeavesToIt) {
    const auto drop = ShiftRectangle::FromTopToBottom(easing::easeOutBack, easing::easeOut);
    EXPECT_EQ(drop->apply(200, 100, 0, true), (Rectangle{0, -100, 200, 100}));
    // At ratio 0 the directions differ: the rectangle arrives from one height above and leaves to
    // one height below. At 1 it is at rest either way.
    EXPECT_EQ(drop->apply(200, 100, 0, false), (Rectangle{0, 100, 200, 100}));
    for (const bool showing : {true, false}) {
        EXPECT_EQ(drop->apply(200, 100, 1, showing), (Rectangle{0, 0, 200, 100}));
    }
    // Effects made by separate calls are equal when their easings are.
    EXPECT_EQ(drop, ShiftRectangle::FromTopToBottom(easing::easeOutBack, easing::easeOut));
    EXPECT_FALSE(drop == ShiftRectangle::FromTopToBottom(easing::easeOut, easing::easeOut));
    EXPECT_EQ(ScaleRectangle::INSTANCE->apply(200, 100, 0.5, true), (Rectangle{50, 25, 100, 50}));
}

TEST(PointInRect, StandsAtAShareOfTheBox) {
    EXPECT_EQ(PointByRatio::BOTTOM_CENTER->get(2048, 1536), (Point{1024, 1536}));
    EXPECT_EQ(PointByRatio(0.5, 1).toString(), "PointByRatio(0.5, 1)");
    const PointInRectByRatioXY panel({-1, 0}, {0, -1}, easing::linear);
    // The x share runs from -1 to 0 and the y share from 0 to -1. A quarter of the way gives -0.75
    // of 400 and -0.25 of 100.
    EXPECT_EQ(panel.produce(0.25, 400, 100), (Point{-300, -25}));
}

}  // namespace
}  // namespace utils
