/*
 * These tests pin down when holds are taken and released by the suspend handles, the collection,
 * Suspender and SuspendableProxy. Where the order matters, a fake target made by logged writes "+"
 * on suspend and "-" on release into a Log, and the test compares that list. The handles keep a
 * reference to the log, so each test declares it before what it logs.
 */
#include <gtest/gtest.h>

#include "platform/core/error.h"
#include "platform/core/signal.h"
#include "platform/core/value.h"
#include "utils/workflow/suspendable.h"

using namespace utils;

namespace {

using Log = std::vector<std::string>;

struct Named final : virtual Object {
    explicit Named(std::string text) : name(std::move(text)) {}
    std::string name;
};

/// Something that can be held and writes down who does.
Ref<ISuspendable> logged(Log& log, const std::string& name) {
    // A null owner, or one that isn't Named, is written as "?", so logged(log, "door ") gives
    // "+door ?" for it.
    return make<SuspendableFunction>([&log, name](Object* owner) -> Ref<ISuspended> {
        // Object is a virtual base of Named, so only a dynamic_cast can lead back down to it.
        const auto* known = dynamic_cast<Named*>(owner);
        const std::string hold = name + (known ? known->name : "?");
        log.push_back("+" + hold);
        return make<SuspendedWithCallback>([&log, hold] { log.push_back("-" + hold); });
    });
}

TEST(Suspended, ReleasesOnceAndInOrder) {
    int calls = 0;
    Log log;
    Ref<ISuspended> again;
    const Ref<ISuspended> callback = again = make<SuspendedWithCallback>([&] {
        ++calls;
        // The callback releases its own handle again. The count of 1 below holds only if the
        // handle marks itself as released before it calls back.
        again->release();
    });
    const Ref<ISuspendable> door = logged(log, "door ");
    const Ref<Named> cat = make<Named>("cat");
    const Ref<ISuspended> all = make<SuspendedCollection>(
        make<SafeSuspended>(make<EmptySuspended>()), door->suspend(cat.get()), callback,
        make<SuspendedCollection>(std::vector<Ref<ISuspended>>{door->suspend(nullptr)}));
    EXPECT_EQ(make<SuspendedCollection>(NoSuspended::INSTANCE, NoSuspended::INSTANCE)->toString(),
              "SuspendedCollection([object NoSuspended],[object NoSuspended])");
    // The holds above are taken inside function arguments, whose order of evaluation is open, so
    // their "+" entries are dropped and only the releases are compared.
    log.clear();
    all->release();
    EXPECT_EQ(log, (Log{"-door cat", "-door ?"}));
    EXPECT_EQ(calls, 1);
    make<SuspendedCollection>()->release();

    const Ref<EmptySuspended> strict = make<EmptySuspended>();
    strict->release();
    // A bare EmptySuspended throws on its second release, so a strict handle shows a release too
    // many.
    EXPECT_THROW(strict->release(), Error);
    EXPECT_EQ(NoSuspendable::INSTANCE->suspend(nullptr), NoSuspended::INSTANCE);
}

TEST(Suspended, UnsuspendAndCallReleasesFirst) {
    Log log;
    const Ref<ISuspended> handle = make<SuspendedWithCallback>([&] { log.push_back("released"); });
    const auto answer = unsuspendAndCall(
        handle,
        [&](int a, int b, int c) {
            log.push_back("called");
            return a * 100 + b * 10 + c;
        },
        1, 2);
    // The bound 1 and 2 come before the argument of the call: 1 * 100 + 2 * 10 + 3 = 123.
    EXPECT_EQ(answer(3), 123);
    EXPECT_EQ(log, (Log{"released", "called"}));
    // Whoever doesn't care for the arguments needs not name them.
    Signal<int> signal;
    // The handle was already released by answer, and these two calls must cope with that.
    signal.add(nullptr, unsuspendAndCall(handle));
    signal.add(nullptr, unsuspendAndCall(handle, [&] { log.push_back("plain"); }));
    signal.dispatch(5);
    EXPECT_EQ(log.back(), "plain");
}

TEST(Suspender, HoldsWhileItIsOn) {
    Log log;
    const Ref<Named> cat = make<Named>("cat");
    Ref<Suspender> suspender = make<Suspender>(logged(log, "door "), cat.get());
    // Only a change counts: the second, fourth and sixth values switch, and the repeated ones log
    // nothing.
    for (const bool on : {false, true, true, false, false, true}) suspender->setSuspend(on);
    EXPECT_EQ(log, (Log{"+door cat", "-door cat", "+door cat"}));
    suspender->release();
    // After release the switch has no effect any more, so the log stays at four entries.
    suspender->setSuspend(true);
    EXPECT_EQ(log.back(), "-door cat");
    EXPECT_EQ(log.size(), 4u);

    suspender = make<Suspender>(logged(log, "gate "));
    suspender->setProperty("suspend", true);
    // Dropping the last reference must give the hold back without a call of release.
    suspender = nullptr;
    EXPECT_EQ(log.back(), "-gate ?");
}

TEST(SuspendableProxy, MovesItsHoldsAlong) {
    Log log;
    const Ref<Named> cat = make<Named>("cat"), dog = make<Named>("dog");
    const Ref<SuspendableProxy> proxy = make<SuspendableProxy>();
    // There is no target yet, so the proxy has to remember both owners and hand them on later.
    const Ref<ISuspended> first = proxy->suspend(cat.get());
    const Ref<ISuspended> second = proxy->suspend(dog.get());
    const Ref<ISuspendable> a = logged(log, "a "), b = logged(log, "b ");

    // Returns only what a single change of target causes, because the log is emptied first.
    const auto moved = [&](const Ref<ISuspendable>& target) {
        log.clear();
        proxy->setSuspendable(target);
        return log;
    };
    EXPECT_EQ(moved(a), (Log{"+a cat", "+a dog"}));
    EXPECT_EQ(moved(a), Log{});
    // All holds on the old target end before the first one on the new target begins.
    EXPECT_EQ(moved(b), (Log{"-a cat", "-a dog", "+b cat", "+b dog"}));
    first->release();
    first->release();
    EXPECT_EQ(log.back(), "-b cat");
    EXPECT_EQ(moved(nullptr), Log{"-b dog"});
    // Released while there is no target, this hold must not come back with the next one.
    second->release();
    EXPECT_EQ(moved(a), Log{});
}

TEST(SuspendableProxy, KeepsNoHoldThatItsTargetRefuses) {
    const Ref<SuspendableProxy> proxy = make<SuspendableProxy>(
        make<SuspendableFunction>([](Object*) -> Ref<ISuspended> { throw Error("no"); }));
    // The error of the target reaches the caller, and the next target must not receive a hold for
    // the failed attempt.
    EXPECT_THROW(proxy->suspend(nullptr), Error);
    Log log;
    proxy->setSuspendable(logged(log, "lock "));
    EXPECT_EQ(log, Log{});
}

TEST(SuspendedCollection, ReleasesThoseBehindAHandleThatThrows) {
    Log log;
    const auto all =
        make<SuspendedCollection>(make<SuspendedWithCallback>([] { throw Error("no"); }),
                                  logged(log, "lock")->suspend(nullptr));
    // The error comes out of release, yet the handle behind the throwing one has been released by
    // then.
    EXPECT_THROW(all->release(), Error);
    EXPECT_EQ(log, (Log{"+lock?", "-lock?"}));
}

}  // namespace
