/*
 * Keeps one skeleton for each name; asking again for a name gives back the entry that is there.
 */
#include "screens/model/displayAnimation/characters_cache.h"

namespace model::displayAnimation {

const Ref<CachedSkeleton>& CharactersCache::cache(const std::string& name) {
    // `[]` adds a null entry for a new name, which the check below fills at once.
    Ref<CachedSkeleton>& skeleton = skeletons_[name];
    if (!skeleton) {
        logger_->debug("Загрузка модели {0}", {name});
        skeleton = make<CachedSkeleton>(loader_, logger_, name);
    }
    return skeleton;
}

Ref<CachedSkeleton> CharactersCache::getCharacter(const std::string& name) const {
    const auto found = skeletons_.find(name);
    return found == skeletons_.end() ? nullptr : found->second;
}

}  // namespace model::displayAnimation
