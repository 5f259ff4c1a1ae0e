#pragma once

#include <optional>
#include <vector>

#include "platform/core/context.h"
#include "platform/display/display_object.h"
#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace module::display {
namespace movable {

class IMovableContainer;

/// A view that the player can put somewhere else: a piece of decor. A shadow of it follows the
/// finger; the view itself jumps there only when the move has gone well.
class IMovableView : public virtual Object {
public:
    virtual DisplayObject* movableDisplayObject() = 0;
    /// What it stands for.
    virtual Object* movableObject() = 0;
    virtual bool canStartMove() = 0;
    /// Where in its parent it may be put down; nothing means anywhere.
    virtual std::optional<Polygon> movableBorder() { return std::nullopt; }
};

/// How a move has ended.
struct MovableResult {
    bool success;
    /// Where it was let go, in the space of the new container or else in that of its parent.
    double x;
    double y;
    Ref<Object> data;
    Ref<IMovableContainer> newContainer;
};
using IMovableResult = MovableResult;

/// A place that takes what is moved onto it: the chest for decor. A view is asked by itself while
/// it is on the stage; anything else answers `NtfMovableContainerRequest`.
class IMovableContainer : public virtual Object {
public:
    /// Holds the shadow meanwhile. All points lie in its space.
    virtual Container* movableDisplayObject() = 0;
    virtual bool movableHitTest(const Point& point) = 0;
    virtual bool canAcceptMovableObject(Object* object) = 0;

    /// The object has come over it; it has left again.
    virtual void movableObjectAdded(Object* object, DisplayObject& shadow) = 0;
    virtual void movableObjectRemoved(Object* object, DisplayObject& shadow) = 0;
    /// Where the shadow stands when the finger would put it at `point`.
    virtual Point normalizeMovablePosition(Object* object, const Point& point) = 0;
    /// The move has ended over it, well or not.
    virtual void movaleObjectPlaced(const IMovableResult& result) = 0;
};

/// A move under way. While somebody holds it, for a long press, the view stays in its place and the
/// finger scrolls what lies behind; let go meanwhile, nothing has moved.
class IMovableHandle : public virtual ISuspendable {
public:
    virtual IMovableView& movableView() const = 0;

    /// Ends the move without success: the shadow follows the finger no further.
    virtual void cancel() = 0;
    virtual bool canceled() const = 0;

    /// True until it has ended.
    virtual Ref<ITrigger> avaliable() const = 0;
    /// The same, but only while nobody holds it.
    virtual Ref<ITrigger> active() const = 0;
};

/// Every listener adds its containers. Of two under the finger, the earlier one counts.
class NtfMovableContainerRequest final : public Notice<std::vector<Weak<IMovableContainer>>&> {};
/// A move begins. Whoever wants to hold it back does so now.
class NtfMovableBegined final : public Notice<IMovableHandle&> {};

}  // namespace movable

/// Lets every `IMovableView` on the stage be moved, also into every `IMovableContainer`.
class MovableConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace module::display
