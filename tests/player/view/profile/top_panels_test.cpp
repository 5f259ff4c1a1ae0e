#include "level/model/gameLevels/game_levels.h"
#include "player/model/profile/profile_test.h"
#include "screens/view/screen/screen_working_status.h"
#include "shop/model/bank/bank_request.h"

namespace model::profile {
namespace {

class TopPanelsTest : public ProfileTest {
protected:
    void SetUp() override {
        ProfileTest::SetUp();
        wait(4);
    }
    DisplayObject& control(const std::string& name) const { return *stage().findByName(name); }
};

TEST_F(TopPanelsTest, TheyMakeWayAndRestWhileThePetIsFed) {
    int bankRequests = 0;
    injector().get<bank::NtfRequestBankWindow>()->add(nullptr, [&] { ++bankRequests; });
    const auto feeding =
        injector().get<flags::IDirectionalFlag>("food_board_active")->activate(nullptr);
    tap(control("#append_special_button"));
    EXPECT_EQ(bankRequests, 0);
    EXPECT_TRUE(control("#topRightPanel").visible());
    feeding->release();
    tap(control("#append_special_button"));
    EXPECT_EQ(bankRequests, 1);

    const auto busy = injector().get<view::IScreenWorkingStatus>()->suspend(nullptr);
    wait(0.5);
    EXPECT_FALSE(control("#topRightPanel").visible());
    busy->release();
    wait(0.5);
    EXPECT_TRUE(control("#topRightPanel").visible());
}

TEST_F(TopPanelsTest, ThePlayButtonShowsAHardLevel) {
    const auto levels = injector().get<gameLevels::IGameLevels>()->mainSequence();
    int hard = 1;
    while (!levels->levelFromIndex(hard)->levelInfo().displayHard()) ASSERT_LT(++hard, 100);
    auto& face = dynamic_cast<Container&>(control("#levelFace"));
    EXPECT_FALSE(face.findByName("hard")->visible());
    levels->updateIndex(hard);
    EXPECT_TRUE(face.findByName("hard")->visible());
    EXPECT_EQ(dynamic_cast<TextField&>(control("#level")).text(), std::to_string(hard));
}

}  // namespace
}  // namespace model::profile
