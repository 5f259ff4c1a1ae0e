/*
 * Moves numbers of a target along a curve, driven by advanceTime. Each call adds to time_, which
 * is negative during a delay; move then writes the values, and at the end of a run the next one
 * begins or the tween leaves its clock. Handlers go through tell, which reports whether the tween
 * may go on, as a handler can remove or reset it. After a false nothing more may be done with the
 * old task.
 */
#include "platform/display/tween.h"

#include <algorithm>
#include <utility>

#include "platform/core/error.h"

namespace {

// Keeps total_ above 0 for durations of 0 or less, as move divides by it and each run in
// advanceTime must use up some time.
constexpr double SHORTEST = 0.001;

// A getter and setter that a Track picks by its property's number, so every Property needs its
// row.
struct Accessor {
    double (DisplayObject::*get)() const;
    void (DisplayObject::*set)(double);
};

/// In the order of `Tween::Property`.
constexpr Accessor ACCESSORS[] = {
    {&DisplayObject::x, &DisplayObject::setX},
    {&DisplayObject::y, &DisplayObject::setY},
    {&DisplayObject::scale, &DisplayObject::setScale},
    {&DisplayObject::scaleX, &DisplayObject::setScaleX},
    {&DisplayObject::scaleY, &DisplayObject::setScaleY},
    {&DisplayObject::rotation, &DisplayObject::setRotation},
    {&DisplayObject::alpha, &DisplayObject::setAlpha},
    {&DisplayObject::width, &DisplayObject::setWidth},
    {&DisplayObject::height, &DisplayObject::setHeight},
};

}  // namespace

double Tween::Track::read(const DisplayObject* shown) const {
    return get ? get() : (shown->*ACCESSORS[property].get)();
}

void Tween::Track::write(DisplayObject* shown, double value) const {
    if (set) {
        set(value);
    } else {
        (shown->*ACCESSORS[property].set)(value);
    }
}

Tween::Tween(Object* target, double seconds, Easing curve) {
    reset(target, seconds, std::move(curve));
}

void Tween::reset(Object* target, double seconds, Easing curve) {
    target_ = target;
    // Tells a tween that never had a target from one whose target is gone; only the latter ends
    // early.
    aimed_ = target != nullptr;
    shown_ = dynamic_cast<DisplayObject*>(target);
    curve_ = std::move(curve);
    tracks_.clear();
    total_ = std::max(seconds, SHORTEST);
    time_ = repeatDelay_ = progress_ = 0;
    runsLeft_ = 1;
    run_ = -1;
    // Lets tell notice that a handler has reset the tween.
    ++uses_;
    reverse_ = false;
    next_ = nullptr;
    onStart_ = onUpdate_ = onRepeat_ = onComplete_ = {};
    // The tween may be on a clock already, and then has to hold the new target instead of the old
    // one.
    clockChanged();
}

Tween& Tween::animate(Property property, double end) {
    if (!shown_) throw Error("Only a display object can be moved, turned or faded by name");
    tracks_.push_back({property, nullptr, nullptr, 0, end});
    return *this;
}

Tween& Tween::animate(Get get, Set set, double end) {
    // X is only a filler here: read and write prefer the functions.
    tracks_.push_back({X, std::move(get), std::move(set), 0, end});
    return *this;
}

Tween& Tween::setDelay(double seconds) {
    time_ = -seconds;
    return *this;
}

Tween& Tween::setRepeatCount(int runs) {
    runsLeft_ = std::max(runs, 0);
    return *this;
}

Tween& Tween::setRepeatDelay(double seconds) {
    repeatDelay_ = seconds;
    return *this;
}

Tween& Tween::setReverse(bool reverse) {
    reverse_ = reverse;
    return *this;
}

Tween& Tween::setNext(Ref<Tween> next) {
    next_ = std::move(next);
    return *this;
}

Tween& Tween::onStart(Object* owner, Handler handler) {
    // The flag remembers that there was an owner, since a Weak one that has ended looks like none
    // at all.
    onStart_ = {owner, owner != nullptr, std::move(handler)};
    return *this;
}

