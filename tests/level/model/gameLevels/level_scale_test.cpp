/*
 * Checks that the current level stays between 1 and one past the last, when its scale is set to a
 * million or to 0.
 */
#include "level/model/gameLevels/game_levels.h"
#include "player/model/profile/profile_test.h"

namespace model::gameLevels {
namespace {

using profile::ProfileTest;

TEST_F(ProfileTest, TheLevelEndsOnePastTheLast) {
    const auto levels = injector().get<IGameLevels>()->mainSequence();
    scale("level").setValue(1e6);
    EXPECT_EQ(levels->currentIndex().value(), levels->maxLevelIndex() + 1);
    scale("level").setValue(0);
    EXPECT_EQ(levels->currentIndex().value(), 1);
}

}  // namespace
}  // namespace model::gameLevels
