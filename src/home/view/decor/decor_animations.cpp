/*
 * Brings decor views into the scene and takes them out again, mostly as tasks in a shared queue.
 * New decor is scrolled to and then grows, while known decor grows as soon as it has loaded.
 * Removal picks a task by the decor's animation type, usually after scrolling to it, and takes the
 * view off its parent at the end. Throughout, a step holds a `done` handle that has to be released
 * for the queue to go on.
 */
#include "home/view/decor/decor_animations.h"

#include <algorithm>

#include "platform/core/random.h"
#include "screens/model/displayScreen/screen_tasks.h"
#include "screens/utils/tween/act.h"

namespace view::decor {
namespace {

using model::decor::RemoveAnimationType;
using model::displayScreen::WorkingScreenTask;

constexpr double SCROLL_SECONDS = 1.6;
constexpr double SHRINK_SECONDS = 1.6;
/// Before the story's own steps: `QuestEventsOrder` "beforeQuestComplete".
constexpr int BEFORE_QUEST_COMPLETE = 29;

void takeAway(const Ref<DecorView>& view) {
    view->removeFromParent(true);
}

/// Shrinks a view to nothing. `done` is called also when the view has gone before.
void shrink(const Ref<DecorView>& view, const Ref<Clock>& clock, std::function<void()> done) {
    // Starts from the current scale, so a view that isn't at full size doesn't jump. The easing
    // swells it a little before it shrinks.
    ActFactory()
        .add(make<EasingAnimation>(view->scale(), 0.0, easing::easeInBack))
        .play(SHRINK_SECONDS, clock)
        ->onApply(view.get(), [view = view.get()](double scale) { view->setScale(scale); })
        ->onComplete(nullptr, std::move(done));
}

/// One step of a removal, done by a function.
class RemovalStep final : public IAsyncQueueTask {
public:
    using Start = std::function<void(const Ref<ISuspended>& done)>;
    RemovalStep(int priority, Start start) : priority_(priority), start_(std::move(start)) {}

