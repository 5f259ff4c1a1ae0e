#pragma once

#include "board/animations/destroy/component_destroy_animation.h"

namespace view::games {

/// A board splinters, and the leaves that lay on it sail down.
class BoardsDestroyAnimation final : public MultilevelComponentDestroyWithTaskUpdateAnimation {
public:
    using MultilevelComponentDestroyWithTaskUpdateAnimation::
        MultilevelComponentDestroyWithTaskUpdateAnimation;

    void stop() override;
    void release() override;

private:
    void play() override;
    Ref<IAnimation> createDestroyAnimation() override;

    Ref<BaseFrameClip> leaves_;
};

}  // namespace view::games
