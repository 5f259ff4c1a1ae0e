/*
 * Carries a touch on an `IDragItem` through to a drop on an `IDropTarget`. The item's mediator
 * begins a drag, gathers targets through `NtfDropTargetRequest` and passes the finger's moves to a
 * `DragHandle`, which tracks the target under it and reports enter, exit and completion. Items and
 * targets may end the drag from inside a call, so the code detaches its state before it calls out
 * and holds the handle while it works.
 */
#include "screens/module/display/dragndrop/drag_n_drop.h"

#include <algorithm>

#include "platform/core/logger.h"
#include "platform/display/effects.h"
#include "platform/display/stage.h"
#include "platform/display/tween.h"

namespace module::display {
namespace dragndrop {
namespace {

/// One drag, and the picture under its finger.
class DragHandle final : public DisplayObjectShadow {
public:
    // `item_` is declared before `model_`, so it is set by the time the model is asked for; `item`
    // itself has been moved from by then.
    DragHandle(Ref<IDragItem> item, const Touch& touch, std::vector<Weak<IDropTarget>> targets)
        : DisplayObjectShadow(item->dragDisplayObject()),
          touchId(touch.id),
          item_(std::move(item)),
          model_(item_->dragModel()),
          start_(touch.position),
          targets_(std::move(targets)) {}

    /// The picture covers the item exactly, held at the point that was touched.
    void init() override {
        std::erase_if(targets_, [this](const Weak<IDropTarget>& target) {
            return !target || !target->canDrop(model_.get());
        });
        const Matrix shown = source()->transformTo(nullptr);
        const Point held = shown.inverted().apply(start_);
        setPivot(held.x, held.y);
        // Splits the item's matrix into scales and a rotation. For a = 0, b = 2, c = -2, d = 0 the
        // x scale is 2 and the determinant 4, so the y scale is 2 and the rotation a quarter turn.
        // A mirrored item has a negative determinant, which ends up in the y scale.
        setScaleX(std::hypot(shown.a, shown.b));
        setScaleY(shown.determinant() / scaleX());
        setRotation(std::atan2(shown.b, shown.a));
        setPosition(start_);
        setTouchable(false);
        source()->stage()->addChild(this);
    }

    const Ref<Object>& model() const { return model_; }

    void follow(const Point& finger) {
        setPosition(finger);
        // Targets may have died, left the stage or been hidden since the drag began, so that is
        // tested at every move.
        const auto under = std::ranges::find_if(targets_, [&](const Weak<IDropTarget>& target) {
            DisplayObject* area = target ? target->dropDisplayObject() : nullptr;
            return area && area->stage() && area->shown() &&
                   area->hitTest(area->globalToLocal(finger));
        });
        activate(under == targets_.end() ? nullptr : under->get());
    }

    void activate(IDropTarget* target) {
        if (target == active_.get()) return;
        // `active_` is emptied before the call, so a nested `activate(nullptr)` from `dropExit()`
        // returns early and the target is told once. `complete()` clears `targets_`, which is how
        // an ended drag is recognised below.
        if (const auto left = std::exchange(active_, {})) left->dropExit(model_.get());
        // What is told may end the drag.
        if (!target || targets_.empty()) return;
        active_ = target;
        target->dropEnter(model_.get());
    }

    Ref<IDragNDropResult> complete() {
        // Cleared first, so that nothing called from here can enter a target again. The result
        // then holds the active target strongly while the callbacks run; without a live one the
        // drop counts as failed.
        targets_.clear();
        const auto result = make<DragNDropResult>(model_, active_.get());
        vanish(result->succes());
        // Whatever the target does, the item has to show again.
        if (active_) uncaught::guard([this] { active_->dragComplete(model_.get()); });
        item_->dragComplete(*result);
        activate(nullptr);
        return result;
    }

    const int touchId;

private:
    /// Into the target, or back to where it came from.
    void vanish(bool dropped) {
        if (!stage()) return;
        const auto tween = make<Tween>(this, 0.1);
        dropped ? tween->scaleTo(0) : tween->moveTo(start_.x, start_.y);
        tween->fadeTo(0).onComplete(this, [this] { removeFromParent(true); });
        stage()->clock().add(tween);
    }

    const Ref<IDragItem> item_;
    const Ref<Object> model_;
    const Point start_;
    std::vector<Weak<IDropTarget>> targets_;  // those that take the model
    Weak<IDropTarget> active_;
};

class DragItemMediator final : public Mediator {
public:
    explicit DragItemMediator(Inject in)
        : item_(in), logger_(in), requestTargets_(in), started_(in), completed_(in) {}

    /// A touch stays with what it began on, wherever it goes.
    void init() override {
        item_->dragDisplayObject()->on<TouchEvent>(
            this, [this](TouchEvent& event) { touched(event, event.touches.front()); });
    }

private:
    void onDestroy() override { complete(); }

    void touched(TouchEvent& event, const Touch& touch) {
        if (touch.phase == Touch::Phase::Began) {
            begin(event, touch);
        } else if (!drag_ || touch.id != drag_->touchId) {
            return;
        } else if (touch.phase == Touch::Phase::Moved) {
            event.stopImmediatePropagation();
            // The extra reference keeps the handle while a target's callback may end the drag and
            // clear `drag_`.
            Ref(drag_)->follow(touch.position);
        } else if (touch.phase == Touch::Phase::Ended) {
            // Nothing is eaten or sold unless the player has let go on purpose.
            touch.cancelled ? Ref(drag_)->activate(nullptr) : Ref(drag_)->follow(touch.position);
            complete();
        }
    }

    void begin(TouchEvent& event, const Touch& touch) {
        if (drag_) {
            event.stopImmediatePropagation();
            logger_->info("Перемещение еще не закончено");
            return;
        }
        if (!item_->canStartDrag()) return;
        event.stopImmediatePropagation();
        std::vector<Weak<IDropTarget>> targets;
        requestTargets_->call(targets);
        // Set before `dragStart()`, because what the item does there may already complete the
        // drag; the check below then leaves out the start notice.
        drag_ = make<DragHandle>(item_, touch, std::move(targets));
        item_->dragStart();
        if (drag_) started_->call(Ref(drag_->model()));
    }

    void complete() {
        // `drag_` is emptied before anyone is told, so a second call, such as the one from
        // `onDestroy()`, finds nothing to finish.
        if (const auto drag = std::exchange(drag_, nullptr)) completed_->call(*drag->complete());
    }

    const Ref<IDragItem> item_;
    const Ref<ILogger> logger_;
    const Ref<NtfDropTargetRequest> requestTargets_;
    const Ref<NtfDragStarted> started_;
    const Ref<NtfDragCompleted> completed_;
    Ref<DragHandle> drag_;
};

class DropTargetMediator final : public Mediator {
public:
    explicit DropTargetMediator(Inject in) : target_(in), request_(in) {}
    void init() override {
        request_->add(this,
                      [this](std::vector<Weak<IDropTarget>>& all) { all.push_back(target_); });
    }

private:
    const Ref<IDropTarget> target_;
    const Ref<NtfDropTargetRequest> request_;
};

}  // namespace
}  // namespace dragndrop

void DragNDropConfig::configure() {
    using namespace dragndrop;
    injector().ensure<NtfDropTargetRequest>();
    injector().ensure<NtfDragStarted>();
    injector().ensure<NtfDragCompleted>();
    mediator<IDragItem, DragItemMediator>();
    mediator<IDropTarget, DropTargetMediator>();
}

}  // namespace module::display
