#pragma once

#include "home/model/locationGlider/glider.h"

namespace model::locationGlider {

/// Comes into the scene from somewhere behind its edges.
class InitialState final : public IGliderState {
public:
    void begin(Glider& glider) override;
    void advanceTime(Glider&, double) override {}
};

/// Wanders about in loops, until it is tired.
class FreeFlight final : public IGliderState {
public:
    void begin(Glider& glider) override;
    void advanceTime(Glider& glider, double seconds) override;
    void applyPush(Glider& glider) override { wander(glider); }

private:
    void wander(Glider& glider);

    int turns_ = 0;
    double untilTurn_ = 0;
};

/// Looks for something to sit on, and rests there for a while.
class NavigateToPlace final : public IGliderState {
public:
    void begin(Glider& glider) override;
    void advanceTime(Glider& glider, double seconds) override;
    void gliderPlacedToTarget(Glider& glider) override;
    void gliderLostTarget(Glider& glider) override;
    void applyPush(Glider& glider) override;

private:
    /// Seconds until the butterfly gives up the way or, once it sits, has rested.
    double patience_ = 0;
};

}  // namespace model::locationGlider
