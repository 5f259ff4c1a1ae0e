#pragma once

#include <string>
#include <utility>
#include <vector>

#include "story/model/quests/quest_assets.h"

namespace model::quests {

/// A quest as far as its record tells.
class RecordedQuest : public IQuest, public ObservableObject {
public:
    Ref<QuestAsset> asset() const final { return asset_; }
    std::string name() const final { return asset_->name(); }
    std::string fullName() const final { return asset_->questLocationPath(); }
    QuestCategoryType* category() const final { return asset_->category; }
    Ref<questsChapters::IChapter> chapter() const final;

    Ref<displayImage::IImage> image() const override { return asset_->image(); }
    Ref<displayImage::IImage> typeIcon() const final { return asset_->typeIcon(); }
    Ref<text::ITextItem> title() const final { return asset_->questTitle(); }
    Ref<text::ITextItem> description() const final { return asset_->questDescription(); }
    Ref<text::ITextItem> hintText() const final { return asset_->questHint(); }
    Ref<diary::IDialog> startDialog() const override { return asset_->startDialog; }
    Ref<diary::IDialog> informationDialog() const override { return asset_->informationDialog; }
    Ref<diary::IDialog> completeDialog() const final { return asset_->completeDialog; }
    Ref<IQuestLock> lock() const override { return NoQuestLock::INSTANCE; }
    Ref<IQuestUnlock> unlock() const override { return NoQuestUnlock::INSTANCE; }
    int commonCoinsReward() const final { return asset_->commonCoinsReward; }

    std::string toString() const override { return "[quest " + fullName() + "]"; }

protected:
    explicit RecordedQuest(Ref<QuestAsset> asset) : asset_(std::move(asset)) {}

    const Ref<QuestAsset> asset_;
};

/// Stands for a closed quest.
class CompletedQuest final : public RecordedQuest {
public:
    explicit CompletedQuest(Ref<QuestAsset> asset) : RecordedQuest(std::move(asset)) {}

    bool display() const override { return true; }
    Ref<ITrigger> activeStatus() const override { return StaticTrigger::FALSE; }
    Ref<ITrigger> allTasksComplted() const override { return StaticTrigger::TRUE; }
    Ref<ITrigger> completedStatus() const override { return StaticTrigger::TRUE; }
    Ref<ITrigger> closedStatus() const override { return StaticTrigger::TRUE; }
    std::vector<Ref<questTasks::IQuestTask>> tasks() const override {
        throw NotImplementsError(this, "tasks");
    }
    Ref<questTasks::QuestTaskAsset> lastUncomplitedUnclosedTask() const override { return nullptr; }
    Ref<IAsyncResult> close(bool force) override;
};

}  // namespace model::quests
