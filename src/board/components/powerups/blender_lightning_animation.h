#pragma once

#include "board/animations/animation_factory.h"

namespace view::games {

/// One bolt from a blender to what it strikes, and a flare there. Whoever makes it hands it to the
/// blender's cell view, which releases it after the move.
class BlenderLightningAnimation final : public ParallelAnimation {
public:
    /// With `shine`, what is struck stays lit until it is destroyed.
    BlenderLightningAnimation(IAnimationFactory& factory, GameObjectView& blender,
                              GameObjectView& target, bool shine = true);

    /// For a target that outlasts the hit: it stays lit only until these bolts are over.
    void shineUntilEndOf(CompositeAnimation& bolts);

    void start(Completed onComplete = {}) override;
    void release() override;

private:
    Point middleOf(const GameObjectView& view) const;
    void lightUp();

    IAnimationFactory& factory_;
    Ref<GameObjectView> blender_;
    Ref<GameObjectView> target_;
    bool shine_;
    Ref<TiledImage> lightning_;
    Ref<BaseFrameClip> flare_;
};

}  // namespace view::games
