/*
 * Checks the rest that a bush needs after it has been shaken, for the player's own bush and for
 * those of friends. A friend's bush is reached by making that friend the current one and then
 * asking for the bush by its usual name, so the order of these calls matters. The bushes are
 * requested before each test, and again after a restart.
 */
#include "rewards/model/dropBush/bush.h"

#include "home/view/home/location/location_view.h"
#include "rewards/rewards_test.h"

namespace model::dropBush {
namespace {

class BushTest : public RewardsTest {
protected:
    void SetUp() override {
        RewardsTest::SetUp();
        letThemGrow();
    }
    void letThemGrow() { injector().get<IBushesFeature>()->request(nullptr); }
    Ref<IBush> own() const { return injector().get<IBush>("bush_1"); }
    /// The same bush where that friend lives, whom the player visits.
    Ref<IBush> bushOf(const std::string& person) const {
        // The friend stays the current one after the call, so later lookups of a friend's bush by
        // name mean his.
        friends().setCurrentFriend(friends().getFriend("offline", person));
        return injector().get<IFriendBush>("bush_1");
    }
    friends::IFriends& friends() const { return *injector().get<friends::IFriends>(); }
};

TEST_F(BushTest, EachFriendsBushRestsForItself) {
    bushOf("friend_baker")->getDrop();
    EXPECT_FALSE(bushOf("friend_baker")->ready());
    EXPECT_TRUE(bushOf("friend_fisher")->ready());
    EXPECT_TRUE(own()->ready());
    friends().setCurrentFriend(nullptr);
    EXPECT_FALSE(injector().has<IFriendBush>("bush_1"));

    comeBackAfter(3 * 60 * MINUTE);
    letThemGrow();
    // Three hours are too few, and 61 minutes more make 4:01, so the rest outlasts the restart and
    // ends in between.
    EXPECT_FALSE(bushOf("friend_baker")->ready());
    moveClock(61 * MINUTE);
    wait(2);
    EXPECT_TRUE(injector().get<IFriendBush>("bush_1")->ready());
}

TEST_F(BushTest, NoneIsShakenInVain) {
    for (const Ref<IBush>& each : {own(), bushOf("friend_baker")}) {
        for (int i = 0; i < 30; ++i) {
            EXPECT_FALSE(each->getDrop()->dropItems().empty()) << each->owner()->name();
            // This ends the rest at once, so that all thirty shakes can follow each other.
            each->dropReadyTimer();
        }
    }
}

TEST_F(BushTest, AFriendsBushSaysHowLongItRests) {
    arriveHome();
    bushOf("friend_baker")->getDrop();
    wait(8);
    auto* bush = injector().get<view::home::ICurrentLocationView>()->worldClip().getElement<Button>(
        "#bush_1");
    const auto said = [&] {
        auto* time = dynamic_cast<TextField*>(bush->findByName("#timerTf"));
        return time ? time->text() : "";
    };
    bush->clicked.dispatch(*bush);
    wait(1);
    // The rest was begun some seconds ago, so less than four hours are left. The text goes away
    // again by itself.
    EXPECT_EQ(said(), "3:59");
    wait(4);
    EXPECT_EQ(said(), "");
}

}  // namespace
}  // namespace model::dropBush
