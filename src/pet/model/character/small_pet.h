#pragma once

#include <string>

#include "screens/model/displayAnimation/display_animations_factory.h"
#include "utils/text/format.h"

namespace model::gameLevels {
class ILevelsSequence;
}

namespace model::character {

/// What the player's pet looks like, by the names that its skeletons use.
class CharacterInfo final : public virtual Object {
public:
    std::string form() const { return "wing"; }
    std::string skin() const { return "citrus"; }
};
using ICharacterInfo = CharacterInfo;

/// Makes the small figure of the pet that keeps the player company in a level's windows.
class AnimationPlayerProducer final : public virtual Object {
public:
    explicit AnimationPlayerProducer(Inject in) : figures_(in) {}

    /// `pattern` has a "%s" for the form.
    Ref<displayAnimation::IDisplayAnimation> produce(gameLevels::ILevelsSequence&,
                                                     const std::string& pattern,
                                                     const std::string& form) {
        return figures_->getCharacter(utils::format(pattern, form));
    }

private:
    Ref<displayAnimation::IDisplayAnimationsFactory> figures_;
};
using IAnimationPlayerProducer = AnimationPlayerProducer;

}  // namespace model::character
