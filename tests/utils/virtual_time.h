#pragma once

#include <gtest/gtest.h>

#include "platform/core/time.h"

namespace utils {

/// Tests whose time moves only when they say so.
class VirtualTimeTest : public testing::Test {
protected:
    void SetUp() override { TimeSource::setCurrent(time_); }
    void TearDown() override {
        Timers::clear();
        TimeSource::setCurrent(nullptr);
    }

    /// Lets time pass, timer by timer.
    void pass(double ms) {
        const double end = time_->uptimeMs() + ms;
        while (Timers::nextDueMs() <= end) {
            time_->advance(std::max(Timers::nextDueMs() - time_->uptimeMs(), 0.0));
            Timers::run();
        }
        time_->advance(end - time_->uptimeMs());
    }

    Ref<VirtualTime> time_ = make<VirtualTime>();
};

}  // namespace utils
