#pragma once

/// How a scrolled content moves in one direction: pushed by a finger, gliding on, swinging back
/// from beyond its ends, or on its way to a given place.
class ScrollAxis {
public:
    double position() const { return position_; }
    /// The position of its end; its beginning is at 0.
    double maximum() const { return maximum_; }
    void setMaximum(double maximum);

    bool moving() const { return state_ != State::Rest; }
    /// Whether it moves by itself, and fast enough to be seen.
    bool gliding() const;
    /// Where it will come to rest if nobody touches it.
    double destination() const;

    void setElastic(bool elastic) { elastic_ = elastic; }
    /// The share of its speed that is left after each millisecond.
    void setDeceleration(double share);

    void stop();
    void moveTo(double position, double seconds);
    /// Moves the content by a finger. Beyond an end the content follows half as far, if at all.
    void push(double distance);
    void letGo();

    void advance(double seconds);

private:
    enum class State { Rest, Pushed, Gliding, SwingingBack, Travelling };

    double nearestEnd() const;
    void swingBack(double seconds);

    State state_ = State::Rest;
    double position_ = 0;
    double maximum_ = 0;
    bool elastic_ = true;
    double speed_ = 0;    // units a second
    double slowing_ = 2;  // a second leaves exp(-slowing) of the speed
    double pushed_ = 0;   // since the last step
    double from_ = 0;
    double to_ = 0;
    double time_ = 0;
    double duration_ = 0;
};
