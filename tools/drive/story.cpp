/*
 * Takes what each command needs from the game's injector and opens a dialog or a question, or
 * gives a page or a goal, by the name in the line. Nothing here checks how far the story has come.
 */
#include "story.h"

#include "game.h"
#include "services/model/questsGoals/quest_goal.h"
#include "story/model/diary/diary.h"
#include "story/question.h"

namespace {

void openDialog(Scenario& scenario, std::istream& arguments) {
    const auto dialogs = injectorOf(scenario).get<model::diary::DialogAssetsList>();
    const auto dialog = dialogs->getAsset(Scenario::readWord(arguments));
    // Only the exact rest "cut" makes the second argument true; without it the argument is false.
    dialog->build(true, Scenario::readRest(arguments) == "cut")->onScreen("*")->show();
}

void openQuestion(Scenario& scenario, std::istream& arguments) {
    Injector& game = injectorOf(scenario);
    const auto question = game.create<Question>(Scenario::readWord(arguments));
    game.get<model::diary::IDialogWindow>()->display(question->asDialog());
}

void givePage(Scenario& scenario, std::istream& name) {
    const auto diary = injectorOf(scenario).get<model::diary::IDiaryList>()->user();
    // The page is looked up in the asset of the user's own diary, so the name must be one of its
    // pages.
    diary->give(diary->asset()->pages()->getAsset(Scenario::readWord(name)));
}

void giveGoal(Scenario& scenario, std::istream& name) {
    injectorOf(scenario)
        .get<model::questsGoals::IQuestGoal>(Scenario::readWord(name))
        ->suspend(nullptr);
}

}  // namespace

void addStoryCommands(Scenario& scenario) {
    scenario.add("open dialog", openDialog);
    scenario.add("open question", openQuestion);
    scenario.add("give page", givePage);
    scenario.add("give goal", giveGoal);
}
