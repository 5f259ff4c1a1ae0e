/*
 * Drives the global timers with a virtual clock, so that no test waits for real time. `pass` moves
 * the clock forward and then runs what is due; nothing fires in between. Timers write to `log_`,
 * which shows their order.
 */
#include "platform/core/time.h"

#include <gtest/gtest.h>

#include "platform/core/error.h"

namespace {

using Log = std::vector<std::string>;

class TimersTest : public testing::Test {
protected:
    void SetUp() override { TimeSource::setCurrent(time_); }
    // Timers and time source are global. A timer left over would write into the log of a fixture
    // that no longer exists.
    void TearDown() override {
        Timers::clear();
        TimeSource::setCurrent(nullptr);
    }
    void pass(double ms) {
        time_->advance(ms);
        Timers::run();
    }
    std::function<void()> write(const std::string& text) {
        return [this, text] { log_.push_back(text); };
    }

    Ref<VirtualTime> time_ = make<VirtualTime>();
    Log log_;
};

// Due time decides the order, and equal times keep the order of starting. A timer started during a
// run waits for the next one even with delay 0, so such timers can't keep one run going for ever.
TEST_F(TimersTest, RunInTheOrderInWhichTheyAreDue) {
    Timers::once(nullptr, 20, write("20"));
    Timers::once(nullptr, 0, write("0a"));
    Timers::once(nullptr, 0, [this] {
        log_.push_back("0b");
        Timers::once(nullptr, 0, write("0 in 0b"));
    });
    Timers::once(nullptr, 10, write("10"));
    EXPECT_TRUE(log_.empty()) << "never inside the call that starts them";
    pass(0);
    EXPECT_EQ(log_, (Log{"0a", "0b"}));
    pass(20);
    EXPECT_EQ(log_, (Log{"0a", "0b", "0 in 0b", "10", "20"}));
}

// Dropping the returned token doesn't stop a timer; only `release`, which may be repeated, or the
// end of the owner does.
TEST_F(TimersTest, LiveWithoutTheirTokenAndEndWithReleaseOrOwner) {
    struct TimerOwner final : virtual Object {};
    Ref<TimerOwner> owner = make<TimerOwner>();
    Timers::every(nullptr, 10, write("lives"));
    const Ref<Timer> released = Timers::every(nullptr, 10, write("released"));
    Timers::every(owner.get(), 10, write("owned"));
    released->release();
    released->release();
    owner = nullptr;
    pass(10);
    pass(10);
    EXPECT_EQ(log_, (Log{"lives", "lives"}));
}

TEST_F(TimersTest, MayReleaseItselfAndSurvivesAThrow) {
    Ref<Timer> once;
    once = Timers::every(nullptr, 10, [&] {
        log_.push_back("mine");
        once->release();
    });
    Timers::every(nullptr, 10, [] { throw Error("bad timer"); });
    std::string reported;
    auto before =
        uncaught::setHandler([&](std::exception_ptr error) { reported = messageOf(error); });
    Timers::once(nullptr, 10, write("goes on"));
    pass(10);
    pass(10);
    // The handler writes to a local variable, so it must be replaced before the test returns.
    uncaught::setHandler(before);
    EXPECT_EQ(reported, "bad timer");
    EXPECT_EQ(log_, (Log{"mine", "goes on"}));
}

}  // namespace
