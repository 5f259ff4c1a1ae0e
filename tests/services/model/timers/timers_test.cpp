/*
 * Checks countdown timers on virtual time: how they run, survive a closed game, cope with a device
 * clock that jumps, follow the server's clock, and are shown as text. Timers belong to groups, and
 * an owner class gets its group by having ITimers injected. Tests let the game notice an end with
 * pass(), collect property changes through listen() and take them with told(). Timers of the
 * device and of the server are separate, even under the same names.
 */
#include "services/model/timers/timers.h"

#include "services/model/stored_data.h"
#include "services/model/timers/timer_views.h"
#include "utils/errors.h"

namespace model::timers {
namespace {

constexpr double MINUTE = 60'000;
constexpr double DAY = 24 * 60 * MINUTE;

// The constant names the group whose timers are injected here. Bushes also gets the server's
// timers, which serverTimers() hands out.
struct Bushes final : public virtual Object {
    static constexpr const char* TIMER_PROVIDER_GROUP = "bush";
    explicit Bushes(Inject in) : timers(in), server(in) {}
    Ref<ITimers> timers;
    Ref<IServerTimers> server;
};
struct Bush final : public virtual Object {
    static constexpr const char* TIMER_PROVIDER_GROUP = "bush_of_friend";
    explicit Bush(Inject in) : timers(in) {}
    Ref<ITimers> timers;
};
// Has no TIMER_PROVIDER_GROUP, so there is no group to inject and creating it throws.
struct Nobody final : public virtual Object {
    explicit Nobody(Inject in) : timers(in) {}
    Ref<ITimers> timers;
};

class TimersTest : public StoredDataTest {
protected:
    using Lines = std::vector<std::string>;

    void configure(Context& context) override {
        context.configure<time::TimeConfig>();
        context.configure<TimersConfig>();
    }
    // Creates a new owner at each call. The timers are those of the group all the same, so a timer
    // made through one owner is found through the next.
    template <class Owner>
    Ref<ITimers> timers() {
        return context_->injector().create<Owner>()->timers;
    }
    Ref<IServerTimers> serverTimers() { return context_->injector().create<Bushes>()->server; }
    double now() { return context_->injector().get<time::ITime>()->ms(); }
    time::IServerTime& serverTime() { return *context_->injector().get<time::IServerTime>(); }

    void listen(INotifyPropertyChanged& object) {
        object.propertyChangedSignal().add(
            nullptr, [this](INotifyPropertyChanged&, std::string_view name, const Value& value) {
                // The start time depends on the moment of the test and can't be compared with a
                // fixed text, so it is left out.
                if (name != "startTime") told_.push_back(std::string(name) + "=" + value.toText());
            });
    }
    // Empties the list as well, so each expectation sees just what came after the one before.
    Lines told() { return std::exchange(told_, {}); }

