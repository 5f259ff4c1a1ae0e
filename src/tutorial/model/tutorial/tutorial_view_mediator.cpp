#include "tutorial/model/tutorial/tutorial_view_mediator.h"

#include "platform/display/display_object.h"

namespace model::tutorial {

void TutorialViewMediator::init() {
    if (ITutorial* own = view_->customTutorial()) tutorial_ = own;
    tutorial_->propertyChangedSignal().add(
        this, [this](INotifyPropertyChanged&, std::string_view property, const Value&) {
            if (property.empty() || property == "currentTutorial") test();
        });
    // A card of a list shows another thing now, which the step may judge otherwise.
    if (const auto shown = cast<DisplayObject>(view_)) {
        shown->on(DisplayEvent::Type::Change, this, [this] { test(); });
    }
    test();
}

void TutorialViewMediator::test() {
    const ITutorialLock* step = tutorial_->currentTutorial();
    lock(step && !step->test(*view_)->enabled);
}

void TutorialViewMediator::lock(bool locked) {
    if (locked && !lock_) lock_ = view_->lockByTutorial();
    if (!locked && lock_) std::exchange(lock_, nullptr)->release();
}

}  // namespace model::tutorial
