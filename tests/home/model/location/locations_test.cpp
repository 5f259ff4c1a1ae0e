#include "home/model/location/current_location.h"
#include "home/model/location/location_notify.h"
#include "level/model/gameLevels/game_levels.h"
#include "player/model/profile/profile_test.h"

namespace model::location {
namespace {

class LocationsTest : public profile::ProfileTest {
protected:
    ICurrentLocation& world() const { return *injector().get<ICurrentLocation>(); }
    Ref<LocationAsset> place(int number) const {
        return injector().get<LocationAssetsList>()->getAsset("world_1_location_" +
                                                              std::to_string(number));
    }
};

TEST_F(LocationsTest, APlaceWaitsForItsTimeAlsoWhileTheGameIsClosed) {
    EXPECT_TRUE(world().getStatus(place(1))->opened()) << "it is free";
    EXPECT_TRUE(world().getStatus(place(2))->unlock());
    EXPECT_FALSE(world().getStatus(place(2))->opened());
    comeBackAfter(MINUTE / 2);
    EXPECT_TRUE(world().getStatus(place(2))->unlocked());
    EXPECT_FALSE(world().getStatus(place(2))->opened());
    comeBackAfter(MINUTE);
    EXPECT_TRUE(world().getStatus(place(2))->opened());
    EXPECT_FALSE(world().getStatus(place(2))->open());
}

TEST_F(LocationsTest, APlaceIsMarkedOnceUntilThePlayerHasSeenIt) {
    const auto badges = injector().get<ILocationNotify>();
    badges->markLocation(*place(3));
    badges->markLocation(*place(3));
    EXPECT_EQ(badges->notifyCount(), 1);
    badges->locationViewed(*place(2));
    badges->locationViewed(*place(3));
    EXPECT_EQ(badges->notifyCount(), 0);
}

TEST_F(LocationsTest, WinsPointAheadToTheNextPlace) {
    const auto win = [&](int level) {
        const auto id =
            injector().get<gameLevels::IGameLevels>()->mainSequence()->levelFromIndex(level);
        injector().get<profile::NtfGameWinned>()->call(
            *make<profile::IGameCompleteResult>(id, true, 1, 20, 10));
        return injector().get<ILocationNotify>()->notifyCount();
    };
    EXPECT_EQ(win(16), 0) << "somebody speaks of it";
    EXPECT_EQ(win(17), 1);
    EXPECT_EQ(win(18), 1);
}

/// A thing that gives power to a place.
class Lamp final : public ILocationPowerSource {
public:
    Lamp(Ref<LocationAsset> place, double power) : place_(std::move(place)), power_(power) {}
    const Ref<LocationAsset>& powerSourceLocation() const override { return place_; }
    double power() const override { return power_; }

private:
    const Ref<LocationAsset> place_;
    const double power_;
};

TEST_F(LocationsTest, PowerIsCountedForEachPlaceAndForAll) {
    const auto total = injector().get<ITotalLocationsPower>();
    const auto second = world().getPower(place(2));
    const double before = total->totalPower();
    const auto lamp = make<Lamp>(place(2), 5);
    injector().get<NtfLocationPowerSourceAdded>()->call(*lamp);
    EXPECT_EQ(second->power(), 5);
    EXPECT_EQ(world().getPower(place(1))->power(), before);
    EXPECT_EQ(total->totalPower(), before + 5);
    EXPECT_EQ(total->power().value(), before + 5);

    // What still flies to the gauge doesn't count yet.
    const auto flying = total->suspendValue(5);
    EXPECT_EQ(total->totalPower(), before);
    flying->release();
    flying->release();
    EXPECT_EQ(total->totalPower(), before + 5);

    injector().get<NtfLocationPowerSourceRemoved>()->call(*lamp);
    EXPECT_EQ(second->power(), 0);
    EXPECT_EQ(total->totalPower(), before);
}

TEST_F(LocationsTest, RulesAskWhereThePlayerIsWhatIsOpenAndForPower) {
    const std::string first = "<locationClass>world_1_location_1</locationClass>",
                      second = "<locationClass>world_1_location_2</locationClass>";
    // At first, with the second place open, when he goes there, and with more power.
    const struct {
        const char* type;
        std::string children, held;
    } cases[] = {
        {"activeLocation", second, "0011"},
        {"activeLocation", "<negativeLocationClass>world_1_location_2</negativeLocationClass>",
         "1100"},
        {"openedLocation", first + second, "0111"},
        {"totalLocationsPower", "<cmp>ge</cmp><value>5000</value>", "0001"},
    };
    std::vector<Ref<rules::RuleAssetsList>> all;
    std::vector<Ref<rules::IRules>> followed;
    for (const auto& each : cases) {
        all.push_back(read<rules::RuleAssetsList>(std::string("<a><Rule type='") + each.type +
                                                  "'>" + each.children + "</Rule></a>"));
        followed.push_back(all.back()->createInstance());
    }
    const auto lamp = make<Lamp>(place(2), 5000);
    const std::function<void()> steps[] = {
        [] {},
        [&] { world().getStatus(place(2))->unlock(), world().getStatus(place(2))->open(); },
        [&] { world().setLocation(place(2)); },
        [&] { injector().get<NtfLocationPowerSourceAdded>()->call(*lamp); },
    };
    for (size_t step = 0; step < std::size(steps); ++step) {
        steps[step]();
        for (size_t i = 0; i < all.size(); ++i) {
            const bool held = cases[i].held[step] == '1';
            EXPECT_EQ(all[i]->check(), held) << cases[i].type << " at " << step;
            EXPECT_EQ(followed[i]->active()->triggerValue(), held)
                << cases[i].type << " at " << step;
        }
    }
    for (const auto& each : followed) each->release();
}

}  // namespace
}  // namespace model::location
