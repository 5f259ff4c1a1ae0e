/*
 * Checks how one screen takes the place of another behind closing clouds, and what is left when
 * that fails. ShowPlainScreen reports its steps through onStep, where a test can record them or
 * throw to break one. Durations are measured with timeUntil and compared with a margin of about a
 * tick. The count of textures is taken before a screen comes and again after it has gone, to see
 * that what it loaded was given back.
 */
#include "screens/controller/show_screen_base.h"

#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "screens/view/stand_ins.h"
#include "tick.h"
#include "tutorial/controller/show_welcome_screen.h"

namespace controller {
namespace {

using model::display::IClounds;
using model::display::IScreenAssetsGroup;

class ShowScreenTest : public ScreensTest {};

TEST_F(ShowScreenTest, ChangesBehindTheCloudsOneAtATime) {
    Lines steps;
    const auto change = injector().create<ShowPlainScreen>(Lines{"game_atlas_items"});
    // Set before execute, or the first steps could be missed.
    change->onStep = [&](const std::string& step) { steps.push_back(step); };
    const auto closed = get<IClounds>().closedStatus();
    const auto hasItems = [this] {
        return !get<IScreenAssetsGroup>().getTextures("game_").empty();
    };
    const size_t before = get<IScreenAssetsGroup>().getTextures("").size();

    change->execute();
    EXPECT_FALSE(isClear());
    EXPECT_FALSE(canPlay());
    // Asked for while a change is running, this is neither queued nor allowed to break in; the
    // check after the long wait depends on it.
    goHome();
    // The clouds need one second to close, and the preloader has taken over by the time they have.
    EXPECT_NEAR(timeUntil([&] { return closed->triggerValue(); }), 1, TICK / 2);
    EXPECT_EQ(screenName(), "preloader");
    EXPECT_NEAR(timeUntil([&] { return !steps.empty(); }), 0.1, TICK * 1.5);
    timeUntil([&] { return screenName() == "travel"; });
    // No "result" yet: that step belongs to the end of the screen and comes when it is left for
    // home.
    EXPECT_EQ(steps, (Lines{"prepare", "create", "added"}));
    EXPECT_TRUE(injector().has<PlainScreen>());
    EXPECT_TRUE(hasItems());
    // The clouds stay shut for some six ticks after the new screen has come, and then take a
    // second to open.
    EXPECT_NEAR(timeUntil([&] { return !closed->triggerValue(); }), 6 * TICK, TICK * 1.5);
    EXPECT_NEAR(timeUntil([&] { return isClear(); }), 1, TICK * 1.5);
    wait(3);
    EXPECT_EQ(screenName(), "travel") << "who asked meanwhile was dropped";

    goHome();
    wait(3);
    EXPECT_EQ(steps.back(), "result");
    EXPECT_FALSE(injector().has<PlainScreen>());
    EXPECT_EQ(get<IScreenAssetsGroup>().getTextures("").size(), before);
    EXPECT_TRUE(canPlay());
}

TEST_F(ShowScreenTest, WaitsForTheWindowsOfTheScreenOnly) {
    // This window belongs to the screen and holds the change back until it has gone. The one in
    // the "application" layer does not, and stays open across the change.
    const auto own = open();
    const auto lasting = open<WindowInLayer>("application");
    travel();
    wait(3);
    // Even after three seconds no clouds have come, so the change is waiting and not merely slow.
    EXPECT_TRUE(isClear());
    own->close();
    wait(0.2);
    EXPECT_TRUE(isClear()) << "it is still leaving";
    wait(3);
    EXPECT_EQ(screenName(), "travel");

    EXPECT_FALSE(root().activeScreen()->backButton()->touchable()) << "under the window";
    // A tap beside the window closes it, which frees the back button beneath it.
    tapAt(BESIDE_WINDOWS);
    EXPECT_EQ(lasting->result(), "close");
    EXPECT_EQ(lasting->ends, 1);
    EXPECT_TRUE(root().activeScreen()->backButton()->touchable());
}

TEST_F(ShowScreenTest, AScreenThatFailsLeavesAMessageAndThenHome) {
    // What to load, the step that is to throw, and the text by which the logged error is known.
    struct Case {
        Lines atlases;
        std::string failingStep;
        std::string reason;
    };
    // The first case fails in loading, by an atlas that does not exist; the others fail by the
    // throw in onStep.
    for (const Case& each : {Case{{"game_atlas_items", "no_such_atlas"}, "", "no_such_atlas"},
                             Case{{}, "prepare", "at prepare"}, Case{{}, "create", "at create"},
                             Case{{}, "added", "at added"}}) {
        SCOPED_TRACE(each.reason);
        const size_t textures = get<IScreenAssetsGroup>().getTextures("").size();
        const auto change = injector().create<ShowPlainScreen>(each.atlases);
        int results = 0;
        change->onStep = [&](const std::string& step) {
            // Counted before the throw. The result must come once even if the screen was never
            // finished.
            results += step == "result";
            if (step == each.failingStep) throw Error("at " + step);
        };
        change->execute();
        wait(4);
        EXPECT_EQ(results, 1);
        // The cases share one fixture and each expects a single error, so errors() has to give
        // only those since the last call. The ASSERT below guards the access to told[0].
        const Lines told = errors();
        ASSERT_EQ(told.size(), 1u);
        EXPECT_NE(told[0].find(each.reason), std::string::npos) << told[0];
        EXPECT_EQ(textOf("#description"), "Oh dear, that didn’t open. Let’s go back home.");

        // The message is itself the way on: a tap on it leads home, where the player can play and
        // the half-made screen is gone.
        tap("#description");
        wait(2);
        EXPECT_TRUE(canPlay());
        EXPECT_FALSE(injector().has<PlainScreen>());
        EXPECT_EQ(get<IScreenAssetsGroup>().getTextures("").size(), textures);
    }
}

TEST_F(ShowScreenTest, TheWelcomeScreenLeadsHomeWithoutItsVideo) {
    const auto welcome = get<view::IActiveScreenTriggerFabric>().getTrigger("welcome");
    int welcomes = 0;
    // The signal may also tell that the screen has gone, so only a true value is counted.
    welcome->triggerSignal().add(
        nullptr, [&](ITrigger& shown) { welcomes += shown.triggerValue() ? 1 : 0; });
    injector().create<ShowWelcomeScreen>()->execute();
    // Both parts are needed: being able to play does not show that the welcome screen was ever
    // there.
    EXPECT_LT(timeUntil([&] { return welcomes > 0 && canPlay(); }), 9);
    EXPECT_EQ(welcomes, 1);
}

TEST_F(ShowScreenTest, PicturesComeFromTheNewestGroupAndFilmsComeOnce) {
    auto& assets = get<IScreenAssetsGroup>();
    // Held to compare later, when a newer group hides it and when that group is removed.
    const Ref<Texture> system = assets.getTexture("ui_button");
    const size_t frames = assets.getTextures("nut_anim_").size();
    const auto group = injector().create<model::display::ScreenResources>();
    // Brings its own "ui_button", so the same name is now found in two groups.
    group->addAtlasGroup("system_interface");
    group->addExternal("line", {"asseets/workspace/error_line_window.json"});
    assets.addGroup(group);
    group->start();
    wait(0.1);
    EXPECT_EQ(assets.getTexture("ui_button"), group->getTexture("ui_button"));
    EXPECT_NE(assets.getTexture("ui_button"), system);
    // Frames found in both groups count once, or an animation would play each picture twice.
    EXPECT_EQ(assets.getTextures("nut_anim_").size(), frames);
    EXPECT_TRUE(assets.getExternalData("line"));

    assets.removeGroup(group);
    // Removing the newer group uncovers the older picture again, while the external data, found
    // nowhere else, is lost.
    EXPECT_EQ(assets.getTexture("ui_button"), system);
    EXPECT_THROW(assets.getExternalData("line"), Error);
    // Asking whether a texture exists is free of risk for a missing name; fetching it throws.
    EXPECT_FALSE(assets.textureExists("nothing"));
    EXPECT_THROW(assets.getTexture("nothing"), model::display::MissingTexture);
}

}  // namespace
}  // namespace controller
