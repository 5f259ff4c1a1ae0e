/*
 * Checks bindings that carry property changes from one object to another, the converters they
 * apply on the way, and the bridges that link whole objects. Purses serve as both ends, since they
 * have two properties and announce their changes. A binding writes once when to() completes it and
 * again on each change of its source. The number of listeners and of living objects shows whether
 * anything is left behind after release().
 */
#include <gtest/gtest.h>

#include "platform/core/error.h"
#include "platform/core/time.h"
#include "utils/binding/binding_converter.h"
#include "utils/binding/binding_group.h"
#include "utils/binding/property_bridge.h"
#include "utils/purse.h"

using namespace utils;

namespace {

using Log = std::vector<std::string>;
using B = BindingConverter;

int listeners(const Ref<Purse>& purse) {
    return purse->propertyChangedSignal().numListeners();
}

TEST(BindingGroup, WritesNowAndOnEachChange) {
    const Ref<Purse> source = make<Purse>(5), view = make<Purse>(0), other = make<Purse>(0);
    const Ref<BindingGroup> bindings = make<BindingGroup>();
    Log log;
    // The destinations share the converters, which are applied in the order given: 5 becomes 10
    // and then "x10". They are written in the order they were connected, so the function already
    // sees the new name of the view.
    bindings->connect(view.get(), "name")
        .connect(other.get(), &Purse::setName)
        .connect([&](const std::string& text) { log.push_back(text + " " + view->name()); })
        .withConverter([](int coins) { return coins * 2; })
        .withConverter(B::FORMAT("x%d"))
        .to(source, "coins");
    source->setCoins(6);
    source->setName("n");
    // Setting the name didn't touch the bound property. notifyAll() does write again although the
    // coins are the same, which gives the third entry.
    source->notifyAll();
    EXPECT_EQ(log, (Log{"x10 x10", "x12 x12", "x12 x12"}));
    EXPECT_EQ(other->name(), "x12");

    bindings->release();
    source->setCoins(7);
    EXPECT_EQ(log.size(), 3u);
    EXPECT_EQ(listeners(source), 0);
    // A released group can be used again, and the current value, 7, is written immediately.
    bindings->connect(view.get(), "coins").to(source, "coins");
    EXPECT_EQ(view->coins(), 7);

    EXPECT_THROW(bindings->connect(nullptr, "coins"), Error);
    EXPECT_THROW(bindings->connect(view.get(), "coins").to(nullptr), Error);
}

TEST(BindingGroup, EndsWithEitherSide) {
    const Ref<Purse> source = make<Purse>(5);
    Ref<Purse> view = make<Purse>(0);
    Ref<BindingGroup> bindings = make<BindingGroup>();
    bindings->connect(view.get(), "coins").to(source, "coins");
    // The binding doesn't keep its destination alive, so the next change must find out that the
    // view is gone before writing to it.
    view = nullptr;
    source->setCoins(6);
    bindings = nullptr;
    EXPECT_EQ(listeners(source), 0);

    // A destination may take its own binding away.
    bindings = make<BindingGroup>();
    int calls = 0;
    bindings
        ->connect([&](int coins) {
            // The group is released from within its own call, which must be able to finish. The
            // calls are those for 6, on connecting, and for 7. The 8 no longer arrives.
            if (coins == 7) bindings->release();
            ++calls;
        })
        .to(source, "coins");
    source->setCoins(7);
    source->setCoins(8);
    EXPECT_EQ(calls, 2);
}

TEST(BindingGroup, FollowsExpressionsAndTriggers) {
    // Compared again after the inner scope has closed, so objects that kept each other alive would
    // show up.
    const int living = Object::livingCount();
    {
        const Ref<Purse> a = make<Purse>(1), b = make<Purse>(2);
        const Ref<Trigger> open = make<Trigger>();
        const Ref<BindingGroup> bindings = make<BindingGroup>();
        std::vector<int> sums;
        std::vector<bool> opens;
        // The first sum is 1 + 2 = 3, the next 3 + 2 = 5. An unchanged result, as after setName(),
        // isn't written again.
        bindings->connect([&](int sum) { sums.push_back(sum); })
            .toExpression([](Purse& x, Purse& y) { return x.coins() + y.coins(); }, a, b);
        bindings->connect([&](bool value) { opens.push_back(value); }).toTrigger(open);
        a->setCoins(3);
        b->setName("doesn't change the sum");
        open->setTriggerValue(true);
        EXPECT_EQ(sums, (std::vector<int>{3, 5}));
        EXPECT_EQ(opens, (std::vector<bool>{false, true}));
        bindings->release();
        EXPECT_EQ(listeners(a) + listeners(b) + open->triggerSignal().numListeners(), 0);
    }
    EXPECT_EQ(Object::livingCount(), living);
}

TEST(BindingGroup, RefreshesWhatChangesWithTheTime) {
    const auto time = make<VirtualTime>();
    TimeSource::setCurrent(time);
    const Ref<Purse> source = make<Purse>(5);
    const Ref<BindingGroup> bindings = make<BindingGroup>();
    int calls = 0;
    bindings->connect([&] { ++calls; }).to(source, "coins").autoUpdate(1000).autoUpdate(500);
    for (int i = 0; i < 4; ++i) {
        // Moving the clock is followed by Timers::run(), which gives the timers that are due their
        // turn.
        time->advance(500);
        Timers::run();
    }
    bindings->release();
    // A timer that had survived release() would go off in this time and raise the count.
    time->advance(5000);
    Timers::run();
    EXPECT_EQ(calls, 4);
    // Timers and time source are shared by the whole process, so both are reset for the tests that
    // follow.
    Timers::clear();
    TimeSource::setCurrent(nullptr);
}

TEST(BindingConverter, Converts) {
    const auto time = make<VirtualTime>(1000000);
    TimeSource::setCurrent(time);
    // With the clock at 1000000 this date lies 10000 in the past, hence 10000 and -10000 in the
    // table.
    const Value date = make<ValueDate>(990000);
    struct Case {
        std::function<Value(const Value&)> convert;
        Value from, to;
    };
    // Some cases are easy to get wrong. MIN gives the smaller of two values, so 5 becomes 0.
    // Minutes wrap at the hour: 3725000 ms are 62 minutes and 5 seconds, shown as "02:05". Seconds
    // are cut off, not rounded, so 59999 ms are "00:59". An empty Value() equals null, yet isn't
    // less than 1.
    const Case cases[] = {
        {B::TRUE, 0, true},
        {B::FALSE, 1, false},
        {B::NOT, "", true},
        {B::NULL_, Value(), true},
        {B::NOT_NULL, nullptr, false},
        {B::IS_EQ(5), "5", true},
        {B::IS_EQ(nullptr), Value(), true},
        {B::IS_NEQ(0), false, false},
        {B::IS_GT("a"), "b", true},
        {B::IS_GE(1), nullptr, false},
        {B::IS_LT(1), Value(), false},
        {B::IS_LE(1), true, true},
        {B::MIN(0), 5, 0},
        {B::MAX(0), -5, 0},
        {B::ADD_NUM(-1), "3", 2},
        {B::FORMAT("%d%%"), 50, "50%"},
        {B::STRING, nullptr, "null"},
        {B::START_WITH("ab"), "abc", true},
        {B::START_WITH("ab"), "b", false},
        {B::START_WITH("ab"), nullptr, false},
        {B::MS_TO_MM_SS(), 3725000, "02:05"},
        {B::MS_TO_MM_SS(), 59999, "00:59"},
        {B::NOW_SUB_DATE_TO_MS, date, 10000},
        {B::DATE_SUB_NOW_TO_MS, date, -10000},
        {B::DATE_SUB_NOW_TO_MS, nullptr, 0},
    };
    // `each` has to be a reference into the array, because its address gives the number of the
    // case in the message.
    for (const Case& each : cases) {
        EXPECT_EQ(each.convert(each.from), each.to)
            << "case " << &each - cases << ": " << each.convert(each.from).toText();
    }
    EXPECT_THROW(B::START_WITH(""), Error);
    TimeSource::setCurrent(nullptr);
}

TEST(PropertyBridge, PassesChangesOn) {
    const Ref<Purse> source = make<Purse>(5), target = make<Purse>(0);
    const Ref<Trigger> trigger = make<Trigger>();
    Log log;
    target->propertyChangedSignal().add(
        nullptr, [&](INotifyPropertyChanged& sender, std::string_view name, const Value& value) {
            EXPECT_EQ(&sender, target.get());
            log.push_back(std::string(name) + " " + value.toText());
        });
    // The bridge announces changes of the source in the name of the target, whose own coins stay
    // as they are.
    const Ref<NotifyPropertyBridge> bridge = make<NotifyPropertyBridge>(source, target.get());
    const Ref<NotifyPropertyBridge> stranger = make<NotifyPropertyBridge>(trigger, target.get());
    source->setCoins(6);
    source->notifyAll();
    trigger->setTriggerValue(true);
    bridge->release();
    source->setCoins(7);
    // Only one change comes through. notifyAll(), the change of the trigger and the one after
    // release() leave no entry.
    EXPECT_EQ(log, Log{"coins 6"});
}

TEST(PropertyBridge, KeepsBothSidesEqual) {
    const Ref<Purse> master = make<Purse>(5, "7"), slave = make<Purse>(0, "0");
    // The properties are crossed: coins of the master go with the name of the slave, and its name
    // with the coins. At first the master's values win, so the slave becomes "5" and 7. Afterwards
    // changes go both ways.
    const auto bridge = make<DirectedNotifyPropertyBridge>(
        master.get(), slave.get(), std::vector<std::string>{"coins", "name"},
        std::vector<std::string>{"name", "coins"});
    EXPECT_EQ(slave->name(), "5");
    EXPECT_EQ(slave->coins(), 7);
    slave->setName("8");
    EXPECT_EQ(master->coins(), 8);
    master->setName("9");
    EXPECT_EQ(slave->coins(), 9);
    bridge->release();
    master->setCoins(1);
    // The "8" is what the slave was given before the release. The master's 1 no longer reaches it.
    EXPECT_EQ(slave->name(), "8");
}

TEST(PropertyBridge, FoldsAPropertyOfSeveralObjects) {
    const Ref<Purse> a = make<Purse>(2), b = make<Purse>(3);
    const auto sum = make<NotifyPropertyReduce>(
        "coins", [](const Value& x, const Value& y) { return x.toNumber() + y.toNumber(); });
    Log log;
    sum->propertyChangedSignal().add(
        nullptr, [&](INotifyPropertyChanged&, std::string_view, const Value& value) {
            log.push_back(value.toText());
        });
    // Connecting an object folds it in at once: 2, then 2 + 3 = 5, and 4 + 3 = 7 after the change.
    // A result that stays the same isn't announced.
    sum->connect(a);
    sum->connect(b);
    a->setCoins(4);
    a->setCoins(4);
    a->setName("other");
    EXPECT_EQ(log, (Log{"2", "5", "7"}));
    // An object can be connected only once, and only a connected one can be disconnected.
    EXPECT_THROW(sum->connect(a), Error);
    sum->disconnect(b);
    EXPECT_THROW(sum->disconnect(b), Error);
    // Without b the sum is 4, the fourth entry of the log. clear() removes the remaining listener
    // but leaves the last value in place.
    sum->clear();
    EXPECT_EQ(sum->value(), Value(4));
    EXPECT_EQ(log.size(), 4u);
    EXPECT_EQ(listeners(a) + listeners(b), 0);
}

}  // namespace
