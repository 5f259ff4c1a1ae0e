/*
 * Exercises observable booleans: plain ones, ones that count holds, ones combined from others, and
 * helpers that run a function or release a handle when a trigger changes. Many tests attach a
 * listener, drive the sources and compare the values heard; the listener counts of the sources
 * then show whether a combination or helper has unhooked itself. The Triggers fixture runs on a
 * virtual clock and compares the number of living objects before and after a test, so a reference
 * cycle or a forgotten hook that keeps an object alive fails it. The last two tests do without the
 * fixture and check what remains after a listener throws.
 */
#include "utils/trigger/trigger.h"

#include <gtest/gtest.h>

#include "platform/core/time.h"
#include "utils/errors.h"
#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_handler.h"
#include "utils/trigger/trigger_listener.h"
#include "utils/trigger/trigger_value.h"
#include "utils/trigger/triggers_provider.h"
#include "utils/trigger/viewed_trigger.h"

using namespace utils;

namespace {

using Log = std::vector<std::string>;
using Values = std::vector<bool>;

/// Writes down what a trigger tells.
struct Listener final : virtual Object {
    explicit Listener(ITrigger& trigger) {
        // Notes the value at each dispatch, without comparing it to the one before, so a repeated
        // entry in heard means a repeated dispatch.
        trigger.triggerSignal().add(
            this, [this](ITrigger& told) { heard.push_back(told.triggerValue()); });
    }
    Values heard;
};

int listeners(const Ref<Trigger>& trigger) {
    return trigger->triggerSignal().numListeners();
}

class Triggers : public testing::Test {
protected:
    void SetUp() override {
        TimeSource::setCurrent(time_);
        // Counted after the clock was made, so the clock is part of both counts and cancels out.
        living_ = Object::livingCount();
    }
    void TearDown() override {
        // Compared before the timers are cleared: a timer still pending that holds an object
        // counts as a leak. The locals of the test body are gone by now.
        EXPECT_EQ(Object::livingCount(), living_);
        Timers::clear();
        TimeSource::setCurrent(nullptr);
    }
    void wait(double ms) {
        // Moves the clock in one jump and then runs what is due; wait(0) runs what was merely put
        // off.
        time_->advance(ms);
        Timers::run();
    }

private:
    Ref<VirtualTime> time_ = make<VirtualTime>();
    int living_ = 0;
};

TEST_F(Triggers, TellOnlyRealChanges) {
    const Ref<Trigger> trigger = make<Trigger>();
    Log log;
    trigger->triggerSignal().add(nullptr, [&] { log.push_back("signal"); });
    trigger->propertyChangedSignal().add(
        nullptr, [&](INotifyPropertyChanged&, std::string_view name, const Value& value) {
            log.push_back(std::string(name) + " " + value.toText());
        });
    // A new trigger is false, so this is no change and writes nothing. The next line changes it by
    // property name, and the plain signal speaks before the property signal.
    trigger->setTriggerValue(false);
    trigger->setProperty("triggerValue", true);
    EXPECT_EQ(log, (Log{"signal", "triggerValue true"}));

    const Ref<Trigger> other = make<Trigger>(false);
    log.clear();
    // Binding takes over the value at once: true becomes false. With the three changes that
    // follow, that makes four changes of two entries each, hence 8 in the log.
    trigger->bind(other);
    other->setTriggerValue(true);
    other->setTriggerValue(false);
    other->setTriggerValue(true);
    // Unbinding unhooks from the other trigger and keeps the last value, so the change after it
    // doesn't arrive.
    trigger->bind(nullptr);
    other->setTriggerValue(false);
    EXPECT_TRUE(trigger->triggerValue());
    EXPECT_EQ(log.size(), 8u);
    EXPECT_EQ(listeners(other), 0);
}

TEST_F(Triggers, CountHolds) {
    struct Case {
        bool activateWhileSuspended;
        Values values;
    };
    // The values are read when free, after the first hold, after the second, after the first is
    // released and after the second is released. Just the first hold and the last release flip the
    // trigger, so the listener hears two changes.
    for (const Case& each : {Case{false, {true, false, false, false, true}},
                             Case{true, {false, true, true, true, false}}}) {
        const Ref<SuspendedTrigger> trigger = make<SuspendedTrigger>(each.activateWhileSuspended);
        const Ref<Listener> listener = make<Listener>(*trigger);
        Values values{trigger->triggerValue()};
        const auto note = [&] { values.push_back(trigger->triggerValue()); };
        const Ref<ISuspended> first = trigger->suspend(trigger.get());
        note();
        const Ref<ISuspended> second = trigger->suspend(trigger.get());
        note();
        first->release();
        // A handle counts once however often it is released. If this second call counted too, the
        // trigger would be free already while the second hold still stands.
        first->release();
        note();
        second->release();
        note();
        EXPECT_EQ(values, each.values);
        EXPECT_EQ(listener->heard.size(), 2u);
    }
}

TEST_F(Triggers, ChangeOnceOrNever) {
    const Ref<ReleasebleTrigger> ready = make<ReleasebleTrigger>(false);
    const Ref<Listener> listener = make<Listener>(*ready);
    ready->release();
    ready->release();
    // Once released, the trigger can't change again: it has dropped its listeners and doesn't keep
    // this new one either.
    const Ref<Listener> late = make<Listener>(*ready);
    EXPECT_TRUE(ready->triggerValue());
    EXPECT_EQ(listener->heard, Values{true});
    EXPECT_EQ(ready->triggerSignal().numListeners(), 0);

    const Ref<Listener> never = make<Listener>(*StaticTrigger::TRUE);
    EXPECT_EQ(StaticTrigger::TRUE->triggerSignal().numListeners(), 0);
    EXPECT_EQ(StaticTrigger::FALSE->toString(), "StaticTrigger(false)");
}

TEST_F(Triggers, Combine) {
    struct Case {
        Values sources;
        bool all, any;
    };
    // The first case has no sources: AndTrigger is false then, not true as an empty conjunction
    // would be in logic.
    const Case cases[] = {{{}, false, false},
                          {{true}, true, true},
                          {{false}, false, false},
                          {{true, false}, false, true},
                          {{true, true}, true, true}};
    for (const Case& each : cases) {
        std::vector<Ref<ITrigger>> sources;
        for (const bool value : each.sources) sources.push_back(make<Trigger>(value));
        EXPECT_EQ(make<AndTrigger>(sources)->triggerValue(), each.all);
        EXPECT_EQ(make<OrTrigger>(sources)->triggerValue(), each.any);
    }

    const Ref<Trigger> a = make<Trigger>(true), b = make<Trigger>(false);
    // The same source given twice is hooked once, so one change of it isn't told twice.
    const Ref<AndTrigger> both = make<AndTrigger>(a, b, a);
    const Ref<Listener> listener = make<Listener>(*both);
    EXPECT_EQ(listeners(a), 1);
    // With b true both become true; the bare dispatch from a changes nothing and isn't passed on;
    // a turning false gives false; and without a, b alone gives true again.
    b->setTriggerValue(true);
    a->triggerSignal().dispatch(*a);
    a->setTriggerValue(false);
    both->remove(a);
    EXPECT_EQ(listener->heard, (Values{true, false, true}));
    EXPECT_EQ(both->toString(), "AndTrigger(true [object Trigger])");
    both->release();
    EXPECT_EQ(listeners(a) + listeners(b), 0);

    // By now a is false, so the bare dispatch tells true, and the change of a to true tells false.
    const Ref<ITrigger> notA = make<NotTrigger>(a);
    const Ref<Listener> opposite = make<Listener>(*notA);
    a->triggerSignal().dispatch(*a);  // passed on though nothing changed
    a->setTriggerValue(true);
    EXPECT_EQ(opposite->heard, (Values{true, false}));
}

TEST_F(Triggers, BuiltInlineTakeThemselvesApart) {
    const Ref<Trigger> a = make<Trigger>(true), b = make<Trigger>(true);
    // With a and b true the chain starts as false. The handler hears that at once, then true when
    // b falls, then the false that a handler tells by default when it is released after true.
    const Ref<ITrigger> chain = allTrue(a, notTrue(anyTrue(b, StaticTrigger::FALSE)));
    Values heard;
    const Ref<TriggerHandler> handler =
        make<TriggerHandler>(chain, [&](bool value) { heard.push_back(value); });
    b->setTriggerValue(false);
    // Nobody but the handler uses the inner triggers, so its release has to unhook the whole chain
    // from a and b.
    handler->release();
    EXPECT_EQ(heard, (Values{false, true, false}));
    EXPECT_EQ(listeners(a) + listeners(b), 0);
    b->setTriggerValue(true);
    b->setTriggerValue(false);
    // With a true and b false a chain that still followed them would be true; false shows that it
    // has let go.
    EXPECT_FALSE(chain->triggerValue());

    // A consumer that fires at once never listened, but lets the chain go, too.
    const Ref<ITrigger> ready = allTrue(a, notTrue(b));
    int calls = 0;
    // The chain is true already, so the function runs inside this call.
    onTriggered(nullptr, ready, [&] { ++calls; });
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(listeners(a) + listeners(b), 0);

    // So does one that is only dropped.
    Ref<TriggerHandler> dropped = make<TriggerHandler>(notTrue(a), [](bool) {});
    EXPECT_EQ(listeners(a), 1);
    dropped = nullptr;
    EXPECT_EQ(listeners(a), 0);
}

TEST_F(Triggers, OnTriggeredRunsOnce) {
    const Ref<Trigger> trigger = make<Trigger>();
    int calls = 0;
    const auto count = [&] {
        ++calls;
        // Dispatches again from within the handler while the value is true. Without protection
        // against this the function would call itself without end.
        trigger->triggerSignal().dispatch(*trigger);
    };
    onTriggered(nullptr, trigger, count);
    trigger->triggerSignal().dispatch(*trigger);
    EXPECT_EQ(calls, 0);
    trigger->setTriggerValue(true);
    trigger->setTriggerValue(false);
    trigger->setTriggerValue(true);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(listeners(trigger), 0);

    // The last argument puts the call off to a timer. Of these two, the second is released before
    // the timer runs and drops out; the first is already due and still runs although the trigger
    // has turned false in between.
    onTriggered(nullptr, trigger, count, true);
    onTriggered(nullptr, trigger, count, true)->release();
    trigger->setTriggerValue(false);
    EXPECT_EQ(calls, 1);
    wait(0);
    EXPECT_EQ(calls, 2);

    // Neither a dead owner nor one that nobody keeps hears anything.
    Ref<Trigger> owner = make<Trigger>();
    // The trigger is false here, so both helpers have to wait and are gone by the time it turns
    // true.
    onTriggered(owner.get(), trigger, count);
    onTriggered(nullptr, trigger, count)->weaky();
    owner = nullptr;
    trigger->setTriggerValue(true);
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(listeners(trigger), 0);
}

TEST_F(Triggers, OnTriggeredWaitsOnWhenItsHandlerFails) {
    const Ref<Trigger> trigger = make<Trigger>();
    int calls = 0;
    onTriggered(nullptr, trigger, [&] {
        if (++calls == 1) throw Error("not yet");
    });
    EXPECT_THROW(trigger->setTriggerValue(true), Error);
    // The value had already changed when the handler threw and the helper is still hooked, so a
    // bare dispatch makes the second attempt. That one succeeds and unhooks it, which leaves the
    // next dispatch without effect.
    trigger->triggerSignal().dispatch(*trigger);
    trigger->triggerSignal().dispatch(*trigger);
    EXPECT_EQ(calls, 2);
}

TEST_F(Triggers, ReleaseHandles) {
    const Ref<Trigger> trigger = make<Trigger>(true);
    Log log;
    // The name is logged when the handle is released, so the log shows the moment at which each
    // helper lets go.
    const auto handle = [&](const char* name) {
        return make<SuspendedWithCallback>([&log, name] { log.push_back(name); });
    };
    // The trigger is true: the first helper releases its handle at once, while the second holds on
    // until the trigger falls.
    unsuspendOnTriggered(trigger, handle("on"));
    suspendWhileTriggered(trigger, handle("while"));
    EXPECT_EQ(log, Log{"on"});
    trigger->setTriggerValue(false);
    suspendWhileTriggered(trigger, handle("at once"));
    EXPECT_EQ(log, (Log{"on", "while", "at once"}));
    EXPECT_EQ(listeners(trigger), 0);

    const Ref<SuspendedTrigger> lock = make<SuspendedTrigger>(true);
    const Ref<Listener> locked = make<Listener>(*lock);
    // Holds the lock while the trigger is true. The lock is true while held, so it follows the
    // trigger through true, false, true, and the release of the holder adds the last false.
    Ref<SuspendableOnTriggered> holder = make<SuspendableOnTriggered>(lock, trigger.get(), trigger);
    for (const bool value : {true, false, true}) trigger->setTriggerValue(value);
    holder->release();
    EXPECT_EQ(locked->heard, (Values{true, false, true, false}));
    // The trigger is still true, so the new holder takes its hold during construction; dropping
    // the last reference has to give it back just as release() does.
    holder = make<SuspendableOnTriggered>(lock, trigger.get(), trigger);
    EXPECT_TRUE(lock->triggerValue());
    holder = nullptr;
    EXPECT_FALSE(lock->triggerValue());
}

TEST_F(Triggers, TriggerHandlerEndsAsChosen) {
    struct Case {
        const char* what;
        bool value;
        std::function<void(TriggerHandler&)> choose;
        Values heard;
    };
    // A handler is told the value when it is made and an ending value when it is released. That
    // ending is false by default and is left out if it was the last value told, so a trigger that
    // was false throughout gives a single false.
    const Case cases[] = {
        {"false by default", true, [](TriggerHandler&) {}, {true, false}},
        {"nothing new to say", false, [](TriggerHandler&) {}, {false}},
        {"keep", true, [](TriggerHandler& handler) { handler.keepValueOnRelease(); }, {true}},
        {"true", false, [](TriggerHandler& handler) { handler.setTrueOnRelease(); }, {false, true}},
    };
    for (const Case& each : cases) {
        const Ref<Trigger> trigger = make<Trigger>(each.value);
        Values heard;
        const Ref<TriggerHandler> handler =
            make<TriggerHandler>(trigger, [&](bool value) { heard.push_back(value); });
        each.choose(*handler);
        // Neither a dispatch without a change nor the second release nor a change after the
        // release may add to what was heard.
        trigger->triggerSignal().dispatch(*trigger);
        handler->release();
        handler->release();
        trigger->setTriggerValue(!each.value);
        EXPECT_EQ(heard, each.heard) << each.what;
    }
    // An ending can be chosen once: after keepValueOnRelease() the other choice throws.
    const Ref<TriggerHandler> handler =
        make<TriggerHandler>(StaticTrigger::TRUE, [](bool) {})->keepValueOnRelease();
    EXPECT_THROW(handler->setTrueOnRelease(), IllegalOperationError);
}

TEST_F(Triggers, TriggerHandlerMayBeReleasedFromItsOwnFunction) {
    const Ref<Trigger> trigger = make<Trigger>();
    Ref<TriggerHandler> handler;
    Log log;
    // Captured by copy and long enough to need its own heap memory, so the text lives and dies
    // with the function that captured it.
    const std::string text = "a text that is too long for the function's own memory";
    handler = make<TriggerHandler>(trigger, [&, text](bool value) {
        log.push_back(value ? "on" : "off");
        // The release below calls this function again with false; this return ends that inner call
        // before it would release once more.
        if (!value) return;
        handler->release();
        handler = nullptr;
        // Reads a capture after the test's own reference to the handler is gone. The handler has
        // to keep its function alive until the call returns.
        log.push_back(text);
    });
    trigger->setTriggerValue(true);
    EXPECT_EQ(log, (Log{"off", "on", "off", text}));
}

TEST_F(Triggers, ValveStaysOpenUntilItsDataEnds) {
    const Ref<Trigger> restraining = make<Trigger>(), data = make<Trigger>(true);
    const Ref<ValveTrigger> valve = make<ValveTrigger>(restraining, data);
    // Whether the valve is open depends on what happened while somebody listened, so asking
    // without a listener is an error.
    EXPECT_THROW(valve->triggerValue(), IllegalOperationError);
    const Ref<Listener> listener = make<Listener>(*valve);
    // Opens because data is true as well. The restraining trigger may then fall without closing
    // the valve; data falling closes it, and data alone can't open it again.
    restraining->setTriggerValue(true);
    restraining->setTriggerValue(false);
    EXPECT_TRUE(valve->triggerValue());
    data->setTriggerValue(false);
    data->setTriggerValue(true);
    EXPECT_EQ(listener->heard, (Values{true, false}));
    // When the last listener leaves, the valve lets go of both sources.
    valve->triggerSignal().removeAll();
    EXPECT_EQ(listeners(restraining) + listeners(data), 0);

    // It opens while the handler joins: the handler hears that once.
    restraining->setTriggerValue(true);
    Values heard;
    const Ref<TriggerHandler> handler =
        make<TriggerHandler>(valve, [&](bool value) { heard.push_back(value); });
    EXPECT_EQ(heard, Values{true});
}

TEST_F(Triggers, CountDownFromTheLastPush) {
    const Ref<FinalCountdownTrigger> quiet = make<FinalCountdownTrigger>(1000, false);
    const Ref<Listener> listener = make<Listener>(*quiet);
    EXPECT_TRUE(quiet->triggerValue());
    // Each push starts the 1000 ms anew. The pushes come at 0, 900 and 1800, so after the loop, at
    // 2700, the countdown still has 100 ms to go, and the false has been told once for all three.
    for (int i = 0; i < 3; ++i) {
        quiet->push();
        wait(900);
    }
    EXPECT_EQ(listener->heard, Values{false});
    wait(100);
    EXPECT_EQ(listener->heard, (Values{false, true}));
}

TEST_F(Triggers, ServeAsPropertiesAndComeFromQuestions) {
    const Ref<Trigger> trigger = make<Trigger>(true);
    const Ref<TriggerValue> property = make<TriggerValue>(trigger)->weaky();
    Log log;
    const Slot slot = property->propertyChangedSignal().add(
        nullptr, [&](INotifyPropertyChanged& source, std::string_view name, const Value& value) {
            EXPECT_EQ(source.getProperty(name), value);
            log.push_back(std::string(name) + " " + value.toText());
        });
    // The property is announced for a bare dispatch as well, without a change of value.
    trigger->triggerSignal().dispatch(*trigger);
    trigger->setTriggerValue(false);
    EXPECT_EQ(log, (Log{"value true", "value false"}));
    // Removing the one listener of the property also unhooks it from the trigger.
    Slot(slot).remove();
    EXPECT_EQ(listeners(trigger), 0);

    int least = 5;
    // The question reads least by reference. Changing that variable is noticed when update() asks
    // again: 3 >= 5 is false before, 3 >= 3 is true after.
    const auto provider = make<TriggersProvider<int>>([&](int count) { return count >= least; });
    const Ref<ITrigger> first = provider->getTrigger(3), second = provider->getTrigger(3);
    const Ref<Listener> listener = make<Listener>(*first);
    EXPECT_NE(first, second);
    (void)provider->getTrigger(4);  // nobody keeps this one
    least = 3;
    provider->update();
    EXPECT_TRUE(second->triggerValue());
    EXPECT_EQ(listener->heard, Values{true});
}

TEST_F(Triggers, TellOwnersWhoLooks) {
    Log log;
    const auto view = [&](bool viewed) { log.push_back(viewed ? "view" : "leave"); };
    ViewedNotifyPropertyChangedSignal signal(view);
    // A listener that hears just once doesn't count as somebody looking, so no view is told.
    signal.addOnce(nullptr, [] {});
    EXPECT_EQ(log, Log{});
    const Slot lasting = signal.add(nullptr, [] {});  // the first that stays
    signal.add(nullptr, [] {});
    EXPECT_EQ(log, Log{"view"});
    // A removal that ends with nobody there tells leave even if nobody was there before, so the
    // function given to the signal must bear several in a row.
    signal.removeAll();
    signal.removeAll();
    signal.remove(lasting);
    EXPECT_EQ(log, (Log{"view", "leave", "leave", "leave"}));
    signal.add(nullptr, [] {});
    EXPECT_EQ(log.back(), "view");
}

struct Pet final : ObservableObject {
    const PropertyTable* properties() const override {
        // Built at the first call and shared by all pets. The announcements below come in the
        // order in which the properties are added here.
        static const PropertyTable table =
            PropertyTable().add<&Pet::name>("name").add<&Pet::age>("age");
        return &table;
    }
    std::string name() const { return "Momo"; }
    int age() const { return 3; }
};

TEST_F(Triggers, PropertiesCanBeAnnouncedAgain) {
    const Ref<Pet> pet = make<Pet>();
    Log log;
    pet->propertyChangedSignal().add(
        nullptr, [&](INotifyPropertyChanged&, std::string_view name, const Value& value) {
            log.push_back(std::string(name) + " " + value.toText());
        });
    // It is pet that speaks in both calls, but the first argument decides whether it does: a
    // Trigger there gives nothing, another Pet gives both properties.
    notifyPropertyUpdateAll(*make<Trigger>(), *pet);
    EXPECT_EQ(log, Log{});
    notifyPropertyUpdateAll(*make<Pet>(), *pet);
    EXPECT_EQ(log, (Log{"name Momo", "age 3"}));
}

TEST(SuspendedTrigger, KeepsNoHoldWhenAListenerThrows) {
    const auto free = make<SuspendedTrigger>();
    const auto listener = make<Listener>(*free);
    // Added once, so that it throws when the hold begins but not again when the hold is undone.
    free->triggerSignal().addOnce(nullptr, [] { throw Error("no"); });
    // The caller gets no handle when this throws and could not release the hold, so the trigger
    // has to take it back itself; the listener hears false and then true.
    EXPECT_THROW(free->suspend(nullptr), Error);
    EXPECT_TRUE(free->triggerValue());
    EXPECT_EQ(listener->heard, (Values{false, true}));
}

TEST(ReleasebleTrigger, TellsThoseBehindAListenerThatThrows) {
    const auto ready = make<ReleasebleTrigger>(false);
    // Joins before the listener, so the listener hears the change just if the error is kept back
    // until the others have been told.
    ready->triggerSignal().add(nullptr, [] { throw Error("no"); });
    const auto listener = make<Listener>(*ready);
    EXPECT_THROW(ready->release(), Error);
    EXPECT_EQ(listener->heard, Values{true});
    EXPECT_EQ(ready->triggerSignal().numListeners(), 0);
}

}  // namespace
