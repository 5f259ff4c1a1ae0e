/*
 * Drives windows on a whole screen through touches, keys and passing time, and checks how they
 * appear, lock what lies below, take input and leave. Small window types declared here each add
 * one trait, such as their own back key, a sound or an effect that throws, to show how the
 * mediator treats it. Most tests open a window, wait until its entrance is over, act, and then
 * compare the window's result or whether the game below can be played.
 */
#include "screens/view/windows/window_mediator.h"

#include "screens/model/diary/dialog.h"
#include "screens/model/windows/window_catcher.h"
#include "screens/view/stand_ins.h"

namespace view {
namespace {

class WindowMediatorTest : public ScreensTest {
protected:
    // The frame is the grandparent of the window's root. The cast to a reference throws if the
    // display tree is built otherwise, so a test fails here and not with a wrong object.
    static WindowLayout& frameOf(IWindow& window) {
        return dynamic_cast<WindowLayout&>(*window.windowRoot()->parent()->parent());
    }
    template <class T, class Made>
    void replace(const Ref<Made>& made) {
        // The old mapping is taken away before the new one is made. Call this before opening the
        // windows that are to meet the replacement.
        injector().unmap<T>();
        injector().map<T>().toValue(made);
    }
};

TEST_F(WindowMediatorTest, DropsInOverADarkGroundAndLeavesByATouchBeside) {
    const auto window = open();
    const DisplayObject& content = *window->windowRoot()->parent();
    const DisplayObject& dim = *frameOf(*window).backgroundSkin();
    // The content begins at 0.8 of its size over a clear ground, has grown beyond 1 after 0.2
    // seconds, and then settles at exactly 1 while the ground reaches half opacity.
    EXPECT_NEAR(content.scale(), 0.8, 1e-9);
    EXPECT_EQ(dim.alpha(), 0);
    wait(0.2);
    EXPECT_GT(content.scale(), 1);
    EXPECT_NEAR(timeUntil([&] { return content.scale() == 1; }), 0.05, 0.04);
    EXPECT_NEAR(timeUntil([&] { return dim.alpha() == 0.5; }), 0.05, 0.02);
    EXPECT_FALSE(canPlay());

    // A tap on the window itself must not close it; only the touch beside it does.
    tapAt({320, 240});
    EXPECT_EQ(window->result(), "open");
    stage().touchBegan(1, BESIDE_WINDOWS);
    stage().touchEnded(1, BESIDE_WINDOWS);
    EXPECT_EQ(window->result(), "close");
    EXPECT_FALSE(reaches({320, 240}, *window->windowRoot())) << "nothing is pressed twice";
    // The result is there at once, but the window stays on the stage for about a quarter of a
    // second more, and its end is told only when it has gone.
    EXPECT_NEAR(timeUntil([this] { return !isOpen(); }), 0.25, 0.04);
    EXPECT_EQ(window->ends, 1);
    EXPECT_FALSE(window->windowRoot()->stage());
    EXPECT_TRUE(canPlay());
}

TEST_F(WindowMediatorTest, TakesNoTouchesBeforeThePlayerCanHaveSeenIt) {
    const auto window = open();
    wait(0.45);
    // This touch begins 0.45 seconds after opening and ends at 0.55. Its beginning decides, so it
    // doesn't close the window, although by its end the window takes touches.
    stage().touchBegan(1, BESIDE_WINDOWS);
    EXPECT_FALSE(reaches({320, 240}, *window->windowRoot()));
    EXPECT_FALSE(canPlay()) << "nothing falls through";
    wait(0.1);
    stage().touchEnded(1, BESIDE_WINDOWS);
    EXPECT_EQ(window->result(), "open");
    EXPECT_TRUE(reaches({320, 240}, *window->windowRoot()));
    tapAt(BESIDE_WINDOWS);
    EXPECT_EQ(window->result(), "close");
}

TEST_F(WindowMediatorTest, StaysOnTheStageForWhoeverKeepsIt) {
    const auto window = open();
    const auto kept = windows().getWindowHandle(window.get())->suspendForRemoveFromStage(nullptr);
    window->close();
    wait(1);
    // The result is given, but the end waits for the last one who keeps the window on the stage,
    // however long that takes.
    EXPECT_EQ(window->ends, 0);
    kept->release();
    EXPECT_EQ(window->ends, 1);
}

// Takes care of touches beside it and of the back key by itself. The touches are merely counted,
// so they don't close it.
struct Stubborn final : PlainWindow,
                        IWindowWithTouchOut,
                        IWindowWithButtonBack,
                        IWindowWithColoredBackground {
    void touchOutOfWindow() override { ++touches; }
    // True means that the key has been dealt with and the window stays. Only the first call says
    // so; the second leaves the closing to the mediator.
    bool backButtonClicked() override { return ++keys == 1; }
    bool enabledColoredBackgroundAlpha() const override { return false; }
    int touches = 0;
    int keys = 0;
};

TEST_F(WindowMediatorTest, TheBackKeyGoesThroughAllWindowsFromTheTop) {
    travel();
    wait(3);
    Button& back = *root().activeScreen()->backButton();
    EXPECT_FALSE(back.visible());
    const auto lower = open();
    const auto upper = open<Stubborn>();
    wait(1);
    EXPECT_FALSE(frameOf(*upper).backgroundSkin());
    EXPECT_TRUE(back.visible());
    tapAt(BESIDE_WINDOWS);
    EXPECT_EQ(upper->touches, 1);
    // This is the first call, which the upper window keeps to itself. The click on the screen's
    // button below is the second, and closes it.
    press(Key::Back);
    EXPECT_EQ(upper->result(), "open");
    back.clicked.dispatch(back);
    wait(1);
    EXPECT_EQ(upper->result() + " " + lower->result(), "close open");
    // The button was there for the upper window alone. The lower one doesn't ask for it, yet the
    // key still closes it.
    EXPECT_FALSE(back.visible());
    press(Key::Back);
    EXPECT_EQ(lower->result(), "close");
}

TEST_F(WindowMediatorTest, TheTutorialKeepsWindowsOpen) {
    using namespace model::tutorial;
    // A tutorial that is always active and serves as its own lock. The const_cast is needed
    // because a const method has to hand out a changeable lock.
    struct Guide final : ITutorial, ITutorialLock, ObservableObject {
        bool active() const override { return true; }
        ITutorialLock* currentTutorial() const override { return const_cast<Guide*>(this); }
        LockStatus* test(const Object&) const override { return LockStatus::FREE; }
        Ref<ISuspended> suspend(Object*) override { return NoSuspended::INSTANCE; }
    };
    replace<ITutorial>(make<Guide>());
    const auto window = open();
    wait(1);
    tapAt(BESIDE_WINDOWS);
    application_->pressKey({Key::Back});
    press(Key::Back);
    EXPECT_EQ(window->result(), "open");
    // With the window held open, the back key must not fall through and end the application
    // either.
    EXPECT_FALSE(application_->ended());
}

TEST_F(WindowMediatorTest, WhatLiesBelowIsLockedAndThenAsItWas) {
    struct Switched final : PlainWindow, IDisabledWindow {
        // While this trigger is true the window locks what lies below it; switching it off frees
        // the lower window without closing the upper one.
        Ref<ITrigger> enabledStatus() override { return enabled; }
        const Ref<Trigger> enabled = make<Trigger>(true);
    };
    const auto ornament = make<Quad>(10, 10);
    // It is untouchable from the start, so unlocking must bring back the earlier state instead of
    // making everything touchable.
    ornament->setTouchable(false);
    root().activeScreen()->windowsContainer()->parent()->addChildAt(ornament, 0);
    const auto lower = open();
    const auto upper = open<Switched>();
    EXPECT_FALSE(lower->windowRoot()->touchable());
    upper->enabled->setTriggerValue(false);
    EXPECT_TRUE(lower->windowRoot()->touchable());
    windows().clear();
    wait(1);
    EXPECT_TRUE(canPlay());
    EXPECT_FALSE(ornament->touchable());
}

TEST_F(WindowMediatorTest, AWindowThatThrowsWhileItOpensLeavesNothingBehind) {
    injector().unmap<model::diary::IDialogs>();  // or the apology for the error would be left
    struct Broken final : PlainWindow, IWindowWithPresentationEffect {
        Ref<IRectangleFitFromRatio> showEffect() override { throw Error("no effect"); }
    };
    struct Spoiled final : PlainWindow {};
    struct Spoiler final : Mediator {
        void init() override { throw Error("no button"); }
    };
    get<MediatorMap>().map<Spoiled, Spoiler>();
    std::vector<Ref<PlainWindow>> broken;
    Ref<PlainWindow> next;
    // The three bad windows and a good one are opened while the first is still being announced.
    // Listening once keeps their own announcements from opening more.
    get<NtfWindowAdded>().addOnce(nullptr, [&] {
        broken = {open<Broken>(), open<WindowInLayer>("attic"), open<Spoiled>()};
        next = open();
    });
    const auto first = open();
    EXPECT_EQ(errors(), (Lines{"no effect", "attic", "no button"}));
    // Each failure closes its own window only: the first and the one opened after the three
    // remain, and the two back keys below close them.
    for (const auto& each : broken) EXPECT_EQ(each->result(), "close");
    EXPECT_EQ(windows().windowsList(), (std::vector<Ref<IWindow>>{first, next}));

    press(Key::Back);
    press(Key::Back);
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(root().activeScreen()->windowsContainer()->numChildren(), 0);
    EXPECT_TRUE(canPlay());
}

TEST_F(WindowMediatorTest, AWindowEndsWithItsScreen) {
    travel();
    wait(0.5);
    // Opened half a second into the journey, the window is closed along with the screen that goes,
    // and its end is told just once.
    const auto late = open();
    wait(3);
    EXPECT_EQ(late->result(), "close");
    EXPECT_EQ(late->ends, 1);
    goHome();
    wait(3);
    EXPECT_TRUE(canPlay());
}

TEST_F(WindowMediatorTest, WindowsAreHeard) {
    struct Ears final : model::sound::ISoundSystem {
        void play(const std::string& trigger, const std::string& path) override {
            heard.push_back(trigger + " " + path);
        }
        Ref<ISuspended> playDirection(const std::string&, const std::string&) override {
            return NoSuspended::INSTANCE;
        }
        Lines heard;
    };
    struct Chiming final : PlainWindow, IWindowWithPresentationSound {
        std::string windowPresentationSoundName() const override { return "gift"; }
    };
    const auto ears = make<Ears>();
    replace<model::sound::ISoundSystem>(ears);
    open();
    open<Chiming>();
    // A window without a sound of its own gets the default one; a named sound is played under
    // another trigger.
    EXPECT_EQ(ears->heard, (Lines{"default_window_sound window", "window_opened gift"}));
}

TEST_F(WindowMediatorTest, TheCatcherWaitsForItsKind) {
    int caught = 0;
    const auto watch = [&](bool deferred) {
        return get<model::windows::IWindowCatcher>().onCatch<Stubborn>(
            nullptr, [&](Stubborn&) { ++caught; }, deferred);
    };
    // Released at once, this watch must catch nothing; otherwise the count below would be 2.
    watch(false)->release();
    watch(true);
    open();
    open<Stubborn>();
    // The plain window isn't of the kind watched for, and the deferred watch hasn't yet told of
    // the Stubborn one.
    EXPECT_EQ(caught, 0);
    wait(0.1);
    EXPECT_EQ(caught, 1);
    watch(true);
    EXPECT_EQ(caught, 2) << "one that is shown is caught at once";
}

}  // namespace
}  // namespace view
