/*
 * Turns each entry of the lesson table into a registered step, with its level and, where one is
 * named, the step before it as conditions.
 */
#include "tutorial/model/tutorialMatch3/match3_tutorial_config.h"

#include "tutorial/model/tutorial/tutorial_conditions.h"
#include "tutorial/model/tutorialMatch3/level_lesson.h"
#include "tutorial/model/tutorialMatch3/match3_wait_to_game_started.h"

namespace model::tutorial {

void Match3TutorialConfig::configure() {
    const auto steps = injector().get<ITutorialRequest>();
    for (const LevelLesson& each : levelLessons()) {
        TutorialItem& step = steps->register_(each.name);
        step.on<OnGameScreen>(each.level);
        if (!each.after.empty()) step.on<OnTutorialCompleted>(each.after);
        // The address stays good, as levelLessons() returns a static list.
        step.execute<Match3WaitToGameStarted>(StepCommand::of<StartLevelTutorial>(&each));
    }
}

}  // namespace model::tutorial
