#pragma once

#include "story/model/questTasks/task_of.h"

// Tasks that tie quests to each other.

namespace model::questTasks {

class CompleteQuestAsset final : public QuestTaskAsset {
public:
    CompleteQuestAsset(assets::IAssetsContainer& container, XmlElement& element)
        : QuestTaskAsset(container, element), quest(getFirst("quest")) {}

    /// By its name, as it may stand further down in the file.
    const std::string quest;
};

/// Close another quest.
class CompleteQuestTask final : public TaskOf<CompleteQuestAsset> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
    Helper createHelper() override;
    Ref<quests::QuestAsset> other() const;
};

/// For a quest that asks for nothing: complete and closed from the start, and never seen.
class DoneTask final : public IQuestTask, public ObservableObject {
public:
    using Asset = QuestTaskAsset;

    DoneTask(Inject, Ref<Asset> asset, const Ref<settings::ISettingsIO>&)
        : asset_(std::move(asset)) {}

    std::string id() const override { return asset_->name(); }
    std::string globalId() const override { return asset_->questTaskLocationPath(); }
    std::string parentQiestId() const override { return asset_->questName; }

    bool enabled() const override { return true; }
    int progress() const override { return 1; }
    int progressTotal() const override { return 1; }
    Ref<ITrigger> completedStatus() const override { return always_; }
    void forceProgress() override {}

    Ref<ITrigger> closedStatus() const override { return always_; }
    void closeTask(IAsyncQueue&, bool) override {}
    Ref<rewards::IRewardItem> rewards() const override;

    bool invisible() const override { return true; }
    Ref<text::ITextItem> taskText() const override;
    Ref<displayImage::IImage> rewardIcon() const override;
    Ref<questTasksHelper::IQuestTaskHelper> questTaskHelper() override {
        return questTasksHelper::NoQuestTaskHelper::INSTANCE;
    }

private:
    const Ref<Asset> asset_;
    const Ref<ITrigger> always_ = make<Trigger>(true);
};

}  // namespace model::questTasks
