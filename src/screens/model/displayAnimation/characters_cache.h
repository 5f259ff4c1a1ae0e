#pragma once

#include <map>

#include "screens/model/displayAnimation/cached_skeleton.h"

namespace model::displayAnimation {

/// The figures that the game needs at once. They stay in memory for good.
class CharactersCache final : public virtual Object {
public:
    explicit CharactersCache(Inject in) : loader_(in), logger_(in) {}

    /// Loads the figures of that name, unless it did before.
    const Ref<CachedSkeleton>& cache(const std::string& name);
    /// Null when it isn't kept.
    Ref<CachedSkeleton> getCharacter(const std::string& name) const;

private:
    const Ref<IGameAssets> loader_;
    const Ref<ILogger> logger_;
    std::map<std::string, Ref<CachedSkeleton>> skeletons_;
};

}  // namespace model::displayAnimation
