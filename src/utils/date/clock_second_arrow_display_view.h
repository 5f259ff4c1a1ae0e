#pragma once

#include "platform/core/time.h"

namespace utils {

/// Turns a clock's second hand, a step of six degrees each second.
class ClockSecondArrowDisplayView final : public ISuspended {
public:
    /// `arrow` is a display object; the times are in milliseconds.
    explicit ClockSecondArrowDisplayView(Ref<Object> arrow, double startValue = 0,
                                         double updateInterval = 1000);
    void init() override;
    void release() override;

private:
    void tick();

    Ref<Object> arrow_;
    double value_;
    double updateInterval_;
    Ref<Timer> timer_;
};

}  // namespace utils
