#pragma once

#include <vector>

#include "platform/core/random.h"

namespace model::locationGlider {

/// Anything from `low` to `high`.
inline double between(double low, double high) {
    return low + (high - low) * Random::shared().next();
}

/// A place, a speed or a force in the air over a scene.
struct AirVector {
    double x = 0;
    double y = 0;
    double h = 0;

    AirVector operator+(const AirVector& other) const {
        return {x + other.x, y + other.y, h + other.h};
    }
    AirVector operator-(const AirVector& other) const {
        return {x - other.x, y - other.y, h - other.h};
    }
    AirVector operator*(double factor) const { return {x * factor, y * factor, h * factor}; }
    double length() const;
    /// The same way, that long. Nothing stays nothing.
    AirVector scaledTo(double length) const;
};

/// Something light that is driven by a steady force and by short pushes, and never sinks into the
/// ground.
class KineticModel {
public:
    /// Each has its own, in units per second.
    const double maxSpeed;

    explicit KineticModel(double fastest) : maxSpeed(fastest) {}

    const AirVector& place() const { return place_; }
    const AirVector& speed() const { return speed_; }

    /// It stands still there. Pushes go on.
    void moveTo(const AirVector& place);
    /// From now on; a weak one counts as stronger.
    void applyPower(const AirVector& acceleration);
    void applyPush(const AirVector& acceleration, double seconds);
    void clearPushes() { pushes_.clear(); }
    void advanceTime(double seconds);

private:
    struct Push {
        AirVector acceleration;
        double left;
    };

    AirVector place_;
    AirVector speed_;
    AirVector power_;
    std::vector<Push> pushes_;
};

}  // namespace model::locationGlider
