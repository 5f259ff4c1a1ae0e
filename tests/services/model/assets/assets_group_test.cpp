/*
 * Checks how a group loads several resources and tells of its end once, and how a cache keeps
 * values made from loaded resources in step with the list it was last given. The tests end
 * transfers by hand through tasks_, in an order of their choice, and count tasks_->made to see
 * whether something was loaded anew or shared. What the group tells is recorded in its own list,
 * which shows the order of the calls as well as their number.
 */
#include "services/model/assets/assets_group.h"

#include "services/model/assets/assets_cache.h"
#include "services/model/assets/fixture.h"
#include "utils/errors.h"

namespace model {
namespace {

using Names = std::vector<std::string>;

class AssetsGroupTest : public AssetsTest {
protected:
    class Group final : public AssetsGroup {
    public:
        using AssetsGroup::AssetsGroup;
        Names told;

    private:
        void beforeComplete() override { told.push_back("before"); }
    };

    // Path and alias differ on purpose: the transfer is found as "a", the resource in the group as
    // "a!".
    AssetsGroupTest() {
        for (const auto each : {"a", "b"})
            group_->addResource(raw(each).withAlias(each + std::string("!")));
        // The handler looks up group_ when it runs, not when it is added. Once a test has put a
        // new group there, the old group's "complete" lands in the new one's list, while its
        // "before" stays in its own.
        group_->addCompleteHandler(nullptr, [this] { group_->told.push_back("complete"); });
    }

    Ref<Group> group_ = make<Group>(assets_);
};

TEST_F(AssetsGroupTest, TellsOnceWhenAllHaveLoadedOrFailed) {
    group_->start();
    EXPECT_THROW(group_->start(), Error);
    EXPECT_EQ(tasks_->made.size(), 2u);
    tasks_->task("b").fail("broken");
    // "a" is still on its way, so the group has no resource for it yet, and the end of "b" alone
    // tells nobody.
    EXPECT_EQ(group_->getResource("a!"), nullptr);
    EXPECT_EQ(group_->told, Names());
    tasks_->task("a").succeed("text");
    EXPECT_EQ(group_->told, Names({"before", "complete"}));
    // The order is that of the ends, not of the requests: "b" failed first, then "a" arrived. The
    // failed one stays in the group as a resource that isn't loaded.
    EXPECT_EQ(group_->aliases(), Names({"b!", "a!"}));
    EXPECT_FALSE(group_->getResource("b!")->isLoaded());
    EXPECT_EQ(textOf(*group_->getResource<IRawResourceItem>("a!")->rawData()), "text");

    const auto a = group_->getResource("a!");
    group_->release();
    EXPECT_TRUE(a->isReleased());
    EXPECT_TRUE(group_->resources().empty());
}

TEST_F(AssetsGroupTest, AReleasedOneLetsGoOfWhatComesTooLate) {
    group_->start();
    tasks_->task("a").succeed("");
    group_->release();
    // The old group must stay held here, so that this test is about a released group and not about
    // one that nobody holds.
    const Ref<Group> group = std::exchange(group_, make<Group>(assets_));
    tasks_->task("b").succeed("");
    EXPECT_EQ(group_->told, Names({"complete"})) << "its handlers hear of the end all the same";
    request(raw("b"));
    // The start made two tasks. A third one appears because the group kept no hold on "b", which
    // arrived after the release.
    EXPECT_EQ(tasks_->made.size(), 3u) << "b was let go, so it is loaded anew";
}

TEST_F(AssetsGroupTest, OneThatNobodyHoldsFinishesAndIsGone) {
    group_->start();
    // The strong reference that exchange returns ends with this statement. From here on the
    // running load alone keeps the group alive, until "b" has ended too.
    const Weak<Group> group = std::exchange(group_, make<Group>(assets_)).get();
    tasks_->task("a").succeed("");
    EXPECT_TRUE(group);
    tasks_->task("b").succeed("");
    EXPECT_FALSE(group);
    EXPECT_EQ(group_->told, Names({"complete"}));
    request(raw("b"));
    EXPECT_EQ(tasks_->made.size(), 3u);
}

TEST_F(AssetsGroupTest, IsCompleteAtOnceWhenNothingIsMissing) {
    const auto empty = make<AssetsGroup>(assets_);
    int completed = 0;
    empty->addCompleteHandler(nullptr, [&] { ++completed; });
    // With nothing to wait for, the handler runs inside start().
    empty->start();
    EXPECT_EQ(completed, 1);
}

TEST_F(AssetsGroupTest, ACacheLoadsWhatIsNewAndLetsGoOfWhatIsNotWanted) {
    const auto cache =
        make<AssetsCache>(assets_, [](const ResourceParam& param, const Ref<IResourceItem>&) {
            return Value("made of " + param.url());
        });
    const auto ready = cache->ready();
    cache->cache({raw("a").withAlias("first"), raw("b")});
    // The same list again starts nothing: there are still two tasks.
    cache->cache({raw("a").withAlias("first"), raw("b")});
    EXPECT_EQ(tasks_->made.size(), 2u);
    tasks_->task("a").succeed("");
    EXPECT_FALSE(ready->triggerValue());
    tasks_->task("b").fail("broken");
    // A failure counts as an end, so the cache is ready, but "b" has no value and asking for it
    // throws.
    EXPECT_TRUE(ready->triggerValue());
    EXPECT_EQ(cache->getValue("a").toText(), "made of a");
    EXPECT_EQ(cache->getValue("first").toText(), "made of a");
    EXPECT_THROW(cache->getValue("b"), utils::NoMatchError);

    // "a" is dropped under its path and its alias. "b" stays wanted and isn't tried again although
    // it failed, so "c" is the one new task and makes three.
    cache->cache({raw("b"), raw("c")});
    EXPECT_FALSE(ready->triggerValue());
    EXPECT_THROW(cache->getValue("a"), utils::NoMatchError);
    EXPECT_THROW(cache->getValue("first"), utils::NoMatchError);
    EXPECT_EQ(tasks_->made.size(), 3u);
    // This drops "c", the last one still loading, and so the cache is ready without any transfer
    // ending.
    cache->cache({raw("b")});
    EXPECT_TRUE(ready->triggerValue()) << "nothing is on its way any more";
}

}  // namespace
}  // namespace model
