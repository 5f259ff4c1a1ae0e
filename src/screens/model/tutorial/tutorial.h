#pragma once

#include <string>

#include "utils/binding/notify_property_changed.h"
#include "utils/enum.h"
#include "utils/package.h"
#include "utils/workflow/suspendable.h"

namespace model::tutorial {

/// What a step of the tutorial makes of a view.
class LockStatus final : public Enum<LockStatus> {
public:
    static Constant LOCK, FREE, MARK;

    LockStatus(std::string name, bool works, bool highlighted)
        : Enum(std::move(name)), enabled(works), marked(highlighted) {}

    const bool enabled;
    /// The player is shown to use it.
    const bool marked;
};
inline LockStatus::Constant LockStatus::LOCK = define("lock", false, false);
inline LockStatus::Constant LockStatus::FREE = define("free", true, false);
inline LockStatus::Constant LockStatus::MARK = define("mark", true, true);

/// With what a running step points at one thing and locks others.
class ITutorialLock : public virtual Object {
public:
    /// Asked about any view, and about the data of cards in lists.
    virtual LockStatus* test(const Object& view) const = 0;
};

/// The guided tutorial, for everybody whom it concerns. Tells of "active" and "currentTutorial".
class ITutorial : public virtual INotifyPropertyChanged, public virtual ISuspendable {
public:
    /// Whether a step runs.
    virtual bool active() const = 0;
    /// The lock of that step, or null.
    virtual ITutorialLock* currentTutorial() const = 0;
};

/// Guides nobody: no step is known to it.
class NoTutorial final : public ITutorial, public ObservableObject {
public:
    bool active() const override { return false; }
    ITutorialLock* currentTutorial() const override { return nullptr; }
    Ref<ISuspended> suspend(Object*) override { return NoSuspended::INSTANCE; }
};

}  // namespace model::tutorial
