/*
 * Drives the game's message windows through a whole screen stack and checks which window lies on
 * top, what it says and when it goes. Each test fetches a service with get<>(), asks it for a
 * message, moves time on with wait() or timeUntil(), and reads the result from windows() or from a
 * string filled by callbacks. Nothing happens between those calls, so the order of requests, waits
 * and taps is part of what is tested. The messages range from waiting and error lines to banners,
 * a drop effect behind a reward window, and small notices outside the window stack.
 */
#include "screens/model/display/error_message.h"
#include "screens/model/display/waiting_window.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/model/displayInformation/information_panel.h"
#include "screens/model/windows/banner_window.h"
#include "screens/view/stand_ins.h"
#include "screens/view/windows/background_drop_effect.h"
#include "screens/view/windows/error_lines.h"
#include "screens/view/windows/waiting_window_view.h"

namespace model::display {
namespace {

using model::windows::IBannerWindow;

class MessagesTest : public ScreensTest {
protected:
    // With no window open the cast gets a null pointer and yields null, so the answer is false
    // rather than a crash.
    template <class T>
    bool onTop() const {
        return dynamic_cast<T*>(windows().topWindow()) != nullptr;
    }
    // Tries three ways out in a row: clearing the window stack from code, the Back key, and a tap
    // beside the windows. Callers check afterwards that their window has outlived all three.
    void tryToClose() {
        windows().clear();
        press(Key::Back);
        tapAt(BESIDE_WINDOWS);
    }
};

TEST_F(MessagesTest, TheWaitingLineStaysOnTopUntilItsTimeIsUp) {
    std::string outcome;
    // Nobody settles this promise, so the time limit is the one thing that can fill outcome.
    get<IWaitingWindow>()
        .waitResultWithTimeout(make<PromiseResult>())
        ->handle(nullptr, [&](const Value& error, const Value&) { outcome = error.toText(); });
    open();
    get<IErrorMessage>().requestNoInternet();
    EXPECT_TRUE(onTop<view::WaitingWindowView>());
    EXPECT_EQ(textOf("#description"), "One moment…");
    tryToClose();
    // The two waits bracket the limit: after 12.9 nothing has been told yet, and 0.2 later the
    // error has arrived and the window is gone.
    wait(12.9);
    EXPECT_TRUE(onTop<view::WaitingWindowView>());
    EXPECT_EQ(outcome, "");
    wait(0.2);
    EXPECT_EQ(outcome, "Timeout");
    EXPECT_FALSE(windows().topWindow());
}

TEST_F(MessagesTest, AllWhoHoldTheWaitingLineShareOne) {
    const Ref<ISuspendable> patience = get<IWaitingWindow>().toSuspendable(words());
    // The second round shows that the line can be opened again after its last holder has let go.
    for (int round = 0; round < 2; ++round) {
        const Ref<ISuspended> first = patience->suspend(nullptr),
                              second = patience->suspend(nullptr);
        // One of two holders lets go, so the single window has to stay with its text until the
        // second release.
        first->release();
        wait(1);
        EXPECT_EQ(windows().windowsList().size(), 1u);
        EXPECT_EQ(textOf("#description"), words()->render());
        second->release();
        wait(1);
        EXPECT_FALSE(isOpen());
    }
    // While the preloader is the current screen, a suspend is accepted but opens no window.
    travel();
    timeUntil([this] { return screenName() == "preloader"; });
    patience->suspend(nullptr);
    EXPECT_FALSE(isOpen());
}

TEST_F(MessagesTest, ErrorLinesGoByThemselvesOnlyWhenAsked) {
    get<IErrorMessage>().requestNoInternet(true);
    const DisplayObject& decor = find("#line_decor");
    // The three phases add up: the decor grows for about 0.42, shrinks back to 1 in 0.37, and the
    // window leaves 2.2 later, some 3 seconds in all.
    EXPECT_NEAR(timeUntil([&] { return decor.scale() > 1.69; }), 0.42, 0.05);
    EXPECT_NEAR(timeUntil([&] { return decor.scale() == 1; }), 0.37, 0.05);
    EXPECT_NEAR(timeUntil([this] { return !windows().topWindow(); }), 2.2, 0.05);

    get<IErrorMessage>().requestNoInternet();
    // Five seconds outlast the 3 that the line above took to go, so here it is the tap that ends
    // it.
    wait(5);
    tap("#description");
    EXPECT_FALSE(isOpen());
}

TEST_F(MessagesTest, APageWithoutConnectionCanOnlyBeLoadedAnew) {
    struct Page final : view::IHostingPage {
        // The assignment both records the function's name and supplies the return value.
        std::string call(const std::string& function) override { return called = function; }
        std::string called;
    };
    const auto page = make<Page>();
    injector().map<view::IHostingPage>().toValue(page);
    get<IErrorMessage>().requestNoWebConnection();
    tryToClose();
    get<IWaitingWindow>().wait(make<PromiseResult>());
    // An assertion rather than an expectation, because the tap below makes sense only with this
    // window on top. The waiting line requested just before must not cover it.
    ASSERT_TRUE(onTop<view::WebErrorLineWindowView>());
    tap("#reload");
    EXPECT_EQ(page->called, "tarnwickgame.reloadPage");
}

TEST_F(MessagesTest, BannersServeAsDialogsAndAsTasks) {
    const auto banner = get<IBannerWindow>().toDialog(words(), words(), picture());
    std::string over;
    // Both dialogs come from one builder. The one shown last lies on top and gets the first tap,
    // so lower is still active after the confirmation.
    const auto lower = banner->build(false)->show(), upper = banner->build(false)->show();
    lower->addCompleteListener(nullptr, [&] { over += "lower "; });
    upper->addCompleteListener(nullptr, [&] { over += "upper "; });
    wait(1);
    tap("#button_confirm");
    EXPECT_TRUE(lower->active());
    EXPECT_TRUE(upper->completedStatus()->triggerValue());
    // A listener added after completion is called at once, which puts "late" before "lower" in the
    // expected text.
    upper->addCompleteListener(nullptr, [&] { over += "late "; });
    tap("#button_close");

    get<IBannerWindow>()
        .toAsyncQueueTaskFactory(5, words(), words(), picture())
        ->produce()
        ->start(make<SuspendedWithCallback>([&] { over += "task"; }));
    // The task has started but its banner is still open, so "task" is missing until the Back key
    // closes it and the queue is told.
    EXPECT_EQ(over, "upper late lower ");
    press(Key::Back);
    EXPECT_EQ(over, "upper late lower task");
}

TEST_F(MessagesTest, TheSunSetsWithItsRewardAndNotBefore) {
    const auto reward = make<PlainWindow>();
    const auto sun = [this] {
        return get<displayAnimation::IDisplayAnimationsFactory>().getCharacter("ui_sun");
    };
    // The effect is tied to the reward's result: attempts to close it fail, and it goes in the
    // same step in which the reward closes.
    open<view::BackgroundDropEffect>(sun(), true, reward->windowResult());
    tryToClose();
    EXPECT_TRUE(onTop<view::BackgroundDropEffect>());
    reward->close(view::WindowResult::SUCCESS);
    EXPECT_FALSE(windows().topWindow());
    // The result has already come by now, and an effect that would have nothing to wait for
    // refuses to be built.
    EXPECT_THROW((void)make<view::BackgroundDropEffect>(sun(), true, reward->windowResult()),
                 Error);
}

TEST_F(MessagesTest, NoticesComeOneAfterAnotherAndAboveAll) {
    auto& panels = get<displayInformation::IInformationPanel>();
    const auto shownIn = [](Container& layer) { return layer.findByName("#root"); };
    // Both notices are asked for at once. The first goes to the windows' effect layer, the second,
    // with true, to the system layer, and it has to wait its turn.
    panels.display(picture(), words());
    panels.display(picture(), words(), true);
    wait(1);
    DisplayObject* small = shownIn(root().windowsEffectsContainer());
    ASSERT_TRUE(small);
    EXPECT_FALSE(reaches(small->findByName("#text")->localToGlobal({10, 10}), *small));
    const Ref<ISuspended> clouds = get<IClounds>().request(nullptr);
    // One second has passed already, so the second notice follows about 2.05 after the first,
    // although clouds have been requested meanwhile.
    EXPECT_NEAR(timeUntil([&] { return shownIn(root().systemEffectsContainer()); }), 1.05, 0.05);
    EXPECT_FALSE(small->stage());
    // The icon has been taken out of the finished notice, not just hidden along with it.
    EXPECT_EQ(dynamic_cast<Container*>(small->findByName("#iconContainer"))->numChildren(), 0);
    wait(2.2);
    EXPECT_EQ(root().systemEffectsContainer().numChildren(), 0);
}

}  // namespace
}  // namespace model::display
