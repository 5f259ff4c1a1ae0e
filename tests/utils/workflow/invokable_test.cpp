/*
 * Checks three ways of passing calls on: spread over free workers, one after another to a single
 * responder, and gathered into one delayed call. The fake receivers write into one log that the
 * tests share; takeLog() returns and empties it, so a test has to leave nothing in it for the
 * next. Worker and Responder keep the handle they were given, and releasing it tells the sender
 * that they can take another call.
 */
#include "utils/workflow/invokable.h"

#include "platform/core/error.h"
#include "utils/virtual_time.h"

namespace utils {
namespace {

using Texts = std::vector<std::string>;

Texts& theLog() {
    static Texts log;
    return log;
}
Texts takeLog() {
    return std::exchange(theLog(), {});
}

struct Worker final : IAsyncReciever {
    explicit Worker(std::string text) : name(std::move(text)) {}
    void asyncInvoke(const Ref<ISuspended>& handle, const Value& method,
                     const std::vector<Value>& args) override {
        theLog().push_back(name + " " + method.toText() + std::to_string(args.size()));
        done = handle;
    }
    // Releases a copy, because the release may bring this worker its next call at once, which
    // overwrites done.
    void finish() { Ref(done)->release(); }
    std::string toString() const override { return name; }

    const std::string name;
    Ref<ISuspended> done;
};

std::string errorOf(const std::function<void()>& work) {
    try {
        work();
        return "";
    } catch (const Error& error) {
        return error.message();
    }
}

TEST(AsyncTasksSource, SpreadsCallsOverFreeWorkers) {
    const auto source = make<AsyncTasksSource>();
    const auto a = make<Worker>("A"), b = make<Worker>("B");
    // There is no worker yet, so the call waits and goes to A as soon as A is added.
    source->invoke("first");
    EXPECT_EQ(takeLog(), Texts{});
    source->addReciever(a);
    source->addReciever(b);
    source->invoke("second", {1, 2});
    source->invoke("third");
    source->invoke("fourth");
    EXPECT_EQ(takeLog(), (Texts{"A first0", "B second2"}));
    b->finish();
    EXPECT_EQ(takeLog(), Texts{"B third0"});

    // One that leaves while busy isn't used again.
    source->removeReciever(b);
    b->finish();
    EXPECT_EQ(takeLog(), Texts{});
    // The first finish ends the call named first and brings A the fourth; the second ends the
    // fourth, so A is free when it is removed.
    a->finish();
    a->finish();
    EXPECT_EQ(takeLog(), Texts{"A fourth0"});
    source->removeReciever(a);
    source->invoke("fifth");
    EXPECT_EQ(takeLog(), Texts{});

    EXPECT_EQ(errorOf([&] { source->removeReciever(a); }), "A not exists");
    // A fifth call is still waiting and reaches A here. The takeLog() at the end clears its entry
    // away.
    source->addReciever(a);
    EXPECT_EQ(errorOf([&] { source->addReciever(a); }), "A already exists");
    takeLog();
}

struct Responder final : IRequestResponder {
    void applyRequest(const Invocation& request, const Ref<ISuspended>& handle) override {
        theLog().push_back(request.method.toText());
        done = handle;
    }
    Ref<ISuspended> done;
};

TEST(RequestQuery, PassesOneRequestAtATime) {
    const auto responder = make<Responder>();
    const auto query = make<RequestQuery>(responder.get());
    query->invoke("a");
    query->invoke("b");
    EXPECT_EQ(takeLog(), Texts{"a"});
    Ref(responder->done)->release();
    EXPECT_EQ(takeLog(), Texts{"b"});
    Ref(responder->done)->release();
    // Nothing is pending any more, so this request is passed on directly.
    query->invoke("c");
    EXPECT_EQ(takeLog(), Texts{"c"});
}

class BufferedTimeoutTest : public VirtualTimeTest {
protected:
    struct Sink final : IInvokable {
        void invoke(const Value& method, const std::vector<Value>& args) override {
            theLog().push_back(method.toText() + args.at(0).toText() + " at " +
                               numberToText(TimeSource::current().uptimeMs()));
        }
    };

    const Ref<Sink> sink_ = make<Sink>();
    // Waits for a pause of 1000 ms, but for no longer than 3000 ms after the first start of a
    // burst.
    const Ref<BufferedTimeout> timeout_ =
        make<BufferedTimeout>(1000, 3000, sink_.get(), "send", std::vector<Value>{1});
};

TEST_F(BufferedTimeoutTest, FiresAfterAPauseOrWhenTheBurstGetsTooLong) {
    timeout_->start();
    pass(5000);
    EXPECT_EQ(takeLog(), Texts{"send1 at 1000"});
    // The starts come every 500 ms from 5000 to 8000, too close together for a pause. The limit of
    // 3000 ms strikes at 8000, just before the seventh start, which therefore opens a new burst
    // that fires at 9000.
    for (int i = 0; i < 7; ++i) {
        timeout_->start();
        pass(500);
    }
    // The last activity began a new burst.
    EXPECT_EQ(takeLog(), Texts{"send1 at 8000"});
    pass(5000);
    EXPECT_EQ(takeLog(), Texts{"send1 at 9000"});
}

TEST_F(BufferedTimeoutTest, CanBeCancelled) {
    timeout_->start();
    pass(900);
    timeout_->cancel();
    pass(5000);
    // A cancelled timeout can be started again; releasing it while it is pending drops the call as
    // well.
    timeout_->start();
    pass(900);
    EXPECT_EQ(takeLog(), Texts{});
    timeout_->release();
    pass(5000);
    EXPECT_EQ(takeLog(), Texts{});
}

}  // namespace
}  // namespace utils
