#include "utils/flags/flag_set.h"

#include <gtest/gtest.h>

using namespace utils;

namespace {

using Log = std::vector<std::string>;

void follow(ISet& set, Log& log) {
    set.onFlagAdded().add(nullptr, [&](ISet& sender, const Value& flag) {
        EXPECT_EQ(&sender, &set);
        log.push_back("+" + flag.toText());
    });
    set.onFlagRemoved().add(nullptr,
                            [&](ISet&, const Value& flag) { log.push_back("-" + flag.toText()); });
}

TEST(FlagSet, ToldToTriggersFirst) {
    const Ref<Set> set = make<Set>("a");
    Log log;
    follow(*set, log);
    const Ref<ITrigger> both = set->trigger("a", classOf<Set>());
    both->triggerSignal().add(nullptr, [&] { log.push_back("trigger"); });
    (void)set->trigger("b");  // nobody holds this one
    EXPECT_TRUE(set->has());
    EXPECT_TRUE(set->trigger()->triggerValue());
    set->put(classOf<Set>()).put("a").remove("b");
    EXPECT_TRUE(set->has("a", classOf<Set>()));
    EXPECT_TRUE(both->triggerValue());
    set->remove("a");
    EXPECT_FALSE(both->triggerValue());
    EXPECT_EQ(log, (Log{"trigger", "+[class Set]", "trigger", "-a"}));
}

TEST(FlagSet, SuspendedSetCountsItsHandles) {
    const Ref<SuspendedSet> set = make<SuspendedSet>();
    Log log;
    follow(*set, log);
    const Ref<ISuspended> first = set->put("a"), second = set->put("a");
    first->release();
    first->release();
    EXPECT_TRUE(set->has("a"));
    second->release();
    EXPECT_FALSE(set->has("a"));
    EXPECT_EQ(log, (Log{"+a", "-a"}));
}

TEST(FlagSet, SuspendedSetKeepsNoFlagWhenAListenerThrows) {
    const Ref<SuspendedSet> set = make<SuspendedSet>();
    const Slot slot = set->onFlagAdded().addOnce(nullptr, [] { throw Error("no"); });
    EXPECT_THROW(set->put("a"), Error);
    EXPECT_FALSE(set->has("a"));
    const Ref<ISuspended> handle = set->put("a");
    EXPECT_TRUE(set->has("a"));
    handle->release();
    EXPECT_FALSE(set->has("a"));
}

TEST(FlagSet, AndSetUnitesOthers) {
    const Ref<Set> first = make<Set>("a"), second = make<Set>("a", "b");
    const Ref<AndSet> all = make<AndSet>();
    Log log;
    follow(*all, log);
    all->add(first);
    all->add(second);
    const Ref<ITrigger> a = all->trigger("a");
    all->remove(first);
    all->remove(first);
    EXPECT_TRUE(a->triggerValue());
    first->put("c");
    second->put("d");
    second->remove("b");
    EXPECT_EQ(log, (Log{"+a", "+b", "+d", "-b"}));
    all->add(first);
    all->clear();
    EXPECT_EQ(all->flags(), std::vector<Value>{});
    EXPECT_FALSE(a->triggerValue());
}

}  // namespace
