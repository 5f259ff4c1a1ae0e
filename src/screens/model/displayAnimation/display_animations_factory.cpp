/*
 * Turns a name into a figure by joining a clock and a `CachedSkeleton` in a
 * `SkeletonDisplayAnimation`. Characters take the skeleton from `CharactersCache` when it is
 * there, and otherwise get a new one; decor gets a new one each time. Only
 * `SingleAnimationFactory` insists on loaded files, while the other ways return a figure that
 * fills in later.
 */
#include "screens/model/displayAnimation/display_animations_factory.h"

#include "screens/model/displayAnimation/skeleton_display_animation.h"
#include "utils/errors.h"

namespace model::displayAnimation {

Ref<IDisplayAnimation> SingleAnimationFactory::produceWithClock(const Ref<Clock>& clock) {
    // Both are needed: `ready_` was taken at construction and outlives `release`, which only
    // clears `skeleton_`.
    if (!skeleton_ || !ready_->triggerValue()) {
        throw IllegalOperationError("no figures yet, or no longer");
    }
    return make<SkeletonDisplayAnimation>(clock, skeleton_);
}

DisplayAnimationsFactory::DisplayAnimationsFactory(Inject in)
    : loader_(in), logger_(in), cache_(in), clock_(in.named(view::APPLICATION_CLOCK)) {}

Ref<CachedSkeleton> DisplayAnimationsFactory::character(const std::string& name) const {
    // This only looks. A name that isn't cached isn't added, so two requests for it make two
    // skeletons.
    const Ref<CachedSkeleton> cached = cache_->getCharacter(name);
    return cached ? cached : make<CachedSkeleton>(loader_, logger_, name);
}

Ref<IDisplayAnimation> DisplayAnimationsFactory::getCharacter(const std::string& name) {
    return getCharacterWithClock(name, clock_.get());
}

Ref<IDisplayAnimation> DisplayAnimationsFactory::getCharacterWithClock(const std::string& name,
                                                                       const Ref<Clock>& clock) {
    return make<SkeletonDisplayAnimation>(clock, character(name));
}

Ref<ISingleAnimationFactory> DisplayAnimationsFactory::getCharacterFactory(
    const std::string& name) {
    // The skeleton is chosen here, once, and shared by all that the factory produces.
    return make<SingleAnimationFactory>(character(name), clock_.get());
}

Ref<ISuspended> DisplayAnimationsFactory::preloadCharacter(const std::string& name) {
    // Not one of the `CharactersCache`: whoever releases the handle would release the figures kept
    // there.
    return make<CachedSkeleton>(loader_, logger_, name);
}

Ref<IDisplayAnimation> DisplayAnimationsFactory::getDecor(const std::string& name,
                                                          const Ref<Clock>& clock) {
    return make<SkeletonDisplayAnimation>(
        clock, make<CachedSkeleton>(loader_, logger_, name, CachedSkeleton::Kind::Decor));
}

}  // namespace model::displayAnimation
