/*
 * Shows one locked location at a time, with its pictures, its price and the buttons that fit its
 * state. init() shows the first one; the arrows go through turnTo(), which plays an animation that
 * calls show() for the neighbour. show() replaces location_ and then rebuilds pictures, texts and
 * bindings from it. The bindings belong to the shown place and are replaced at each turn, while
 * the listeners set in init() last as long as the window.
 */
#include "home/view/location/locked_location_window_view.h"

#include <algorithm>

#include "data/ui.h"
#include "datafiles/model/text/text_storage.h"
#include "screens/utils/geom/rectangle_effects.h"
#include "screens/view/profile/profile_progress_view.h"
#include "services/model/timers/timer_views.h"
#include "utils/trigger/on_triggered.h"

namespace view {

using model::displayImage::IImage;

// The layout is created for the base class and fetched back by a cast to its own type. clip_ has
// to be set before animation_, which is built from it.
LockedLocationWindowView::LockedLocationWindowView(Inject in, Ref<LocationAsset> location)
    : LayoutWindow(ui::locked_location_window::create(in.injector())),
      clip_(dynamic_cast<ui::locked_location_window*>(&clipBinding())),
      location_(std::move(location)),
      world_(in),
      locations_(in),
      power_(in),
      profile_(in),
      texts_(in),
      time_(in),
      clock_(in),
      flags_(make<Set>(classOf<IProfileProgressView>())),
      animation_(make<ChangeLocationAnimation>(*clip_)) {}

void LockedLocationWindowView::init() {
    clip_->footerText()->setLocalizableText(data::Ui::planet_loc_description_text(*texts_));
    clip_->leftButton()->clicked.add(this, [this] { turnTo(previous()); });
    clip_->rightButton()->clicked.add(this, [this] { turnTo(next()); });
    clip_->clip()->on(DisplayEvent::Type::Resize, this, [this] { coverWidth(); });
    clock_->add(animation_);
    // Loads the backgrounds of all locations early, since the arrows may lead to them.
    for (const Ref<LocationAsset>& each : locations_->list()) hold(each->bgImage()->preload(this));
    // There is no earlier place yet, so no picture to fade out.
    show(location_, nullptr);
    // The player waits for the place with which the window was opened, whichever neighbour he looks
    // at meanwhile.
    onTriggered(this, world_->getStatus(location_)->openedStatus(), [this] { close(); });
}

// The animation leaves the clock it was added to in init(), and the bindings of the last shown
// place are released.
void LockedLocationWindowView::onDestroy() {
    clock_->remove(animation_.get());
    bindings_->release();
}

Ref<IRectangleFitFromRatio> LockedLocationWindowView::showEffect() {
    return ShiftRectangle::FromLeftToLeft(easing::easeOut, easing::easeOut);
}

// Index 0 is never offered. With the shown place at index 1 the result is null; at index 2 it is
// the place at 1, unless that one is open.
Ref<model::location::LocationAsset> LockedLocationWindowView::previous() const {
    const int index = locations_->getAssetIndex(location_.get()) - 1;
    if (index < 1) return nullptr;
    const Ref<LocationAsset>& found = locations_->list()[static_cast<size_t>(index)];
    return world_->getStatus(found)->opened() ? nullptr : found;
}

// Null means there is no neighbour on that side, and nothing happens. The old background is
// captured here, before show() changes location_, so that it can still be drawn fading out.
void LockedLocationWindowView::turnTo(const Ref<LocationAsset>& location) {
    if (!location) return;
    animation_->play([this, location, from = location_->bgImage()] { show(location, from); });
}

// location_ is set first, because showTexts(), bind() and next() all read it.
void LockedLocationWindowView::show(const Ref<LocationAsset>& location, const Ref<IImage>& from) {
    location_ = location;
    // The list is emptied before the old pictures are released, and place() then fills it with the
    // new ones.
    for (const Ref<ISuspended>& each : std::exchange(pictures_, {})) each->release();
    // Each picture is remembered in pictures_, so that the next call can release it. Backgrounds
    // use SCALE, the two side pictures FIT.
    const auto place = [this](const Ref<IImage>& image, Container* where,
                              IRectangleFitStragegy* fit) {
        const auto picture = image->display(where);
        picture->withBounds(fit);
        pictures_.push_back(picture);
    };
    place(location->bgImage(), clip_->bgPlace(), RectangleFitStragegy::SCALE);
    if (from) place(from, clip_->visitedBgPlace(), RectangleFitStragegy::SCALE);
    place(location->leftUnlockImage(), clip_->leftImagePlace(), RectangleFitStragegy::FIT);
    place(location->rightUnlockImage(), clip_->rightImagePlace(), RectangleFitStragegy::FIT);
    showTexts();
    bind();
    // The right arrow depends only on there being a next place, whether or not it is open. The
    // left one is bound to a trigger in bind().
    clip_->rightButton()->setVisible(next() != nullptr);
}

void LockedLocationWindowView::showTexts() {
    clip_->unlockTitle()->setLocalizableText(location_->unlockTitle());
    clip_->levelText()->setText(std::to_string(location_->unlockLevel));
    clip_->energyText()->setText(std::to_string(location_->unlockPower));
    // A location may have no coin price; the label then reads 0.
    const auto& price = location_->unlockPrice;
    clip_->coinsText()->setText(std::to_string(price ? price->amount() : 0));
    clip_->timerText()->setLocalizableText(make<model::timers::TimerText>(
        time_, world_->getStatus(location_)->openTimeout(), toHHMMorMMSS));
}

// Ties the buttons to the state of the shown place. Confirm needs an enabled status, enough power
// and, if there is a price, enough coins. The timer button takes its place once the location is
// unlocked, and the window closes once it is opened.
void LockedLocationWindowView::bind() {
    const auto status = world_->getStatus(location_);
    Ref<ITrigger> ready = allTrue(
        status->enabledStatus(),
        valuePasses(power_, "totalPower",
                    [need = location_->unlockPower](double power) { return power >= need; }));
    // Without a price the coin condition is left out. With a price of 500, 499 coins keep ready
    // false and 500 make it true.
    if (const auto& price = location_->unlockPrice) {
        ready =
            allTrue(ready, valuePasses(profile_->coins(price->currency()), "amount",
                                       [need = price->amount()](int has) { return has >= need; }));
    }
    // Drops the bindings of the place shown before; otherwise its state would go on switching the
    // same buttons.
    bindings_->release();
    bindings_
        ->connect([this](bool unlocked) {
            // Unlocked but not yet opened, the place only has to be waited for, so the timer
            // button appears and the cost panel shrinks to nothing.
            clip_->button_timer()->setVisible(unlocked);
            clip_->resourcesPanel()->setScale(unlocked ? 0 : 1);
        })
        .toTrigger(status->unlockedStatus());
    // The window has nothing more to say once the place is open.
    bindings_
        ->connect([this](bool opened) {
            if (opened) close();
        })
        .toTrigger(status->openedStatus());
    // previous() is null for a place that is open now, but one still locked can open while the
    // window is up. The trigger then hides the arrow without another call of show().
    const Ref<LocationAsset> before = previous();
    bindings_->connect([this](bool there) { clip_->leftButton()->setVisible(there); })
        .toTrigger(before ? notTrue(world_->getStatus(before)->openedStatus())
                          : Ref<ITrigger>(StaticTrigger::FALSE));
    // Confirm disappears as soon as the place is unlocked, even if the player could still pay, so
    // it can't be paid for twice from here.
    bindings_->connect([this](bool now) { clip_->button_confirm()->setVisible(now); })
        .toTrigger(allTrue(ready, notTrue(status->unlockedStatus())));
}

/// On the widest screens, too, the picture reaches from edge to edge.
void LockedLocationWindowView::coverWidth() {
    constexpr double drawn = 2604;
    // The scale never falls below 1: a width of 2000 gives 1, while 5208 gives 2. Both backgrounds
    // get the same scale, so they stay aligned during the change.
    const double scale = std::max(1.0, clip_->clip()->width() / drawn);
    clip_->bgPlace()->setScale(scale);
    clip_->visitedBgPlace()->setScale(scale);
}

}  // namespace view
