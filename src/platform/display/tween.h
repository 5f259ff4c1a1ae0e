#pragma once

#include <functional>
#include <vector>

#include "platform/display/clock.h"
#include "platform/display/display_object.h"
#include "platform/display/easing.h"

/// Takes numbers of a target from what they are to what they shall be, in a given time:
///
///     auto tween = make<Tween>(coin.get(), 0.5, easing::easeOutBack);
///     tween->animate(Tween::Scale, 1.2).animate(Tween::Y, 40);
///     clock->add(tween);
///
/// Start values are read when the delay has passed and the tween first moves, so tweens can be
/// built and chained long before. A tween leaves its clock when it is complete. It keeps its
/// target, and dies with it: nothing is written to an object that has ended.
class Tween final : public IAnimatable {
public:
    enum Property : uint8_t { X, Y, Scale, ScaleX, ScaleY, Rotation, Alpha, Width, Height };
    using Get = std::function<double()>;
    using Set = std::function<void(double)>;
    using Handler = std::function<void()>;

    explicit Tween(DisplayObject* target, double seconds = 1, Easing curve = easing::linear);
    /// For targets that aren't displayed; `animate` takes functions then.
    explicit Tween(Object* target, double seconds = 1, Easing curve = easing::linear);

    /// Aims anew: end values, handlers, delay and repetition are forgotten.
    void reset(DisplayObject* target, double seconds, Easing curve = easing::linear);

    Tween& animate(Property property, double end);
    Tween& animate(Get get, Set set, double end);
    Tween& moveTo(double x, double y) { return animate(X, x).animate(Y, y); }
    Tween& scaleTo(double scale) { return animate(Scale, scale); }
    Tween& fadeTo(double alpha) { return animate(Alpha, alpha); }

    Tween& setDelay(double seconds);
    /// How often it runs; 0 means for ever.
    Tween& setRepeatCount(int runs);
    Tween& setRepeatDelay(double seconds);
    /// Every second run goes backwards, mirrored in time.
    Tween& setReverse(bool reverse);
    /// Starts when this one is complete, on the same clock.
    Tween& setNext(Ref<Tween> next);

    Tween& onStart(Handler handler);
    Tween& onUpdate(Handler handler);
    Tween& onRepeat(Handler handler);
    Tween& onComplete(Handler handler);

    Object* target() const { return target_.get(); }
    bool complete() const;
    double progress() const { return progress_; }

    void advanceTime(double seconds) override;

private:
    friend class Clock;

    struct Track {
        Property property;
        Get get;
        Set set;
        double start;
        double end;
    };

    Ref<Object> target_;
    DisplayObject* shown_ = nullptr;
    Easing curve_;
    std::vector<Track> tracks_;
    double total_ = 1;
    double current_ = 0;
    double delay_ = 0;
    double repeatDelay_ = 0;
    double progress_ = 0;
    int repeatCount_ = 1;
    int run_ = -1;
    bool reverse_ = false;
    Ref<Tween> next_;
    Handler onStart_, onUpdate_, onRepeat_, onComplete_;
    Clock* clock_ = nullptr;
};
