/*
 * Ties a quest task to the closing of another quest, and gives a quest that asks for nothing its
 * empty looks. CompleteQuestTask finds the other quest through the name in its record, listens to
 * that quest's trigger among the closed quests, and offers a helper that shows the quest's icon.
 * DoneTask hands out the shared empty reward, text and picture.
 */
#include "story/model/questTasks/quest_flow_tasks.h"

#include "datafiles/model/text/live_texts.h"
#include "rewards/model/rewards/reward_item.h"
#include "screens/model/displayImage/no_image.h"
#include "story/model/quests/quest_assets.h"
#include "story/model/quests/quests_list.h"
#include "tutorial/model/tutorialStory/in_screen_queue.h"
#include "tutorial/model/tutorialStory/story_steps.h"
#include "utils/trigger/on_triggered.h"

namespace model::questTasks {
namespace {

/// Points at the button of the other quest.
class ShowQuestHelper final : public questTasksHelper::IQuestTaskHelper {
public:
    ShowQuestHelper(Inject in, Ref<quests::QuestAsset> quest)
        : quests_(in), tutorial_(in), quest_(std::move(quest)) {}

    // Of use only while the list of quests has the other quest; a null from the list means that
    // there is nothing to show.
    bool available() const override { return quests_->getQuest(quest_) != nullptr; }
    void execute() override {
        using namespace tutorial;
        tutorial_->runInQueue<InScreenQueue>(
            StepCommand::of<ShowEventIcon>(quest_->name(), /*forcedClose=*/false));
    }

private:
    Ref<quests::IQuestsList> quests_;
    Ref<tutorial::ITutorial> tutorial_;
    const Ref<quests::QuestAsset> quest_;
};

}  // namespace

Ref<quests::QuestAsset> CompleteQuestTask::other() const {
    return service<quests::QuestBunchAssetsList>()->getQuestFromName(record().quest);
}

void CompleteQuestTask::initListening(Object* listener) {
    // With `progressTotal` left at its default of 1, the one step made here is enough to complete
    // the task.
    onTriggered(
        listener, service<quests::IClosedQuestsList>()->closedQuestsTrigger(other()),
        [this] { incrementTaskProgress(); }, /*deferred=*/true);
}

CompleteQuestTask::Helper CompleteQuestTask::createHelper() {
    return injector().create<ShowQuestHelper>(other());
}

Ref<rewards::IRewardItem> DoneTask::rewards() const {
    return rewards::NoRewardItem::INSTANCE;
}

Ref<text::ITextItem> DoneTask::taskText() const {
    return text::NoText::INSTANCE;
}

Ref<displayImage::IImage> DoneTask::rewardIcon() const {
    return displayImage::NoImage::INSTANCE;
}

}  // namespace model::questTasks
