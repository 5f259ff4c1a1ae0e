#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "platform/display/texture.h"
#include "services/model/assets/assets_group.h"
#include "utils/trigger/trigger_handler.h"
#include "utils/trigger/trigger_listener.h"
#include "utils/trigger/viewed_trigger.h"

namespace model {

/// An atlas of loose pictures, for devices where single files would take too much room.
class IPackedImagesResource : public virtual Object {
public:
    /// Whether the names are known.
    virtual Ref<ITrigger> ready() const = 0;
    virtual std::vector<std::string> names() const = 0;
    /// The picture of that name. The caller releases it.
    virtual Ref<IImageResource> getImage(const std::string& name) = 0;
};

/// An atlas that loads with the display data and stays.
class PermomentImagesResource final : public IPackedImagesResource {
public:
    PermomentImagesResource(Ref<IGameAssets> loader, std::string name);
    void init() override;

    Ref<ITrigger> ready() const override { return ready_; }
    std::vector<std::string> names() const override;
    Ref<IImageResource> getImage(const std::string& name) override;

private:
    Ref<IGameAssets> loader_;
    const std::string name_;
    Ref<ReleasebleTrigger> ready_ = make<ReleasebleTrigger>(false);
    /// Never released: the picture's resource is what restores the texture when it is lost.
    Ref<AssetsGroup> group_;
    Ref<TextureAtlas> atlas_;
};

/// An atlas that is there while a picture of it is shown, and for as long as `wanted` is true.
class OptionalImagesResource final : public IPackedImagesResource {
public:
    OptionalImagesResource(Ref<IGameAssets> loader, std::string name,
                           std::vector<std::string> pictures, Ref<ITrigger> wanted);
    void init() override;

    Ref<ITrigger> ready() const override { return StaticTrigger::TRUE; }
    std::vector<std::string> names() const override { return pictures_; }
    Ref<IImageResource> getImage(const std::string& name) override;

private:
    class OptionalImage;

    void load();
    void build();
    void unload();

    Ref<IGameAssets> loader_;
    const std::string name_;
    const std::vector<std::string> pictures_;
    const Ref<ITrigger> wanted_;
    const Ref<SuspendedTrigger> holders_ = make<SuspendedTrigger>(true);
    const Ref<Trigger> loaded_ = make<Trigger>();
    Ref<AssetsGroup> group_;
    /// Kept when the picture goes: it is small.
    Ref<XmlElement> regions_;
    Ref<TextureAtlas> atlas_;
};

/// An atlas that stays for a while after its last picture was let go: it may be wanted again.
class LazyImagesResource final : public IPackedImagesResource {
public:
    LazyImagesResource(const Ref<IGameAssets>& loader, const std::string& name,
                       const std::vector<std::string>& pictures, double countdownMs);

    Ref<ITrigger> ready() const override { return atlas_->ready(); }
    std::vector<std::string> names() const override { return atlas_->names(); }
    Ref<IImageResource> getImage(const std::string& name) override;

private:
    const Ref<FinalCountdownTrigger> countdown_;
    const Ref<OptionalImagesResource> atlas_;
};

/// Knows which picture is in which atlas.
class PackedImagesCache final : public virtual Object {
public:
    /// The pictures of an atlas count from the moment it is ready. Of two atlases with the same
    /// picture the later one counts.
    void addResource(const Ref<IPackedImagesResource>& resource);

    /// `source` is the file that the picture would have been.
    bool hasImage(const std::string& source) const { return images_.contains(source); }
    Ref<IImageResource> getImage(const std::string& source) const;

private:
    std::map<std::string, std::pair<std::string, Ref<IPackedImagesResource>>> images_;
};

/// Paths on devices whose loose pictures are packed.
class MobileAssets : public Assets {
public:
    explicit MobileAssets(Inject in) : Assets(in), packed_(in) {}

    Ref<IImageResource> imageFileMap(
        GameAssets& loader, const std::string& name,
        const std::function<ResourceParam(const ResourceParam&)>& adjust) const override;

private:
    Ref<PackedImagesCache> packed_;
};

}  // namespace model
