#include <gtest/gtest.h>

#include <algorithm>

#include "game.h"
#include "level/model/gameLevels/game_levels.h"
#include "match3/steps/game_steps_counter.h"
#include "pupil.h"
#include "tutorial/model/tutorialMatch3/level_lesson.h"

namespace model::tutorial {
namespace {

/// The boards are made for the lessons. Those that aren't made yet can't be played.
TEST(LevelLessonsTest, EachMoveThatIsShownCanBeMadeOnTheBoardOfItsLevel) {
    Scenario scenario(playGame("normal", {}, /*lessons=*/true));
    LevelPlayer player(scenario);
    Pupil pupil(scenario, player);
    player.waitForProfile();
    const auto levels = player.injector().get<gameLevels::IGameLevels>()->mainSequence();
    int taught = 0;
    for (const LevelLesson& lesson : levelLessons()) {
        if (!levels->levelFromIndex(lesson.level)) continue;
        pupil.open(lesson.level);
        pupil.learn(lesson.name);
        const auto moves = std::ranges::count_if(
            lesson.items, [](const auto& item) { return item.signal.empty(); });
        EXPECT_EQ(player.level().stepsCounter().stepsComleted(), moves) << lesson.name;
        ++taught;
    }
    EXPECT_GE(taught, 13);
}

}  // namespace
}  // namespace model::tutorial
