#pragma once

#include <string>

#include "platform/display/clock.h"
#include "utils/enum.h"

namespace utils {

class SmoothValueState final : public Enum<SmoothValueState> {
public:
    static Constant ACTIVE, TRANSITION, NOT_ACTIVE;
    using Enum::Enum;
};
inline SmoothValueState::Constant SmoothValueState::ACTIVE = define("active");
inline SmoothValueState::Constant SmoothValueState::TRANSITION = define("transition");
inline SmoothValueState::Constant SmoothValueState::NOT_ACTIVE = define("not active");

/// A number that goes to one end while it is active and to the other while it isn't, at a steady
/// speed and from wherever it stands: a dim, a panel that slides in.
class SmoothValue final : public IActiveAnimatable {
public:
    explicit SmoothValue(bool active = false, double seconds = 0.3, double min = 0, double max = 1);

    double position() const { return min_ + share_ * (max_ - min_); }
    SmoothValueState* state() const { return state_; }

    bool active() const { return active_; }
    /// A number that has to turn round on its way first lets the ticks of `skip` pass.
    void setActive(bool active);
    /// Goes to the end at once.
    void jumpTo(bool active);

    /// So many ticks pass before it moves. One, unless said otherwise: the first tick after a new
    /// view was built is a long one.
    void skip(int ticks) { skipped_ = ticksToSkip_ = ticks; }

    bool advanceTime(double seconds) override;

private:
    const double seconds_;
    const double min_;
    const double max_;
    bool active_;
    double share_;
    SmoothValueState* state_;
    int skipped_ = 1;
    int ticksToSkip_ = 1;
};

}  // namespace utils
