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

}  // namespace
}  // namespace model::location
