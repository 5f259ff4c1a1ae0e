/*
 * Runs the application view on a simulated stage and checks scaling, clocks, input locks, clouds
 * and the change of screens. travel(), goHome() and navigateToScreen() ask for another screen, and
 * wait() gives the clouds time to close, the screens to change and the clouds to open again. The
 * clock and the working status fetched with get() belong to a screen, so it matters whether a test
 * takes them before or after a change. Until a new screen is ready, the preloader stands in for
 * it.
 */
#include "screens/view/application/application_view.h"

#include "platform/display/tween.h"
#include "screens/model/display/working_status.h"
#include "screens/utils/display/cut_box.h"
#include "screens/utils/screen/screen_resolution.h"
#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "screens/view/screen/screen_working_status.h"
#include "screens/view/stand_ins.h"
#include "utils/async/async_results.h"

namespace view {
namespace {

class ApplicationViewTest : public ScreensTest {};

TEST_F(ApplicationViewTest, FillsWindowsOfAnySize) {
    struct Case {
        double stageWidth, stageHeight, scale, width, height;
        const char* density;
    };
    const auto window = open();
    // The scales are whole sixteenths, and the tiny stage still gets 1/16. The inner sizes are the
    // stage's divided by the scale: 1920 / 0.6875 = 2792.73 and 1080 / 0.6875 = 1570.91.
    for (const Case& each : {Case{1920, 1080, 0.6875, 2792.73, 1570.91, "ldpi"},
                             Case{1024, 768, 0.5, 2048, 1536, "xldpi"},
                             Case{2560, 1600, 1.0625, 2409.41, 1505.88, "mdpi"},
                             Case{16, 12, 0.0625, 256, 192, "xldpi"}}) {
        stage().setStageSize(each.stageWidth, each.stageHeight);
        wait(0.5);
        EXPECT_EQ(root().scale(), each.scale);
        EXPECT_NEAR(root().width(), each.stageWidth, 0.01);
        EXPECT_NEAR(root().activeScreen()->screenRoot()->width(), each.width, 0.01);
        EXPECT_NEAR(window->windowRoot()->height(), each.height, 0.01);
        EXPECT_EQ(get<IScreenResolution>().density()->value()->name(), each.density);
        EXPECT_EQ(get<IScreenResolution>().scaleFactor(), 2) << "as at the start";
    }
    stage().setStageSize(1920, 1080);
    // The factor is settled when the object is made: a new one on this stage says 1, while the
    // running one kept its 2 through the sizes above.
    EXPECT_EQ(make<ScreenResolution>(&stage(), window_, 0)->scaleFactor(), 1);
}

TEST_F(ApplicationViewTest, LongFramesSlowMotionsDownAndScreensTakeTheirsAlong) {
    const double application = root().clock()->elapsedTime();
    const double screen = root().currentScreenClock()->elapsedTime();
    // A frame of 0.1 s counts as a thirtieth of a second on both clocks, so a stall slows motions
    // down and doesn't make them jump.
    root().advanceTime(0.1);
    EXPECT_NEAR(root().clock()->elapsedTime() - application, 1.0 / 30, 1e-9);
    EXPECT_NEAR(root().currentScreenClock()->elapsedTime() - screen, 1.0 / 30, 1e-9);

    const auto onScreen = make<Quad>(1, 1), onApplication = make<Quad>(1, 1);
    const auto move = [](Clock& clock, const Ref<Quad>& quad) {
        // Both tweens take 2 s. The screen's clock stops when its screen goes, about one second
        // after travel(), so its quad stays half way, while the application's clock carries the
        // other to the end.
        const auto tween = make<Tween>(quad.get(), 2);
        tween->animate(Tween::X, 100);
        clock.add(tween);
    };
    move(get<Clock>(), onScreen);
    move(*injector().get<Clock>(APPLICATION_CLOCK), onApplication);
    travel();
    wait(3);
    EXPECT_NEAR(onScreen->x(), 50, 2);
    EXPECT_EQ(onApplication->x(), 100);
}

TEST_F(ApplicationViewTest, ABusyScreenTakesNoTouchesButTheNextOneDoes) {
    const Ref<ISuspended> lock = root().inputSuspender()->suspend(nullptr);
    EXPECT_FALSE(reaches(BESIDE_WINDOWS, root()));
    lock->release();
    EXPECT_TRUE(canPlay());

    // This lock belongs to the old screen's status and is still held when that screen goes; the
    // next screen must not inherit it.
    const Ref<ISuspended> forgotten = get<IScreenWorkingStatus>().suspend(nullptr);
    EXPECT_FALSE(reaches(BESIDE_WINDOWS, root()));
    goHome();
    EXPECT_TRUE(reaches(BESIDE_WINDOWS, root())) << "the clouds lock the screen alone";
    EXPECT_FALSE(canPlay());
    wait(3);
    EXPECT_TRUE(canPlay());
    const Ref<ISuspended> fresh = get<IScreenWorkingStatus>().suspend(nullptr);
    // The late release concerns the old screen, so the lock of the new one has to hold.
    forgotten->release();
    EXPECT_FALSE(canPlay());
}

TEST_F(ApplicationViewTest, BarsFrameACutScene) {
    const Ref<ISuspended> scene = get<model::display::WorkingCutSceneStatus>().suspend(nullptr);
    EXPECT_TRUE(root().cutBoxContainer().active());
    scene->release();
    EXPECT_FALSE(root().cutBoxContainer().active());
}

TEST_F(ApplicationViewTest, TriggersTellWhereThePlayerIs) {
    // The bar separates alternatives, and a star at the end stands for the rest of a name. A star
    // at the front is refused with an error.
    const auto about = get<IActiveScreenTriggerFabric>().getTrigger("home|tra*");
    Lines seen;
    about->triggerSignal().add(nullptr, [&] { seen.push_back(screenName()); });
    EXPECT_TRUE(about->triggerValue());
    travel();
    wait(3);
    // The signal comes when the value changes: the preloader makes it false, and "travel" makes it
    // true again.
    EXPECT_EQ(seen, (Lines{"preloader", "travel"}));
    EXPECT_THROW(get<IActiveScreenTriggerFabric>().getTrigger("*me"), Error);
}

TEST_F(ApplicationViewTest, CloudsStayForAllWhoHoldThemAndTurnWhereTheyAre) {
    auto& clouds = get<model::display::IClounds>();
    const Ref<ISuspended> first = clouds.request(nullptr), second = clouds.request(nullptr);
    wait(0.25);
    first->release();
    wait(0.25);
    second->release();
    // The first release opens nothing while the second request stands. The clouds have thus been
    // closing for 0.5 s, and as they turn where they are, the way back takes 0.5 s too, plus five
    // sixtieths.
    EXPECT_NEAR(timeUntil([this] { return isClear(); }), 0.5 + 5.0 / 60, 0.02);
    const uint64_t changes = DisplayObject::changes();
    dynamic_cast<IAnimatable&>(clouds).advanceTime(0.1);
    EXPECT_EQ(DisplayObject::changes(), changes) << "open clouds cost nothing";
}

TEST_F(ApplicationViewTest, ClosedCloudsCoverATallWindow) {
    // Nobody releases this request, so the clouds are still closed when the stage turns from wide
    // to tall.
    get<model::display::IClounds>().request(nullptr);
    wait(2);
    stage().setStageSize(900, 1200);
    wait(0.1);
    const Rectangle clouds = stage().findByName("#clouds")->bounds(nullptr);
    // Left and top must both lie at 0 or before it, so the larger of the two decides; 0.01 leaves
    // room for rounding.
    EXPECT_LE(std::max(clouds.x, clouds.y), 0.01);
    EXPECT_GE(clouds.right(), 899.99);
    EXPECT_GE(clouds.bottom(), 1199.99);
}

TEST_F(ApplicationViewTest, APressEndsWithoutAClickWhenInputIsSuspended) {
    travel();
    wait(3);
    const auto button = make<ContainerButton>();
    button->addChild(make<Quad>(400, 400));
    button->clicked.add(nullptr, [] { ADD_FAILURE(); });
    root().effectsContainer().addChild(button);
    stage().touchBegan(1, {20, 20});
    ASSERT_TRUE(button->pressed());
    // The suspension has to end the press by itself, so that the touch's end finds nothing to
    // click.
    root().inputSuspender()->suspend(nullptr);
    stage().touchEnded(1, {20, 20});
    EXPECT_FALSE(button->pressed());
}

struct Factory final : IScreenViewFactory {
    Ref<IAsyncResult> produceResources(const Ref<IActiveClock>&) override {
        // Runs while the resources are being asked for, so a test can act from inside the loading.
        onLoad();
        return loading;
    }
    Ref<IScreenView> produceView(const Ref<IActiveClock>&, ISuspended&) override {
        if (broken) throw Error("no view");
        return make<PlainScreen>();
    }
    std::function<void()> onLoad = [] {};
    bool broken = false;
    // The test completes or fails this promise itself and so decides when the loading ends.
    const Ref<PromiseResult> loading = make<PromiseResult>();
};

TEST_F(ApplicationViewTest, WhatAFactorySetsInMotionGoesOnOnItsScreen) {
    const auto factory = make<Factory>();
    const auto quad = make<Quad>(1, 1);
    factory->onLoad = [&] {
        const auto tween = make<Tween>(quad.get(), 4);
        tween->animate(Tween::X, 100);
        // During loading this has to be the clock of the screen to come; the clock of the screen
        // left behind would stop with it.
        get<Clock>().add(tween);
    };
    root().navigateToScreen(factory);
    wait(3);
    // About one second goes by before the factory is asked, so 2 of the tween's 4 s have run.
    EXPECT_NEAR(quad->x(), 50, 2);
    factory->loading->complete(make<SuspendedWithCallback>([] {}));
    wait(3);
    EXPECT_EQ(quad->x(), 100);
}

TEST_F(ApplicationViewTest, AScreenOfAFactoryKeepsItsResourcesUntilItGoes) {
    const auto factory = make<Factory>();
    Lines story;
    root().navigateToScreen(factory)->addScreenResultHandler(
        nullptr, [&](IScreenView* screen) { story.push_back(screen->screenName()); });
    wait(3);
    EXPECT_EQ(screenName(), "preloader");
    factory->loading->complete(make<SuspendedWithCallback>([&] { story.push_back("released"); }));
    wait(2);
    EXPECT_TRUE(isClear());
    // The result handler and the release of the resources both wait until the screen goes.
    EXPECT_EQ(story, Lines{});
    goHome();
    wait(3);
    // The handler is called before the release, while the resources are still held.
    EXPECT_EQ(story, (Lines{"travel", "released"}));

    const auto broken = make<Factory>();
    broken->broken = true;
    root().navigateToScreen(broken);
    wait(3);
    const auto resources = make<SuspendedWithCallback>([&] { story.push_back("released"); });
    // The view is made inside complete(), so the factory's error comes out of that call. The
    // resources are released all the same, and the clouds open again.
    EXPECT_THROW(broken->loading->complete(resources), Error);
    EXPECT_EQ(story.size(), 3u);
    wait(2);
    EXPECT_TRUE(isClear());

    const auto failing = make<Factory>();
    // Fails before the navigation, so the error is already there when the factory is asked. It is
    // reported once, and the preloader stays with open clouds.
    failing->loading->error("no atlas");
    root().navigateToScreen(failing);
    wait(3);
    EXPECT_EQ(errors(), Lines{"no atlas"});
    EXPECT_EQ(screenName(), "preloader");
    EXPECT_TRUE(isClear());
}

}  // namespace
}  // namespace view
