/*
 * Serves pictures out of atlases to callers who ask for a file. MobileAssets looks the path up in
 * PackedImagesCache, which passes the request to the atlas that registered it; paths without an
 * entry are loaded as single files. One kind of atlas loads in init() and stays, another loads
 * while its wanted trigger is true or a picture holds it. The lazy kind wraps the second and gives
 * it a countdown as that trigger.
 */
#include "services/model/assets/packed/packed_images.h"

#include "utils/errors.h"

namespace model {
namespace {

constexpr const char* PICTURE = "image";
constexpr const char* REGIONS = "atlas";

/// A picture of an atlas that stays.
class PackedImageResource final : public IImageResource {
public:
    explicit PackedImageResource(Ref<Texture> texture) : texture_(std::move(texture)) {}
    void init() override { completed_->release(); }

    bool isLoaded() const override { return texture_ != nullptr; }
    Ref<Texture> texture() const override { return texture_; }
    void release() override {
        texture_ = nullptr;
        released_->release();
    }

private:
    Ref<Texture> texture_;
};

}  // namespace

// ---- Atlases that stay --------------------------------------------------------------------------

PermomentImagesResource::PermomentImagesResource(Ref<IGameAssets> loader, std::string name)
    : loader_(std::move(loader)), name_(std::move(name)) {}

void PermomentImagesResource::init() {
    const IAssets& assets = loader_->assets();
    group_ = make<AssetsGroup>(loader_);
    group_->addResource(
        assets.imagesAtlasImage(name_).type(ResourceType::IMAGE).withAlias(PICTURE));
    group_->addResource(
        assets.imagesAtlasData(name_).type(ResourceType::XML_STORAGE).withAlias(REGIONS));
    group_->addCompleteHandler(this, [this] {
        // Without the atlas its pictures are loaded as single files.
        const Ref<Texture> picture = group_->getResource<IImageResource>(PICTURE)->texture();
        const auto regions = group_->getResource<IXMLStorageResource>(REGIONS)->xml();
        if (picture) atlas_ = make<TextureAtlas>(picture, *regions, name_);
        ready_->release();
    });
    group_->start();
}

// Empty when the picture failed to load. ready_ is released all the same, so the cache registers
// nothing and requests go on to single files.
std::vector<std::string> PermomentImagesResource::names() const {
    return atlas_ ? atlas_->names() : std::vector<std::string>();
}

// Needs atlas_: the cache only passes names that names() has listed, and without an atlas there
// are none.
Ref<IImageResource> PermomentImagesResource::getImage(const std::string& name) {
    return make<PackedImageResource>(atlas_->texture(name));
}

// ---- Atlases that come and go -------------------------------------------------------------------

/// A picture that keeps its atlas loaded until it is released.
class OptionalImagesResource::OptionalImage final : public IImageResource {
public:
    OptionalImage(Ref<OptionalImagesResource> atlas, std::string name)
        : atlas_(std::move(atlas)), name_(std::move(name)) {}
    void init() override {
        // Keeps the picture alive after its user drops the handle, until release() clears it.
        self_ = this;
        // Taken before waiting: if nobody else needs the atlas, this is what starts its loading.
        // If it is loaded already, the next line completes the picture at once.
        hold_ = atlas_->holders_->suspend(this);
        waiting_ = onTriggered(this, atlas_->loaded_, [this] { completed_->release(); });
    }

