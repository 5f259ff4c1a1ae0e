#pragma once

#include <initializer_list>

#include "screens/utils/tween/animation.h"

namespace utils {

/// On to a value, from where the step before has ended.
struct TrackStep {
    double seconds;
    double to;
    double (*curve)(double) = easing::linear;
};

/// A value that takes these steps once, and then stays.
inline Ref<const ITrackAnimation> track(double from, std::initializer_list<TrackStep> steps) {
    const auto made = make<OneTimeAnimation>();
    for (const TrackStep& step : steps) {
        made->add(step.seconds, make<EasingAnimation>(from, step.to, step.curve));
        from = step.to;
    }
    return made;
}

}  // namespace utils
