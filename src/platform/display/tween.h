#pragma once

#include <functional>
#include <vector>

#include "platform/display/clock.h"
#include "platform/display/display_object.h"
#include "platform/display/easing.h"

/// Takes numbers of a target from what they are to what they shall be, in a given time:
///
///     auto tween = make<Tween>(coin.get(), 0.5, easing::easeOutBack);
///     tween->animate(Tween::Scale, 1.2).animate(Tween::Y, 40).onComplete(this, [this] { land();
///     }); clock->add(tween);
///
/// Start values are read when the delay has passed and the tween first moves, so tweens can be
/// built and chained long before. A tween leaves its clock when it is complete. While it is on the
/// clock it keeps its target; if that is destroyed all the same, the tween ends and calls nobody.
class Tween final : public Motion {
public:
    enum Property : uint8_t { X, Y, Scale, ScaleX, ScaleY, Rotation, Alpha, Width, Height };
    using Get = std::function<double()>;
    using Set = std::function<void(double)>;
    using Handler = std::function<void()>;

    explicit Tween(Object* target = nullptr, double seconds = 1, Easing curve = easing::linear);

    /// Aims anew: end values, handlers, delay and repetition are forgotten.
    void reset(Object* target, double seconds, Easing curve = easing::linear);

    /// One of the target's own numbers; it must be a display object.
    Tween& animate(Property property, double end);
    /// Any other number, by the functions that read and write it.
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

    // Handlers aren't called any more once their owner has ended. A null owner means: as long as
    // the tween.
    Tween& onStart(Object* owner, Handler handler);
    Tween& onUpdate(Object* owner, Handler handler);
    Tween& onRepeat(Object* owner, Handler handler);
    /// The tween has left its clock by then, and may be reset and used again.
    Tween& onComplete(Object* owner, Handler handler);

    const Object* target() const override { return target_.get(); }
    bool complete() const { return runsLeft_ == 1 && time_ >= total_; }
    /// The eased share of the way.
    double progress() const { return progress_; }

    void advanceTime(double seconds) override;

private:
    struct Track {
        Property property;
        Get get;
        Set set;
        double start;
        double end;

        double read(const DisplayObject* shown) const;
        void write(DisplayObject* shown, double value) const;
    };
    struct Call {
        Weak<Object> owner;
        bool owned = false;
        Handler handler;
    };

    void clockChanged() override;
    void leaveClock();
    bool move();
    bool tell(Call& call);

    Weak<Object> target_;
    bool aimed_ = false;
    Ref<Object> held_;
    DisplayObject* shown_ = nullptr;
    Easing curve_;
    std::vector<Track> tracks_;
    double total_ = 1;
    double time_ = 0;  // below 0 in a delay
    double repeatDelay_ = 0;
    double progress_ = 0;
    int runsLeft_ = 1;  // 0 means for ever
    int run_ = -1;
    int uses_ = 0;
    bool reverse_ = false;
    Ref<Tween> next_;
    Call onStart_, onUpdate_, onRepeat_, onComplete_;
};
