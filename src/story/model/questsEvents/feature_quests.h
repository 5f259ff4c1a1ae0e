/*
 * Answers the quest interface with fixed values, so that code which shows quests can be handed an
 * object even when there is no real quest. The chapter, banner and lock are set once, when the
 * object is made, and much of the rest is null, empty, zero or one shared trigger. Callers still
 * have to cope with the null asset, dialogs and task.
 */
#pragma once

#include "datafiles/model/text/text_storage.h"
#include "story/model/quests/quest_assets.h"

namespace model::questsEvents {

/// Stands in for the story's next quest while none runs. It is locked, asks for nothing, and shows
/// the chapter of `last` as complete.
class FeatureQuests final : public quests::IQuest, public ObservableObject {
public:
    FeatureQuests(text::ITextStorage& texts, const quests::QuestBunchAsset& bunch,
                  const quests::QuestAsset& last);

    // Code that reads the asset of any quest must check for null first, as the goals do before
    // they look at `requestGoal`.
    Ref<quests::QuestAsset> asset() const override { return nullptr; }
    std::string name() const override { return {}; }
    std::string fullName() const override { return {}; }
    quests::QuestCategoryType* category() const override {
        // This is none of the categories that have a badge group, so marking this quest as news
        // does nothing.
        return quests::QuestCategoryType::UNKNOWN;
    }
    Ref<questsChapters::IChapter> chapter() const override { return chapter_; }

    Ref<displayImage::IImage> image() const override { return banner_; }
    Ref<displayImage::IImage> typeIcon() const override;
    Ref<text::ITextItem> title() const override;
    Ref<text::ITextItem> description() const override { return title(); }
    Ref<text::ITextItem> hintText() const override { return title(); }
    bool display() const override { return true; }
    Ref<diary::IDialog> startDialog() const override { return nullptr; }
    Ref<diary::IDialog> informationDialog() const override { return nullptr; }
    Ref<diary::IDialog> completeDialog() const override { return nullptr; }
    Ref<quests::IQuestLock> lock() const override { return lock_; }
    Ref<quests::IQuestUnlock> unlock() const override { return quests::NoQuestUnlock::INSTANCE; }

    // All four statuses are the same trigger, so a change to it would move them together. It
    // starts false, which makes the quest neither active, completed nor closed.
    Ref<ITrigger> activeStatus() const override { return never_; }
    Ref<ITrigger> allTasksComplted() const override { return never_; }
    Ref<ITrigger> completedStatus() const override { return never_; }
    Ref<ITrigger> closedStatus() const override { return never_; }
    std::vector<Ref<questTasks::IQuestTask>> tasks() const override { return {}; }
    Ref<questTasks::QuestTaskAsset> lastUncomplitedUnclosedTask() const override { return nullptr; }

    int commonCoinsReward() const override { return 0; }
    Ref<IAsyncResult> close(bool force) override;

private:
    const Ref<questsChapters::IChapter> chapter_;
    const Ref<displayImage::IImage> banner_;
    const Ref<quests::IQuestLock> lock_;
    const Ref<ITrigger> never_ = make<Trigger>(false);
};

}  // namespace model::questsEvents
