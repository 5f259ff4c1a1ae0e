/*
 * Looks up curves by name and compares them with known values at the quarter points, then
 * registers a new one.
 */
#include "platform/display/easing.h"

#include <gtest/gtest.h>

#include "platform/core/error.h"

namespace {

TEST(Easing, FollowsTheStandardCurves) {
    struct Case {
        const char* name;
        double quarter, half, threeQuarters;
    };
    // The plain curves are cubic: easeIn at 0.25 is 0.25³ = 0.015625, and easeOut mirrors it as 1
    // - 0.75³ = 0.578125. Back and elastic curves leave the range from 0 to 1 on purpose.
    const Case cases[] = {
        {"linear", 0.25, 0.5, 0.75},
        {"easeIn", 0.015625, 0.125, 0.421875},
        {"easeOut", 0.578125, 0.875, 0.984375},
        {"easeInOut", 0.0625, 0.5, 0.9375},
        {"easeOutIn", 0.4375, 0.5, 0.5625},
        {"easeInBack", -0.0641366, -0.0876975, 0.1825903},
        {"easeOutBack", 0.8174097, 1.0876975, 1.0641366},
        {"easeInOutBack", -0.0438488, 0.5, 1.0438488},
        {"easeOutElastic", 0.9116117, 1.015625, 1.0055243},
        {"easeInElastic", -0.0055243, -0.015625, 0.0883883},
        {"easeOutBounce", 0.4726563, 0.765625, 0.9726563},
        {"easeInBounce", 0.0273438, 0.234375, 0.5273438},
        {"easeInOutBounce", 0.1171875, 0.5, 0.8828125},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        const Easing curve = easing::named(each.name);
        EXPECT_NEAR(curve(0.25), each.quarter, 1e-6);
        EXPECT_NEAR(curve(0.5), each.half, 1e-6);
        EXPECT_NEAR(curve(0.75), each.threeQuarters, 1e-6);
        EXPECT_NEAR(curve(0), 0, 1e-12);
        // The end must be exact, not just near, so that whatever is animated lands on its target
        // value.
        EXPECT_EQ(curve(1), 1);
    }
}

TEST(Easing, TakesNewCurves) {
    // Has to come before the add, as the name is known from then on.
    EXPECT_THROW(easing::named("jump"), Error);
    easing::add("jump", [](double t) { return t < 1 ? 0.0 : 1.0; });
    EXPECT_EQ(easing::named("jump")(0.9), 0);
}

}  // namespace
