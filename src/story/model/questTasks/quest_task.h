#pragma once

#include <string>

#include "datafiles/model/text/text_item.h"
#include "platform/core/context.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/model/displayImage/image.h"
#include "story/model/questTasksHelper/quest_task_helper.h"
#include "utils/workflow/async_queue.h"

namespace model::rewards {
class IRewardItem;
}

namespace model::questTasks {

/// One thing that a quest asks for: win ten levels, find the cauldron. Tells of "progress".
class IQuestTask : public virtual INotifyPropertyChanged {
public:
    /// Its name within its quest.
    virtual std::string id() const = 0;
    /// "quest/task"
    virtual std::string globalId() const = 0;
    /// The name of its quest.
    virtual std::string parentQiestId() const = 0;

    // ---- How far it is.
    /// Whether its rules hold.
    virtual bool enabled() const = 0;
    /// May pass the total.
    virtual int progress() const = 0;
    virtual int progressTotal() const = 0;
    bool completed() const { return progress() >= progressTotal(); }
    virtual Ref<ITrigger> completedStatus() const = 0;
    /// Completes it for good, whatever it counts.
    virtual void forceProgress() = 0;

    // ---- Its end.
    virtual Ref<ITrigger> closedStatus() const = 0;
    /// Closes it, complete or not, and gives the queue its reward to show. It pays once, unless it
    /// is told to `repeat` that.
    virtual void closeTask(IAsyncQueue& queue, bool repeat = false) = 0;
    virtual Ref<rewards::IRewardItem> rewards() const = 0;

    // ---- How it looks.
    /// Windows leave it out.
    virtual bool invisible() const = 0;
    virtual Ref<text::ITextItem> taskText() const = 0;
    virtual Ref<displayImage::IImage> rewardIcon() const = 0;
    /// Never null.
    virtual Ref<questTasksHelper::IQuestTaskHelper> questTaskHelper() = 0;
    /// A moving picture of what it counts, for the button of a holiday.
    virtual bool hasNotifyIconCounterAnimation() const { return false; }
    virtual Ref<displayAnimation::IDisplayAnimation> notifyIconCounterAnimation(
        displayAnimation::IDisplayAnimationsFactory&, const Ref<Clock>&) const {
        throw NotImplementsError(this, "notifyIconCounterAnimation");
    }
};

/// A task counts for the first time.
class NtfQuestTaskActivated final : public Notice<IQuestTask&> {};
/// A task has reached its total. Its `completedStatus` follows after this.
class NtfQuestTaskCompleted final : public Notice<IQuestTask&> {};
class NtfQuestTaskClosed final : public Notice<IQuestTask&> {};

}  // namespace model::questTasks
