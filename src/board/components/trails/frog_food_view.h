#pragma once

#include "board/animations/destroy/component_destroy_animation.h"
#include "board/components/game_component_view.h"

namespace view::games {

/// A dragonfly in a bubble. It matches like an item of its colour.
class FrogFoodView final : public TouchableGameComponentView {
public:
    using TouchableGameComponentView::TouchableGameComponentView;

    DisplayObject* helpImage() const override { return helpImage_.get(); }
    void showHelpImage() override;
    void hideHelpImage() override;

    /// The bubble bursts, the dragonfly stays for the frog.
    void onDestroyAnimationAdded() override;
    void release() override;

private:
    void createImage(bool centred) override;

    Ref<BoardImage> helpImage_;
    Ref<BaseFrameClip> glitter_;
    Ref<BoardImage> bubble_;
};

/// The dragonfly darts to the frog, which waits for it before it jumps or bites. Nobody else does.
class FrogFoodDestroyAnimation final : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

private:
    void play() override;
    Ref<IAnimation> getFlightTo(const GameComponentView& frog) const;
};

}  // namespace view::games
