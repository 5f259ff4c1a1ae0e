/*
 * Lays out the order of the story steps at home and attaches the mediator for the later hints to
 * the home view. Each step gets its own conditions first, then the common ones from `atHome`, and
 * last its command. Completed steps open the way for others: "event_1_half" is awaited by three of
 * them. Except for the welcome, the commands go through the screen queue and are passed as
 * descriptions that the queue's command builds when its turn comes.
 */
#include "tutorial/model/tutorialStory/story_tutorial_config.h"

#include "data/dialogs.h"
#include "data/events.h"
#include "data/locations.h"
#include "tutorial/model/tutorialStory/home_hints.h"
#include "tutorial/model/tutorialStory/in_screen_queue.h"
#include "tutorial/model/tutorialStory/on_location.h"
#include "tutorial/model/tutorialStory/story_steps.h"

namespace model::tutorial {

void StoryTutorialConfig::configure() {
    using data::Events;
    mediator<view::HomeView, TutorialTipMediator>();

    const auto steps = injector().get<ITutorialRequest>();
    /// All of them belong to the first place, with nothing in front of it.
    const auto atHome = [](TutorialItem& step) -> TutorialItem& {
        // Returns the step itself, so that the chain can go on behind the call with `execute` or a
        // further condition.
        return step.on<OnLocation>(data::Locations::world_1_location_1)
            .on<OnScreenWithoutWindows>();
    };

    // Runs directly, without the queue. The `true` makes it go on into the game after the dialog.
    atHome(steps->register_("welcome_location_0").on<OnLevel>(equals(1)))
        .execute<StartLocationPresentation>(data::Dialogs::Tutorial_welcome, true);
    // `true` takes the player through the window to its button, while the later event steps pass
    // `false` and end once the window opens.
    atHome(steps->register_("event_1_half").on<OnLevel>(atLeast(2)))
        .execute<InScreenQueue>(StepCommand::of<ShowEventIcon>(Events::event_1, true));
    atHome(steps->register_("show_game_button").on<OnTutorialCompleted>("event_1_half"))
        .execute<InScreenQueue>(StepCommand::of<ShowGameButton>());
    // Progress 1 leads to the open task, progress 2 is the case of the next step, so the same
    // quest gets two different lessons.
    atHome(steps->register_("event_2_half")
               .on<OnTutorialCompleted>("event_1_half")
               .on<OnLevel>(atLeast(3))
               .on<OnQuestProgress>(Events::event_2, equals(1)))
        .on<AndRepeatTutorial>(1)
        .execute<InScreenQueue>(StepCommand::of<RunQuestHelper>(Events::event_2));
    atHome(steps->register_("event_2_full")
               .on<OnTutorialCompleted>("event_1_half")
               .on<OnQuestProgress>(Events::event_2, equals(2)))
        .execute<InScreenQueue>(StepCommand::of<ShowEventIcon>(Events::event_2, false));
    atHome(steps->register_("event_3_start").on<OnQuestProgress>(Events::event_3, equals(0)))
        .execute<InScreenQueue>(StepCommand::of<ShowEventIcon>(Events::event_3, false));
    atHome(steps->register_("event_3_energy").on<OnQuestStatus>(Events::event_3, false, true))
        .execute<InScreenQueue>(StepCommand::of<ShowEnergy>());
}

}  // namespace model::tutorial
