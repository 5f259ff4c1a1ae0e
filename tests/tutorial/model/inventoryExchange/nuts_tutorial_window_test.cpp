/*
 * Taps "#next" through the nut request tutorial until "#group4" has left the stage, then checks
 * which window is on top.
 */
#include "level/model/gameLevels/game_levels.h"
#include "level/model/gameWindows/game_windows.h"
#include "player/model/profile/coins_are_short.h"
#include "player/model/profile/profile_test.h"

namespace model::inventoryExchange {
namespace {

class NutsTutorialTest : public profile::ProfileTest {
protected:
    bool showsWayToNuts() const { return stage().findByName("#group4") != nullptr; }
    void readOnNuts() {
        injector().get<NtfRequestNutsWindow>()->call();
        wait(3);
        // Ten taps are the limit, so a way that never closes fails the expectation below instead
        // of looping forever.
        for (int i = 0; i < 10 && showsWayToNuts(); ++i) {
            const DisplayObject* next = stage().findByName("#next");
            ASSERT_TRUE(next);
            tap(*next);
            wait(2);
        }
        EXPECT_FALSE(showsWayToNuts());
    }
};

TEST_F(NutsTutorialTest, TheWayToNutsLeadsToALevelOnlyForWhoCanPlay) {
    arriveHome();
    // With 0 lives no window may be on top afterwards, with 1 life there must be one.
    for (const int lives : {0, 1}) {
        scale("health").setValue(lives);
        readOnNuts();
        EXPECT_EQ(windows().topWindow() != nullptr, lives > 0);
    }
}

TEST_F(NutsTutorialTest, ALevelThatIsAboutToBeginStaysTheOneToPlay) {
    arriveHome();
    injector().get<gameWindows::IGameEnterWindow>()->display(
        injector().get<gameLevels::IGameLevels>()->mainSequence());
    const view::IWindow* start = windows().topWindow();
    ASSERT_TRUE(start);
    readOnNuts();
    // Pointers are compared: a second window for the same level would fail here.
    EXPECT_EQ(windows().topWindow(), start);
}

}  // namespace
}  // namespace model::inventoryExchange
