#include "story/model/questTasks/quest_flow_tasks.h"

#include "datafiles/model/text/live_texts.h"
#include "rewards/model/rewards/reward_item.h"
#include "screens/model/displayImage/no_image.h"
#include "story/model/quests/quest_assets.h"
#include "story/model/quests/quests_list.h"
#include "utils/trigger/on_triggered.h"

namespace model::questTasks {

void CompleteQuestTask::initListening(Object* listener) {
    const auto other = service<quests::QuestBunchAssetsList>()->getQuestFromName(record().quest);
    onTriggered(
        listener, service<quests::IClosedQuestsList>()->closedQuestsTrigger(other),
        [this] { incrementTaskProgress(); }, /*deferred=*/true);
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
