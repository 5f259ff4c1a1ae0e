#include "home/model/location/current_location.h"
#include "home/model/location/location_unlock.h"
#include "player/model/profile/profile_test.h"

namespace model::location {
namespace {

using LocationUnlockTest = profile::ProfileTest;

TEST_F(LocationUnlockTest, APlaceIsPaidForOnceAndOnlyByWhoCan) {
    const auto place = injector().get<LocationAssetsList>()->list()[1];
    const auto status = injector().get<ICurrentLocation>()->getStatus(place);
    const auto ask = [&] { injector().get<NtfRequestLocationUnlock>()->call(place); };
    std::string failure;
    injector().get<NtfLocationUnlockOpenFailure>()->add(
        place.get(), [&](const Ref<ILocationUnlockOpenOperation>& operation) {
            failure = operation->result()->name();
        });

    arriveHome();  // where he is shown the way to nuts
    nuts().setAmount(place->unlockPrice->amount() - 1, why_);
    ask();
    EXPECT_EQ(failure, "not_enough_common_currency");
    EXPECT_FALSE(status->unlocked());

    nuts().setAmount(place->unlockPrice->amount() + 7, why_);
    ask();
    EXPECT_TRUE(status->unlocked());
    EXPECT_FALSE(status->opened());
    ask();
    EXPECT_EQ(nuts().amount(), 7);
}

TEST_F(LocationUnlockTest, WhoBuysAPlaceDuringAVisitFindsItInHisOwnWorld) {
    const auto world = injector().get<ICurrentLocation>();
    const auto friends = injector().get<friends::IFriends>();
    const auto place = injector().get<LocationAssetsList>()->list()[1];
    scale("level").setValue(place->unlockLevel);
    arriveHome();
    profile().coins(profile::Currency::SPECIAL)->setAmount(100, why_);
    friends->setCurrentFriend(friends->getFriend("offline", "friend_baker"));
    wait(3);
    world->getStatus(place)->unlock();
    wait(3);
    tap("#button_confirm_special");
    wait(3);
    EXPECT_TRUE(world->getStatus(place)->opened());
    EXPECT_EQ(world->location(), place);
    EXPECT_EQ(world->owner(), social::Owner::MY);
}

}  // namespace
}  // namespace model::location
