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
    /// A vector in the same direction, `length` long. One without a direction stays as it is.
    AirVector scaledTo(double length) const;
};

/// Something light that is driven by a steady force and by short pushes, and never sinks into the
/// ground.
class KineticModel {
public:
    /// In units per second; each butterfly has its own.
    const double maxSpeed;

    explicit KineticModel(double fastest) : maxSpeed(fastest) {}

    const AirVector& place() const { return place_; }
    const AirVector& speed() const { return speed_; }

    /// Puts it somewhere and stops it. Pushes go on.
    void moveTo(const AirVector& place);
    /// The steady force from now on; a weak one is made stronger.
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
