/*
 * Notices when a waiting step leaves the player nothing that he can touch, and reports it through
 * onLost_. A change of the tutorial's properties starts or stops a timer, and each tick of it
 * tests the arrow's targets first and then walks the display tree for marked objects. One good
 * look sets the count of bad ones back to zero.
 */
#include "tutorial/model/tutorial/step_watch.h"

#include <algorithm>

#include "platform/controls/list.h"
#include "platform/core/time.h"
#include "platform/display/stage.h"
#include "screens/view/windows/window_roles.h"

namespace model::tutorial {
namespace {

constexpr double LOOK_EVERY_MS = 500;
// Eight looks, 500 ms apart, make the four seconds.
constexpr int PATIENCE = 8;

/// Fingers seldom hit the very middle, and a thing may be hollow there.
constexpr Point PLACES[] = {{0.5, 0.5}, {0.3, 0.35}, {0.7, 0.35}, {0.3, 0.7}, {0.7, 0.7}};

bool canBeTouched(const DisplayObject& object) {
    if (!object.stage()) return false;
    // The shares are turned into stage points: with x = 100 and a width of 50, the share 0.3 gives
    // 115.
    const Rectangle place = object.bounds(object.stage());
    return std::ranges::any_of(PLACES, [&](const Point& share) {
        const DisplayObject* hit = object.stage()->hitTest(
            {place.x + share.x * place.width, place.y + share.y * place.height});
        // A hit on something inside the object counts as well; a hit on anything else means that
        // this point is covered.
        return hit && (hit == &object || hit->isInside(&object));
    });
}

/// A card in a list is also marked when the thing that it shows is.
bool isMarked(const DisplayObject& object, const ITutorialLock& lock) {
    if (lock.test(object)->marked) return true;
    const auto* card = dynamic_cast<const ListRow*>(&object);
    const Ref<Object> shown = card ? card->data().object<Object>() : nullptr;
    return shown && lock.test(*shown)->marked;
}

bool hasMarked(const DisplayObject& object, const ITutorialLock& lock) {
    // A hidden container rules out all that it holds.
    if (!object.visible()) return false;
    // A marked object that is covered doesn't end the search, since a child of it may still be
    // within reach.
    if (isMarked(object, lock) && canBeTouched(object)) return true;
    const auto* container = dynamic_cast<const Container*>(&object);
    return container && std::ranges::any_of(container->children(), [&](const auto& each) {
               return hasMarked(*each, lock);
           });
}

}  // namespace

StepWatch::StepWatch(Inject in, ITutorial& tutorial, std::function<void()> onLost)
    : tutorial_(tutorial), onLost_(std::move(onLost)), view_(in), clouds_(in), arrows_(in) {}

void StepWatch::init() {
    tutorial_.propertyChangedSignal().add(this, [this] {
        const ITutorialLock* lock = tutorial_.currentTutorial();
        const bool waits = lock && lock->awaitsTouch();
        // Any property change starts the count afresh, not just a new lock.
        looksInVain_ = 0;
        if (waits && !timer_) timer_ = Timers::every(this, LOOK_EVERY_MS, [this] { look(); });
        // The field is emptied before the release, so that a later step finds no timer and starts
        // its own.
        if (!waits && timer_) std::exchange(timer_, nullptr)->release();
    });
}

void StepWatch::look() {
    // Clouds and whatever else takes the touches away will be over soon, and don't count.
    const bool busy = !clouds_->clearStatus()->triggerValue() || !view_->takesTouches();
    const bool away =
        dynamic_cast<const view::IWindowBesideLessons*>(view_->windowsQueue().topWindow());
    // The lock can be used unchecked because the timer runs only while there is one. The tree is
    // searched last, and only if nothing else excuses the step.
    const bool fine = busy || away || anythingToTouch(*tutorial_.currentTutorial());
    looksInVain_ = fine ? 0 : looksInVain_ + 1;
    // Equality makes it report once; the count runs on past eight until a good look or a property
    // change resets it.
    if (looksInVain_ == PATIENCE) onLost_();
}

bool StepWatch::anythingToTouch(const ITutorialLock& lock) const {
    return std::ranges::any_of(arrows_->targets(),
                               [](const DisplayObject* each) { return canBeTouched(*each); }) ||
           hasMarked(*view_->stage(), lock);
}

}  // namespace model::tutorial
