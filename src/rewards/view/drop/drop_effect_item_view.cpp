/*
 * Shows one reward's picture centred on its pivot, or the wrapped texture when the picture is
 * missing or late. Whichever comes first, the picture's trigger or the timer, sets loaded_.
 */
#include "rewards/view/drop/drop_effect_item_view.h"

#include "platform/core/time.h"
#include "screens/module/display/flyaway/fly_away_path.h"
#include "utils/trigger/on_triggered.h"
#include "utils/workflow/finally.h"

namespace view::drop {
namespace {

constexpr double PICTURE_PATIENCE_MS = 2000;

}  // namespace

void DropEffectItemView::init() {
    picture_ = item_.info->image()->display(this);
    Timers::once(this, PICTURE_PATIENCE_MS, [this] { show(); });
    onTriggered(this, picture_->loaded(), [this] { show(); });
}

void DropEffectItemView::show() {
    // The later of the two calls ends here.
    if (loaded_->triggerValue()) return;
    if (bounds(this).width <= 0) {
        picture_->release();
        addChild(make<Image>(wrapped_));
    }
    const Rectangle picture = bounds(this);
    setPivot(picture.x + picture.width / 2, picture.y + picture.height / 2);
    loaded_->setTriggerValue(true);
}

flyaway::FlyAwayPathProc* DropEffectItemView::flyAwayPathProc() {
    return flyaway::FlyAwayPathProc::FAST;
}

void DropEffectItemView::flyAwayDropComplete(flyaway::IFlyAwayTarget& target) {
    // Keeps the view alive through its own removal.
    const Ref<DropEffectItemView> self(this);
    // Declared after `self`, so it runs while item_ still exists, and pays even if the target
    // throws.
    const Finally pay([this] { item_.suspend->release(); });
    target.flyAwayItemReceived(flyAwayDropTargetGroup());
    removeFromParent();
    dispose();
}

}  // namespace view::drop
