#include "platform/display/touch_handle.h"

#include <gtest/gtest.h>

#include "platform/display/box.h"
#include "platform/display/stage.h"

namespace {

TEST(TouchHandle, CountsTaps) {
    const Ref<Stage> stage = make<Stage>(1000, 1000);
    Box* box = addBox(*stage, "box", 100, 100, 100, 100);
    int taps = 0;
    const Ref<TouchHandle> handle = make<TouchHandle>(box, [&] { ++taps; });
    const auto tapsAfter = [&](const std::function<void()>& meanwhile) {
        taps = 0;
        stage->touchBegan(1, {150, 150});
        meanwhile();
        stage->touchEnded(1, {150, 150});
        return taps;
    };
    EXPECT_EQ(tapsAfter([] {}), 1);
    EXPECT_EQ(tapsAfter([&] { handle->cancelClick(); }), 0);
    EXPECT_EQ(tapsAfter([&] { handle->setEnabled(false); }), 0);
    // The handle sees this touch only from its middle on. It counts all the same: the `cancelClick`
    // above was for an earlier one.
    EXPECT_EQ(tapsAfter([&] { handle->setEnabled(true); }), 1);
    handle->cancelClick();
    handle->setEnabled(false);
    EXPECT_EQ(tapsAfter([&] { handle->setEnabled(true); }), 0);
    EXPECT_EQ(tapsAfter([] {}), 1);
    EXPECT_EQ(tapsAfter([&] { handle->release(); }), 0);
}

}  // namespace
