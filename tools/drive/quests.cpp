/*
 * Commands that bring the story forward. Scenes are passed as a player would, with taps on
 * whatever window is on top, while quests are closed and tasks completed directly in the model.
 * Closing a quest may bring up new scenes, so skipping to a quest does both in turn.
 */
#include "quests.h"

#include "game.h"
#include "platform/system/window.h"
#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/view/application/application_view.h"
#include "story/model/questTasks/quest_task.h"
#include "story/model/quests/quest_assets.h"
#include "story/model/quests/quests_list.h"

namespace {

/// Taps through dialogs and rewards until something of that name comes or, without a name, until
/// the screen has nothing more to show.
void skipUntil(Scenario& scenario, const std::string& wanted) {
    Injector& game = injectorOf(scenario);
    // These two are triggers, not values: each turn below reads their present state.
    const auto busy = game.get<model::display::IAsyncScreenTasksQueue>()->isWorking();
    const auto windows = game.get<view::IApplicationView>()->windowsQueue().hasWindows();
    Container& stage = scenario.display().stage();
    // 300 turns of 0.7 seconds give the scenes 210 seconds before it counts as an error.
    for (int turns = 0; turns < 300; ++turns) {
        scenario.wait(0.7);
        if (!wanted.empty() && stage.findByName(wanted)) return scenario.wait(1);
        // Both must be quiet: between two windows there may be none open while the queue still
        // works.
        if (wanted.empty() && !busy->triggerValue() && !windows->triggerValue()) return;
        // With no window open, a tap would hit the screen itself.
        if (!windows->triggerValue()) continue;
        // The daily present wants to be taken, and the special offer to be closed.
        const bool offer = stage.findByName("#button_buy");
        const DisplayObject* button = stage.findByName(offer ? "#button_close" : "#today");
        const Window& window = scenario.display().window();
        // Without such a button it taps a fixed place: {640, 420} in a window of 1280 by 960.
        scenario.tap(button ? button->bounds(nullptr).centre()
                            : Point{0.5 * window.width(), 0.4375 * window.height()});
    }
    throw Error("the scenes don't end");
}

void skipScenes(Scenario& scenario, std::istream&) {
    skipUntil(scenario, {});
}

void skipToQuest(Scenario& scenario, std::istream& arguments) {
    const std::string wanted = Scenario::readWord(arguments);
    const auto story = injectorOf(scenario).get<model::quests::IQuestsList>()->questsByCategory(
        model::quests::QuestCategoryType::EVENT);
    // The list is fetched once, so the loop relies on it to follow the quests as they close.
    while (story.length() > 0 && story[0]->name() != wanted) {
        story[0]->close(true);
        skipScenes(scenario, arguments);
    }
    // By now each quest that came first in the story has been closed, and stays so.
    if (story.length() == 0) throw Error("the story has no " + wanted);
}

/// All that a running quest asks for is done: the story's, unless another one is named.
void doTasks(Scenario& scenario, std::istream& arguments) {
    const auto quests = injectorOf(scenario).get<model::quests::IQuestsList>();
    std::string wanted;
    const Ref<model::quests::IQuest> quest =
        arguments >> wanted
            ? quests->getQuest(
                  injectorOf(scenario).get<model::quests::QuestBunchAssetsList>()->getQuestFromName(
                      wanted))
            : Ref(quests->questsByCategory(model::quests::QuestCategoryType::EVENT)[0]);
    if (!quest) throw Error(wanted + " doesn't run");
    for (const auto& each : quest->tasks()) {
        if (!each->completed()) each->forceProgress();
    }
}

}  // namespace

void addQuestCommands(Scenario& scenario) {
    scenario.add("skip scenes", skipScenes);
    scenario.add("skip until", [](Scenario& played, std::istream& arguments) {
        skipUntil(played, Scenario::readWord(arguments));
    });
    scenario.add("skip to", skipToQuest);
    scenario.add("do tasks", doTasks);
}
