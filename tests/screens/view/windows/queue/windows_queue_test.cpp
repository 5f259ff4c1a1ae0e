/*
 * Exercises the queue that stacks windows, announces them and holds the screen suspended while
 * they are there. Windows are known by letters, so the stack, the order of showing and the order
 * of ending can each be compared as a short string. The helper that opens a window also notes its
 * letter when its result comes.
 */
#include "screens/view/windows/queue/windows_queue.h"

#include <gtest/gtest.h>

#include "screens/view/application/layer.h"
#include "screens/view/windows/window_roles.h"

namespace view {
namespace {

/// Known by a letter.
struct Named : LayoutWindow {
    explicit Named(char name) : LayoutWindow(make<ClipBinding>(makeLayer())), letter(name) {}
    const char letter;
};
/// Capitals are top-most; only vowels let others lie above them.
struct TopMost final : Named, ITopMostWindow {
    using Named::Named;
    // The window below is asked whether another top-most one may go above it, so an A lets a B
    // over it while a B sends an A beneath.
    bool canShowWindowOwer(const ITopMostWindow&) const override { return letter == 'A'; }
};

class WindowsQueueTest : public testing::Test {
protected:
    Ref<Named> open(char letter) {
        // Capitals come before 'a' in ASCII, so this comparison alone picks the top-most kind.
        const Ref<Named> window = letter < 'a' ? make<TopMost>(letter) : make<Named>(letter);
        queue_->appendWindow(window)->addResultHandler(
            nullptr, [this, letter](auto&&...) { ended_ += letter; });
        return window;
    }
    std::string stack() const {
        std::string letters;
        for (const Ref<Named>& each : queue_->selectWindows<Named>()) letters += each->letter;
        return letters;
    }

    const Ref<model::display::ScreenSuspender> suspender_ = make<model::display::ScreenSuspender>();
    const Ref<WindowsQueue> queue_ = make<WindowsQueue>(suspender_);
    std::string ended_;
};

TEST_F(WindowsQueueTest, TopMostWindowsStayAbove) {
    // For "ABC", B may lie on A, but C may not lie on B and slips in between, which gives "ACB".
    // For "aAb", the plain b goes under the top-most A.
    for (const auto& [opened, stacked] :
         std::initializer_list<std::pair<std::string, std::string>>{{"abc", "abc"},
                                                                    {"aAb", "abA"},
                                                                    {"AB", "AB"},
                                                                    {"BA", "AB"},
                                                                    {"BCa", "aCB"},
                                                                    {"ABC", "ACB"}}) {
        for (const char each : opened) open(each);
        EXPECT_EQ(stack(), stacked);
        ended_.clear();
        queue_->clear();
        EXPECT_EQ(ended_, stacked) << "the lowest first";
    }
    // The last round has emptied the queue, and taking a window from an empty queue is an error.
    EXPECT_THROW(queue_->removeTopWindow(), Error);
}

TEST_F(WindowsQueueTest, WhatIsOpenedMeanwhileWaitsAndMayNeverShow) {
    std::string shown;
    queue_->windowAddedSignal.add(nullptr, [&](IWindow& window) {
        shown += dynamic_cast<Named&>(window).letter;
        // Only the first window opens others; without this the handler would do so again for each
        // one it shows.
        if (shown != "a") return;
        open('b');
        open('c')->close();
        open('D');
        EXPECT_EQ(stack(), "a");
    });
    open('a');
    // The waiting top-most D is shown before b, though b was opened first. The c was closed while
    // it waited, so it gets its result but is never shown.
    EXPECT_EQ(shown, "aDb");
    EXPECT_EQ(stack(), "abD");
    EXPECT_EQ(ended_, "c");
}

TEST_F(WindowsQueueTest, CountsAWindowUntilNobodyKeepsItOnTheStage) {
    const Ref<Named> window = open('a');
    const Ref<IWindowHandle> handle = queue_->getWindowHandle(window.get());
    // This hold is what keeps the closed window counted; it must be taken before the close, as a
    // later attempt throws.
    const Ref<ISuspended> leaving = handle->suspendForRemoveFromStage(nullptr);
    window->close(WindowResult::SUCCESS);
    // The first result stands, so the second close changes nothing, as the late handler below
    // confirms.
    window->close(WindowResult::DISCARD);
    EXPECT_TRUE(queue_->hasWindows()->triggerValue());
    EXPECT_TRUE(suspender_->suspended()->triggerValue());
    EXPECT_THROW(handle->suspendForRemoveFromStage(nullptr), Error);
    leaving->release();
    EXPECT_FALSE(queue_->hasWindows()->triggerValue());
    EXPECT_FALSE(suspender_->suspended()->triggerValue());

    Value late;
    // A handler added after the end is called at once with the stored result.
    handle->addResultHandler(nullptr, [&](IWindow&, const Value& result) { late = result; });
    EXPECT_EQ(late, Value(WindowResult::SUCCESS));
}

TEST_F(WindowsQueueTest, AWindowThatComesClosedKeepsNothingWaiting) {
    const auto window = make<Named>('a');
    window->close();
    EXPECT_TRUE(queue_->appendWindow(window)->hasResultStatus()->triggerValue());
    EXPECT_FALSE(suspender_->suspended()->triggerValue());
}

}  // namespace
}  // namespace view
