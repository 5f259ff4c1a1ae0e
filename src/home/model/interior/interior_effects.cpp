/*
 * Plays the coming and going of interiors as tweens or, for clearing, as a queued task, and
 * reports the end through a promise. Scale and flash put a single tween on the scene's clock.
 * ClearingEffect::hide() prepares a dust cloud and queues a ClearingEffectTask, which goes from
 * start() through glide() and clear() to finish(), or straight to finish() when the cloud is off
 * the stage. In the task, end_ marks it as running and gathers what has to be released at its end.
 */
#include "home/model/interior/interior_effects.h"

#include "platform/display/tween.h"
#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/utils/display/scroll_view.h"
#include "screens/utils/tween/act.h"
#include "story/model/quests/quest.h"
#include "utils/async/async_results.h"
#include "utils/trigger/on_triggered.h"

namespace model::interior {
namespace {

// The tween is given just the end value and starts from what the object holds, so a caller that
// needs a certain start sets it first, as ScaleEffect does.
Ref<IAsyncResult> play(const EffectScene& scene, DisplayObject& object, double seconds,
                       Tween::Property property, double end, Easing curve = easing::linear) {
    const auto result = make<PromiseResult>();
    const auto tween = make<Tween>(&object, seconds, std::move(curve));
    tween->animate(property, end).onComplete(nullptr, [result] { result->complete(true); });
    scene.clock->add(tween);
    return result;
}

/// Takes a thing away in a cloud of dust, in front of the player's eyes. It is over, too, when he
/// leaves the scene.
class ClearingEffectTask final : public IAsyncQueueTask {
public:
    ClearingEffectTask(DisplayObject& object, Ref<displayAnimation::IDisplayAnimation> dust,
                       EffectScene scene, Ref<IPromise> result)
        : object_(&object),
          dust_(std::move(dust)),
          scene_(std::move(scene)),
          result_(std::move(result)) {}

    void init() override {
        // The cloud joins the scene before the task's turn comes, and must not show or move until
        // clear().
        dust_->pause();
        dust_->displayObject()->setVisible(false);
    }

    void start(const Ref<ISuspended>& done) override {
        // Releasing this one handle ends the task's turn, lifts the hold on the player and
        // completes the result. It is set before the stage check, because finish() does nothing
        // without it.
        end_ = make<SuspendedCollection>(
            done, scene_.working->suspend(this),
            make<SuspendedWithCallback>([result = result_] { result->complete(true); }));
        const Ref self(this);
        if (!dust_->displayObject()->stage()) return finish();
        dust_->displayObject()->on(DisplayEvent::Type::RemovedFromStage, this,
                                   [this] { finish(); });
        scene_.scroll->capture(
            nullptr, [self](const Ref<IScrollHandle>& scroll) { self->glide(scroll); },
            [self] { self->finish(); });
    }
    int priority() const override {
        return quests::QuestEventsOrder::BEFORE_QUEST_COMPLETE->order();
    }
    std::string toString() const override {
        return "ClearingEffectTask(priority=" + std::to_string(priority()) + ")";
    }

private:
    void glide(const Ref<IScrollHandle>& scroll) {
        const Point there = scroll->getReleativePositionOf(*dust_->displayObject());
        const Ref self(this);
        ActFactory()
            .add(make<EasingAnimation>(scroll->x(), there.x))
            .add(make<EasingAnimation>(scroll->y(), there.y))
            .play(1, scene_.clock)
            ->onApply(this, [scroll](double x, double y) { scroll->moveTo(x, y); })
            ->onComplete(this, [self, scroll] {
                // The scroll is let go before the wait for the dust, so slow loading doesn't hold
                // it.
                scroll->release();
                onTriggered(self.get(), self->dust_->ready(), [self] { self->clear(); });
            });
    }
    void clear() {
        // The task may have ended while the dust was still loading.
        if (!end_) return;
        if (object_) play(scene_, *object_, 0.3, Tween::Alpha, 0);
        dust_->displayObject()->setVisible(true);
        dust_->play();
        const std::vector<std::string> animations = dust_->animationsList();
        if (animations.empty()) return finish();
        dust_->playAnimation(animations.front(), false)->onComplete(this, [self = Ref(this)] {
            self->finish();
        });
    }
    void finish() {
        // Emptying end_ first makes a repeated call return at once, such as one from the
        // RemovedFromStage listener if release() takes the cloud away.
        const Ref<ISuspended> end = std::exchange(end_, nullptr);
        if (!end) return;
        dust_->release();
        end->release();
    }

    const Weak<DisplayObject> object_;
    const Ref<displayAnimation::IDisplayAnimation> dust_;
    const EffectScene scene_;
    const Ref<IPromise> result_;
    Ref<ISuspended> end_;
};

}  // namespace

Ref<IAsyncResult> ScaleEffect::show(DisplayObject& object, const EffectScene& scene) {
    object.setScale(0);
    return play(scene, object, 0.8, Tween::Scale, 1, easing::easeOutElastic);
}

Ref<IAsyncResult> ScaleEffect::hide(DisplayObject& object, const EffectScene& scene) {
    object.setScale(1);
    return play(scene, object, 0.4, Tween::Scale, 0);
}

Ref<IAsyncResult> FlashEffect::show(DisplayObject& object, const EffectScene& scene) {
    object.setAlpha(0);
    return play(scene, object, 0.3, Tween::Alpha, 1);
}

Ref<IAsyncResult> FlashEffect::hide(DisplayObject& object, const EffectScene& scene) {
    return play(scene, object, 0.15, Tween::Alpha, 0);
}

Ref<IAsyncResult> ClearingEffect::hide(DisplayObject& object, const EffectScene& scene) {
    const auto dust = animations_->getCharacterWithClock("effect_clean_dust", scene.clock);
    // The dust lies over the place, and is as wide as what vanishes in it.
    constexpr double width = 500;
    // The bounds are measured in the container that gets the cloud, so both share coordinates. The
    // object needs a parent and a grandparent here.
    Container* const place = object.parent()->parent();
    const Rectangle cleared = object.bounds(place);
    DisplayObject* const cloud = dust->displayObject();
    // The cloud sits at the bottom centre of the bounds. A thing at (100, 200), 750 wide and 300
    // high, puts it at (475, 500) with scale 1.5; a width of 300 would give 0.6 and is raised to
    // 1.
    cloud->setPosition(cleared.x + cleared.width / 2, cleared.y + cleared.height);
    cloud->setScale(std::max(1.0, cleared.width / width));
    cloud->setTouchable(false);
    place->addChild(cloud);

    const auto result = make<PromiseResult>();
    scene.queue->register_(make<ClearingEffectTask>(object, dust, scene, result));
    return result;
}

}  // namespace model::interior
