/*
 * Keeps a scene object hidden until the resolver's trigger wants it, and turns a tap on it into a
 * notice with location and name. init() ties the trigger to show(), which hangs the touch listener
 * on the display root or takes it off. touched() pairs the start of a touch with its end through
 * start_.
 */
#include "home/model/hidddenObject/hidden_object_mediator.h"

#include "platform/display/tween.h"
#include "utils/trigger/trigger_handler.h"

namespace model::hidddenObject {

void HiddenObjectMediator::init() {
    object_->setVisible(false);
    const Ref<ITrigger> wanted =
        resolver_->getRequiredTrigger(location_->location(), location_->owner(), object_->name());
    // show() compares against this value, so it is read before the handler can call back: an
    // object wanted from the start appears without the fade.
    wantedAtFirst_ = wanted->triggerValue();
    hold(make<TriggerHandler>(wanted, [this](bool now) { show(now); })->keepValueOnRelease());
}

void HiddenObjectMediator::show(bool wanted) {
    if (wanted && !wantedAtFirst_) {
        constexpr double seconds = 2.4;
        object_->setAlpha(0);
        const auto fade = make<Tween>(object_.get(), seconds);
        fade->fadeTo(1);
        clock_->removeTweens(object_.get());
        clock_->add(fade);
    }
    if (object_->visible() == wanted) return;
    object_->setVisible(wanted);
    // A press that began before the change must not end as a tap.
    start_.reset();
    touches_.remove();
    if (!wanted) return;
    DisplayObject* const root = object_->root();
    touches_ = root->on<TouchEvent>(this, [this, root](TouchEvent& event) {
        if (const Touch* touch = event.touch(root)) touched(*touch);
    });
}

void HiddenObjectMediator::touched(const Touch& touch) {
    if (!touch.isTouching(scene_->worldClip().clip())) return;
    if (touch.phase == Touch::Phase::Began) start_ = touch.position;
    if (touch.phase != Touch::Phase::Ended || !start_) return;
    constexpr double still = 100;
    // The exchange empties start_, so one press yields at most one tap. A move of (99, -40) still
    // counts, while (100, 0) is a drag.
    const Point way = touch.position - *std::exchange(start_, std::nullopt);
    if (touch.cancelled || std::abs(way.x) >= still || std::abs(way.y) >= still) return;
    if (object_->hitTest(touch.location(*object_))) {
        clicked_->call(location_->location(), object_->name());
    }
}

void HiddenObjectConfig::configure() {
    map<NtfHiddenObjectClicked>().toSingleton();
    map<IHiddenObjectsResolver>().toSingleton();
    mediator<::assets::HiddenObject, HiddenObjectMediator>();
}

}  // namespace model::hidddenObject
