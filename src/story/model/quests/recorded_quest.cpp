#include "story/model/quests/recorded_quest.h"

#include "utils/async/async_results.h"

namespace model::quests {

Ref<questsChapters::IChapter> RecordedQuest::chapter() const {
    if (!asset_->chapter) return questsChapters::NoChapter::INSTANCE;
    return asset_->chapter->getInstance();
}

Ref<IAsyncResult> CompletedQuest::close(bool) {
    return make<FaultedAsyncResult>("Already closed");
}

}  // namespace model::quests
