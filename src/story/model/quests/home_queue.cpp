#include "story/model/quests/home_queue.h"

#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "social/model/friends/friends.h"
#include "utils/binding/value_handle.h"
#include "utils/functional/next_frame.h"

namespace model::quests {

/// Goes back to the end of the line when the player has left before its turn.
class HomeQueue::Task final : public IAsyncQueueTask {
public:
    Task(HomeQueue* home, Ref<IAsyncQueueTask> task) : home_(home), task_(std::move(task)) {}

    int priority() const override { return task_->priority(); }
    std::string toString() const override { return task_->toString(); }

    void start(const Ref<ISuspended>& done) override {
        if (!home_) return done->release();
        // He may just be coming back from a neighbour's, or be on his way out.
        onTriggered(home_.get(), home_->clouds_->clearStatus(), [self = Ref(this), done] {
            if (self->home_->atHome_->triggerValue())
                return display::startOrSkip(*self->task_, done);
            self->home_->register_(self->task_);
            done->release();
        });
    }

private:
    const Weak<HomeQueue> home_;
    const Ref<IAsyncQueueTask> task_;
};

HomeQueue::HomeQueue(Inject in)
    : queue_(in),
      clouds_(in),
      atHome_(make<AndTrigger>(
          in.get<view::IActiveScreenTriggerFabric>()->getTrigger("home"),
          make<ValueTrigger>(in.get<friends::IFriends>(), "currentFriend",
                             [](const Value& visited) { return !visited.toBool(); }))) {}

// A turn later, so that the screen's own welcome is in the queue before it.
void HomeQueue::register_(const Ref<IAsyncQueueTask>& task) {
    onTriggered(this, atHome_,
                FrameExit(this, [this, task] { queue_->register_(make<Task>(this, task)); }));
}

}  // namespace model::quests
