#pragma once

#include "board/animations/core/composite_animations.h"
#include "board/components/game_component_view.h"
#include "match3/components/barriers/clover.h"
#include "screens/utils/display/sprites.h"

namespace view::games {

/// A clover that spins slowly, over a swirl as large as the square of cells that it turns. The
/// swirl lies under the items, and so in another layer.
class CloverView final : public TouchableGameComponentView {
public:
    using TouchableGameComponentView::TouchableGameComponentView;

    /// Both spin faster while the items go round.
    void onSwirlStart() { setTurnTimes(0.5, 1); }
    void onSwirlComplete() { setTurnTimes(4, 8); }

    void setX(double x) override;
    void setY(double y) override;
    void setAlpha(double alpha) override;
    void setVisible(bool visible) override;
    void release() override;

private:
    void createImage(bool centred) override;
    Ref<RotateSprite> spin(const Ref<BoardImage>& picture);
    bool clockwise() const { return component().params().cloverType == CloverType::CLOCKWISE; }
    void setTurnTimes(double clover, double swirl);

    Ref<BoardImage> swirl_;
    Ref<RotateSprite> cloverTurner_;
    Ref<RotateSprite> swirlTurner_;
};

/// One turn of all clovers: what lies around each goes a quarter of a circle round it. The cell
/// views hand their views on while this is made.
class ShowCloverApplied final : public SerialAnimation {
public:
    ShowCloverApplied(const std::vector<Ref<CloverPlan>>& plans, IAnimationFactory& factory);
};

}  // namespace view::games