Tween& Tween::onUpdate(Object* owner, Handler handler) {
    onUpdate_ = {owner, owner != nullptr, std::move(handler)};
    return *this;
}

Tween& Tween::onRepeat(Object* owner, Handler handler) {
    onRepeat_ = {owner, owner != nullptr, std::move(handler)};
    return *this;
}

Tween& Tween::onComplete(Object* owner, Handler handler) {
    onComplete_ = {owner, owner != nullptr, std::move(handler)};
    return *this;
}

void Tween::clockChanged() {
    // Holds the target only while on a clock; a tween that waits elsewhere doesn't keep it alive.
    held_ = clock() ? target_.get() : nullptr;
}

void Tween::leaveClock() {
    if (clock()) clock()->remove(this);
}

/// Tells whether the tween goes on: the handler may have removed it or given it another task.
bool Tween::tell(Call& call) {
    if (!call.handler || (call.owned && !call.owner)) return true;
    const bool ticking = clock() != nullptr;
    const int use = uses_;
    Handler handler = std::move(call.handler);  // it may be replaced while it runs
    // A moved-from function may hold anything; null makes sure that a handler found here later is
    // a new one.
    call.handler = nullptr;
    handler();
    // Must come before the next line, or the old handler would return into a tween that has been
    // reset.
    if (use != uses_) return false;
    if (!call.handler) call.handler = std::move(handler);
    return ticking == (clock() != nullptr);
}

/// Puts the target where it belongs now.
bool Tween::move() {
    if (run_ < 0) {
        run_ = 0;
        if (!tell(onStart_)) return false;
        // Read after onStart, so that its handler can still put the target in its starting place.
        for (Track& each : tracks_) each.start = each.read(shown_);
    }
    const bool backwards = reverse_ && run_ % 2 == 1;
    const double share = std::min(time_ / total_, 1.0);
    // A backward run passes the curve from its end: at a quarter of the time it takes
    // curve_(0.75).
    progress_ = curve_(backwards ? 1 - share : share);
    for (size_t i = 0; i < tracks_.size(); ++i) {
        const Track& track = tracks_[i];
        // Exact at the end: others compare with it.
        track.write(shown_, progress_ == 1 ? track.end
                                           : track.start + (track.end - track.start) * progress_);
    }
    return tell(onUpdate_);
}

void Tween::advanceTime(double seconds) {
    Turn turn;
    // If the target is gone, the tween leaves without calling a handler.
    if (complete() || (aimed_ && !target_)) {
        leaveClock();
        return;
    }
    // One pass for each run that the time reaches. With a total of 1, a repeat delay of 0.5 and
    // time_ at 0.8, a step of 1 ends the run with 0.8 left over, and the next run stands at -0.5 +
    // 0.8 = 0.3.
    while (true) {
        time_ += seconds;
        if (time_ < SAME_MOMENT) return;
        if (time_ > total_ - SAME_MOMENT) {
            seconds = std::max(time_ - total_, 0.0);
            time_ = total_;
        }
        if (!move() || time_ < total_) return;
        // An endless tween stays at 0 and never gets here with 1.
        if (runsLeft_ == 1) break;
        // Time that a run leaves over belongs to the next one.
        if (runsLeft_ > 1) --runsLeft_;
        ++run_;
        time_ = -repeatDelay_;
        if (!tell(onRepeat_) || seconds == 0) return;
    }
    // Fetched before leaving, as the following tween needs the same clock.
    Clock* clock = this->clock();
    const Ref<Tween> next = std::move(next_);
    Call completed = std::move(onComplete_);
    // Drops the handlers with all that they have captured, even if the tween itself is kept.
    onStart_ = onUpdate_ = onRepeat_ = onComplete_ = {};
    leaveClock();
    if (clock && next) clock->add(next);
    // Comes last, because the handler may reset the tween and put it to use again.
    tell(completed);
}
