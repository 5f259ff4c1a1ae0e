#pragma once

#include "screens/model/tutorial/tutorial.h"

namespace model::tutorial {

/// Guides some views by itself, in place of the game's tutorial.
class CustomTutorial final : public ITutorial, public ObservableObject {
public:
    /// Guides nobody, so its views are never locked.
    static const Ref<CustomTutorial> NO_TUTORIAL;

    bool active() const override { return lock_ != nullptr; }
    ITutorialLock* currentTutorial() const override { return lock_.get(); }
    void setCurrentTutorial(Ref<ITutorialLock> lock) {
        lock_ = std::move(lock);
        notify("active", active());
        notify("currentTutorial", lock_);
    }
    Ref<ISuspended> suspend(Object*) override { throw NotImplementsError(this, "suspend"); }
    const PropertyTable* properties() const override;

private:
    Ref<ITutorialLock> lock_;
};
inline const Ref<CustomTutorial> CustomTutorial::NO_TUTORIAL = make<CustomTutorial>();

}  // namespace model::tutorial
