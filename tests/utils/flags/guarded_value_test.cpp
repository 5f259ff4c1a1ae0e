#include <gtest/gtest.h>

#include "utils/flags/conditional_object_value.h"
#include "utils/subscribe/subscribe_value.h"

using namespace utils;

namespace {

using Log = std::vector<std::string>;

TEST(ConditionalObjectValue, RefusesWhileItsConditionSaysSo) {
    bool open = false;
    const auto result = make<ConditionalObjectValue>("", [&] { return open; });
    Log log;
    const auto slot =
        make<SuspendedSlot>(result->connect(nullptr, [&](const Value& now, const Value& before) {
            log.push_back(before.toText() + ">" + now.toText());
        }));
    result->setValue("close");
    result->forceValue("close");
    EXPECT_EQ(result->value(), Value(""));
    open = true;
    result->setValue("5");
    result->setValue(5);  // loosely the same
    result->forceValue("5");
    EXPECT_EQ(log, (Log{">5", "5>5"}));
    slot->release();
    result->setValue("close");
    EXPECT_EQ(log.size(), 2u);
}

TEST(SuspendedObjectValue, IsClosedOrOpenWhileHeld) {
    for (const bool opensWhileHeld : {false, true}) {
        const auto result = make<SuspendedObjectValue>(0, opensWhileHeld);
        int next = 0;
        const auto accepts = [&] {
            result->setValue(++next);
            return result->value() == Value(next);
        };
        EXPECT_NE(accepts(), opensWhileHeld);
        const Ref<ISuspended> first = result->suspend(nullptr), second = result->suspend(nullptr);
        first->release();
        first->release();
        EXPECT_EQ(accepts(), opensWhileHeld);
        second->release();
        EXPECT_NE(accepts(), opensWhileHeld);
    }
    EXPECT_EQ(make<SuspendedObjectValue>("x")->toString(),
              "SuspendedObjectValue(x, suspended=[object SuspendedTrigger])");
}

struct Card final : ISubscriptional {
    Card(Log& calls, std::string text) : log(calls), name(std::move(text)) {}
    void subscribe(const Value& value) override { log.push_back(name + "+" + value.toText()); }
    void unsubscribe(const Value& value) override { log.push_back(name + "-" + value.toText()); }
    Log& log;
    std::string name;
};

TEST(SubscribeValue, TellsWhatHolds) {
    Log log;
    const Ref<SubscribeValue> value = make<SubscribeValue>();
    const Ref<Card> first = make<Card>(log, "1");
    Ref<Card> second = make<Card>(log, "2");
    const auto after = [&](auto change) {
        log.clear();
        change();
        return log;
    };
    value->register_(first.get());
    value->register_(second.get());
    EXPECT_EQ(after([&] { value->setValue("a"); }), (Log{"1+a", "2+a"}));
    EXPECT_EQ(after([&] { value->setValue("a"); }), Log{});
    EXPECT_EQ(after([&] { value->setValue("b"); }), (Log{"1-a", "2-a", "1+b", "2+b"}));
    EXPECT_EQ(after([&] { value->register_(first.get()); }), Log{});
    EXPECT_EQ(after([&] { value->unregister(first.get()); }), Log{"1-b"});
    EXPECT_EQ(after([&] { value->unregister(first.get()); }), Log{});
    EXPECT_EQ(after([&] { value->register_(first.get()); }), Log{"1+b"});
    second = nullptr;
    EXPECT_EQ(after([&] { value->setValue(nullptr); }), Log{"1-b"});
}

TEST(SubscribeOnTrigger, TellsWhileTheTriggerIsTrue) {
    Log log;
    const Ref<Trigger> trigger = make<Trigger>(true);
    const Ref<SubscribeOnTrigger> target = make<SubscribeOnTrigger>(trigger);
    const Ref<Card> card = make<Card>(log, "");
    target->register_(card.get());
    for (const bool value : {false, true}) trigger->setTriggerValue(value);
    target->release();
    target->release();
    trigger->setTriggerValue(false);
    EXPECT_EQ(log, (Log{"+null", "-null", "+null", "-null"}));
    EXPECT_EQ(trigger->triggerSignal().numListeners(), 0);
}

}  // namespace
