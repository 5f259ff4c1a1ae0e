/*
 * Checks the game's two clocks on virtual time: the device's, which is read once a frame, and the
 * server's, which knows nothing until the server has told its time. The fixture puts a stub in
 * place of the mapped service, so the tests decide when a question for the time is answered and
 * how. Times are in milliseconds.
 */
#include "services/model/time/time.h"

#include "services/model/stored_data.h"
#include "services/model/stub_service.h"

namespace model::time {
namespace {

class TimeTest : public StoredDataTest {
protected:
    void configure(Context& context) override {
        context.configure<TimeConfig>();
        context.injector().unmap<service::IService>();
        context.injector().map<service::IService>().toValue(service_);
    }
    template <class T>
    Ref<T> get() {
        return context_->injector().get<T>();
    }
    static Value moment(double utc, int offset) {
        return Value::makeRecord({{"utc", utc}, {"offset", offset}});
    }

    // Made with the fixture, before SetUp() calls configure(), which maps it.
    const Ref<StubService> service_ = make<StubService>();
};

TEST_F(TimeTest, TheLocalClockStandsStillWithinAFrame) {
    const auto clock = get<ITime>();
    const double first = clock->ms();
    // Moves the device's time without a frame, so the clock keeps its reading. pass() runs the
    // application, and the clock catches up with both steps.
    time_->advance(5);
    EXPECT_EQ(clock->ms(), first);
    pass(20);
    EXPECT_GT(clock->ms(), first + 5);
    time_->setZoneOffsetMinutes(180);
    // 180 minutes * 60 * 1000 = 10,800,000 ms.
    EXPECT_EQ(clock->localMs(), clock->ms() + 10'800'000);

    application_->setActive(false);
    const double then = clock->ms();
    time_->advance(3'600'000);
    EXPECT_EQ(clock->ms(), then + 3'600'000) << "a minimised game has no frames";
}

TEST_F(TimeTest, TheServersClockIgnoresTheDevices) {
    const auto clock = get<IServerTime>();
    int ready = 0;
    clock->readyStatus()->triggerSignal().add(nullptr, [&] { ++ready; });
    // Adding to a clock that hasn't started has no effect: it goes on reading NaN.
    clock->appendMs(5);
    EXPECT_TRUE(std::isnan(clock->ms()));

    get<service::NtfServiceXDataRecieved>()->call(*make<service::XDataRequest>(
        Value::makeRecord({{"serverTime", moment(1000, 60)}}).record()));
    time_->advance(10);
    time_->setUtcMs(5);
    // The server's 1000 plus the 10 ms that passed; setting the device's clock to 5 doesn't count.
    // The offset of 60 is added as it is, which makes 1070 local.
    EXPECT_EQ(clock->ms(), 1010);
    EXPECT_EQ(clock->localMs(), 1070);
    clock->appendMs(90);
    EXPECT_EQ(clock->ms(), 1100);
    clock->start(2000, 0);
    EXPECT_EQ(clock->ms(), 2000);
    // The clock was started twice, by the server's data and by start(), but it became ready just
    // once.
    EXPECT_EQ(ready, 1);
}

TEST_F(TimeTest, AsksTheServerOnceAtATime) {
    const auto clock = get<IServerTime>();
    std::string heard;
    const auto hear = [&](const Value& error, const Value& result) {
        heard += error.isNone() ? result.toText() : error.toText();
    };
    const auto first = clock->updateFromServer();
    // While a question is open, further callers share its result instead of asking again.
    EXPECT_EQ(clock->updateFromServer(), first);
    first->handle(nullptr, hear);
    service_->fail();
    clock->updateFromServer()->handle(nullptr, hear);
    // An answer without a time still ends the request well, hence the first "true" in heard, but
    // the clock stays unready.
    service_->answer(nullptr);
    EXPECT_FALSE(clock->readyStatus()->triggerValue()) << "it didn't say";
    clock->updateFromServer()->handle(nullptr, hear);
    service_->answer(moment(1000, 0));
    EXPECT_EQ(clock->ms(), 1000);
    EXPECT_EQ(heard, "no answertruetrue");
    EXPECT_EQ(service_->asked, std::vector<std::string>(3, "client/time!"));
}

TEST_F(TimeTest, ANewConnectionBringsTheTimeUnlessItIsKnown) {
    get<service::NtfInternetStatusChanged>()->call();
    service_->fail();
    EXPECT_TRUE(logged("500 no answer"));
    get<service::NtfInternetStatusChanged>()->call();
    service_->answer(moment(1000, 0));
    get<service::NtfInternetStatusChanged>()->call();
    // Three changes of the connection, two questions: after the failure the time was still
    // unknown, after the answer it was known. These go out unforced, unlike those of
    // updateFromServer(), which end in "!".
    EXPECT_EQ(service_->asked, std::vector<std::string>(2, "client/time"));
    EXPECT_EQ(get<IServerTime>()->ms(), 1000);
}

}  // namespace
}  // namespace model::time
