#pragma once

#include <string>

#include "platform/core/signal.h"
#include "platform/display/display_object.h"
#include "utils/enum.h"
#include "utils/package.h"

namespace module::display::flyaway {

class FlyAwayPathProc;

/// Where something that was won flies to: a counter, an icon. It listens to
/// `NtfRequestFlyAwayTarget` while it is on the screen.
class IFlyAwayTarget : public virtual Object {
public:
    /// Null when there is no place to show: things then land where they are.
    virtual DisplayObject* getFlyAwayDisplayObjectTarget(const std::string& group) = 0;
    /// Something has arrived. The item says so, not the flight.
    virtual void flyAwayItemReceived(const std::string& group) = 0;
};

/// Something that was won and flies to where it belongs.
class IFlyAwayItem : public virtual Object {
public:
    /// What flies is its picture; the object itself stays where it is. Null flies nowhere.
    virtual DisplayObject* flyAwayDisplayObject() = 0;
    /// Where the flight is drawn; null is above everything.
    virtual Container* flyAwayDisplayObjectParent() { return nullptr; }
    /// Says which targets take it ("common_coins"), and what it sounds like.
    virtual std::string flyAwayDropTargetGroup() = 0;
    /// Null is the standard one.
    virtual FlyAwayPathProc* flyAwayPathProc() { return nullptr; }

    /// Its flight is set up: the time to hide the object.
    virtual void flyAwayStarted(IFlyAwayTarget& target) = 0;
    virtual void flyAwayDropComplete(IFlyAwayTarget& target) = 0;
};

/// Asks who takes things of a group.
class IFlyAwayTargetRequest : public virtual Object {
public:
    virtual const std::string& flyAwayDropTargetGroup() const = 0;
    virtual void register_(IFlyAwayTarget* target) = 0;
};

class NtfRequestFlyAwayTarget final : public Notice<IFlyAwayTargetRequest&> {};

}  // namespace module::display::flyaway
