/*
 * Checks how asynchronous results, their wrappers, flows and workers deliver an outcome, with a
 * virtual clock that the tests move by pass(). Handlers made by say() write what they receive to
 * `log_`, and expect() compares this text and empties it, so each check covers only what happened
 * since the last. The order of the entries is part of what is checked. `promise_` is new and open
 * in each test, which completes it by hand when it has set up its listeners.
 */
#include "utils/async/async_result.h"

#include "platform/core/error.h"
#include "utils/async/async_flow.h"
#include "utils/async/async_results.h"
#include "utils/errors.h"
#include "utils/virtual_time.h"
#include "utils/workflow/parallel_worker.h"

namespace utils {
namespace {

struct Someone final : virtual Object {};

class AsyncResultTest : public VirtualTimeTest {
protected:
    /// Writes the outcome as "A=result" or "A!error".
    ResultHandler say(const std::string& name) {
        // Only a none error means success. An error of false is still a failure and is written as
        // "A!false".
        return [this, name](const Value& error, const Value& result) {
            log_ += error.isNone() ? name + "=" + result.toText() + " "
                                   : name + "!" + error.toText() + " ";
        };
    }
    void expect(const std::string& log) {
        EXPECT_EQ(log_, log);
        log_.clear();
    }
    template <class Result, class... Args>
    void listen(const std::string& name, Args&&... args) {
        // Nobody here keeps the result after the call, so a pending one must be kept alive by what
        // it waits for.
        make<Result>(std::forward<Args>(args)...)->handle(nullptr, say(name));
    }

