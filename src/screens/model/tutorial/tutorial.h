#pragma once

#include <functional>
#include <string>
#include <utility>

#include "platform/core/context.h"
#include "screens/utils/geom/point_in_rect.h"
#include "utils/binding/notify_property_changed.h"
#include "utils/enum.h"
#include "utils/errors.h"
#include "utils/flags/flag_set.h"
#include "utils/package.h"
#include "utils/workflow/suspendable.h"

class DisplayObject;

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

/// Points at something on the screen.
class ITutorialDisplayLock : public virtual Object {
public:
    /// Points at the object until the handle is released. `from` says where the pointer comes from;
    /// null is its usual place.
    virtual Ref<ISuspended> reqeust(DisplayObject& object, const Ref<IPointInRect>& from) = 0;
};

/// Tells which view a running step points at, and which ones it locks.
class ITutorialLock : public virtual Object {
public:
    /// Asked about any view, and about the data of cards in lists.
    virtual LockStatus* test(const Object& view) const = 0;
    /// Where the pointer at a marked view comes from; null is its usual place.
    virtual Ref<IPointInRect> position() const { return nullptr; }
    /// Null is the arrow.
    virtual Ref<ITutorialDisplayLock> displayLock() const { return nullptr; }
    /// Whether the step goes on when the player touches what is marked. Then something must be
    /// there to touch.
    virtual bool awaitsTouch() const { return true; }
};

/// The command of a step, and how to make it: `StepCommand::of<ShowGameButton>(true)`.
struct StepCommand {
    Class type = nullptr;
    std::function<Ref<Command>(Injector&, const Given&)> make;

    template <class Step, class... Arguments>
    static StepCommand of(Arguments... arguments) {
        return {classOf<Step>(), [arguments...](Injector& injector, const Given& given) {
                    return Ref<Command>(injector.createWith<Step>(given, arguments...));
                }};
    }
};

/// The guided tutorial, for everybody whom it concerns. Tells of "active" and "currentTutorial".
/// While it is held, the steps that wait don't begin.
class ITutorial : public virtual INotifyPropertyChanged, public virtual ISuspendable {
public:
    /// Whether a step runs.
    virtual bool active() const = 0;
    /// The lock of that step, or null.
    virtual ITutorialLock* currentTutorial() const = 0;
    /// What that step wants to stay on the screen whatever window is in front:
    /// `classOf<HomeBaseView>()`.
    virtual Ref<ISet> tutorialFlags() const { throw NotImplementsError(this, "tutorialFlags"); }

    /// Runs a command as a step of its own, at once. False, and nothing happens, while another step
    /// runs. The command gets an `ITutorialHandle` and has to end the step with it.
    template <class Step, class... Arguments>
    bool run(Arguments... arguments) {
        return runStep(StepCommand::of<Step>(std::move(arguments)...));
    }
    /// The same, but it waits for the steps that run and wait.
    template <class Step, class... Arguments>
    void runInQueue(Arguments... arguments) {
        queueStep(StepCommand::of<Step>(std::move(arguments)...));
    }

protected:
    virtual bool runStep(const StepCommand&) { throw NotImplementsError(this, "run"); }
    virtual void queueStep(const StepCommand&) { throw NotImplementsError(this, "runInQueue"); }
};

}  // namespace model::tutorial
