#pragma once

#include <cmath>
#include <functional>
#include <optional>
#include <string>
#include <utility>

#include "datafiles/model/text/text_item.h"
#include "platform/core/time.h"
#include "services/model/time/time.h"
#include "services/model/timers/timer.h"
#include "utils/date/date_range.h"
#include "utils/date/duration_text.h"

namespace model::timers {

/// How far the end of a running timer lies ahead, in milliseconds. Less than 0 when it has passed.
double msToCompletionTimer(const ITimerView& timer, time::ITime& clock);

/// The time that a timer has left, as a live text.
class TimerText final : public text::ITextItem {
public:
    TimerText(Ref<time::ITime> clock, Ref<ITimerView> timer,
              std::function<std::string(double ms)> format)
        : clock_(std::move(clock)), timer_(std::move(timer)), format_(std::move(format)) {}

    /// How often the text changes; each second unless told otherwise.
    Ref<TimerText> interval(double delayMs);
    NotifyPropertyChangedSignal& propertyChangedSignal() override { return changed_; }

protected:
    std::string renderIn(const Object*, std::optional<std::string_view>) const override;

private:
    void view(bool viewed);

    Ref<time::ITime> clock_;
    Ref<ITimerView> timer_;
    std::function<std::string(double)> format_;
    double delayMs_ = 1000;
    Ref<Timer> ticks_;  // while somebody looks
    mutable std::optional<std::string> text_;
    ViewedNotifyPropertyChangedSignal changed_{[this](bool viewed) { view(viewed); }};
};

/// The time that a timer has left, as a property "timeLess", and a trigger that tells of its end.
class TimerDisplayView final : public ObservableObject, public ISuspended {
public:
    TimerDisplayView(Ref<time::ITime> clock, Ref<ITimerView> timer, double delayMs,
                     std::function<std::string(double ms)> format = toHHMMorMMSS)
        : clock_(std::move(clock)),
          timer_(std::move(timer)),
          delayMs_(delayMs),
          format_(std::move(format)) {}
    void init() override;

    std::string timeLess() const { return format_(timeLeft_); }
    /// At each end of the timer it turns false and true again.
    Ref<ITrigger> ended() const { return ended_; }
    void release() override;

    const PropertyTable* properties() const override;

private:
    void follow(bool running);
    void update();

    Ref<time::ITime> clock_;
    Ref<ITimerView> timer_;
    const double delayMs_;
    const std::function<std::string(double)> format_;
    double timeLeft_ = 0;
    const Ref<Trigger> ended_ = make<Trigger>(true);
    Ref<ISuspended> following_;
    Ref<Timer> ticks_;
};

/// What a `TimerDisplayView` shows, as a live text; empty while its timer doesn't run.
class TimerDisplayText final : public text::ITextItem, public ObservableObject, public ISuspended {
public:
    explicit TimerDisplayText(Ref<TimerDisplayView> view) : view_(std::move(view)) {}
    void init() override;
    void release() override { destroy(); }

protected:
    std::string renderIn(const Object*, std::optional<std::string_view>) const override {
        return text_;
    }

private:
    void setText(std::string text);

    Ref<TimerDisplayView> view_;
    std::string text_;
};

/// A timer that nobody starts: it runs while the clock is inside a range that comes again and
/// again, some hours of each day or days of each year.
class DateRangeTimer final : public ITimerView, public ObservableObject, public ISuspended {
public:
    template <IDateRange Range>
    DateRangeTimer(Ref<time::ITime> clock, Ref<ITrigger> enabled, Range range)
        : clock_(std::move(clock)), enabled_(std::move(enabled)), period_([range](const Date& now) {
              return range.contains(now) ? Period{range.floor(now).ms(), range.ceil(now).ms()}
                                         : Period();
          }) {}
    void init() override;

    bool isRunning() const override { return !std::isnan(current_.start); }
    double startTime() const override { return current_.start; }
    double interval() const override { return current_.end - current_.start; }
    void release() override;

private:
    /// The range that the clock is in. Without a `start` it is in none.
    struct Period {
        double start = NAN;
        double end = NAN;
    };

    void tick();
    void become(const Period& period);

    Ref<time::ITime> clock_;
    Ref<ITrigger> enabled_;
    std::function<Period(const Date& now)> period_;
    Period current_;
    Ref<ISuspended> following_;
    Ref<Timer> ticks_;
};

}  // namespace model::timers
