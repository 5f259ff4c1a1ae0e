/*
 * Finds the segment of a track that covers a moment and asks its animation for the value.
 */
#include "screens/utils/tween/animation.h"

namespace utils {

ITrackAnimation* ITrackAnimation::add(double seconds, Ref<const IAnimation> animation) {
    segments_.push_back({end_, seconds, std::move(animation)});
    end_ += seconds;
    return this;
}

double ITrackAnimation::valueAt(double seconds, double before) const {
    for (const Segment& segment : segments_) {
        if (seconds < segment.start) break;
        // A shared border belongs to the earlier segment: with segments of 1 and 2 seconds, moment
        // 1 ends the first.
        if (seconds > segment.start + segment.seconds) continue;
        const double passed = seconds - segment.start;
        return segment.animation->getRatio(segment.seconds > 0 ? passed / segment.seconds : 1);
    }
    return seconds > end_ ? lastValue() : before;
}

double ITrackAnimation::lastValue() const {
    return segments_.empty() ? 0 : segments_.back().animation->getRatio(1);
}

}  // namespace utils
