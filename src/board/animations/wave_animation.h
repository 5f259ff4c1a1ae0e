#pragma once

#include "board/animations/animation_factory.h"

namespace view::games {

/// Replays a plan that spreads over the board: its waves start at a steady beat, whether or not the
/// one before has ended. A wave with nothing to show keeps its beat, unless nothing came before it.
class WaveAnimation : public SerialAnimation {
protected:
    explicit WaveAnimation(IAnimationFactory& factory) : SerialAnimation(&factory.clock()) {}

    void addWave(const Ref<ParallelAnimation>& wave) {
        ++beats_;
        if (wave->empty()) return;
        addNextAnimation(wave, empty() ? 0 : beats_ * IAnimationFactory::destroysTimeInterval,
                         false);
        beats_ = 0;
    }

private:
    int beats_ = 0;
};

}  // namespace view::games
