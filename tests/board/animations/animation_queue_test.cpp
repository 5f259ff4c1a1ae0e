/*
 * Checks a queue that plays commands and functions one after another. When the last is done it
 * first announces that it is empty, then that animations may be released, unless somebody holds
 * the release or a listener has added more. The tests complete commands by hand and compare one
 * log, in which announcements and callbacks appear in the order they came.
 */
#include "board/animations/animation_queue.h"

#include <gtest/gtest.h>

#include "board/animations/core/animation.h"
#include "platform/core/error.h"

namespace view::games {
namespace {

/// Plays until the test says that it is done.
class Act final : public CommandAnimation {
public:
    using CommandAnimation::complete;
};

class AnimationQueueTest : public testing::Test {
protected:
    // The members declared below are already made when this body runs, so the listeners may use
    // both the queue and the log.
    AnimationQueueTest() {
        queue->allAnimationsCompleted.add(nullptr, [this] { log += "empty "; });
        queue->animationReleaseUnsuspended.add(nullptr, [this] { log += "release "; });
    }

    // The word is captured by value, because the function runs long after the argument is gone.
    std::function<void()> say(const std::string& word) {
        return [this, word] { log += word + " "; };
    }

    Ref<AnimationQueue> queue = make<AnimationQueue>();
    std::string log;
};

TEST_F(AnimationQueueTest, PlaysInOrderAndWhatACallbackAddsBeforeItIsEmpty) {
    const auto first = make<Act>(), second = make<Act>(), third = make<Act>();
    queue->add(first, [&] {
        log += "first ";
        EXPECT_TRUE(queue->playing());
        // Added from within a callback, the third goes behind the second, which is already
        // waiting. The queue still counts as playing here, so nothing is announced too early.
        queue->add(third, say("third"));
        EXPECT_FALSE(third->executing());
    });
    queue->add(second, say("second"));
    EXPECT_FALSE(second->executing());
    first->complete();
    EXPECT_TRUE(second->executing());
    second->complete();
    EXPECT_FALSE(queue->animationsReadyToRelease()->triggerValue());
    third->complete();
    EXPECT_EQ(log, "first second third empty release ");
    EXPECT_TRUE(queue->animationsReadyToRelease()->triggerValue());
}

TEST_F(AnimationQueueTest, FunctionsPlayAtOnceEvenManyOfThem) {
    int calls = 0;
    // The gate holds the queue until all the functions have piled up. They then run from a single
    // release, which would go 20,000 calls deep if each one started the next from inside itself.
    const auto gate = make<SuspendedCommand>();
    queue->add(gate);
    for (int i = 0; i < 20'000; ++i) queue->add([&] { ++calls; });
    gate->release();
    EXPECT_EQ(calls, 20'000);
    EXPECT_EQ(log, "empty release ");
}

TEST_F(AnimationQueueTest, WhoHoldsTheReleaseKeepsItFromAnEmptyQueue) {
    const auto act = make<Act>();
    queue->add(act);
    const auto hold = queue->suspendAnimationRelease(nullptr);
    const auto other = queue->suspendAnimationRelease(nullptr);
    act->complete();
    EXPECT_EQ(log, "empty ");
    // The queue returns true for as long as the release is held and false once it has been given.
    EXPECT_TRUE(queue->advanceTime(0.1));
    hold->release();
    // Releasing the same hold twice counts once; otherwise it would use up the other hold as well.
    hold->release();
    EXPECT_EQ(log, "empty ");
    other->release();
    EXPECT_EQ(log, "empty release ");
    EXPECT_FALSE(queue->advanceTime(0.1));

    queue->add(make<Act>());
    queue->suspendAnimationRelease(nullptr)->release();
    EXPECT_EQ(log, "empty release ") << "something plays";
}

TEST_F(AnimationQueueTest, ListenersOfAnEmptyQueueMayGoOn) {
    const auto act = make<Act>();
    // The fixture's listener came first, so "empty" is logged before the act is added. With the
    // act playing, no release follows yet, and addOnce keeps the second "empty" from adding it
    // again.
    queue->allAnimationsCompleted.addOnce(nullptr, [&] { queue->add(act); });
    queue->play();
    EXPECT_TRUE(act->executing());
    EXPECT_EQ(log, "empty ");
    act->complete();
    EXPECT_EQ(log, "empty empty release ");
}

TEST_F(AnimationQueueTest, NothingStopsIt) {
    int errors = 0;
    const auto before = uncaught::setHandler([&](auto) { ++errors; });
    // An error goes to the handler and the entry counts as done, so its callback still runs and
    // the queue moves on. The throwing function below is treated alike, hence two rounds of "empty
    // release".
    class Broken final : public CommandAnimation {
        void execute() override { throw Error("no picture"); }
    };
    queue->add(make<Broken>(), say("broken"));
    queue->add([] { throw Error("no goal"); });
    EXPECT_EQ(errors, 2);
    EXPECT_EQ(log, "broken empty release empty release ");
    // The handler refers to a local counter, so the former one has to be back before the test
    // returns.
    uncaught::setHandler(before);
}

TEST_F(AnimationQueueTest, AnEntryCountsOnce) {
    // Overrides start() itself to get hold of the completion and report it twice.
    struct Hasty final : public CommandAnimation {
        void start(Completed done) override {
            done(*this);
            done(*this);
        }
    };
    const auto act = make<Act>();
    queue->add(make<Hasty>(), say("once"));
    queue->add(act, say("act"));
    // The first entry ended while it was being added, so the queue was already empty before the
    // act came.
    EXPECT_EQ(log, "once empty release ");
    act->complete();
    act->complete();
    EXPECT_EQ(log, "once empty release act empty release ");
}

}  // namespace
}  // namespace view::games
