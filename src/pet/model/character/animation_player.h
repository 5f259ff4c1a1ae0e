#pragma once

#include <string>

#include "pet/model/character/character_assets.h"
#include "screens/model/displayAnimation/display_animations_factory.h"

namespace model::gameLevels {
class ILevelsSequence;
}

namespace model::character {

/// While one is mapped, it dresses up the small pet of a level's windows: an event gives it a
/// crown.
class IAnimationPlayerProvider : public virtual Object {
public:
    /// `name` is that of the skeleton.
    virtual Ref<displayAnimation::IDisplayAnimation> getAnimationPlayer(
        gameLevels::ILevelsSequence& sequence, displayAnimation::IDisplayAnimationsFactory& figures,
        const std::string& name) = 0;
};

/// Makes the small figure of the pet that keeps the player company in a level's windows.
class AnimationPlayerProducer final : public virtual Object {
public:
    explicit AnimationPlayerProducer(Inject in) : injector_(in.injector()), figures_(in) {}

    /// `pattern` has a "%s" for the form.
    Ref<displayAnimation::IDisplayAnimation> produce(gameLevels::ILevelsSequence& sequence,
                                                     const std::string& pattern, const IForm& form);

private:
    Injector& injector_;
    Ref<displayAnimation::IDisplayAnimationsFactory> figures_;
};
using IAnimationPlayerProducer = AnimationPlayerProducer;

}  // namespace model::character
