#pragma once

#include "view/games/components/game_component_view.h"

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

}  // namespace view::games
