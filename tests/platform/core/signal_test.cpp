/*
 * Checks what a dispatch does while its listeners add, remove, throw or dispatch again. Listeners
 * write to a `Log` or raise a counter, so both order and number of calls are compared. A `Slot`
 * controls one listener, and an owner takes its listeners away when it ends.
 */
#include "platform/core/signal.h"

#include <gtest/gtest.h>

#include "platform/core/error.h"

namespace {

using Log = std::vector<std::string>;

struct Owner final : virtual Object {};

// In the first dispatch "second" is removed before its turn, and "late" joins too late to be
// called. The second dispatch calls that "late" and drops it, but "first" has added another, so
// three remain: "first", "third" and the new "late".
TEST(Signal, CallsInOrderWithListenersThatComeAndGo) {
    Signal<int> signal;
    Log log;
    Slot second;
    signal.add(nullptr, [&](int value) {
        log.push_back("first " + std::to_string(value));
        second.remove();
        signal.addOnce(nullptr, [&] { log.push_back("late"); });
    });
    second = signal.add(nullptr, [&] { log.push_back("second"); });
    signal.add(nullptr, [&] { log.push_back("third"); });
    signal.dispatch(1);
    EXPECT_EQ(log, (Log{"first 1", "third"}));
    log.clear();
    signal.dispatch(2);
    EXPECT_EQ(log, (Log{"first 2", "third", "late"}));
    EXPECT_EQ(signal.numListeners(), 3);
}

// The once listener is removed before it is called; otherwise the dispatch inside it would call it
// again without end. The inner dispatch finishes first, hence "1" before "0".
TEST(Signal, NestsAndCallsAOnceListenerOnce) {
    Signal<int> signal;
    Log log;
    signal.addOnce(nullptr, [&](int depth) {
        log.push_back("once " + std::to_string(depth));
        signal.dispatch(depth + 1);
    });
    signal.add(nullptr, [&](int depth) { log.push_back(std::to_string(depth)); });
    signal.dispatch(0);
    EXPECT_EQ(log, (Log{"once 0", "1", "0"}));
    EXPECT_EQ(signal.numListeners(), 1);
}

TEST(Signal, ForgetsListenersWithTheirOwner) {
    Signal<> signal;
    int calls = 0;
    Ref<Owner> dropped = make<Owner>();
    const Ref<Owner> destroyed = make<Owner>();
    signal.add(dropped.get(), [&] { ++calls; });
    signal.add(destroyed.get(), [&] { ++calls; });
    dropped = nullptr;
    destroyed->destroy();
    signal.add(destroyed.get(), [&] { ++calls; });  // too late: it never joins
    signal.dispatch();
    EXPECT_EQ(calls, 0);
    EXPECT_EQ(signal.numListeners(), 0);
}

// Slot and owner both outlive the signal here, so neither may reach back into it: `remove` and
// `destroy` must do nothing to it.
TEST(Signal, MayEndBeforeItsListenersOwnerAndSlots) {
    const Ref<Owner> owner = make<Owner>();
    Slot slot;
    {
        Signal<> signal;
        slot = signal.add(owner.get(), [] {});
        EXPECT_TRUE(slot.connected());
    }
    EXPECT_FALSE(slot.connected());
    slot.remove();
    owner->destroy();
}

// The error stops the running dispatch, so the counter stays 0. The thrower was a once listener
// and is already gone the next time.
TEST(Signal, ThrowReachesTheSenderAndLeavesItUsable) {
    Signal<> signal;
    int calls = 0;
    signal.addOnce(nullptr, [] { throw Error("stop"); });
    signal.add(nullptr, [&] { ++calls; });
    EXPECT_THROW(signal.dispatch(), Error);
    EXPECT_EQ(calls, 0);
    signal.dispatch();
    EXPECT_EQ(calls, 1);
}

// Switching off keeps the position, so "a" comes before "b" again; removing and adding anew would
// put it last.
TEST(Signal, DisabledListenerKeepsItsPlace) {
    Signal<> signal;
    Log log;
    Slot first = signal.add(nullptr, [&] { log.push_back("a"); });
    signal.add(nullptr, [&] { log.push_back("b"); });
    first.enable(false);
    signal.dispatch();
    first.enable(true);
    signal.dispatch();
    EXPECT_EQ(log, (Log{"b", "a", "b"}));
}

// The end of an owner goes through the virtual `remove`, which is how the override hears of it. It
// counts after the base has removed, and it also reports for an empty slot as long as nobody
// listens.
TEST(Signal, TellsAWatchedThingThatNobodyLooksAnyMore) {
    struct Watched final : Signal<> {
        explicit Watched(Log& log) : log_(log) {}
        void remove(const Slot& slot) override {
            Signal::remove(slot);
            if (numListeners() == 0) log_.push_back("nobody");
        }
        Log& log_;
    };
    Log log;
    Watched signal(log);
    Ref<Owner> owner = make<Owner>();
    signal.add(owner.get(), [] {});
    signal.addOnce(nullptr, [] {});
    signal.dispatch();
    EXPECT_TRUE(log.empty());
    owner = nullptr;
    EXPECT_EQ(log, Log{"nobody"});
    signal.remove({});
    EXPECT_EQ(log, (Log{"nobody", "nobody"}));
}

// The stop is given in the inner dispatch, so "b1" is missing while the outer one still reaches
// "b0".
TEST(StoppableSignal, StopsOnlyTheDispatchItWasToldIn) {
    StoppableSignal<int> signal;
    Log log;
    signal.add(nullptr, [&](int depth) {
        log.push_back("a" + std::to_string(depth));
        if (depth == 0) signal.dispatch(1);
        if (depth == 1) signal.stopPropagation();
    });
    signal.add(nullptr, [&](int depth) { log.push_back("b" + std::to_string(depth)); });
    signal.dispatch(0);
    EXPECT_EQ(log, (Log{"a0", "a1", "b0"}));
}

}  // namespace
