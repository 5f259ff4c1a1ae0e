#pragma once

#include <vector>

#include "platform/display/tween.h"

namespace view {

/// The lessons in pictures: each picture pops up in its turn, together with the arrow that leads to
/// it. The first has none.
struct PictureStep {
    DisplayObject* picture;
    DisplayObject* arrow = nullptr;
    /// In seconds.
    double delay;
};

inline void revealPictures(Clock& clock, const std::vector<PictureStep>& steps) {
    const auto rise = [&clock](DisplayObject* target, double delay) {
        const auto tween = make<Tween>(target, 0.4, easing::easeOutBack);
        tween->setDelay(delay);
        clock.add(tween);
        return tween;
    };
    for (const auto& [picture, arrow, delay] : steps) {
        picture->setScale(0);
        rise(picture, delay)->scaleTo(1);
        if (!arrow) continue;
        arrow->setAlpha(0);
        rise(arrow, delay)->fadeTo(1);
    }
}

}  // namespace view
