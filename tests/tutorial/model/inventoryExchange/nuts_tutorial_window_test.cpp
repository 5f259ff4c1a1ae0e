#include "player/model/profile/coins_are_short.h"
#include "player/model/profile/profile_test.h"

namespace model::inventoryExchange {
namespace {

class NutsTutorialTest : public profile::ProfileTest {
protected:
    bool showsWayToNuts() const { return stage().findByName("#group4") != nullptr; }
};

TEST_F(NutsTutorialTest, TheWayToNutsLeadsToALevelOnlyForWhoCanPlay) {
    arriveHome();
    for (const int lives : {0, 1}) {
        scale("health").setValue(lives);
        injector().get<NtfRequestNutsWindow>()->call();
        wait(3);
        for (int i = 0; i < 10 && showsWayToNuts(); ++i) {
            const DisplayObject* next = stage().findByName("#next");
            ASSERT_TRUE(next);
            tap(*next);
            wait(2);
        }
        EXPECT_FALSE(showsWayToNuts());
        EXPECT_EQ(windows().topWindow() != nullptr, lives > 0);
    }
}

}  // namespace
}  // namespace model::inventoryExchange
