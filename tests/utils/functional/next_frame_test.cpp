#include "utils/functional/next_frame.h"

#include "platform/core/error.h"
#include "utils/functional/ease.h"
#include "utils/virtual_time.h"

namespace utils {
namespace {

class NextFrameTest : public VirtualTimeTest {
protected:
    std::function<void()> say(
        const std::string& name, std::function<void()> more = [] {}) {
        return [this, name, more] {
            log_ += name;
            more();
        };
    }
    void later(
        const std::string& name, std::function<void()> more = [] {}) {
        callInNextFrame(nullptr, say(name, more));
    }

    std::string log_;
};

TEST_F(NextFrameTest, WorkThatACallPutsOffComesRightAfterIt) {
    later("A", [this] {
        later("C", [this] { later("E"); });
        later("D");
    });
    later("B");
    EXPECT_EQ(log_, "");
    const char* expected[] = {"A", "AC", "ACE", "ACED", "ACEDB"};
    pass(0);
    for (const char* each : expected) {
        EXPECT_EQ(log_, each) << "one call a tick";
        pass(1);
    }
    later("F");
    pass(0);
    EXPECT_EQ(log_, "ACEDBF");
}

TEST_F(NextFrameTest, GoesOnAfterAThrowAndWithoutThoseWhoEnded) {
    std::string reported;
    const auto before =
        uncaught::setHandler([&](std::exception_ptr error) { reported = messageOf(error); });
    struct Owner final : virtual Object {};
    Ref<Owner> owner = make<Owner>();
    later("A", [this] {
        later("B");
        throw Error("bad call");
    });
    callInNextFrame(owner.get(), say("owned"));
    later("C");
    owner = nullptr;
    pass(10);
    uncaught::setHandler(before);
    EXPECT_EQ(reported, "bad call");
    EXPECT_EQ(log_, "ABC");
}

TEST_F(NextFrameTest, AForgottenTimerDoesNotBlockTheQueue) {
    later("A");
    Timers::clear();
    later("B");
    pass(10);
    EXPECT_EQ(log_, "B");
}

TEST_F(NextFrameTest, FrameExitCallsWithTheSameArguments) {
    struct Owner final : virtual Object {};
    Ref<Owner> owner = make<Owner>();
    const auto exit =
        FrameExit(owner.get(), [this](int number) { log_ += std::to_string(number); });
    exit(1), exit(2), exit(3);
    EXPECT_EQ(log_, "");
    pass(0);
    EXPECT_EQ(log_, "123");
    owner = nullptr;
    exit(4);
    pass(0);
    EXPECT_EQ(log_, "123");
}

TEST(Ease, CurvesPassTheirPoints) {
    const auto pulse = easeReverse(easeIn, easeOut);
    struct Case {
        const char* name;
        std::function<double(double)> curve;
        double start, middle, end;
    };
    const Case cases[] = {{"easeIn", easeIn, 0, 0.125, 1},
                          {"easeOut", easeOut, 0, 0.875, 1},
                          {"easeOutBack", easeOutBack, 0, 1.0876975, 1},
                          {"easeReverse", pulse, 0, 1, 0}};
    for (const Case& each : cases) {
        EXPECT_NEAR(each.curve(0), each.start, 1e-9) << each.name;
        EXPECT_NEAR(each.curve(0.5), each.middle, 1e-9) << each.name;
        EXPECT_NEAR(each.curve(1), each.end, 1e-9) << each.name;
    }
    EXPECT_DOUBLE_EQ(pulse(0.25), 0.125);
    EXPECT_DOUBLE_EQ(pulse(0.75), 0.875);
}

}  // namespace
}  // namespace utils
