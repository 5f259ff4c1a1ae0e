#include <cmath>

#include "home/model/decor/decor_list.h"
#include "home/model/decor/decor_places.h"
#include "home/model/location/current_location.h"
#include "home/model/locationStats/location_power.h"
#include "home/view/decor/decor_animations.h"
#include "player/model/inventory/inventory_item.h"
#include "rewards/rewards_test.h"
#include "services/model/questsGoals/quest_goal.h"

namespace model::decor {
namespace {

using dataStorage::UserDecorRecord;

class DecorTest : public RewardsTest {
protected:
    IDecorList& decor() const { return *injector().get<IDecorList>(); }
    std::string standing() const {
        std::string names;
        for (const auto& each : decor().decorList()) names += each->name() + " ";
        return names;
    }
    void give(const std::string& item, int count = 1) {
        injector().get<inventory::InventoryItemAssetsList>()->getAsset(item)->itemInstance()->give(
            count, why_);
    }
    double power() const { return injector().get<location::ITotalLocationsPower>()->totalPower(); }
};

TEST_F(DecorTest, WhatIsGivenStandsInTheHomeAndStaysWhereItIsPut) {
    arriveHome();
    give("plant_1_1", 3);
    EXPECT_EQ(standing(), "plant_1_1 plant_1_1 plant_1_1 ");
    EXPECT_EQ(amountOf("plant_1_1"), 3);
    for (const auto& each : decor().decorList()) {
        EXPECT_TRUE(isGoodFirstPlace({each->x(), each->y()})) << each->x() << " " << each->y();
    }
    IDecor& first = *decor().decorList().front();
    first.setX(-700.4);
    first.setY(500.5);
    wait(2);
    crashAndStart();
    ASSERT_EQ(standing(), "plant_1_1 plant_1_1 plant_1_1 ");
    EXPECT_EQ(decor().decorList().front()->x(), -700);
    EXPECT_EQ(decor().decorList().front()->y(), 501);
    EXPECT_EQ(power(), 6);
}

TEST_F(DecorTest, ASpoiltRowHidesNoOtherDecor) {
    const std::string here = "world_1_location_1";
    tables().insert<UserDecorRecord>(here, "no such thing", 100, 600);
    tables().insert<UserDecorRecord>(here, "food_pie", 100, 600);
    tables().insert<UserDecorRecord>(here, "decor_1_2", NAN, 600);
    tables().insert<UserDecorRecord>(here, "plant_1_3", 1e300, -3.5);
    tables().insert<UserDecorRecord>("world_1_location_2", "plant_2_1", 10, 600);
    tables().insert<UserDecorRecord>(here, "plant_1_1", 10.5, 620);
    comeBackAfter(0);
    arriveHome();
    EXPECT_EQ(standing(), "decor_1_2 plant_1_3 plant_1_1 ");
    for (const auto& each : decor().decorList()) {
        EXPECT_TRUE(movableBorder().contains({each->x(), each->y()})) << each->name();
    }
    EXPECT_EQ(decor().decorList().back()->x(), 11);
    // What this build doesn't know, and what is no decor, was left alone.
    EXPECT_EQ(tables().list<UserDecorRecord>().length(), 6);
    EXPECT_EQ(power(), 4 + 6 + 14 + 2);
}

TEST_F(DecorTest, WhatTheStoryTakesBackBeforeItsTurnIsNeverShown) {
    arriveHome();
    const auto item = injector().get<inventory::InventoryItemAssetsList>()->getAsset("plant_1_1");
    const auto thing = decor().createDecor(cast<inventory::DecorInventoryItemAsset>(item));
    const auto scene = injector().get<view::home::ILocationView>();
    const auto show = [&] {
        const auto view = make<view::decor::DecorView>(thing, false);
        make<view::decor::PlaceDecor>(injector().create<view::decor::PlaceDecorImmediately>(),
                                      scene, &decor(), view)
            ->start(NoSuspended::INSTANCE);
        return view->parent() != nullptr;
    };
    EXPECT_TRUE(show());
    thing->remove();
    EXPECT_FALSE(show());
    wait(5);
}

TEST_F(DecorTest, TheCauldronStandsBesideTheHouseOnceItIsFound) {
    arriveHome();
    EXPECT_EQ(standing(), "");
    std::string heard;
    injector().get<NtfDecorAdded>()->add(nullptr, [&](IDecor& each) { heard += each.name(); });
    injector().get<questsGoals::IQuestGoal>("item_cauldron_found")->suspend(nullptr);
    EXPECT_EQ(standing(), "item_cauldron ");
    EXPECT_EQ(heard, "item_cauldron");
    EXPECT_EQ(power(), 0);
}

TEST(DecorPlaces, NewThingsStandWhereThereIsRoom) {
    Random random(7);
    std::vector<Point> taken;
    // Some stand outside of all fields.
    for (const Point& each : {Point{0, 2000}, Point{-9000, 600}, Point{9000, -10}}) {
        taken.push_back(each);
    }
    for (int i = 0; i < 200; ++i) {
        taken.push_back(findFirstPlace(taken, random));
        ASSERT_TRUE(isGoodFirstPlace(taken.back()));
        ASSERT_TRUE(movableBorder().contains(taken.back()));
    }
    int left = 0;
    for (const Point& each : taken) left += each.x < 0;
    EXPECT_GT(left, 60);
    EXPECT_LT(left, 140);
    EXPECT_FALSE(isGoodFirstPlace({0, 0}));
    EXPECT_FALSE(isGoodFirstPlace({0, 700})) << "it would hide the pet";
}

TEST(DecorPlaces, NoButtonHidesNewThings) {
    Random random(7);
    for (int game = 0; game < 200; ++game) {
        std::vector<Point> taken;
        for (int i = 0; i < 3; ++i) {
            const Point place = findFirstPlace(taken, random);
            EXPECT_LT(place.y, 450);
            taken.push_back(place);
        }
    }
}

TEST(DecorPlaces, WhatIsDroppedBesideTheBorderStaysThere) {
    Random random(7);
    int outside = 0;
    for (int i = 0; i < 100'000; ++i) {
        const Point dropped = placeWithin(movableBorder(), random);
        const Point stored{std::floor(dropped.x + 0.5), std::floor(dropped.y + 0.5)};
        outside += !movableBorder().contains(stored);
        ASSERT_TRUE(isWithinBorder(stored)) << dropped.x << " " << dropped.y;
    }
    EXPECT_GT(outside, 0);
    EXPECT_FALSE(isWithinBorder({0, 0}));
}

}  // namespace
}  // namespace model::decor
