/*
 * Loads the files of the pet's current look and builds figures from them. follow() runs at the
 * start and on each change of the character info, and refills the cache when form or skin differ.
 * produce() turns the cached files into skeletons at the first figure and reuses them until the
 * look changes, so it has to wait for ready().
 */
#include "pet/model/character/character_animation_factory.h"

#include "pet/view/pomki/pomki_view.h"

namespace model::character {
namespace {

std::shared_ptr<const Bytes> bytesOf(const Value& file) {
    return file.object<IRawResourceItem>()->rawData();
}

// The view points into the bytes without copying them, so the caller has to keep the shared
// pointer in a variable while the text is being parsed.
std::string_view textOf(const std::shared_ptr<const Bytes>& bytes) {
    return {reinterpret_cast<const char*>(bytes->data()), bytes->size()};
}

}  // namespace

// The cache keeps each file as it was loaded; parsing is left to produce().
CharacterAnimationFactory::CharacterAnimationFactory(Inject in)
    : info_(in),
      loader_(in),
      logger_(in),
      cache_(make<AssetsCache>(loader_, [](const ResourceParam&, const Ref<IResourceItem>& file) {
          return Value(file);
      })) {}

void CharacterAnimationFactory::init() {
    info_->propertyChangedSignal().add(this, [this] { follow(); });
    follow();
}

void CharacterAnimationFactory::follow() {
    const std::string look = info_->form()->name() + ':' + info_->skin()->name();
    // Stores the new look and compares it with the old one in one step. A change of the info that
    // leaves form and skin alone ends here, without a reload.
    if (std::exchange(look_, look) == look) return;
    form_ = info_->form();
    atlas_ = form_->getAtlas(info_->skin()->name());
    skeletons_.clear();

    const IAssets& assets = loader_->assets();
    std::vector<ResourceParam> wanted;
    for (const std::string& each : form_->skeletonList) {
        // The suffixes "_skeleton", "_data" and "_atlas" keep the aliases apart, and produce() and
        // read() look the files up by the same ones.
        wanted.push_back(assets.characterSkeleton(each)
                             .type(ResourceType::RAW)
                             .withAlias(each + "_skeleton")
                             .inNextFrame());
    }
    wanted.push_back(assets.characterAtlasData(atlas_)
                         .type(ResourceType::RAW)
                         .withAlias(atlas_ + "_data")
                         .inNextFrame());
    wanted.push_back(atlasPicture().withAlias(atlas_ + "_atlas").inNextFrame());
    cache_->cache(wanted);
    // Listeners are told after the cache has its new list, so what they ask concerns the new look.
    changed.dispatch();
}

ResourceParam CharacterAnimationFactory::atlasPicture() const {
    return loader_->assets().characterAtlas(atlas_).type(ResourceType::IMAGE);
}

Ref<view::pomki::PomkiView> CharacterAnimationFactory::produce(const Point& place) {
    if (skeletons_.empty()) {
        // Stays null if the data or the picture fails. Each skeleton then becomes a missing one,
        // and the list still has an entry per name.
        Ref<TextureAtlas> atlas;
        try {
            const auto regions = bytesOf(cache_->getValue(atlas_ + "_data"));
            const auto* picture = cache_->getValue(atlas_ + "_atlas").object<IImageResource>();
            atlas = make<TextureAtlas>(picture->texture(), textOf(regions), atlas_);
        } catch (const std::exception& error) {
            logger_->warn("error loading {0} {1}", {atlas_, error.what()});
        }
        for (const std::string& each : form_->skeletonList) skeletons_.push_back(read(each, atlas));
    }
    // A new look mustn't take the picture away from a figure that still shows the old one.
    return make<view::pomki::PomkiView>(skeletons_, place, form_->scale,
                                        loader_->getResourceItem(atlasPicture()));
}

Ref<SkeletonData> CharacterAnimationFactory::read(const std::string& skeleton,
                                                  const Ref<TextureAtlas>& atlas) const {
    try {
        if (atlas) {
            const auto bytes = bytesOf(cache_->getValue(skeleton + "_skeleton"));
            return make<SkeletonData>(textOf(bytes), atlas, skeleton);
        }
    } catch (const std::exception& error) {
        logger_->warn("error loading {0} {1}", {skeleton, error.what()});
    }
    return SkeletonData::missing(skeleton);
}

}  // namespace model::character
