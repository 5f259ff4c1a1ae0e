#pragma once

#include <string>

#include "screens/model/displayAnimation/characters_cache.h"
#include "screens/model/displayAnimation/display_animation.h"
#include "screens/view/application/clocks.h"

namespace model::displayAnimation {

/// Makes many figures of one kind that share their files. These stay loaded until the factory and
/// all its figures are released.
class SingleAnimationFactory final : public ISuspended {
public:
    SingleAnimationFactory(Ref<CachedSkeleton> skeleton, Ref<Clock> clock)
        : skeleton_(std::move(skeleton)), clock_(std::move(clock)), ready_(skeleton_->ready()) {}

    /// Nothing can be produced before. The pieces of a board are ready at once.
    Ref<ITrigger> readyStatus() const { return ready_; }
    Ref<IDisplayAnimation> produce() { return produceWithClock(clock_); }
    Ref<IDisplayAnimation> produceWithClock(const Ref<Clock>& clock);

    void release() override { skeleton_ = nullptr; }

private:
    Ref<CachedSkeleton> skeleton_;
    const Ref<Clock> clock_;
    const Ref<ITrigger> ready_;
};
using ISingleAnimationFactory = SingleAnimationFactory;

/// Where every animated figure comes from. Names are those of the skeletons.
class DisplayAnimationsFactory final : public virtual Object {
public:
    explicit DisplayAnimationsFactory(Inject in);

    /// On the application's clock.
    Ref<IDisplayAnimation> getCharacter(const std::string& name);
    Ref<IDisplayAnimation> getCharacterWithClock(const std::string& name, const Ref<Clock>& clock);
    Ref<ISingleAnimationFactory> getCharacterFactory(const std::string& name);
    /// Keeps a figure's files in memory until the handle is released.
    Ref<ISuspended> preloadCharacter(const std::string& name);
    Ref<IDisplayAnimation> getDecor(const std::string& name, const Ref<Clock>& clock);

private:
    Ref<CachedSkeleton> character(const std::string& name) const;

    const Ref<IGameAssets> loader_;
    const Ref<ILogger> logger_;
    const Ref<CharactersCache> cache_;
    const Later<Clock> clock_;
};
using IDisplayAnimationsFactory = DisplayAnimationsFactory;

}  // namespace model::displayAnimation
