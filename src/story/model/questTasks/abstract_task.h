#pragma once

#include <optional>
#include <string>

#include "platform/core/logger.h"
#include "social/model/social/owner.h"
#include "story/model/questTasks/quest_task_asset.h"

namespace model::quests {
class QuestAsset;
}

namespace model::questTasks {

/// What all kinds of task share: the rules that switch it on, the stored progress, the close with
/// its reward. A kind only says what it listens to, and counts:
///
///     void initListening(Object* listener) override {
///         won_->add(listener, [this] { incrementTaskProgress(); });
///     }
class AbstractTask : public IQuestTask, public ObservableObject {
public:
    AbstractTask(Inject in, Ref<QuestTaskAsset> asset, Ref<settings::ISettingsIO> storage);
    void init() final;

    std::string id() const final { return asset_->name(); }
    std::string globalId() const final { return asset_->questName + '/' + id(); }
    std::string parentQiestId() const final { return asset_->questName; }

    bool enabled() const final;
    int progress() const final;
    int progressTotal() const override { return asset_->progressTotal(); }
    Ref<ITrigger> completedStatus() const final { return completedStatus_; }
    void forceProgress() final;

    Ref<ITrigger> closedStatus() const final { return closedStatus_; }
    void closeTask(IAsyncQueue& queue, bool repeat = false) final;
    Ref<rewards::IRewardItem> rewards() const override;

    bool invisible() const final { return asset_->invisible; }
    Ref<text::ITextItem> taskText() const override { return asset_->taskText(); }
    Ref<displayImage::IImage> rewardIcon() const final { return asset_->rewardIcon(); }
    Ref<questTasksHelper::IQuestTaskHelper> questTaskHelper() final;

    const PropertyTable* properties() const override;

protected:
    /// Begins to count: the rules hold and the task isn't complete. When that is over, `listener`
    /// ends, and with it whatever names it as its owner. That may happen before this returns.
    virtual void initListening(Object* /*listener*/) {}
    /// Undoes what `initListening` has begun and `listener` doesn't own.
    virtual void destroyListening() {}
    /// Begins to follow something for the task's whole life, with `this` as the owner.
    virtual void initPermListening() {}
    /// Each time it becomes complete, before anybody hears of it.
    virtual void onCompleted() {}
    /// Asked once; null for a task without a helper.
    virtual Ref<questTasksHelper::IQuestTaskHelper> createHelper() { return nullptr; }
    /// In whose home the helper is of use. Before his own helps, the player leaves his friends.
    virtual social::Owner* helpsAt() const { return social::Owner::MY; }

    /// Does nothing to a task that is complete.
    void incrementTaskProgress(int steps = 1);
    void setTaskProgress(int value);

    /// The task's own store. "P", "F" and "closed" are taken.
    const Ref<settings::ISettingsIO>& storage() const { return storage_; }
    Ref<quests::QuestAsset> questAsset() const;
    Injector& injector() const { return asset_->env().injector(); }

    void onDestroy() override;

private:
    void updateListening();
    void stopListening();

    const Ref<QuestTaskAsset> asset_;
    const Ref<settings::ISettingsIO> storage_;
    Ref<ILogger> logger_;
    Ref<NtfQuestTaskActivated> activated_;
    Ref<NtfQuestTaskCompleted> taskCompleted_;
    Ref<NtfQuestTaskClosed> taskClosed_;

    Ref<rules::IRules> rules_;
    /// There while the task counts.
    Ref<Object> listener_;
    bool initialised_ = false;
    /// Progress that was set before the task was initialised.
    std::optional<int> pending_;
    const Ref<Trigger> completedStatus_ = make<Trigger>();
    const Ref<Trigger> closedStatus_ = make<Trigger>();
    Ref<questTasksHelper::IQuestTaskHelper> helper_;
};

}  // namespace model::questTasks
