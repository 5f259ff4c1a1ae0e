/*
 * Checks the panels at the top of the screen and the play button by what is really on the stage.
 * The tests change the game through flags, coins and the level, let frames pass, and then read
 * visibility, texts and sizes. Panels that ignore taps are told apart from panels that are hidden.
 */
#include "level/model/gameLevels/game_levels.h"
#include "player/model/profile/coins_are_short.h"
#include "player/model/profile/profile_test.h"
#include "screens/assets/ui/text_fields.h"
#include "screens/module/display/flyaway/fly_away.h"
#include "screens/module/display/flyaway/fly_away_item.h"
#include "screens/view/screen/screen_working_status.h"

namespace model::profile {
namespace {

class TopPanelsTest : public ProfileTest {
protected:
    void SetUp() override {
        ProfileTest::SetUp();
        // Gives the screen time to appear before a test looks for its controls.
        wait(4);
    }
    // The name must be on the stage, since the result of the search is used without a check.
    DisplayObject& control(const std::string& name) const { return *stage().findByName(name); }
};

TEST_F(TopPanelsTest, TheyMakeWayAndRestWhileThePetIsFed) {
    int bankRequests = 0;
    injector().get<bank::NtfRequestBankWindow>()->add(nullptr, [&] { ++bankRequests; });
    const auto feeding =
        injector().get<flags::IDirectionalFlag>("food_board_active")->activate(nullptr);
    // While the pet is fed the panel stays in sight but a tap does nothing; the same tap asks for
    // the bank once the hold is released.
    tap(control("#append_special_button"));
    EXPECT_EQ(bankRequests, 0);
    EXPECT_TRUE(control("#topRightPanel").visible());
    feeding->release();
    tap(control("#append_special_button"));
    EXPECT_EQ(bankRequests, 1);
    wait(2);
    press(Key::Back);

    // A busy screen hides the panel altogether, unlike feeding, and it comes back when the hold is
    // released.
    const auto busy = injector().get<view::IScreenWorkingStatus>()->suspend(nullptr);
    wait(0.5);
    EXPECT_FALSE(control("#topRightPanel").visible());
    busy->release();
    wait(0.5);
    EXPECT_TRUE(control("#topRightPanel").visible());
}

TEST_F(TopPanelsTest, TheCounterClimbsAsNutsLandOnIt) {
    using namespace module::display::flyaway;
    struct Nut final : IFlyAwayItem {
        DisplayObject* flyAwayDisplayObject() override { return picture; }
        std::string flyAwayDropTargetGroup() override { return "common_coins"; }
        void flyAwayStarted(IFlyAwayTarget&) override {}
        void flyAwayDropComplete(IFlyAwayTarget& target) override {
            // The portion is released before the target is told, so the counter can already show
            // it when the item is received.
            portion->release();
            target.flyAwayItemReceived("common_coins");
        }
        DisplayObject* picture = nullptr;
        Ref<ISuspended> portion;
    };
    const auto flight = injector().get<IFlyAway>();
    for (int i = 0; i < 3; ++i) {
        const auto nut = make<Nut>();
        // The flight only needs something to show, so an object that is already on the stage is
        // borrowed.
        nut->picture = &control("#game_button_face");
        nut->portion = nuts().suspendSum(10);
        flight->register_(nut.get());
    }
    // The 30 nuts are already held back by the three portions, so the display stays at 130 - 30 =
    // 100 until the first one lands. No frame passes in between.
    nuts().give(30, why_);
    flight->apply();

    Lines shown;
    double swell = 1;
    for (int frame = 0; frame < 200; ++frame) {
        const std::string text = dynamic_cast<TextField&>(control("#common_coins")).text();
        // Keeps a text only when it differs from the last one, so 200 frames shrink to the steps
        // the player sees. A jump straight from 100 to 130 would be caught here.
        if (shown.empty() || shown.back() != text) shown.push_back(text);
        // The swelling is short, so its peak over all frames is kept.
        swell = std::max(swell, control("#common_coins_button").scale());
        wait(0.02);
    }
    EXPECT_EQ(shown, (Lines{"100", "110", "120", "130"}));
    EXPECT_GT(swell, 1.3);
}

TEST_F(TopPanelsTest, ThePlayButtonShowsAHardLevel) {
    const auto levels = injector().get<gameLevels::IGameLevels>()->mainSequence();
    // Searches for the first level that is shown as hard, and fails at 100 instead of searching
    // without end.
    int hard = 1;
    while (!levels->levelFromIndex(hard)->levelInfo().displayHard()) ASSERT_LT(++hard, 100);
    auto& face = dynamic_cast<Container&>(control("#game_button_face"));
    EXPECT_FALSE(face.findByName("hard")->visible());
    levels->updateIndex(hard);
    EXPECT_TRUE(face.findByName("hard")->visible());
    EXPECT_EQ(dynamic_cast<assets::ITextField&>(control("#level")).text(), std::to_string(hard));
}

}  // namespace
}  // namespace model::profile
