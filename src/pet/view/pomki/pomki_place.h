#pragma once

#include "platform/display/display_object.h"
#include "utils/package.h"
#include "utils/trigger/trigger.h"

// What scenes and other modules know of the pet's figure.

namespace view::pomki {

/// The role of a scene on which the pet lives. It gets the pet as soon as it is on the stage.
class ICharacterPlaceView : public virtual Object {
public:
    /// The pet stands on top of what is in there.
    virtual Container* characterViewPlace() = 0;
    /// Its origin is the middle of the pet's sofa; the pet stands on the ground 460 below, times
    /// its size.
    virtual Point characterViewPlacePos() { return {}; }
};

/// The pet on the stage.
class IPomkiView : public virtual Object {
public:
    /// It is busy and mustn't be disturbed.
    virtual bool unbreakable() const = 0;
    /// What it does leaves room for a bubble with its wishes.
    virtual Ref<ITrigger> bubbleAllowed() const = 0;
    virtual Container* bubbleContainer() = 0;
    virtual DisplayObject* pomkiDisplayObject() = 0;
    /// Where its mouth is, in its own space.
    static constexpr double pomkimouthOffsetY = -220;
};

}  // namespace view::pomki
