/*
 * Brings an object in or out by letting an effect work on a shadow while the object itself is
 * hidden. head() sets the direction and attaches the shadow, ticks of the clock move passed_
 * between 0 and seconds_, and arrive() puts the real object back in its final state. Turning round
 * midway goes on from the current passed_.
 */
#include "screens/view/effects/presentation.h"

#include <algorithm>

#include "platform/controls/button.h"

namespace view {

Presentation::Presentation(Ref<IActiveClock> clock, Ref<DisplayObject> object,
                           Ref<IPresentationEffect> effect, double seconds)
    : clock_(std::move(clock)),
      object_(std::move(object)),
      effect_(std::move(effect)),
      seconds_(seconds),
      shadow_(make<DisplayObjectShadow>(object_)) {
    // The shadow becomes a sibling of the object and must not take up a second place in the
    // parent's layout.
    shadow_->setIncludeInLayout(false);
}

void Presentation::init() {
    show();
}

void Presentation::setVisible(bool visible) {
    if (visible != visible_) head(visible, false);
}

void Presentation::head(bool visible, bool immediately) {
    // After releaseOnHide() the direction is fixed, so hiding has to be started before that call.
    if (!object_ || releaseOnHide_) return;
    visible_ = visible;
    if (immediately) {
        arrive();
    } else {
        firstFrame_ = true;
        attach();
    }
}

void Presentation::attach() {
    if (Container* parent = object_->parent(); parent && shadow_->parent() != parent) {
        parent->addChildAt(shadow_, parent->childIndex(object_.get()));
    }
    keepRoom(true);
    object_->setVisible(false);
    shadow_->coverSource();
    shadow_->setVisible(true);
    clock_->addActive(this);
    applyEffect();
}

/// A hidden button has no size, unlike all else: its way would have no length, and the layout
/// around it would close up.
void Presentation::keepRoom(bool keep) {
    auto* button = dynamic_cast<ContainerButton*>(object_.get());
    if (!button) return;
    button->setKeepsRoom(keep);
    if (keep && button->parent()) button->parent()->validate();
}

void Presentation::applyEffect() {
    object_->validate();
    effect_->apply(*object_, *shadow_, passed_ / seconds_, visible_);
}

bool Presentation::advanceTime(double seconds) {
    if (!object_) return false;
    // The first tick's seconds are dropped, so a long frame at the start doesn't skip a part of
    // the way.
    if (firstFrame_) {
        firstFrame_ = false;
        return true;
    }
    // Hiding counts backwards: from 0.3, a tick of 0.1 leads to 0.2. The clamp yields exactly 0 or
    // seconds_ at the ends, which is why the comparison below can use ==.
    passed_ = std::clamp(passed_ + (visible_ ? seconds : -seconds), 0.0, seconds_);
    if (passed_ == (visible_ ? seconds_ : 0)) {
        arrive();
        if (!visible_ && releaseOnHide_) release();
        return false;
    }
    applyEffect();
    return true;
}

void Presentation::arrive() {
    clock_->removeActive(this);
    object_->setVisible(visible_);
    keepRoom(false);
    shadow_->setVisible(false);
}

void Presentation::releaseOnHide(bool removeObject, std::function<void()> callback) {
    releaseOnHide_ = true;
    removeObject_ = removeObject;
    released_ = std::move(callback);
    // The clock of a screen stops for good when the screen goes: the way would never end.
    if (object_) object_->on(DisplayEvent::Type::RemovedFromStage, this, [this] { release(); });
}

void Presentation::release() {
    if (!object_) return;
    const Turn turn;  // the clock may be the last that holds it
    clock_->removeActive(this);
    effect_ = nullptr;
    keepRoom(false);
    shadow_->removeFromParent(true);
    // The member is emptied first: taking the object off the stage can call release() again
    // through the listener, and that call must return at the top.
    const Ref<DisplayObject> object = std::exchange(object_, nullptr);
    if (removeObject_) object->removeFromParent();
    if (auto released = std::exchange(released_, nullptr)) released();
}

}  // namespace view