    Lines told_;
};

TEST_F(TimersTest, ATimerRunsToItsEndAndNoFurther) {
    const auto timer = timers<Bushes>()->getTimer("1");
    listen(*timer);
    // Appending to a timer that stands still starts it: 5 * 60,000 = 300,000 ms.
    timer->append(5, IntervalUnits::MIN);
    EXPECT_EQ(told(), (Lines{"isRunning=true", "interval=300000"}));
    pass(MINUTE);
    const double start = timer->startTime();
    // Appending to a running timer lengthens it and keeps its start: 10 minutes in all, of which 1
    // has passed, leaves 9.
    timer->append(5, IntervalUnits::MIN);
    EXPECT_EQ(told(), Lines{"interval=600000"});
    EXPECT_EQ(timer->startTime(), start);
    EXPECT_NEAR(timer->timeLeft(now()), 9 * MINUTE, 20);
    EXPECT_EQ(timers<Bushes>()->timersList(), Lines{"1"});
    EXPECT_EQ(timers<Bush>()->timersList(), Lines{});

    timer->restart(1, IntervalUnits::SEC);
    EXPECT_GT(timer->startTime(), start);
    // A restart is told as an end followed by a new beginning, not as a mere change of the
    // interval.
    EXPECT_EQ(told(), (Lines{"isRunning=false", "interval=0", "isRunning=true", "interval=1000"}));
    pass(2500);
    EXPECT_FALSE(timer->isRunning());
    // The second was over long before the 2.5 seconds were, yet the time left stops at 0 and
    // doesn't go negative.
    EXPECT_EQ(timer->timeLeft(now()), 0);
    EXPECT_EQ(told(), (Lines{"isRunning=false", "interval=0"}));
}

TEST_F(TimersTest, ATimerGoesOnWhileTheGameIsClosed) {
    timers<Bushes>()->getTimer("short")->append(1, IntervalUnits::MIN);
    timers<Bushes>()->getTimer("long")->append(1, IntervalUnits::DAY);
    // Closed and started by hand, so that two minutes can pass while there is no game at all.
    close();
    time_->advance(2 * MINUTE);
    start();
    const auto group = timers<Bushes>();
    EXPECT_EQ(group->timersList(), (Lines{"short", "long"}));
    EXPECT_FALSE(group->getTimer("short")->isRunning());
    EXPECT_TRUE(group->getTimer("long")->isRunning());
    // A timer that ended meanwhile is still listed after the start; it is gone once it has been
    // fetched and asked.
    EXPECT_EQ(group->timersList(), Lines{"long"});
    EXPECT_THROW(timers<Nobody>(), Error);
}

TEST_F(TimersTest, AClockThatWasWrongNeitherStretchesATimerNorCutsItShort) {
    const auto timer = timers<Bushes>()->getTimer("1");
    // Shifts the device's clock by the given amount, then lets the game run for a second so that
    // it notices.
    const auto setClock = [this](double ms) {
        time_->setUtcMs(time_->utcMs() + ms);
        pass(1000);
    };
    timer->append(2, IntervalUnits::HOUR);
    setClock(-13 * DAY);
    // The clock is now 13 days before the timer's start. Without a correction the timer would last
    // those days longer; instead it has its two hours again.
    EXPECT_NEAR(timer->timeLeft(now()), 120 * MINUTE, 2000) << "the clock was ahead";
    pass(60 * MINUTE);
    restart();
    const auto same = timers<Bushes>()->getTimer("1");
    // The corrected start has to be stored too: after an hour and a restart, one hour is left.
    EXPECT_NEAR(same->timeLeft(now()), 60 * MINUTE, 5000);

    setClock(-5 * 60 * MINUTE);
    pass(MINUTE);
    // Back before the start once more, so the two hours count anew and one minute of them is used
    // up.
    EXPECT_NEAR(same->timeLeft(now()), 119 * MINUTE, 5000);
    setClock(5 * 60 * MINUTE);
    // With the clock put right, the earlier start counts again: 60 + 1 minutes are used and 59 are
    // left, not 119.
    EXPECT_NEAR(same->timeLeft(now()), 59 * MINUTE, 5000) << "the clock was behind";
}

TEST_F(TimersTest, AServersTimerWaitsForTheServersClock) {
    // The server's clock has to run before a server's timer can be started, and a restart stops it
    // again.
    serverTime().start(1000, 0);
    serverTimers()->getTimer("event")->append(1, IntervalUnits::DAY);
    timers<Bushes>()->getTimer("event")->append(1, IntervalUnits::MIN);
    restart();

    const auto group = serverTimers();
    const auto early = group->getTimer("event");
    listen(*early);
    // Until the server's time is known, the stored timer looks stopped, has NaN left and refuses
    // to be restarted, as any start would be a guess.
    EXPECT_FALSE(early->isRunning());
    EXPECT_TRUE(std::isnan(early->timeLeft(0)));
    EXPECT_THROW(early->restart(1, IntervalUnits::DAY), IllegalOperationError);
    group->ready()->triggerSignal().add(nullptr, [&] { told_.push_back("ready"); });
    serverTime().start(2000, 0);
    // The stored timer comes to life before the group says it is ready, so whoever waits for
    // ready() finds it running.
    EXPECT_EQ(told(), (Lines{"isRunning=true", "interval=86400000", "ready"}));
    EXPECT_EQ(group->timersList(), Lines{"event"});

    const auto late = group->getTimer("event");
    // The timer began at 1000 and ends a day later; the clock jumps from 2000 to a day after that,
    // just past the end. Both handles must see it, the one fetched before the clock was known and
    // the one fetched after.
    serverTime().appendMs(DAY);
    pass(1000);
    EXPECT_FALSE(late->isRunning());
    EXPECT_FALSE(early->isRunning());
    // The device's timer of the same name has used only a few seconds of its minute and ignores
    // the server's jump.
    EXPECT_TRUE(timers<Bushes>()->getTimer("event")->isRunning());
}

TEST_F(TimersTest, ATextCountsDownWhileSomebodyLooks) {
    const auto timer = timers<Bushes>()->getTimer("1");
    timer->append(5, IntervalUnits::MIN);
    int formatted = 0;
    const auto text = make<TimerText>(context_->injector().get<time::ITime>(), timer,
                                      [&](double ms) { return ++formatted, toHHMMSS(ms); });
    EXPECT_EQ(text->render(), "05:00");
    pass(2 * MINUTE);
    const Slot slot =
        text->propertyChangedSignal().add(nullptr, [&] { told_.push_back(text->render()); });
    // Nobody listened for two minutes, but the text is right as soon as it is asked for.
    EXPECT_EQ(text->render(), "03:00");
    formatted = 0;
    pass(2000);
    EXPECT_EQ(told(), (Lines{"02:59", "02:58"}));
    text->render();
    // One formatting for each second shown; the renders in the listener and the one above reuse
    // the finished text.
    EXPECT_EQ(formatted, 2);
    // slot is const, so a copy is made to call remove(); it detaches the same listener.
    Slot(slot).remove();
    pass(5000);
    EXPECT_EQ(told(), Lines{});
}

TEST_F(TimersTest, ADisplayTellsOfTheEnd) {
    const auto timer = timers<Bushes>()->getTimer("1");
    timer->append(3, IntervalUnits::SEC);
    const auto view = make<TimerDisplayView>(context_->injector().get<time::ITime>(), timer, 1000);
    view->ended()->triggerSignal().add(nullptr, [&](ITrigger& ended) {
        told_.push_back(ended.triggerValue() ? "ended" : "ends");
    });
    EXPECT_EQ(view->timeLess(), "0:03");
    const auto text = make<TimerDisplayText>(view);
    pass(1100);
    EXPECT_EQ(view->timeLess(), "0:02");
    EXPECT_EQ(text->render(), "0:02");
    pass(3000);
    EXPECT_EQ(text->render(), "");
    // The listener hears the trigger twice, first with the end still to come and then with it
    // reached. The text is empty by then, not "0:00".
    EXPECT_EQ(told(), (Lines{"ends", "ended"}));
    // A second release must do no harm, even with a text still made on this view.
    view->release();
    view->release();
}

TEST_F(TimersTest, ADisplayTellsOfTheStartAtOnce) {
    const auto timer = timers<Bushes>()->getTimer("1");
    const auto text = make<TimerDisplayText>(
        make<TimerDisplayView>(context_->injector().get<time::ITime>(), timer, 1000));
    // The text was made for a timer that stood still, and it has to show the start without any
    // time passing.
    timer->append(3, IntervalUnits::SEC);
    EXPECT_EQ(text->render(), "0:03");
}

TEST_F(TimersTest, ARangeOfTheDayIsATimer) {
    const auto enabled = make<Trigger>(true);
    time_->setUtcMs(Date(Date::Fields{2026, 5, 1, 8, 59, 59}).ms());
    // Lets a frame pass, so that the game's clock has the new time before the timer is made from
    // it.
    pass(20);
    const auto timer = make<DateRangeTimer>(context_->injector().get<time::ITime>(), enabled,
                                            DayRange().from(9).to(18));
    listen(*timer);
    EXPECT_FALSE(timer->isRunning());
    pass(2000);
    // Nine o'clock comes within these two seconds. The interval is the whole range, 18 - 9 = 9
    // hours or 32,400,000 ms.
    EXPECT_EQ(told(), (Lines{"isRunning=true", "interval=32400000"}));
    EXPECT_EQ(Date(timer->startTime()).local().hours, 9);
    // The trigger stops the timer in the middle of the range, and setting it again resumes it at
    // once.
    enabled->setTriggerValue(false);
    EXPECT_FALSE(timer->isRunning());
    enabled->setTriggerValue(true);
    EXPECT_TRUE(timer->isRunning());
    timer->release();
}

}  // namespace
}  // namespace model::timers
