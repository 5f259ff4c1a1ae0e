/*
 * Furnishes the player's house and turns touches on its places into choices. The house's mediator
 * creates one display for each listed place and destroys them with itself. A display doesn't draw
 * a choice when it is touched: it opens the window or sends a signal, and redraws when
 * `selectedInterior` of its place changes. The touch area and the sign for an empty place follow
 * the same model.
 */
#include "home/view/home/interior/interior_mediators.h"

#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/model/displayImage/just_image.h"
#include "utils/binding/value_handle.h"
#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_handler.h"

namespace view::home {

using model::interior::InteriorPlace;

// ---- One place.

InteriorPlaceDisplay::InteriorPlaceDisplay(Inject in, Ref<ILocationInteriorPlace> place,
                                           Ref<Container> container, EffectScene scene)
    : place_(std::move(place)),
      container_(std::move(container)),
      scene_(std::move(scene)),
      clouds_(in),
      assets_(in),
      loader_(in),
      window_(in),
      clicked_(in) {}

void InteriorPlaceDisplay::init() {
    container_->setTouchable(false);
    touchArea_ = makeTouchArea();
    // The container takes no touches, so the area stands beside it, not inside.
    container_->parent()->addChild(touchArea_);
    hold(make<TriggerHandler>(touchArea_->isLockedByTutorial(), [this](bool locked) {
             touchArea_->setTouchable(!locked);
         })->keepValueOnRelease());
    touches_ = make<LongTouchHandle>(
        touchArea_.get(), scene_.clock, assets_->getTextures("system_delay_status_"),
        [this] { tapped(); }, [this] { choose(); });

    hold(make<ValueHandle>(place_, "selectedInterior",
                           [this](const Ref<IInterior>& chosen) { show(chosen); }));
    const Ref<IListView> list = place_->interiorListView();
    const auto update = [this](int length) {
        const bool empty = length > 0 && !place_->selectedInterior();
        // A single option is worth a touch only while nothing is chosen. Length 1 with a choice
        // gives false, length 1 without one gives true, and length 0 always gives false.
        touches_->setEnabled(length > 1 || empty);
        invite(empty);
    };
    hold(make<ValueHandle>(list, "length", update));
    // A choice alters `empty` while the length stays the same, so listening to the list alone
    // would leave the sign standing.
    place_->propertyChangedSignal().add(this, [list, update] { update(list->length()); });

    if (shown_) {
        unsuspendOnTriggered(shown_->loaded(), Ref(hold(clouds_->request(this))));
    }
    // Set only after the first choice has been shown, or that one would come with the effect too.
    ready_ = true;
}

void InteriorPlaceDisplay::onDestroy() {
    if (touches_) touches_->release();
    invite(false);
    if (shown_) shown_->release();
    if (view_) view_->removeFromParent(true);
    if (touchArea_) touchArea_->removeFromParent(true);
}

Ref<InteriorPlaceDisplay::TouchArea> InteriorPlaceDisplay::makeTouchArea() const {
    const double width = place_->place() == InteriorPlace::KIT ? 1200 : 600;
    constexpr double height = 400;
    const auto area = make<Quad>(width, height);
    area->setAlpha(0);
    // Centres the area on its origin: the kit's reaches from -600 to 600 across, the others' from
    // -300 to 300, and both from -200 to 200 in height.
    area->setPosition(-width / 2, -height / 2);
    const auto made = make<TouchArea>();
    made->setName("#" + place_->place()->name());
    made->setY(container_->y());
    made->addChild(area);
    return made;
}

void InteriorPlaceDisplay::show(const Ref<IInterior>& interior) {
    clear();
    if (!interior) return;
    view_ = make<Container>();
    container_->addChild(view_);
    shown_ = ready_ ? interior->displayWithEffect(view_.get(), scene_)
                    : interior->display(view_.get(), scene_);
}

// Empties both fields at once, so show() can fill them while the old interior is still leaving.
// The callback keeps the old container alive and removes it when the release is done.
void InteriorPlaceDisplay::clear() {
    const auto old = std::exchange(shown_, nullptr);
    const auto view = std::exchange(view_, nullptr);
    if (!old) return;
    old->releaseWithEffect()->handle(
        nullptr, [view](const Value&, const Value&) { view->removeFromParent(true); });
}

void InteriorPlaceDisplay::invite(bool empty) {
    // Leaves early when the sign already agrees with `empty`, so repeated updates neither add a
    // second sign nor release a missing one.
    if (!place_->place()->showLostIcon || empty == (sign_ != nullptr)) return;
    if (!empty) return std::exchange(sign_, nullptr)->release();
    sign_ =
        make<model::displayImage::JustImage>(loader_, "ui_" + place_->place()->name() + "_lost.png")
            ->display(touchArea_.get());
    sign_->pivot(PointByRatio::BOTTOM_CENTER);
}

void InteriorPlaceDisplay::tapped() {
    if (const Ref<IInterior>& chosen = place_->selectedInterior()) {
        clicked_->call(chosen);
    } else {
        choose();
    }
}

void InteriorPlaceDisplay::choose() {
    window_->display(place_);
}

// ---- The house.

UserInteriorMediator::UserInteriorMediator(Inject in)
    : injector_(in.injector()),
      view_(in),
      interiors_(in),
      scene_{in.get<IActiveClock>(), in.get<model::display::IAsyncScreenTasksQueue>(),
             view_->worldScroll(), in.get<IScreenWorkingStatus>()} {}

void UserInteriorMediator::init() {
    for (InteriorPlace* each : InteriorPlace::getList()) {
        places_.push_back(injector_.create<InteriorPlaceDisplay>(
            interiors_->interiorList(view_->locationAsset(), each),
            Ref(view_->interiorPlace(each->name())), scene_));
    }
}

void UserInteriorMediator::onDestroy() {
    for (const auto& each : places_) each->destroy();
}

}  // namespace view::home
