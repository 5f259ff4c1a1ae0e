#pragma once

#include <string>

#include "model/displayAnimation/display_animation.h"
#include "view/clocks.h"

namespace model::displayAnimation {

/// Makes many figures of one kind that share their files. These stay loaded until the factory and
/// all its figures are released.
class ISingleAnimationFactory : public virtual ISuspended {
public:
    /// Nothing can be produced before. The pieces of a board are ready at once.
    virtual Ref<ITrigger> readyStatus() const = 0;
    virtual Ref<IDisplayAnimation> produce() = 0;
    virtual Ref<IDisplayAnimation> produceWithClock(const Ref<Clock>& clock) = 0;
};

/// Where every animated figure comes from. Names are those of the skeletons.
class IDisplayAnimationsFactory : public virtual Object {
public:
    /// On the application's clock.
    virtual Ref<IDisplayAnimation> getCharacter(const std::string& name) = 0;
    virtual Ref<IDisplayAnimation> getCharacterWithClock(const std::string& name,
                                                         const Ref<Clock>& clock) = 0;
    virtual Ref<ISingleAnimationFactory> getCharacterFactory(const std::string& name) = 0;
    /// Keeps a figure's files in memory until the handle is released.
    virtual Ref<ISuspended> preloadCharacter(const std::string& name) = 0;
    virtual Ref<IDisplayAnimation> getDecor(const std::string& name, const Ref<Clock>& clock) = 0;
};

}  // namespace model::displayAnimation
