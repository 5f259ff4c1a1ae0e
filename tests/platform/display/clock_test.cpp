/*
 * Checks a `Clock` that passes elapsed seconds to its members, with members joining, leaving,
 * throwing or even freeing the clock during a tick. Plain members come first and active ones after
 * them. Delayed calls are members too and can be bound to an owner. Time moves only through
 * `advanceTime`, so the results don't depend on real time.
 */
#include "platform/display/clock.h"

#include <gtest/gtest.h>

#include "platform/core/error.h"

namespace {

using Log = std::vector<std::string>;

class Member final : public IAnimatable {
public:
    explicit Member(std::function<void(double)> work) : work_(std::move(work)) {}
    void advanceTime(double seconds) override { work_(seconds); }

private:
    std::function<void(double)> work_;
};

// Returning false takes the member out of the active ones: with 2 ticks it answers true once and
// then false.
class ActiveMember final : public IActiveAnimatable {
public:
    explicit ActiveMember(Log& log, std::string name, int ticks)
        : log_(log), name_(std::move(name)), ticks_(ticks) {}
    bool advanceTime(double) override {
        log_.push_back(name_);
        return --ticks_ > 0;
    }

private:
    Log& log_;
    std::string name_;
    int ticks_;
};

struct Owner final : virtual Object {};

// In the first tick "second" is removed before its turn, "late" has to wait, and "first" leaves
// after its call. "third" was added twice but is called once per tick.
TEST(Clock, AdvancesMembersThatComeAndGo) {
    const auto clock = make<Clock>();
    Log log;
    Ref<Member> second;
    Ref<Member> third;
    const Ref<Member> late = make<Member>([&](double) { log.push_back("late"); });
    const Ref<Member> first = make<Member>([&](double) {
        log.push_back("first");
        clock->remove(second.get());
        clock->add(late);
        clock->remove(first.get());
    });
    second = make<Member>([&](double) { log.push_back("second"); });
    third = make<Member>(
        [&](double seconds) { log.push_back("third " + std::to_string(seconds).substr(0, 3)); });
    for (const auto& each : {first, second, third, third}) clock->add(each);
    clock->advanceTime(0.5);
    EXPECT_EQ(std::exchange(log, {}), (Log{"first", "third 0.5"}));
    clock->advanceTime(0.5);
    EXPECT_EQ(log, (Log{"third 0.5", "late"}));
    EXPECT_EQ(clock->elapsedTime(), 1);
    EXPECT_FALSE(clock->contains(first.get()));
    EXPECT_TRUE(clock->contains(late.get()));
}

// The throwing member stays in the clock, so two ticks give two errors, and the member after it is
// still called each time.
TEST(Clock, GoesOnAfterAnError) {
    int errors = 0;
    const auto before = uncaught::setHandler([&](std::exception_ptr) { ++errors; });
    const auto clock = make<Clock>();
    int calls = 0;
    const auto bad = make<Member>([](double) { throw Error("bad"); });
    const auto good = make<Member>([&](double) { ++calls; });
    clock->add(bad);
    clock->add(good);
    clock->advanceTime(1);
    clock->advanceTime(1);
    // The handler refers to the local counter, so it can't stay installed beyond this test.
    uncaught::setHandler(before);
    EXPECT_EQ(errors, 2);
    EXPECT_EQ(calls, 2);
}

// The callback drops the only reference to the clock while it is ticking. The tick has to stop
// there and must not go on to the next member.
TEST(Clock, MayEndInsideItsOwnTick) {
    auto clock = make<Clock>();
    int calls = 0;
    const auto ending = make<Member>([&](double) { clock = nullptr; });
    const auto other = make<Member>([&](double) { ++calls; });
    clock->add(ending);
    clock->add(other);
    clock->advanceTime(1);
    EXPECT_EQ(calls, 0);
}

// The active member is added first and twice, yet it is called once and after the plain one.
// Removing it again after it has left does nothing.
TEST(Clock, CallsTheActiveOnesLast) {
    const auto clock = make<Clock>();
    Log log;
    const auto active = make<ActiveMember>(log, "active", 2);
    clock->addActive(active);
    clock->addActive(active);
    clock->add(make<Member>([&](double) { log.push_back("plain"); }));
    clock->advanceTime(1);
    EXPECT_EQ(log, (Log{"plain", "active"}));
    EXPECT_TRUE(clock->active());
    clock->advanceTime(1);
    EXPECT_FALSE(clock->active());
    clock->removeActive(active.get());
    clock->advanceTime(1);
    EXPECT_EQ(log.back(), "plain");
}

// Calls with the same delay differ only in their owner or in being removed, so the log shows which
// of these cancels them.
TEST(Clock, CallsLater) {
    const auto clock = make<Clock>();
    Ref<Owner> owner = make<Owner>();
    Log log;
    clock->delayCall(owner.get(), 0.5, [&] { log.push_back("owned"); });
    clock->delayCall(nullptr, 0.5, [&] {
        log.push_back("free");
        clock->delayCall(nullptr, 0, [&] { log.push_back("next"); });
    });
    const Ref<IAnimatable> removed =
        clock->delayCall(nullptr, 0.5, [&] { log.push_back("removed"); });
    clock->remove(removed.get());
    clock->delayCall(owner.get(), 0.1, [&] { log.push_back("early"); });
    // 15 ticks of 1/60 are 0.25 seconds: past 0.1 but short of 0.5.
    for (int i = 0; i < 15; ++i) clock->advanceTime(1.0 / 60);
    EXPECT_EQ(std::exchange(log, {}), Log{"early"});
    EXPECT_TRUE(clock->containsTweens(owner.get()));
    // The owner takes its waiting call along. The next 15 ticks reach 0.5, where only "free" is
    // left; the call it makes with delay 0 waits for the tick after that.
    owner = nullptr;
    for (int i = 0; i < 15; ++i) clock->advanceTime(1.0 / 60);
    EXPECT_EQ(std::exchange(log, {}), Log{"free"});
    clock->advanceTime(1.0 / 60);
    EXPECT_EQ(log, Log{"next"});
}

// After the block the callback holds the last references, so the owner ends while the clock is
// freeing the very call bound to it. The count shows that nothing is left over from this.
TEST(Clock, ADelayedCallMayHoldTheLastOfItsOwner) {
    const int before = Object::livingCount();
    {
        const auto clock = make<Clock>();
        const auto owner = make<Clock>();
        const auto other = make<Clock>();
        clock->delayCall(owner.get(), 1, [owner, other] {});
    }
    EXPECT_EQ(Object::livingCount(), before);
}

}  // namespace
