/*
 * Lets the property-watching helpers loose on a Purse that announces its property changes, and
 * writes what each handler is told into a local vector, log or counter. A handle tells its handler
 * the present value while it is constructed and the announced changes afterwards, so the expected
 * lists begin with the starting value. Several tests end by counting the listeners left on the
 * purse, which shows that a watcher that was released, dropped or never finished holds on to
 * nothing.
 */
#include "utils/binding/value_handle.h"

#include <gtest/gtest.h>

#include "platform/core/error.h"
#include "utils/functional/converters.h"
#include "utils/purse.h"

using namespace utils;

namespace {

using Log = std::vector<std::string>;

TEST(ValueHandle, TellsTheValueNowAndLater) {
    const Ref<Purse> purse = make<Purse>(5);
    std::vector<int> heard;
    const Ref<ValueHandle> handle =
        make<ValueHandle>(purse, "coins", [&](int coins) { heard.push_back(coins); });
    // The 5 told during construction is not stored; currenValue() stays undefined until a first
    // change arrives.
    EXPECT_TRUE(handle->currenValue().isUndefined());
    purse->setCoins(6);
    // Another property changes, which the handler for "coins" must not hear.
    purse->setOwner(nullptr);
    handle->setEnabled(false);
    purse->setCoins(7);
    handle->setEnabled(true);
    // The 7 was set while the handle was disabled. Enabling it again neither tells nor stores what
    // was missed, so 6 remains.
    EXPECT_EQ(handle->currenValue(), Value(6));
    purse->setCoins(8);
    EXPECT_EQ(heard, (std::vector<int>{5, 6, 8}));

    // The text "8" is no change from the 8 coins there are, so nothing is added to the three
    // entries.
    handle->setValueAndRelease("8");
    EXPECT_EQ(heard.size(), 3u);
    // This handle adds two entries: 8 from its construction and 0 from setValueAndRelease(). The 9
    // set afterwards reaches neither handle.
    make<ValueHandle>(purse, "coins", [&](int coins) {
        heard.push_back(coins);
    })->setValueAndRelease(0);
    purse->setCoins(9);
    EXPECT_EQ(heard, (std::vector<int>{5, 6, 8, 8, 0}));
    EXPECT_EQ(purse->propertyChangedSignal().numListeners(), 0);
}

TEST(ValueHandle, FollowsNoPropertyThatDoesNotExist) {
    const Ref<Purse> purse = make<Purse>(5);
    // The name lacks its last letter on purpose. The throw has to come before a listener is left
    // on the purse and before the handler runs.
    EXPECT_THROW((void)make<ValueHandle>(purse, "coin", [] { FAIL(); }), Error);
    EXPECT_THROW((void)valuePasses(purse, "coin", IsGt(9)), Error);
    EXPECT_EQ(purse->propertyChangedSignal().numListeners(), 0);
}

TEST(ValueHandle, TakesFunctionsOfWhatTheValueIs) {
    const Ref<Purse> purse = make<Purse>(5), owner = make<Purse>(1);
    Log log;
    // The handle is dropped at once, so only the telling during construction is logged. The
    // parameter type of the handler decides in which form it gets the value.
    const auto hear = [&](auto handler) { (void)make<ValueHandle>(purse, "owner", handler); };
    purse->setOwner(owner);
    hear([&](Purse& value) { log.push_back(numberToText(value.coins())); });
    hear([&](const Ref<Purse>& value) { log.push_back(value == owner ? "same" : "other"); });
    hear([&](const Value& value) { log.push_back(value.toText()); });
    hear([&] { log.push_back("told"); });
    EXPECT_EQ(log, (Log{"1", "same", "[object Purse]", "told"}));
    purse->setOwner(nullptr);
    // A pointer can stand for the missing owner, whereas a reference has nothing to bind to and
    // makes the construction throw.
    hear([&](Purse* value) { log.push_back(value ? "one" : "none"); });
    EXPECT_EQ(log.back(), "none");
    EXPECT_THROW(hear([](Purse&) {}), Error);
}

TEST(ValueTrigger, TellsWhenTheFilterChangesItsMind) {
    const Ref<Purse> purse = make<Purse>(5);
    int calls = 0, once = 0;
    // Counted after the purse was made, so the one object more at the end is the trigger itself;
    // the helpers behind onValueHandled() are gone by then.
    const int living = Object::livingCount();
    const Ref<ValueTrigger> rich =
        make<ValueTrigger>(purse, "coins", [](int coins) { return coins >= 10; })->weaky();
    const Slot slot = rich->triggerSignal().add(nullptr, [&] { ++calls; });
    // IsGt(9) has to wait for the 10, while IsEq(5) passes already and calls at once. Each calls a
    // single time, so 11 adds nothing.
    onValueHandled(nullptr, purse, "coins", IsGt(9), [&] { ++once; });
    onValueHandled(nullptr, purse, "coins", IsEq(5), [&] { ++once; });
    EXPECT_EQ(once, 1);
    // 6 fails just as 5 did, 10 turns the answer to true, 11 keeps it, and 3 turns it back: two
    // calls.
    for (const int coins : {6, 10, 11, 3}) purse->setCoins(coins);
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(once, 2);
    Slot(slot).remove();
    EXPECT_EQ(purse->propertyChangedSignal().numListeners(), 0);
    EXPECT_EQ(Object::livingCount(), living + 1);
}

TEST(SuspendedNumberValue, HoldsAPartBack) {
    const Ref<Purse> purse = make<Purse>(10);
    const Ref<SuspendedNumberValue> shown = make<SuspendedNumberValue>(purse, "coins");
    std::vector<double> heard;
    const Ref<ValueHandle> handle =
        make<ValueHandle>(shown, "value", [&](double value) { heard.push_back(value); });
    // The shown value is the coins less the suspended part: 10 - 3 = 7. Setting the same 3 again
    // tells nothing, and 12 coins then give 9.
    shown->setSuspendedValue(3);
    shown->setSuspendedValue(3);
    purse->setCoins(12);
    EXPECT_EQ(heard, (std::vector<double>{10, 7, 9}));
}

TEST(ValueSuspender, HoldsForWhateverThereIs) {
    const Ref<Purse> purse = make<Purse>(0), a = make<Purse>(1), b = make<Purse>(2);
    Log log;
    // Logs "+" when something is held and "-" when it is let go. The name is copied into the
    // callback because that runs long after this function has returned.
    const auto door = make<SuspendableFunction>([&](Object* owner) -> Ref<ISuspended> {
        const auto* known = dynamic_cast<Purse*>(owner);
        const std::string name = known ? numberToText(known->coins()) : "none";
        log.push_back("+" + name);
        return make<SuspendedWithCallback>([&log, name] { log.push_back("-" + name); });
    });
    purse->setOwner(a);
    Ref<ValueSuspender> suspender = make<ValueSuspender>(purse, "owner", door);
    purse->setOwner(b);
    purse->setOwner(nullptr);
    // The old owner is let go before the new one is held, and having no owner is held like any
    // other value.
    EXPECT_EQ(log, (Log{"+1", "-1", "+2", "-2", "+none"}));
    suspender->release();
    suspender = nullptr;
    // release() added the sixth entry, "-none"; dropping the suspender afterwards must not let go
    // a second time.
    EXPECT_EQ(log.size(), 6u);
    suspender = make<ValueSuspender>(purse, "owner", door);
    suspender = nullptr;  // dropped, it lets go as well
    EXPECT_EQ(log.back(), "-none");
}

}  // namespace
