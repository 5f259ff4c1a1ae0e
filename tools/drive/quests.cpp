#include "quests.h"

#include "game.h"
#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/view/application/application_view.h"
#include "story/model/questTasks/quest_task.h"
#include "story/model/quests/quests_list.h"

namespace {

/// Taps through dialogs and rewards until the screen has nothing more to show.
void skipScenes(Scenario& scenario, std::istream&) {
    Injector& game = injectorOf(scenario);
    const auto busy = game.get<model::display::IAsyncScreenTasksQueue>()->isWorking();
    const auto windows = game.get<view::IApplicationView>()->windowsQueue().hasWindows();
    for (int turns = 0; turns < 300; ++turns) {
        scenario.wait(0.7);
        if (!busy->triggerValue() && !windows->triggerValue()) return;
        if (!windows->triggerValue()) continue;
        // The daily present wants to be taken.
        const DisplayObject* present = scenario.display().stage().findByName("#today");
        scenario.tap(present ? present->bounds(nullptr).centre() : Point{640, 420});
    }
    throw Error("the scenes don't end");
}

void skipToQuest(Scenario& scenario, std::istream& arguments) {
    const std::string wanted = Scenario::readWord(arguments);
    const auto story = injectorOf(scenario).get<model::quests::IQuestsList>()->questsByCategory(
        model::quests::QuestCategoryType::EVENT);
    while (story.length() > 0 && story[0]->name() != wanted) {
        story[0]->close(true);
        skipScenes(scenario, arguments);
    }
    if (story.length() == 0) throw Error("the story has no " + wanted);
}

/// All that the running quest of a category asks for is done: mostly that of the story.
void doTasks(Scenario& scenario, std::istream& arguments) {
    using model::quests::QuestCategoryType;
    const auto* category =
        QuestCategoryType::parse(Scenario::readRest(arguments), QuestCategoryType::EVENT);
    const auto running =
        injectorOf(scenario).get<model::quests::IQuestsList>()->questsByCategory(category);
    for (const auto& each : running[0]->tasks()) {
        if (!each->completed()) each->forceProgress();
    }
}

}  // namespace

void addQuestCommands(Scenario& scenario) {
    scenario.add("skip scenes", skipScenes);
    scenario.add("skip to", skipToQuest);
    scenario.add("do tasks", doTasks);
}
