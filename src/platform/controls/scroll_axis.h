#pragma once

/// How a scrolled content moves in one direction: pushed by a finger, gliding, swinging back from
/// beyond its ends, or on its way to a given place.
class ScrollAxis {
public:
    double position() const { return position_; }
    double maximum() const { return maximum_; }
    bool moving() const { return state_ != State::Rest; }
    /// Units for each second.
    double speed() const { return speed_; }

    void setMaximum(double maximum);
    void setElastic(bool elastic) { elastic_ = elastic; }
    void setDeceleration(double sharePerMs);

    void stop();
    void moveTo(double position, double seconds);

    /// The finger has pushed the content on; beyond an end it follows half as far.
    void push(double distance, double seconds);
    /// The finger has let go.
    void letGo();
    /// Where it would come to rest by itself.
    double destination() const;

    void advance(double seconds);

private:
    enum class State { Rest, Pushed, Glide, SwingBack, Travel };

    double nearestEnd() const;

    State state_ = State::Rest;
    double position_ = 0;
    double maximum_ = 0;
    double speed_ = 0;
    double slowing_ = 2;  // each second the speed falls to exp(-slowing)
    bool elastic_ = true;
    double from_ = 0;
    double to_ = 0;
    double time_ = 0;
    double duration_ = 0;
};