    // The function has to release `done` itself, at once or later; nothing here does it on its
    // behalf.
    void start(const Ref<ISuspended>& done) override { start_(done); }
    int priority() const override { return priority_; }

private:
    const int priority_;
    const Start start_;
};

}  // namespace

// ---- Coming.

PlaceDecorImmediately::PlaceDecorImmediately(Inject in)
    : placed_(in), application_(in), working_(in), tasks_(in) {}

void PlaceDecorImmediately::place(home::ILocationView& scene, const Ref<DecorView>& view) {
    scene.worldSprite()->addChild(view);
    if (!view->isNew()) {
        // Known decor skips the queue and the scrolling, and isn't announced through placed_. The
        // callback holds a Ref to this object, which keeps it alive until the view has loaded.
        onTriggered(view.get(), view->loaded(),
                    [this, self = Ref(this), view = view.get()] { grow(Ref(view)); });
        return;
    }
    // Subscribed before focus(), since grow() sets this trigger at the end of its animation. The
    // view is held by a plain pointer because the subscription is bound to the view itself.
    onTriggered(view.get(), view->viewPlaced(),
                [placed = placed_, view = view.get()] { placed->call(view->decor()); });
    focus(scene, view);
}

void PlaceDecorImmediately::focus(home::ILocationView& scene, const Ref<DecorView>& view) {
    const auto look = make<ScrollToDecor>(scene.worldScroll(), view, application_->clock(),
                                          make<TimeoutAsyncTask>(1, 0));
    const auto thenGrow =
        make<SuspendedWithCallback>([self = Ref(this), view] { self->grow(view); });
    // Growing is the second part of the queued task, so that it happens in front of the player
    // once the scroll has arrived.
    tasks_->register_(make<AsyncTaskWithTask>(make<WorkingScreenTask>(working_, look), thenGrow));
}

void PlaceDecorImmediately::grow(const Ref<DecorView>& view) {
    ActFactory()
        .add(make<EasingAnimation>(0.0, 1.0, easing::easeOutElastic))
        .play(0.7 + 0.3 * Random::shared().next(), application_->clock())
        ->onApply(view.get(), [view = view.get()](double scale) { view->setScale(scale); })
        ->onComplete(view.get(), [application = application_, view = view.get()] {
            // While a window is open, the decor isn't reported as placed; the trigger waits until
            // the windows are gone.
            onTriggered(view, notTrue(application->windowsQueue().hasWindows()),
                        [view] { view->viewPlaced()->setTriggerValue(true); });
        });
}

void PlaceDecor::start(const Ref<ISuspended>& done) {
    // Released first, so the queue doesn't wait for the placing, which may register a task of its
    // own.
    done->release();
    // The list is read when the task starts, not when it was queued: decor that has been removed
    // meanwhile is no longer placed. Items are compared by identity.
    const auto here = decor_->decorList();
    const bool isHere = std::ranges::any_of(
        here, [this](const auto& each) { return each.get() == &view_->decor(); });
    if (isHere) placing_->place(*scene_, view_);
}

std::string PlaceDecor::toString() const {
    return "PlaceDecor priority(" + view_->decor().name() + "," + std::to_string(priority()) + ")";
}

// ---- Looking.

void ScrollToDecor::start(const Ref<ISuspended>& done) {
    // The last callback releases `done` without scrolling or running task_, so that a scroll that
    // can't be captured doesn't hold up the queue.
    scroll_->capture(
        nullptr,
        [self = Ref(this), done](const Ref<IScrollHandle>& world) { self->scroll(world, done); },
        [done] { done->release(); });
}

void ScrollToDecor::scroll(const Ref<IScrollHandle>& world, const Ref<ISuspended>& done) {
    // The goal is worked out once, at the start. As x eases out while y eases in, the scene moves
    // along a curve.
    const Point there = world->getReleativePositionOf(*view_);
    ActFactory()
        .add(make<EasingAnimation>(world->x(), there.x, easing::easeOut))
        .add(make<EasingAnimation>(world->y(), there.y, easing::easeIn))
        .play(SCROLL_SECONDS, clock_)
        ->onApply(world.get(), [world = world.get()](double x, double y) { world->moveTo(x, y); })
        ->onComplete(nullptr, [self = Ref(this), world, done] {
            // The scroll is given back before the inner task runs, and `done` passes on to that
            // task.
            world->release();
            model::display::startOrSkip(*self->task_, done);
        });
}

// ---- Going.

RemoveDecor::RemoveDecor(Inject in)
    : scene_(in), application_(in), working_(in), tasks_(in), figures_(in), sounds_(in) {}

void RemoveDecor::remove(const Ref<DecorView>& view, model::decor::IDecorDisplay& display) {
    // Both helpers capture by reference and may be used only during this call. What they queue
    // holds its own Ref to the view.
    const auto leave = [&](const Ref<IAsyncQueueTask>& task) {
        tasks_->register_(
            make<AsyncTaskWithTask>(task, make<SuspendedWithCallback>([view] { takeAway(view); })));
    };
    const auto afterLooking = [&](const Ref<IAsyncQueueTask>& task) {
        leave(make<WorkingScreenTask>(working_, make<ScrollToDecor>(scene_->worldScroll(), view,
                                                                    application_->clock(), task)));
    };
    const Ref<Clock> clock = application_->clock();
    const RemoveAnimationType* kind = view->decor().removeAnimation();
    if (kind == RemoveAnimationType::DETONATE) {
        afterLooking(detonation(view));
    } else if (kind == RemoveAnimationType::LUM_TRAP) {
        // The view stays until the "destroy" state has played, as only then `done` is released.
        // The captured Ref keeps the display alive until that point.
        afterLooking(make<RemovalStep>(
            BEFORE_QUEST_COMPLETE,
            [display = Ref(&display), sounds = sounds_](const Ref<ISuspended>& done) {
                sounds->play("branches_clean", "destroy_animation");
                display->playStateOnce("destroy")->handle(
                    nullptr, [done](const Value&, const Value&) { done->release(); });
            }));
    } else if (kind == RemoveAnimationType::FOCUS) {
        afterLooking(make<TimeoutAsyncTask>(1, 0));
    } else if (view->decor().isVirtual()) {
        // Virtual decor goes without scrolling. `done` is released at once, so the queue moves on
        // while the view is still shrinking, and takeAway() follows when that ends.
        tasks_->register_(make<RemovalStep>(0, [view, clock](const Ref<ISuspended>& done) {
            shrink(view, clock, [view] { takeAway(view); });
            done->release();
        }));
    } else {
        // Without an animation the view still waits its turn in the queue and then goes at once.
        leave(make<CompletedAsyncQueueTask>(0));
    }
}

Ref<IAsyncQueueTask> RemoveDecor::detonation(const Ref<DecorView>& view) const {
    const auto dust = figures_->getCharacter("effect_clean_dust");
    DisplayObject* cloud = dust->displayObject();
    cloud->setPosition(view->x(), view->y());
    cloud->setPivotY(50);
    cloud->setTouchable(false);
    dust->pause();
    // The cloud joins the view's parent, where the view's coordinates hold for it too. It is added
    // now but paused, and starts only when the step does, after the scrolling.
    view->parent()->addChild(cloud);
    return make<RemovalStep>(BEFORE_QUEST_COMPLETE, [view, dust, clock = application_->clock()](
                                                        const Ref<ISuspended>& done) {
        // The queue waits for the shrinking alone. The dust plays on by itself once it is ready
        // and is released after its animation, perhaps later than the view.
        shrink(view, clock, [done] { done->release(); });
        onTriggered(nullptr, dust->ready(), [dust] {
            dust->play();
            dust->playAnimation("action_1", false)->onComplete(nullptr, [dust] {
                dust->release();
            });
        });
    });
}

}  // namespace view::decor
