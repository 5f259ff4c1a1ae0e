#pragma once

#include "view/games/components/creatures/skeletal_creature_view.h"

namespace view::games {

enum class FrogState : uint8_t { DEFAULT, JUMP, DESTROY_BLOCK };

/// The frog on its road. It looks where it will jump next.
class FrogView final : public SkeletalCreatureView {
public:
    using SkeletalCreatureView::SkeletalCreatureView;

    FrogState currentState() const { return state_; }
    /// After a jump or a bite it sits again by itself; then `onComplete` is called.
    void setState(FrogState state, Callback onComplete = {});

    /// By how much the figure is turned to look that way.
    static double rotationFor(DirectionType heading);

private:
    void createImage(bool centred) override;
    std::string idleAnimation() const override { return "active"; }
    void sit(Callback onComplete);

    FrogState state_ = FrogState::DEFAULT;
};

using IFrogView = FrogView;

}  // namespace view::games
