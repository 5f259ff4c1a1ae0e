#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/display/display_object.h"
#include "screens/utils/geom/display_point.h"
#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model::displayAnimation {

/// One playing of an animation. Its handlers run once; an owner that has ended isn't called.
class IAnimationState : public virtual Object {
public:
    /// Called when it has played to its end, or was cut off by something else. One that repeats
    /// tells it at the end of its first round.
    virtual IAnimationState* onComplete(Object* owner, std::function<void()> handler) = 0;
    /// Called at a moment that the artist has named. One that ends without getting there calls the
    /// last of these at its end, so that nobody waits for ever.
    virtual IAnimationState* onEvent(const std::string& name, Object* owner,
                                     std::function<void()> handler) = 0;
};

/// An animated figure: a character, an effect, a piece of decor. It can be placed and told to play
/// at once, and shows when its files are there. Whoever asked for it releases it.
///
/// Keep it, with `hold` for instance: its display object doesn't. Unlike a picture, a figure leaves
/// the screen with the last `Ref` of its animation.
class IDisplayAnimation : public virtual ISuspended {
public:
    virtual Ref<ITrigger> ready() const = 0;
    virtual DisplayObject* displayObject() const = 0;

    /// All names are in lower case. What needs the figure's files is empty until it is ready.
    virtual std::vector<std::string> animationsList() const = 0;
    /// In place of all that was played before.
    virtual Ref<IAnimationState> playAnimation(const std::string& name, bool loop) = 0;
    /// Once; then what was played before begins again.
    virtual Ref<IAnimationState> pushAnimationToStack(const std::string& name) = 0;
    /// Tells whoever waits for what is playing that it is over. It plays on.
    virtual void completeCurrentState() = 0;

    virtual void play() = 0;
    virtual void pause() = 0;

    virtual std::vector<std::string> skinsList() const = 0;
    virtual void setSkin(const std::string& name) = 0;

    virtual std::vector<std::string> getAnimationPoints() const = 0;
    /// Follows the figure, in the space of the display object. Null when there is none of that
    /// name.
    virtual Ref<DisplayPoint> getAnimationPoint(const std::string& name) const = 0;
};

}  // namespace model::displayAnimation
