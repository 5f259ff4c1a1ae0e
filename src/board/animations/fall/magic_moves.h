#pragma once

#include "board/animations/animation_factory.h"
#include "board/animations/fall/magic_timing.h"

// What one view does in a fall. These keep no time: the fall tells them where it stands, so that
// a way over many cells is one smooth motion, wherever the ticks happen to cut it.

namespace view::games {

/// One view on one stretch of its way.
class MAGicLeg : public virtual Object {
public:
    /// What else there is to do at its two ends.
    struct Role {
        /// The view sets off with this leg, or has arrived after it.
        bool first = false;
        bool last = false;
        /// The view comes onto the board, and fades in.
        bool show = false;
        /// The view is squashed when it lands.
        bool compress = false;
    };

    MAGicLeg(IAnimationFactory& factory, GameObjectView& view, const Point& to,
             const MAGicAnimationParametersCalculator& calculator, Role role);

    void start();
    /// Shows the view as it is `time` seconds after the start of this leg.
    virtual void showAt(double time) = 0;
    /// A view that `stays` where it is now comes to rest; others go on, or leave the board.
    void finish(bool stays);

protected:
    virtual void leave() {}
    virtual void arrive() = 0;

    IAnimationFactory& factory_;
    const Ref<GameObjectView> view_;
    /// In the view's own layer.
    const Point to_;
    const MAGicAnimationParametersCalculator calculator_;
    const Role role_;
};

/// Falls or slides by one cell, above the rest of the board.
class MAGicMoveAnimation final : public MAGicLeg {
public:
    using MAGicLeg::MAGicLeg;
    void showAt(double time) override;

private:
    void leave() override;
    void arrive() override;

    Ref<Container> home_;
    /// In the layer through which it travels.
    Point from_;
    Point way_;
};

/// Shrinks into one portal and grows out of the other.
class TeleportCommand final : public MAGicLeg {
public:
    using MAGicLeg::MAGicLeg;
    void showAt(double time) override;

private:
    void arrive() override { showAt(calculator_.totalTime()); }
};

/// What has landed gives way a little, hops and settles. Stopped, it is at rest at once.
class CompressAnimation final : public CommandAnimation, public IAnimatable {
public:
    CompressAnimation(IAnimationFactory& factory, Ref<DisplayObject> part);

    void stop() override;
    void advanceTime(double seconds) override;

private:
    void execute() override;

    IAnimationFactory& factory_;
    Ref<DisplayObject> part_;
    double restY_ = 0;
    double time_ = 0;
};

}  // namespace view::games
