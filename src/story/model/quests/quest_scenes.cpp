#include "story/model/quests/quest_scenes.h"

#include "utils/functional/next_frame.h"
#include "utils/trigger/on_triggered.h"

namespace model::quests {

class QuestScenes::Scene final : public IAsyncQueueTask {
public:
    Scene(QuestScenes* scenes, Ref<diary::IDialog> dialog, int priority, Ref<ITrigger> wanted,
          std::function<void()> onSeen)
        : scenes_(scenes),
          dialog_(std::move(dialog)),
          priority_(priority),
          wanted_(std::move(wanted)),
          onSeen_(std::move(onSeen)) {}

    int priority() const override { return priority_; }

    void start(const Ref<ISuspended>& done) override {
        if (!scenes_ || !wanted_->triggerValue()) return done->release();
        if (!scenes_->atHome_->triggerValue()) {
            scenes_->queueAtHome(this);
            return done->release();
        }
        dialog_->build(true)->show()->addCompleteListener(this, [this, done] {
            if (onSeen_) uncaught::guard(onSeen_);
            done->release();
        });
    }

private:
    const Weak<QuestScenes> scenes_;
    const Ref<diary::IDialog> dialog_;
    const int priority_;
    const Ref<ITrigger> wanted_;
    const std::function<void()> onSeen_;
};

void QuestScenes::play(Ref<diary::IDialog> dialog, const QuestEventsOrder* order,
                       Ref<ITrigger> wanted, std::function<void()> onSeen) {
    queueAtHome(
        make<Scene>(this, std::move(dialog), order->order(), std::move(wanted), std::move(onSeen)));
}

// A turn later, so that the screen's own welcome is in the queue before it.
void QuestScenes::queueAtHome(const Ref<Scene>& scene) {
    onTriggered(this, atHome_, FrameExit(this, [this, scene] { queue_->register_(scene); }));
}

}  // namespace model::quests
