/*
 * Travels between home, the map and the windows of places, and checks which windows remain and
 * whether objects do. goRound() is one full trip that ends at home, so it can be repeated and the
 * living objects compared between trips. The steps are driven by signals, taps and keys, with
 * waits in which the screens and windows can follow.
 */
#include "home/model/interior/choose_interior_window.h"
#include "home/model/location/current_location.h"
#include "home/model/location/location_windows.h"
#include "home/view/travel/notify.h"
#include "living.h"
#include "player/model/profile/profile_test.h"
#include "screens/view/application/notify.h"
#include "services/model/questsGoals/quest_goal.h"

namespace view {
namespace {

using namespace model;

class TravelTest : public profile::ProfileTest {
protected:
    /// To the map, through its windows, and home again, where the sofa is changed.
    void goRound() {
        injector().get<NtfRequestTravelWindow>()->call();
        wait(4);
        const auto places = injector().get<location::LocationAssetsList>()->list();
        injector().get<location::ILockedLocationWindow>()->display(places[2]);
        wait(2);
        tap("#rightButton");
        wait(2);
        press(Key::Back);
        injector().get<NtfRequestHomeScreen>()->call();
        wait(4);

        const auto sofa = injector().get<interior::ILocationInterior>()->interiorList(
            places[0], interior::InteriorPlace::SOFA);
        injector().get<interior::IChooseInteriorWindow>()->display(sofa);
        wait(1);
        // Each sofa is selected in turn, so every round ends with the last one of the list and
        // later rounds start from the same state.
        for (const auto& each : sofa->interiorList()) {
            sofa->selectInterior(each);
            wait(1);
        }
        press(Key::Back);
        wait(5);
    }
};

TEST_F(TravelTest, ThePlaceThatThePlayerWaitsForClosesItsWindowWhereverHeLooks) {
    arriveHome();
    const auto places = injector().get<location::LocationAssetsList>()->list();
    const auto status = injector().get<location::ICurrentLocation>()->getStatus(places[2]);
    status->unlock();
    injector().get<location::ILockedLocationWindow>()->display(places[2]);
    wait(3);
    tap("#rightButton");
    wait(2);
    // The window must still be open after the tap; otherwise its absence below would not show that
    // the opening of the place closed it.
    ASSERT_TRUE(windows().topWindow());
    status->open();
    wait(2);
    EXPECT_EQ(windows().topWindow(), nullptr);

    // From its neighbour there is no way back to it.
    injector().get<location::ILockedLocationWindow>()->display(places[3]);
    wait(3);
    EXPECT_FALSE(find("#leftButton").visible());
}

TEST_F(TravelTest, GoingRoundLeavesNothingBehind) {
    injector().get<questsGoals::IQuestGoal>("loc1_sofa")->suspend(nullptr);
    arriveHome();
    // Two rounds go before the count, so that what is made once and then kept is already there and
    // does not look like a leak.
    goRound();
    goRound();
    const auto before = Object::living();
    for (int i = 0; i < 3; ++i) goRound();
    // The pool of figures grows to what the fullest scene needs.
    EXPECT_EQ(livingSince(before, {"CachedSkeleton::Figure"}), "");
}

}  // namespace
}  // namespace view
