#pragma once

#include <string>
#include <vector>

#include "pet/model/character/character_info.h"
#include "platform/core/logger.h"
#include "platform/display/skeleton_data.h"
#include "services/model/assets/assets_cache.h"

namespace view::pomki {
class PomkiView;
}

namespace model::character {

/// Keeps loaded what the pet looks like now, and nothing else, and makes its figures.
class CharacterAnimationFactory final : public virtual Object {
public:
    explicit CharacterAnimationFactory(Inject in);
    void init() override;

    /// True while a figure can be made.
    Ref<ITrigger> ready() const { return cache_->ready(); }
    /// The pet has a new form or colour. Figures that show it can be made once `ready` is true
    /// again.
    Signal<> changed;

    Ref<view::pomki::PomkiView> produce(const Point& place);

private:
    void follow();
    Ref<SkeletonData> read(const std::string& skeleton, const Ref<TextureAtlas>& atlas) const;
    ResourceParam atlasPicture() const;

    Ref<ICharacterInfo> info_;
    Ref<IGameAssets> loader_;
    Ref<ILogger> logger_;
    const Ref<AssetsCache> cache_;

    Ref<IForm> form_;
    std::string atlas_;
    /// Form and colour.
    std::string look_;
    /// All figures of one look share these; empty until the first one is made.
    std::vector<Ref<SkeletonData>> skeletons_;
};
using ICharacterAnimationFactory = CharacterAnimationFactory;

}  // namespace model::character
