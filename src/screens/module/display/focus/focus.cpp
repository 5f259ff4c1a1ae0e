/*
 * Tells views whether the latest touch fell on them. One shared group listens to the stage and
 * passes on touches that begin; the mediator of each item tests the touch against its own object
 * and reports changes only.
 */
#include "screens/module/display/focus/focus.h"

#include "platform/display/stage.h"

namespace module::display {
namespace focus {
namespace {

/// Watches the stage for all items: each touch that begins decides anew who has the focus.
class FocusGroup final : public virtual Object {
public:
    explicit FocusGroup(Ref<Stage> stage) : stage_(std::move(stage)) {}
    void init() override {
        stage_->on<TouchEvent>(this, [this](const TouchEvent& event) {
            if (event.touches.front().phase == Touch::Phase::Began) touchBegan.dispatch(event);
        });
    }

    Signal<const TouchEvent&> touchBegan;

private:
    const Ref<Stage> stage_;
};

class FocusedItemMediator final : public Mediator {
public:
    explicit FocusedItemMediator(Inject in) : item_(in), group_(in) {}
    void init() override {
        group_->touchBegan.add(this, [this](const TouchEvent& event) {
            setFocused(event.touch(item_->focusedDisplayObject()) != nullptr);
        });
        // Called directly, because `setFocused(false)` would find `focused_` already false and
        // stay silent.
        item_->updateFocusedStatus(false);
    }

private:
    void onDestroy() override { setFocused(false); }

    void setFocused(bool focused) {
        // The new state is stored before the item is told, so a nested call compares with the
        // current value.
        if (std::exchange(focused_, focused) != focused) item_->updateFocusedStatus(focused);
    }

    const Ref<IFocusedItem> item_;
    const Ref<FocusGroup> group_;
    bool focused_ = false;
};

}  // namespace
}  // namespace focus

void FocusConfig::configure() {
    using namespace focus;
    // A singleton, so that the mediators share one listener on the stage.
    map<FocusGroup>().toSingleton();
    mediator<IFocusedItem, FocusedItemMediator>();
}

}  // namespace module::display
