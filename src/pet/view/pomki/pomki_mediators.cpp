/*
 * Three mediators connect the pet's figure with the rest of the game. The first produces the
 * figure once the factory is ready, and swaps it behind closed clouds when the look changes. The
 * second receives acts from the pet's states, plays them with their sound, and reports the end of
 * an animation by releasing what came with the act. The third turns touches on the figure into
 * signals for taps, strokes and food.
 */
#include "pet/view/pomki/pomki_mediators.h"

#include <algorithm>
#include <cmath>
#include <string_view>
#include <vector>

namespace view::pomki {

// ---- Its place.

void CharacterPlaceMediator::init() {
    pets_->changed.add(this, [this] { changeLook(); });
    show();
}

// With no figure there, a load is still under way and will bring one, so there is nothing to hide.
void CharacterPlaceMediator::changeLook() {
    // A second change joins the first: what is shown in the end is the latest look.
    if (!pet_ || closing_) return;
    onTriggered(
        this, clouds_->closedStatus(), [this] { show(); }, true);
    closing_ = clouds_->request(this);
}

void CharacterPlaceMediator::show() {
    takeAway();
    loading_ = onTriggered(this, pets_->ready(), [this] {
        pet_ = pets_->produce(view_->characterViewPlacePos());
        view_->characterViewPlace()->addChild(pet_);
    });
    // Gives the clouds back. On the call from init nobody has asked for them, and closing_ is
    // null.
    if (closing_) std::exchange(closing_, nullptr)->release();
}

void CharacterPlaceMediator::takeAway() {
    if (loading_) std::exchange(loading_, nullptr)->release();
    if (pet_) std::exchange(pet_, nullptr)->removeFromParent(true);
}

void CharacterPlaceMediator::onDestroy() {
    takeAway();
    // The place can go while the clouds are still closing; the request must not outlive it.
    if (closing_) closing_->release();
}

// ---- Its life.

PomkiMediator::PomkiMediator(Inject in)
    : view_(in),
      clock_(in),
      states_(in),
      forces_(in),
      created_(in),
      present_(in),
      sounds_(in),
      eating_(in.named("FeedingGiveToCharacter")) {}

void PomkiMediator::init() {
    view_->completed.add(this, [this] {
        // Emptied before the release, since that may lead straight to the next act, which stores
        // its own done_. A looping animation completes again and again, but just its first round
        // finds something to release.
        if (done_) std::exchange(done_, nullptr)->release();
    });
    hold(forces_->factory(states_)->apply(*this));
    clock_->add(view_);
    created_->call();
    hold(present_->setCharacter(view_));
}

void PomkiMediator::playDirectionalAnimation(const model::characterState::CharacterAct& act,
                                             const Ref<ISuspended>& done) {
    // An animation that is cut off completes nothing any more.
    done_ = done;
    view_->play(act);
    if (sound_) std::exchange(sound_, nullptr)->release();
    sound_ = sounds_->playDirection(act.animation, act.animation);
}

void PomkiMediator::onDestroy() {
    clock_->remove(view_.get());
    if (sound_) sound_->release();
}

// ---- Touches.

namespace {

/// So long a way of the finger over the pet is a stroke.
constexpr double STROKE = 800;

/// Where a tap was that has hit all these parts. The last row that fits counts.
struct Place {
    std::vector<std::string_view> parts;
    const char* name;
};
// Later rows win, so the ears beat the head, and the head beats the body. The pairs settle a tap
// that touches both sides: foot, leg_back_white and leg_back_white2 give earRight, earRight,
// earLeft, and then the pair makes it earRight again.
const Place PLACES[] = {
    {{"Body"}, "center"},
    {{"foot"}, "earRight"},
    {{"foot2"}, "earLeft"},
    {{"leg_back_white"}, "earRight"},
    {{"leg_back_white2"}, "earLeft"},
    {{"foot", "leg_back_white"}, "earRight"},
    {{"foot2", "leg_back_white2"}, "earLeft"},
    {{"Head_white"}, "head"},
    {{"Ear3"}, "earRight"},
    {{"Ear"}, "earLeft"},
};

}  // namespace

void PomkiTouchingMediator::init() {
    view_->on<TouchEvent>(this, [this](TouchEvent& event) { touched(event); });
    view_->dropEntered.add(this, [this](const Ref<Object>& model) {
        if (!view_->unbreakable()) dropEntered_->call(model);
    });
}

void PomkiTouchingMediator::touched(TouchEvent& event) {
    // The scene behind it isn't meant.
    event.stopPropagation();
    const Touch* touch = event.touch(view_.get());
    if (!touch || touch->isTouching(view_->bubbleContainer())) return;

    if (!strokeEnd_ && !sleeping_->triggerValue()) {
        strokeEnd_ = hold(make<TriggerHandler>(quiet_, [this](bool quiet) {
                              if (quiet) strokeEnded_->call();
                          })->keepValueOnRelease());
    }
    // Reset even while the pet is busy, so that a way begun earlier doesn't count towards this
    // finger's stroke.
    if (touch->phase == Touch::Phase::Began) path_ = 0;
    if (view_->unbreakable()) return;
    if (touch->phase == Touch::Phase::Moved) moved(*touch);
    // Lifting the finger after a stroke is no tap, nor is the second tap of a double one.
    if (touch->phase == Touch::Phase::Ended && quiet_->triggerValue() && touch->tapCount == 1) {
        tapped(*touch);
    }
}

void PomkiTouchingMediator::moved(const Touch& touch) {
    const Point way = touch.location(*view_) - touch.previousLocation(*view_);
    path_ += std::hypot(way.x, way.y);
    // Moves of 300, 300 and 300 make 900 and send one stroke; the 100 left over are dropped.
    // Exactly 800 isn't enough yet.
    if (path_ <= STROKE) return;
    path_ = 0;
    quiet_->push();
    stroked_->call();
}

void PomkiTouchingMediator::tapped(const Touch& touch) {
    // Not null here: the view counts as unbreakable until its first play, and touched returns
    // before this while it is.
    const Skeleton* figure = view_->currentAnimation();
    const auto isHit = [&](std::string_view part) {
        // The skeletons needn't have the same slots; a part that this one lacks counts as not hit.
        const int slot = figure->data().slotNamed(part);
        return slot >= 0 && figure->slotCovers(slot, touch.location(*figure));
    };
    std::string place = "center";
    for (const Place& each : PLACES) {
        if (std::ranges::all_of(each.parts, isHit)) place = each.name;
    }
    clicked_->call(place);
}

}  // namespace view::pomki
