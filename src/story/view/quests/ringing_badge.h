#pragma once

#include "platform/display/frame_clip.h"
#include "screens/utils/tween/act.h"
#include "screens/view/effects/track_effects.h"
#include "utils/workflow/suspended.h"

namespace view::quests {

/// Lets a badge hop, and play its film every few seconds, until the handle is released.
inline Ref<ISuspended> ringBadge(FrameClip& badge, const Ref<Clock>& clock) {
    constexpr double secondsAtRest = 4;
    badge.setFrameDuration(0, secondsAtRest);
    badge.play();
    const auto hops = make<AlarmAnimation>(&badge);
    hops->setEnabled(true);
    return make<SuspendedCollection>(make<SuspendedAnimatable>(clock, &badge),
                                     make<SuspendedAnimatable>(clock, hops));
}

}  // namespace view::quests
