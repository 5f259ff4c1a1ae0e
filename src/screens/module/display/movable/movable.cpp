/*
 * Lets a finger drag a view to another place or into a container. A touch makes the view's
 * mediator collect the containers, create a handler for this one move and announce it, so that
 * listeners can hold or cancel it. The handler moves a shadow between the home container and those
 * under the finger. At the end it either hands the result to the container or sets the object's
 * new position at home.
 */
#include "screens/module/display/movable/movable.h"

#include <algorithm>

#include "platform/display/effects.h"
#include "screens/utils/display/change_container.h"
#include "utils/trigger/trigger_listener.h"
#include "utils/workflow/finally.h"

namespace module::display {
namespace movable {
namespace {

using Containers = std::vector<Weak<IMovableContainer>>;

class MovableHandler final : public IMovableHandle {
public:
    // The fields are initialised in the order of their declaration, and later ones read earlier
    // ones: `home_` needs `object_`, and `grip_` needs both. With the object at x 100 and the
    // finger at 130 the grip is 30, so a finger at 180 puts the shadow at 150.
    MovableHandler(Ref<IMovableView> view, const Touch& touch, Containers containers)
        : touchId(touch.id),
          view_(std::move(view)),
          object_(view_->movableDisplayObject()),
          home_(object_->parent()),
          grip_(touch.location(*home_) - Point{object_->x(), object_->y()}),
          border_(view_->movableBorder()),
          containers_(std::move(containers)),
          shadow_(make<DisplayObjectShadow>(object_)) {}

    void init() override {
        shadow_->coverSource();
        shadow_->setTouchable(false);
        shadow_->setIncludeInLayout(false);
        home_->addChild(shadow_);
        holding_ = free_->triggerSignal().add(this, [this] { showOne(); });
        showOne();
    }

    // A hold suspends `free_`, which also makes `active_` false: the object shows instead of the
    // shadow, and `follows()` fails.
    Ref<ISuspended> suspend(Object* owner) override { return free_->suspend(owner); }
    IMovableView& movableView() const override { return *view_; }
    // Only marks the move; the shadow stays until `end()`, which then reports no success.
    void cancel() override { canceled_ = true; }
    bool canceled() const override { return canceled_; }
    Ref<ITrigger> avaliable() const override { return avaliable_; }
    Ref<ITrigger> active() const override { return active_; }

    bool follows() const { return active_->triggerValue() && !canceled_; }

    void follow(const Touch& touch) {
        // Comes first, as it may change the shadow's parent, in whose space the touch is read
        // below.
        enter(containerUnder(touch));
        if (!shadow_->parent()) return;  // somebody who was told has ended the move
        Point place = touch.location(*shadow_->parent()) - grip_;
        if (container_) place = container_->normalizeMovablePosition(view_->movableObject(), place);
        shadow_->setPosition(place);
        // The border lies in the home container's space, so it doesn't count over another
        // container. Outside it the shadow is half transparent, and letting go there fails.
        outOfBorder_ = shadow_->parent() == home_.get() && border_ && !border_->contains(place);
        shadow_->setAlpha(outOfBorder_ ? 0.5 : 1);
    }

    void end() {
        const bool atHome = shadow_->parent() == home_.get();
        const bool taken = !atHome && container_ && container_->movableDisplayObject()->stage();
        // In a container that has left the stage the shadow has no place at all.
        const MovableResult result{follows() && !outOfBorder_ && (atHome || taken), shadow_->x(),
                                   shadow_->y(), view_->movableObject(),
                                   taken ? container_.get() : nullptr};
        // The result is worked out before this, because `follows()` is false once `avaliable_` has
        // been released.
        uncaught::guard([this] { avaliable_->release(); });
        // Cut before `object_` is shown again, so that a late change of `free_` can't hide it
        // through `showOne()`.
        holding_.remove();
        active_->release();
        shadow_->removeFromParent(true);
        object_->setVisible(true);
        // The container hears of failures too and has to look at `success`; the object's own
        // position is left alone here.
        if (taken) {
            result.newContainer->movaleObjectPlaced(result);
        } else if (result.success) {
            object_->setPosition(result.x, result.y);
        }
    }

    const int touchId;

private:
    void showOne() {
        shadow_->setVisible(free_->triggerValue());
        object_->setVisible(!free_->triggerValue());
    }

