/*
 * Compares curves, which turn a share of the way into a point, and easings, which turn a share of
 * time into progress, with values worked out by hand or from the cubic formula.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "screens/utils/curves/bezier_ease.h"
#include "screens/utils/curves/curve.h"

namespace utils {
namespace {

TEST(Curve, GivesAPointForEachShareOfTheWay) {
    const auto line = make<Linear>(Point{0, 0}, Point{3, 4});
    EXPECT_EQ(line->length(), 5);
    EXPECT_EQ(line->pointByRatio(0.5), (Point{1.5, 2}));
    // Shares beyond 1 go on along the line.
    EXPECT_EQ(line->pointByRatio(2), (Point{6, 8}));
    EXPECT_EQ(make<Linear>(Point{3, 4})->length(), 0);

    // The middle point only pulls: at 0.5 the weights are 0.25, 0.5 and 0.25, so x is 5 + 2.5. The
    // length adds the two legs, 10 + 10, and isn't that of the arc.
    const auto bow = make<Byzier>(Point{0, 0}, Point{10, 0}, Point{10, 10});
    EXPECT_EQ(bow->length(), 20);
    EXPECT_EQ(bow->pointByRatio(0.5), (Point{7.5, 2.5}));

    // The line takes the first 0.3 of the way, so 0.15 is half of it. At 0.3 itself the bow
    // already counts, and its start is (0, 0).
    const auto joined = make<JoinedCurve>(0.3, line, bow);
    EXPECT_EQ(joined->pointByRatio(0.15), (Point{1.5, 2}));
    EXPECT_EQ(joined->pointByRatio(0.3), (Point{0, 0}));
    EXPECT_EQ(joined->pointByRatio(1), (Point{10, 10}));
    EXPECT_EQ(joined->length(), 25);

    const auto moved = make<CurveWithOffset>(joined);
    moved->offset(100, 200);
    EXPECT_EQ(moved->pointByRatio(1), (Point{110, 210}));
}

/// The curve's points follow from its parameter; the easing has to find the parameter of a time.
TEST(BezierEase, FindsTheWayOfATime) {
    const double handles[][4] = {
        {0.25, 0.1, 0.25, 1}, {0.45, 0.55, 0.45, 0.55}, {0.6, 0.4, 0.6, 0.4}, {0, 0.9, 1, -0.5}};
    for (const auto& h : handles) {
        const BezierEase ease(h[0], h[1], h[2], h[3]);
        EXPECT_EQ(ease(0), 0);
        EXPECT_EQ(ease(1), 1);
        for (double t = 0.05; t < 1; t += 0.05) {
            // One coordinate of a cubic Bezier curve from 0 to 1 with handles a and b; x is the
            // time and y the progress.
            const auto axis = [&](double a, double b) {
                return 3 * a * t * (1 - t) * (1 - t) + 3 * b * t * t * (1 - t) + t * t * t;
            };
            EXPECT_NEAR(ease(axis(h[0], h[2])), axis(h[1], h[3]), 2e-3) << h[0] << " at " << t;
        }
    }
    EXPECT_EQ(BezierEase(0.5, 0.5, 0.5, 0.5)(0.3), 0.3);
    // The x values of the handles are held between 0 and 1, so 2 acts as 1 and -1 as 0.
    const BezierEase clamped(2, 0, -1, 1);
    const BezierEase same(1, 0, 0, 1);
    EXPECT_EQ(clamped(0.2), same(0.2));
}

}  // namespace
}  // namespace utils
