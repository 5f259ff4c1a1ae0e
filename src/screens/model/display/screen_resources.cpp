#include "screens/model/display/screen_resources.h"

#include "datafiles/assets/xml/atlases_assets_list.h"
#include "platform/display/texture.h"
#include "utils/text/format.h"

namespace model::display {
namespace {

/// An atlas that has all which its record promises.
Ref<TextureAtlas> makeScreenAtlas(const Ref<Texture>& picture, const XmlElement& regions,
                                  const assets::AtlasAsset& record, const std::string& name) {
    const auto atlas = make<TextureAtlas>(picture, regions, name);
    for (const std::string& each : record.texures()) {
        if (!atlas->texture(each)) {
            throw DataError(format("Не найдена текстура %s в атласе %s", each, name));
        }
    }
    return atlas;
}

}  // namespace

ScreenResources::ScreenResources(Inject in) : AssetsGroup(in.get<IGameAssets>()), atlasList_(in) {}

void ScreenResources::addAtlasGroup(const std::string& name) {
    const auto add = [&](const AssetsResource& file, ResourceType* type, const char* ending) {
        addResource(file.type(type).withAlias(name + ending).inNextFrame());
    };
    add(assets().atlasPicture(name), ResourceType::IMAGE, "_image");
    add(assets().atlasXml(name), ResourceType::XML_STORAGE, "_xml");
    atlasNames_.push_back(name);
}

void ScreenResources::addExternal(const std::string& key, const AssetsResource& layout) {
    addResource(layout.type(ResourceType::RAW));
    externalPaths_[key] = layout.url;
}

void ScreenResources::beforeComplete() {
    // Who waits for the group must hear that it is complete, well or not.
    try {
        build();
    } catch (...) {
        error_ = std::current_exception();
    }
}

void ScreenResources::build() {
    for (const std::string& alias : aliases()) {
        const auto file = getResource<ResourceReferer>(alias);
        if (file && file->error()) throw DataError(alias + ": " + messageOf(file->error()));
    }
    for (const std::string& name : atlasNames_) {
        const Ref<TextureAtlas> atlas =
            makeScreenAtlas(getResource<IImageResource>(name + "_image")->texture(),
                            *getResource<IXMLStorageResource>(name + "_xml")->xml(),
                            *atlasList_->getAtlas(name), name);
        atlases_.push_back(atlas);
        for (const std::string& each : atlas->names()) atlasOf_[each] = atlas.get();
    }
    for (const auto& [key, path] : externalPaths_) {
        const auto json = getResource<IRawResourceItem>(path)->rawData();
        external_[key] = make<LayoutDescription>(textOf(*json), path);
    }
}

void ScreenResources::check() const {
    if (error_) std::rethrow_exception(error_);
}

Ref<Texture> ScreenResources::getTexture(const std::string& name) {
    const auto found = atlasOf_.find(name);
    if (found == atlasOf_.end()) throw MissingTexture(name);
    return found->second->texture(name);
}

bool ScreenResources::textureExists(const std::string& name) {
    return atlasOf_.contains(name);
}

std::vector<Ref<Texture>> ScreenResources::getTextures(const std::string& prefix) {
    std::vector<Ref<Texture>> all;
    for (const Ref<TextureAtlas>& each : atlases_) {
        std::ranges::move(each->textures(prefix), std::back_inserter(all));
    }
    return all;
}

Ref<LayoutDescription> ScreenResources::getExternalData(const std::string& key) {
    const auto found = external_.find(key);
    return found == external_.end() ? nullptr : found->second;
}

}  // namespace model::display