    /// Null also when the one under the finger doesn't take the object.
    IMovableContainer* containerUnder(const Touch& touch) const {
        // The list was collected when the move began, so entries may have expired or left the
        // stage since; those are passed over.
        const auto found = std::ranges::find_if(containers_, [&](const auto& container) {
            const Container* space = container ? container->movableDisplayObject() : nullptr;
            return space && space->stage() && container->movableHitTest(touch.location(*space));
        });
        if (found == containers_.end()) return nullptr;
        // A refusal ends the search: if the first container hit declines, a second one beneath the
        // finger isn't asked.
        return (*found)->canAcceptMovableObject(view_->movableObject()) ? found->get() : nullptr;
    }

    void enter(const Ref<IMovableContainer>& container) {
        Container& parent = container ? *container->movableDisplayObject() : *home_;
        // The parent is compared as well, because a container that has died reads as null, just
        // like no container. Without that test the shadow would not be brought home.
        if (container == container_.get() && shadow_->parent() == &parent) return;
        if (container_) container_->movableObjectRemoved(view_->movableObject(), *shadow_);
        // The container just told may have ended the move, and then the shadow must not be put on
        // display again.
        if (!avaliable_->triggerValue()) return;
        container_ = container;
        changeContainer(shadow_, parent);
        if (container) container->movableObjectAdded(view_->movableObject(), *shadow_);
    }

    const Ref<IMovableView> view_;
    const Ref<DisplayObject> object_;
    const Ref<Container> home_;
    /// From the object's place to the finger.
    const Point grip_;
    const std::optional<Polygon> border_;
    const Containers containers_;
    const Ref<DisplayObjectShadow> shadow_;
    // Weak, so the move doesn't keep a container alive; `end()` checks that it is still there.
    Weak<IMovableContainer> container_;
    bool outOfBorder_ = false;
    bool canceled_ = false;

    const Ref<SuspendedTrigger> free_ = make<SuspendedTrigger>();
    const Ref<ReleasebleTrigger> avaliable_ = make<ReleasebleTrigger>(true);
    // Built from the two triggers above, so it has to be declared after them.
    const Ref<AndTrigger> active_ = make<AndTrigger>(avaliable_, free_);
    Slot holding_;
};

class MovableMediator final : public Mediator {
public:
    explicit MovableMediator(Inject in) : view_(in), requestContainers_(in), begun_(in) {}

    void init() override {
        view_->movableDisplayObject()->on<TouchEvent>(
            this, [this](TouchEvent& event) { touched(event, event.touches.front()); });
    }

private:
    void onDestroy() override { end(); }

    void touched(TouchEvent& event, const Touch& touch) {
        if (!move_) {
            if (touch.phase == Touch::Phase::Began && view_->canStartMove()) begin(touch);
        } else if (touch.id != move_->touchId) {
            // Other fingers neither steer nor end the move.
            return;
        } else if (touch.phase == Touch::Phase::Moved && move_->follows()) {
            // Stopped only while the shadow follows; during a hold the touch goes on to whatever
            // scrolls behind.
            event.stopImmediatePropagation();
            // The extra reference keeps the handler alive if a container ends the move and so
            // clears `move_`.
            Ref(move_)->follow(touch);
        } else if (touch.phase == Touch::Phase::Ended) {
            if (touch.cancelled) move_->cancel();
            end();
        }
    }

    void begin(const Touch& touch) {
        Containers containers;
        requestContainers_->call(containers);
        const auto move = make<MovableHandler>(view_, touch, std::move(containers));
        // Stored before the announcement, so that `end()` finds the move if a listener brings the
        // view down.
        move_ = move;
        // Nothing is seen to move before everybody had the chance to hold it.
        const Finally letGo([held = move->suspend(this)] { held->release(); });
        begun_->call(*move);
    }

    void end() {
        // Emptied first, so a nested call finds nothing and the move ends once.
        if (const auto move = std::exchange(move_, nullptr)) move->end();
    }

    const Ref<IMovableView> view_;
    const Ref<NtfMovableContainerRequest> requestContainers_;
    const Ref<NtfMovableBegined> begun_;
    Ref<MovableHandler> move_;
};

class MovableContainerMediator final : public Mediator {
public:
    explicit MovableContainerMediator(Inject in) : container_(in), request_(in) {}
    void init() override {
        request_->add(this, [this](Containers& all) { all.push_back(container_); });
    }

private:
    const Ref<IMovableContainer> container_;
    const Ref<NtfMovableContainerRequest> request_;
};

}  // namespace
}  // namespace movable

void MovableConfig::configure() {
    using namespace movable;
    injector().ensure<NtfMovableBegined>();
    // Asking and answering mediators must share one instance, or the containers would never hear
    // the request.
    injector().ensure<NtfMovableContainerRequest>();
    mediator<IMovableView, MovableMediator>();
    mediator<IMovableContainer, MovableContainerMediator>();
}

}  // namespace module::display