    bool isLoaded() const override { return texture() != nullptr; }
    Ref<Texture> texture() const override {
        return atlas_ && atlas_->atlas_ ? atlas_->atlas_->texture(name_) : nullptr;
    }
    void release() override {
        if (!atlas_) return;
        const Ref<OptionalImage> self = std::exchange(self_, nullptr);
        // The hold on the atlas goes last: whoever hears that the picture was released may want the
        // atlas to stay for a while.
        released_->release();
        // A picture released while the atlas loads must not complete later.
        waiting_->release();
        atlas_ = nullptr;
        hold_->release();
    }

private:
    Ref<OptionalImagesResource> atlas_;
    const std::string name_;
    Ref<ISuspended> hold_;
    Ref<ISuspended> waiting_;
    Ref<OptionalImage> self_;
};

OptionalImagesResource::OptionalImagesResource(Ref<IGameAssets> loader, std::string name,
                                               std::vector<std::string> pictures,
                                               Ref<ITrigger> wanted)
    : loader_(std::move(loader)),
      name_(std::move(name)),
      pictures_(std::move(pictures)),
      wanted_(std::move(wanted)) {}

void OptionalImagesResource::init() {
    const auto status = make<OrTrigger>(wanted_, holders_);
    hold(make<TriggerHandler>(status, [this](bool needed) {
        // group_ is set from the start of loading until unload(), so a repeated true or false does
        // nothing.
        if (needed && !group_) load();
        if (!needed && group_) unload();
    }));
}

void OptionalImagesResource::load() {
    const IAssets& assets = loader_->assets();
    group_ = make<AssetsGroup>(loader_);
    const ResourceParam picture = assets.imagesAtlasImage(name_).type(ResourceType::IMAGE);
    group_->addResource(picture.asBackground().withAlias(PICTURE));
    if (!regions_) {
        const ResourceParam regions = assets.imagesAtlasData(name_).type(ResourceType::XML_STORAGE);
        group_->addResource(regions.asBackground().withAlias(REGIONS));
    }
    // The atlas can be let go and wanted again while a group still loads. The comparison ignores
    // the earlier group, whose end would otherwise mark the new one as loaded.
    group_->addCompleteHandler(this, [this, loaded = group_.get()] {
        if (group_ == loaded) build();
    });
    group_->start();
}

void OptionalImagesResource::build() {
    if (!regions_) regions_ = group_->getResource<IXMLStorageResource>(REGIONS)->xml();
    const Ref<Texture> picture = group_->getResource<IImageResource>(PICTURE)->texture();
    if (picture) atlas_ = make<TextureAtlas>(picture, *regions_, name_);
    // Also without a picture: those who wait complete then, and find texture() null.
    loaded_->setTriggerValue(true);
}

void OptionalImagesResource::unload() {
    // Reset so that a picture requested later waits for the next load instead of completing
    // without a texture.
    loaded_->setTriggerValue(false);
    atlas_ = nullptr;
    std::exchange(group_, nullptr)->release();
}

Ref<IImageResource> OptionalImagesResource::getImage(const std::string& name) {
    return make<OptionalImage>(this, name);
}

LazyImagesResource::LazyImagesResource(const Ref<IGameAssets>& loader, const std::string& name,
                                       const std::vector<std::string>& pictures, double countdownMs)
    : countdown_(make<FinalCountdownTrigger>(countdownMs)),
      atlas_(make<OptionalImagesResource>(loader, name, pictures, countdown_)) {}

Ref<IImageResource> LazyImagesResource::getImage(const std::string& name) {
    const Ref<IImageResource> image = atlas_->getImage(name);
    // Runs while the picture still holds the atlas, see OptionalImage::release(). The countdown
    // takes over before that hold ends, so the atlas isn't unloaded and loaded again in between.
    image->addReleaseHandler(this, [this] { countdown_->push(); });
    return image;
}

// ---- From files to atlases ----------------------------------------------------------------------

void PackedImagesCache::addResource(const Ref<IPackedImagesResource>& resource) {
    // An optional atlas is always ready, so its names count at once, before anything is loaded.
    onTriggered(this, resource->ready(), [this, resource] {
        for (const std::string& name : resource->names()) {
            for (const std::string folder : {"", "asseets/images/1x/", "asseets/images/2x/"}) {
                // A picture named card is found as card.png and as the same file in either folder.
                images_[folder + name + ".png"] = {name, resource};
            }
        }
    });
}

Ref<IImageResource> PackedImagesCache::getImage(const std::string& source) const {
    const auto found = images_.find(source);
    if (found == images_.end()) throw NoMatchError(source);
    const auto& [name, atlas] = found->second;
    return atlas->getImage(name);
}

Ref<IImageResource> MobileAssets::imageFileMap(
    GameAssets& loader, const std::string& name,
    const std::function<ResourceParam(const ResourceParam&)>& adjust) const {
    // The adjustments only matter for single files; a packed picture comes as its atlas was
    // loaded.
    if (packed_->hasImage(name)) return packed_->getImage(name);
    return Assets::imageFileMap(loader, name, adjust);
}

}  // namespace model
