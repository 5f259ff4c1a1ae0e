#include "tutorial/model/tutorial/tutorial_view_mediator.h"

#include "platform/display/display_object.h"

namespace model::tutorial {

void TutorialViewMediator::init() {
    if (ITutorial* own = view_->customTutorial()) tutorial_ = own;
    const auto testNow = [this] { test(tutorial_->currentTutorial()); };
    tutorial_->propertyChangedSignal().add(
        this, [testNow](INotifyPropertyChanged&, std::string_view property, const Value&) {
            if (property.empty() || property == "currentTutorial") testNow();
        });
    // A card of a list shows another thing now, which the step may judge otherwise.
    if (const auto shown = cast<DisplayObject>(view_)) {
        shown->on(DisplayEvent::Type::Change, this, testNow);
    }
    testNow();
}

void TutorialViewMediator::test(const ITutorialLock* step) {
    const LockStatus* status = step ? step->test(*view_) : LockStatus::FREE;
    if (!status->enabled && !lock_) lock_ = view_->lockByTutorial();
    if (status->enabled && lock_) std::exchange(lock_, nullptr)->release();

    // A view that has changed gets a new pointer at its new place.
    if (highlight_) std::exchange(highlight_, nullptr)->release();
    DisplayObject* target = status->marked ? view_->tutorialDisplayObject() : nullptr;
    if (!target) return;
    const Ref<ITutorialDisplayLock> own = step->displayLock();
    ITutorialDisplayLock& pointer = own ? *own : *arrows_;
    highlight_ = pointer.reqeust(*target, step->position());
}

}  // namespace model::tutorial
