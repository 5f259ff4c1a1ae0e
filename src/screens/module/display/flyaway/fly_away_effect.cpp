/*
 * Flies a shadow of an item's picture to its target. The view puts itself beside its source, and
 * the mediator then has the item's path tween it. Arrival, a disposed source and a closed screen
 * all end in the mediator's `onDestroy`, which stops the tweens, tells the item and disposes the
 * view; that in turn releases `done_`. `canFly` has to hold beforehand, because `init` uses the
 * container unchecked.
 */
#include "screens/module/display/flyaway/fly_away_effect.h"

#include "platform/display/stage.h"
#include "screens/module/display/flyaway/fly_away_path.h"
#include "utils/workflow/finally.h"

namespace module::display::flyaway {
namespace {

class NoFlyAwayTarget final : public IFlyAwayTarget {
public:
    DisplayObject* getFlyAwayDisplayObjectTarget(const std::string&) override { return nullptr; }
    void flyAwayItemReceived(const std::string&) override {}
};

Container* containerOf(IFlyAwayItem& item) {
    Container* own = item.flyAwayDisplayObjectParent();
    return own ? own : item.flyAwayDisplayObject()->stage();
}

}  // namespace

FlyAwayEffectView::FlyAwayEffectView(Ref<IFlyAwayItem> flying, Weak<IFlyAwayTarget> chosen,
                                     double delay, Ref<ISuspended> done)
    : DisplayObjectShadow(flying->flyAwayDisplayObject()),
      item(std::move(flying)),
      target(std::move(chosen)),
      dropTarget(item->flyAwayDropTargetGroup()),
      timeOffset(delay),
      done_(std::move(done)) {}

bool FlyAwayEffectView::canFly(IFlyAwayItem& item) {
    // The picture is tested first, since `containerOf` dereferences it when the item names no
    // container.
    return item.flyAwayDisplayObject() && containerOf(item);
}

void FlyAwayEffectView::init() {
    setTouchable(false);
    setIncludeInLayout(false);
    Container& container = *containerOf(*item);
    const int beside = container.childIndex(source());
    // A source at index 2 gives the shadow index 2; one that isn't a direct child puts it on top.
    container.addChildAt(this, beside < 0 ? container.numChildren() : beside);
}

void FlyAwayEffectView::dispose() {
    // Both the mediator and `onDestroy` come here, and `done_` must be released once.
    if (disposed()) return;
    DisplayObjectShadow::dispose();
    removeFromParent();
    done_->release();
}

void FlyAwayEffectView::onDestroy() {
    dispose();
}

// ---- The flight.

void FlyAwayEffectMediator::init() {
    const DisplayObject& source = *view_->source();
    const Container* space = view_->parent();
    clock_ = &view_->stage()->clock();
    destination_ = target()->getFlyAwayDisplayObjectTarget(view_->dropTarget);

    const FlyAwayPathProc* manner = view_->item->flyAwayPathProc();
    (manner ? manner : FlyAwayPathProc::STANDARD)
        ->applyPath({
            .view = view_.get(),
            .clock = clock_.get(),
            .delay = view_->timeOffset,
            .start = source.bounds(space),
            .target =
                [this, space, place = (destination_ ? *destination_ : source).bounds(space)] {
                    // Asked again at departure; if the destination has been disposed meanwhile,
                    // the place measured in `init` serves.
                    const bool there = destination_ && !destination_->disposed();
                    return there ? destination_->bounds(space) : place;
                },
            .onStart = [this] { sounds_->play("fly_away_start", view_->dropTarget); },
            .onComplete =
                [this] {
                    arrived_ = true;
                    destroy();
                },
        });
    // The stage outlives every screen, so a flight above it has to look for itself.
    view_->on(DisplayEvent::Type::EnterFrame, this, [this] {
        if (view_->source()->disposed()) destroy();
    });
    // Set before the item is told, so that a flight ended during that call still reports its drop.
    started_ = true;
    view_->item->flyAwayStarted(*target());
}

Ref<IFlyAwayTarget> FlyAwayEffectMediator::target() const {
    const bool gone =
        !view_->target || (destination_ && destination_->disposed()) || (destroyed() && !arrived_);
    if (gone) return make<NoFlyAwayTarget>();
    return view_->target.get();
}

void FlyAwayEffectMediator::onDestroy() {
    // `clock_` is null if `init` never got that far.
    if (clock_) clock_->removeTweens(view_.get());
    // Runs on leaving the scope, so the view goes after the item has heard, even if the item
    // throws.
    const Finally complete([this] { view_->dispose(); });
    if (started_ && !view_->item->destroyed()) view_->item->flyAwayDropComplete(*target());
    if (arrived_) sounds_->play("fly_away_drop", view_->dropTarget);
}

}  // namespace module::display::flyaway
