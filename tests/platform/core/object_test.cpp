/*
 * Checks the life of reference-counted objects by the order of lines in a `Log`. An object first
 * ends, when it is destroyed or its last reference goes, then releases what it holds, and is freed
 * later. Tests that need memory to outlast the last reference use a `Turn` or a signal dispatch.
 */
#include "platform/core/object.h"

#include <gtest/gtest.h>

#include "platform/core/error.h"
#include "platform/core/signal.h"

namespace {

using Log = std::vector<std::string>;

// Keeps a reference to the log, so the log must be declared before the objects and outlive them.
class Thing : public virtual Object {
public:
    explicit Thing(Log& log, std::string name = "thing") : log_(log), name_(std::move(name)) {}
    ~Thing() override { log_.push_back(name_ + " freed"); }
    using Object::hold;

    Log& log_;
    std::string name_;

protected:
    void onDestroy() override { log_.push_back(name_ + " ended"); }
};

class Handle final : public ISuspended {
public:
    explicit Handle(Log& log) : log_(log) {}
    void release() override { log_.push_back("released"); }

private:
    Log& log_;
};

struct IFirst : virtual Object {};
struct ISecond : virtual Object {};
struct Both final : IFirst, ISecond {};

TEST(Object, IsOneIdentityThroughAllItsInterfaces) {
    const Ref<Both> both = make<Both>();
    const Ref<IFirst> first = both;
    const Ref<ISecond> second = cast<ISecond>(first);
    EXPECT_TRUE(first == second);
    EXPECT_EQ(second.get(), both.get());
}

// `destroy` twice ends once, and the weak reference is empty from then on. Inside the `Turn` the
// raw pointer still works after the last reference is gone; freeing waits for the closing brace.
TEST(Object, EndsOnceAndStaysReadableUntilTheTurnIsOver) {
    Log log;
    {
        Turn turn;
        Ref<Thing> thing = make<Thing>(log);
        const Weak<Thing> watched = thing;
        thing->destroy();
        thing->destroy();
        EXPECT_FALSE(watched);
        Thing* raw = thing.get();
        thing = nullptr;
        EXPECT_EQ(raw->name_, "thing");
        EXPECT_EQ(log, Log{"thing ended"});
    }
    EXPECT_EQ(log, (Log{"thing ended", "thing freed"}));
}

// What is held ends in reverse order, and the freeing follows only after all have ended. The owner
// isn't freed in the log because `owner` still refers to it.
TEST(Object, ReleasesWhatItHoldsLastFirst) {
    Log log;
    const Ref<Thing> owner = make<Thing>(log, "owner");
    owner->hold(make<Thing>(log, "a"));
    owner->hold(make<Handle>(log));
    owner->hold(make<Thing>(log, "b"));
    owner->destroy();
    EXPECT_EQ(log, (Log{"owner ended", "b ended", "released", "a ended", "b freed", "a freed"}));
}

// `make` calls `init` after construction, so a throw there must still end the object, release the
// handle it already holds and free it.
TEST(Object, HalfMadeOneLeavesNothingBehind) {
    struct Fails final : Thing {
        using Thing::Thing;
        void init() override {
            hold(make<Handle>(log_));
            throw Error("no");
        }
    };
    Log log;
    const int before = Object::livingCount();
    EXPECT_THROW((void)make<Fails>(log), Error);
    EXPECT_EQ(log, (Log{"thing ended", "released", "thing freed"}));
    EXPECT_EQ(Object::livingCount(), before);
}

// `leave` drops the last reference to its own object and then writes to a member. The dispatch
// keeps the memory until the callback returns, so the freed line carries the changed name.
TEST(Object, MayDropItselfInItsOwnCallback) {
    struct Suicidal final : Thing {
        using Thing::Thing;
        void leave(Ref<Suicidal>& last) {
            last = nullptr;
            name_ += " after";  // the sanitizers watch this
        }
    };
    Log log;
    Ref<Suicidal> thing = make<Suicidal>(log);
    Signal<> signal;
    signal.add(nullptr, [&] { thing->leave(thing); });
    signal.dispatch();
    EXPECT_EQ(log, (Log{"thing ended", "thing after freed"}));
}

// A reference taken in `onDestroy` cancels the freeing. The override doesn't call the one in
// `Thing`, so no "ended" line appears.
TEST(Object, TakenUpAgainWhileItEndsIsKept) {
    struct Saved final : Thing {
        Saved(Log& log, Ref<Saved>& refuge) : Thing(log), refuge_(refuge) {}
        void onDestroy() override { refuge_ = Ref<Saved>(this); }
        Ref<Saved>& refuge_;
    };
    Log log;
    Ref<Saved> refuge;
    make<Saved>(log, refuge).get();
    ASSERT_TRUE(refuge);
    EXPECT_TRUE(log.empty());
    refuge = nullptr;
    EXPECT_EQ(log, Log{"thing freed"});
}

// Outside a `Turn` the dropped object is freed at once, so the count falls from 2 to 1 straight
// away.
TEST(Object, IsCountedByItsClass) {
    Log log;
    const Ref<Thing> one = make<Thing>(log);
    Ref<Thing> two = make<Thing>(log);
    EXPECT_EQ(classOf<Thing>()->living(), 2);
    two = nullptr;
    EXPECT_EQ(Object::living().at(classOf<Thing>()->qualifiedName()), 1);
}

}  // namespace