    std::string log_;
    Ref<PromiseResult> promise_ = make<PromiseResult>();
};

TEST_F(AsyncResultTest, PromisesCallTheLatestHandlerFirst) {
    Ref<Someone> gone = make<Someone>();
    promise_->handle(nullptr, say("A"));
    promise_->handle(gone.get(), say("gone"));
    // This handler adds another one while the promise is completing. The new one is called at
    // once, before "B" is logged.
    promise_->handle(nullptr, [this](const Value&, const Value&) {
        promise_->handle(nullptr, say("inside B"));
        log_ += "B ";
    });
    promise_->handle(nullptr, say("C"));
    // The owner of the second handler is gone, so that handler must be skipped.
    gone = nullptr;
    EXPECT_EQ(promise_->toString(), "PromiseResult(false)");
    promise_->complete(1);
    expect("C=1 inside B=1 B A=1 ");
    // Handlers are called once, so nobody hears of the second completion. It does replace the
    // value, though, and a handler added later gets 2.
    promise_->complete(2);
    expect("");
    promise_->handle(nullptr, say("late"));
    expect("late=2 ");
}

TEST_F(AsyncResultTest, EmptyErrorsGetAText) {
    for (const Value& empty : {Value(nullptr), Value(false), Value("")}) {
        const auto promise = make<PromiseResult>();
        // An empty error could be taken for success by whoever tests it, so the promise puts the
        // text "error" in its place.
        promise->error(empty);
        promise->handle(nullptr, say("A"));
    }
    expect("A!error A!error A!error ");
}

TEST_F(AsyncResultTest, AHandlerThatThrowsStopsThoseBehindIt) {
    promise_->handle(nullptr, say("A"));
    // Added last and therefore called first: its exception leaves complete() before "A" has its
    // turn. The promise counts as completed all the same.
    promise_->handle(nullptr, [](const Value&, const Value&) { throw Error("bad"); });
    EXPECT_THROW(promise_->complete(), Error);
    EXPECT_TRUE(promise_->isCompleted());
    expect("");
}

TEST_F(AsyncResultTest, ResultsOfTheirOwnEndOnce) {
    // The using declarations make complete() and error() callable from the test. Unlike a
    // PromiseResult, this kind throws when it is ended a second time.
    struct Own final : AbstractAsyncResult {
        using AbstractAsyncResult::complete;
        using AbstractAsyncResult::error;
    };
    const auto own = make<Own>();
    own->handle(nullptr, say("A"));
    own->complete(1);
    EXPECT_THROW(own->error("again"), Error);
    expect("A=1 ");
}

TEST_F(AsyncResultTest, AnAnswerThatNeverComesMayHoldWhoeverWaitsForIt) {
    auto promise = make<PromiseResult>();
    auto someone = make<Someone>();
    const Weak<Someone> watched = someone;
    // The handler holds a reference to its own owner, so the owner lives as long as the promise
    // keeps the handler. Only the end of the promise frees both.
    promise->handle(someone.get(), [someone](const Value&, const Value&) {});
    someone = nullptr;
    EXPECT_TRUE(watched);
    promise = nullptr;
    EXPECT_FALSE(watched);
}

TEST_F(AsyncResultTest, ReadyResultsAnswerAtOnceOrAfterTheirDelay) {
    listen<FaultedAsyncResult>("A", false);
    SuccessedAsyncResult::TRUE->handle(nullptr, say("B"));
    make<ConstAsyncResultProducer>(5)->produce()->handle(nullptr, say("C"));
    expect("A!false B=true C=5 ");

    // A delay of 0 isn't the same as none: the answer waits for the timers to run, even if no time
    // passes.
    listen<SuccessedAsyncResult>("0", 0, 0);
    expect("");
    pass(0);
    expect("0=0 ");
    // The delay counts from each handle() call. "A" asks at 0 and hears at 1000, "B" asks at 300
    // and hears at 1300.
    const auto late = make<SuccessedAsyncResult>("x", 1000);
    late->handle(nullptr, say("A"));
    pass(300);
    late->handle(nullptr, say("B"));
    pass(700);
    expect("A=x ");
    pass(300);
    expect("B=x ");
}

TEST_F(AsyncResultTest, WrappersPassTheOutcomeOn) {
    const auto twice = [](const Value& value) { return value.toNumber() * 2; };
    listen<MappedAsyncResult>("map", promise_, twice);
    listen<AsyncResultProxy>("proxy", promise_, nullptr, say("side"));
    // The mapping function isn't applied to a failure, and the error false arrives as the text
    // "error".
    listen<MappedAsyncResult>("fault", make<FaultedAsyncResult>(false), twice);
    expect("fault!error ");
    promise_->complete(2);
    // The proxy was added after the map and so is served first. It calls its side handler before
    // its own listeners, and the map gives 2 * 2 = 4.
    expect("side=2 proxy=2 map=4 ");
}

TEST_F(AsyncResultTest, SucceedsWithATrigger) {
    const auto trigger = make<Trigger>();
    AsyncResult::onTriggered("open", trigger)->handle(nullptr, say("A"));
    expect("");
    trigger->setTriggerValue(true);
    expect("A=open ");
}

// The answer takes 2500. A limit of 2000 ends in "Timeout", 3000 is enough, and 0 stands for no
// limit.
TEST_F(AsyncResultTest, TimesOut) {
    const auto late = make<SuccessedAsyncResult>("late", 2500);
    listen<AsyncResultWithTimeout>("short", late, 2000);
    listen<AsyncResultWithTimeout>("long", late, 3000);
    listen<AsyncResultWithTimeout>("endless", late, 0);
    pass(5000);
    expect("short!Timeout long=late endless=late ");
}

TEST_F(AsyncResultTest, HeldResourcesAreNeverLost) {
    const Value resource = make<SuspendedWithCallback>([this] { log_ += "released "; });
    const auto early = make<AsyncResultWithSuspendedResult>(promise_);
    early->handle(nullptr, say("waiting"));
    // Released before the resource is there: whoever waits gets an error at once, and the resource
    // is released as soon as it arrives, since nobody would do it later.
    early->release();
    expect("waiting!released ");
    promise_->complete(resource);
    expect("released ");

    const Value second = make<SuspendedWithCallback>([this] { log_ += "released "; });
    const auto held = make<AsyncResultWithSuspendedResult>(make<SuccessedAsyncResult>(second));
    held->handle(nullptr, [&](const Value&, const Value& result) { EXPECT_EQ(result, second); });
    // The first call releases the resource and the second does nothing. Handlers that come
    // afterwards get the error "released".
    held->release();
    held->release();
    held->handle(nullptr, say("late"));
    expect("released late!released ");

    // The failure of the source isn't passed on here. The handler hears nothing until release().
    const auto failed = make<AsyncResultWithSuspendedResult>(FaultedAsyncResult::ERROR);
    failed->handle(nullptr, say("waits"));
    expect("");
    failed->release();
    expect("waits!released ");
}

TEST_F(AsyncResultTest, CachesAnAttemptUntilItFails) {
    struct Attempts final : IAsyncResultProducer {
        // Each call makes a new promise and keeps it, so the size of `made` tells how often the
        // cache has asked.
        Ref<IAsyncResult> produce() override { return made.emplace_back(make<PromiseResult>()); }
        std::vector<Ref<PromiseResult>> made;
    };
    const auto attempts = make<Attempts>();
    const auto cached = make<CachedAsyncResultProducer>(attempts);
    EXPECT_EQ(cached->produce(), cached->produce());
    // The error empties the cache, so the next produce() starts a second attempt. That one
    // succeeds and is kept, which leaves two in all.
    attempts->made[0]->error("no");
    const auto second = cached->produce();
    attempts->made.at(1)->complete(1);
    EXPECT_EQ(cached->produce(), second);
    EXPECT_EQ(attempts->made.size(), 2u);
}

// The first answer settles it, whether it is a result or a fault. Later ones of either kind are
// dropped.
TEST_F(AsyncResultTest, AdaptersPassOnlyTheFirstAnswer) {
    const auto responder = make<Responder>(
        [this](const Value&, const Value& data) { log_ += "result " + data.toText(); },
        [this](const Value&, const Value& data) { log_ += "fault " + data.toText(); });
    responder->result(1, "a");
    responder->result(1, "b");
    responder->fault(1, "c");
    expect("result a");

    promise_->handle(nullptr, say("A"));
    // Releasing the handle completes the promise with "done".
    const auto handle = promiseToSuspended("done", promise_);
    handle->release();
    handle->release();
    expect("A=done ");
}

TEST_F(AsyncResultTest, AThrowInAnAnswerFailsThePromise) {
    // The wrapper puts the promise before the arguments of the call. When the function throws, the
    // error goes to the promise and the caller gets the default value, here 0.
    const auto answer = promiseCall(promise_, [](const Ref<IPromise>& promise, int code) {
        if (code == 0) throw SilentError("Canceled");
        promise->complete(code);
        return code;
    });
    promise_->handle(nullptr, [this](const Value& error, const Value&) {
        EXPECT_TRUE(isError<SilentError>(error));
        EXPECT_FALSE(isError<NoMatchError>(error));
        log_ += error.toText();
    });
    EXPECT_EQ(answer(0), 0);
    // The function still runs and returns its code, but the handler was used up by the failure and
    // isn't called again.
    EXPECT_EQ(answer(5), 5);
    expect("Canceled");
}

TEST_F(AsyncResultTest, FlowsGoStepByStep) {
    const auto flow = make<AsyncFlow>(promise_);
    // From 1 the first step makes 2, and the second returns a result that the flow waits for, 100
    // long. The third makes "2!". The step that logs it returns nothing, so the end gets
    // undefined.
    flow->then(nullptr, [](const Value& value) { return value.toNumber() + 1; })
        ->then(nullptr, [](const Value& value) { return make<SuccessedAsyncResult>(value, 100); })
        ->mapAsync(nullptr,
                   [](const Value& value, const Ref<IPromise>& promise) {
                       promise->complete(value.toText() + "!");
                   })
        ->catched(nullptr, [this](const Value&) { log_ += "never "; })
        ->then(nullptr, [this](const Value& value) { log_ += value.toText() + " "; })
        ->handle(nullptr, say("end"));
    promise_->complete(1);
    expect("");
    pass(100);
    expect("2! end=undefined ");

    const auto broken = make<PromiseResult>();
    // The error skips then() and reaches the other two. The handler of catched() is called before
    // that of finall(), although it stands behind it in the chain.
    make<AsyncFlow>(broken)
        ->then(nullptr, [this](const Value&) { log_ += "never "; })
        ->finall(nullptr, [this] { log_ += "finally "; })
        ->catched(nullptr, [this](const Value& error) { log_ += error.toText() + " "; });
    broken->error("broken");
    expect("broken finally ");
}

TEST_F(AsyncResultTest, AllWaitForEachOther) {
    const auto inputs = [] {
        return std::vector<Ref<PromiseResult>>{make<PromiseResult>(), make<PromiseResult>(),
                                               make<PromiseResult>()};
    };
    const auto all = [this](bool wait, const std::vector<Ref<PromiseResult>>& from) {
        listen<AsyncAll>("all", wait, std::vector<Ref<IAsyncResult>>(from.begin(), from.end()));
    };
    auto good = inputs();
    all(false, good);
    // The inputs complete in the order 2, 0, 1, but the results are listed in the order of the
    // inputs.
    for (const size_t i : {2, 0, 1}) good[i]->complete(i);
    expect("all=0,1,2 ");

    // Without waiting, the first error ends the whole at once and later answers change nothing.
    // With waiting, the end comes after the last input, still with the first error, "b".
    for (const bool wait : {false, true}) {
        auto bad = inputs();
        all(wait, bad);
        bad[1]->error("b");
        expect(wait ? "" : "all!b ");
        bad[2]->error("c");
        bad[0]->complete(0);
        expect(wait ? "all!b " : "");
    }
    // With no inputs there is nothing to wait for, so it completes at once with an empty list.
    all(true, {});
    expect("all= ");
}

TEST_F(AsyncResultTest, SequencesEndWithTheFirstError) {
    const auto step = [this](const char* name, bool works) {
        // Name and outcome are captured by value because the step is called after step() has
        // returned.
        return [this, name, works](const Value& value, const Ref<IPromise>& promise) {
            log_ += name + value.toText() + " ";
            if (works) {
                promise->complete(value.toNumber() + 1);
            } else {
                promise->error(name);
            }
        };
    };
    // Each step gets what the one before it has completed with: "a" turns 1 into 2, "b" turns 2
    // into 3.
    listen<AsyncSeq>("end", 1, step("a", true), step("b", true));
    expect("a1 b2 end=3 ");
    // The error of "b" becomes that of the sequence, and "c" is never called.
    listen<AsyncSeq>("end", 1, step("a", true), step("b", false), step("c", true));
    expect("a1 b2 end!b ");
}

TEST_F(AsyncResultTest, ParallelWorkersWaitForAllTasks) {
    auto worker = make<ParallelWorker>([this] { log_ += "done "; });
    worker->addEventListener(AsyncEvent::COMPLETE, nullptr, [this] { log_ += "event "; });
    const auto first = worker->getTask();
    const auto second = worker->getTask();
    first->onComplete.add(nullptr, [this](AsyncTask&, const Value& status, const Value& value) {
        log_ += status.toText() + ":" + value.toText() + " ";
    });
    first->error("broken");
    // A task ends once, so this call after the error is ignored.
    first->complete(1);
    worker->start();
    // Once started, the worker gives out no more tasks and can't be started again.
    EXPECT_THROW(worker->getTask(), Error);
    EXPECT_THROW(worker->start(), Error);
    expect("ERROR:broken ");
    const Weak<ParallelWorker> watched(worker);
    worker = nullptr;
    ASSERT_TRUE(watched) << "its tasks keep it";
    EXPECT_EQ(watched->errors(), std::vector<Value>{"broken"});
    // The last open task ends the worker. A failed task doesn't prevent that: its error is only
    // kept in errors(). The event comes before the callback.
    second->complete(2);
    second->complete(3);
    expect("event done ");

    // Without tasks the worker is done as soon as it starts.
    make<ParallelWorker>([this] { log_ += "nothing to do"; })->start();
    expect("nothing to do");
}

}  // namespace
}  // namespace utils
