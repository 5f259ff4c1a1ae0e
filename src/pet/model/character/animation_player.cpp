/*
 * Fills the form's name into the pattern and lets a mapped provider make the figure, or else the
 * plain factory.
 */
#include "pet/model/character/animation_player.h"

#include "utils/text/format.h"

namespace model::character {

Ref<displayAnimation::IDisplayAnimation> AnimationPlayerProducer::produce(
    gameLevels::ILevelsSequence& sequence, const std::string& pattern, const IForm& form) {
    const std::string name = utils::format(pattern, form.name());
    // Asked anew for each figure, so a provider may be mapped later.
    if (!injector_.has<IAnimationPlayerProvider>()) return figures_->getCharacter(name);
    return injector_.get<IAnimationPlayerProvider>()->getAnimationPlayer(sequence, *figures_, name);
}

}  // namespace model::character
