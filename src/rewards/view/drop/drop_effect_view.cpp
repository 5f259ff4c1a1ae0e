/*
 * Keeps the queue of rewards still to be shown, and a separate list of payments for all of them.
 * While the queue has entries, Result refuses values and so the window can't be closed with one;
 * popItem() lifts that with the last entry. doDropEffectComplete() is the common end of the
 * flight, of destroyWindow() and of onDestroy(), and releases the payments before it completes the
 * result.
 */
#include "rewards/view/drop/drop_effect_view.h"

#include <algorithm>
#include <numbers>

#include "home/view/home/home_view.h"
#include "screens/utils/geom/rectangle_effects.h"
#include "screens/view/profile/profile_progress_view.h"
#include "ui/system_drop_effect.h"

namespace view::drop {
namespace {

constexpr double SUN_RADIANS_PER_SECOND = 0.3 * std::numbers::pi;

}  // namespace

/// Takes no result while there is something left to show.
class DropEffectView::Result final : public ObservableValue<Value> {
public:
    bool refuses = false;

protected:
    Value storeAndNotify(Value result, bool forced) override {
        // A refused result leaves the old value and notifies nobody.
        return refuses ? value() : ObservableValue::storeAndNotify(std::move(result), forced);
    }
};

Ref<DropEffectView> DropEffectView::create(Injector& injector, DropEffectItems entries) {
    // Lower numbers come first, and equal priorities keep the order in which they were given.
    std::ranges::stable_sort(entries, {},
                             [](const DropEffectItem& each) { return each.info->priority(); });
    const auto window = make<DropEffectView>(ui::system_drop_effect::create(injector));
    window->appendItems(entries);
    return window;
}

DropEffectView::DropEffectView(Ref<ui::system_drop_effect> clip)
    : LayoutWindow(clip, make<Result>()),
      clip_(std::move(clip)),
      flags_(make<Set>(classOf<IProfileProgressView>(), classOf<HomeBaseView>())) {}

DropEffectView::Result& DropEffectView::result() {
    // The cast holds because the constructor hands a Result to the base class.
    return dynamic_cast<Result&>(windowResult());
}

void DropEffectView::appendItems(const DropEffectItems& entries) {
    for (const DropEffectItem& each : entries) {
        waiting_.push_back(each);
        payments_.push_back(each.suspend);
    }
    result().refuses = !waiting_.empty();
}

std::optional<DropEffectItem> DropEffectView::popItem() {
    if (waiting_.empty()) return {};
    const DropEffectItem next = waiting_.front();
    waiting_.pop_front();
    result().refuses = !waiting_.empty();
    return next;
}

void DropEffectView::doDropEffectComplete() {
    // Most have landed. The others went with their screen, or the window was closed from outside.
    for (const Ref<ISuspended>& each : std::exchange(payments_, {})) {
        uncaught::guard([&] { each->release(); });
    }
    if (!complete_->isCompleted()) complete_->complete(true);
}

void DropEffectView::advanceTime(double seconds) {
    DisplayObject& sun = *clip_->background();
    // This is 54 degrees per second, a full turn in under seven seconds.
    sun.setRotation(sun.rotation() + SUN_RADIANS_PER_SECOND * seconds);
}

Ref<IRectangleFitFromRatio> DropEffectView::showEffect() {
    return ScaleRectangle::INSTANCE;
}

}  // namespace view::drop
