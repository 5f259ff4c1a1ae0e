#pragma once

#include <exception>
#include <map>
#include <string>
#include <vector>

#include "platform/controls/layout_builder.h"
#include "platform/core/injector.h"
#include "services/model/assets/assets_group.h"

namespace assets {
class AtlasesAssetsList;
}

namespace model::display {

/// A picture was asked for that no loaded atlas has.
class MissingTexture final : public Error {
public:
    explicit MissingTexture(const std::string& name) : Error("Текстура " + name + " не найдена") {}
};

/// What one screen needs to be built: its atlases, and layouts that are files. Layouts take their
/// pictures from here, through the `ScreenAssetsGroup`.
class ScreenResources final : public AssetsGroup, public ILayoutAssets {
public:
    explicit ScreenResources(Inject in);

    /// The atlas, with all that `generated/atlases.xml` says of it.
    void addAtlasGroup(const std::string& name);
    /// A layout, by the key under which others ask for it.
    void addExternal(const std::string& key, const AssetsResource& layout);

    /// Of several atlases that have the name, the last one gives it.
    Ref<Texture> getTexture(const std::string& name) override;
    bool textureExists(const std::string& name) override;
    std::vector<Ref<Texture>> getTextures(const std::string& prefix) override;
    /// Null for a key that was never added.
    Ref<LayoutDescription> getExternalData(const std::string& key) override;

    /// Once it is complete: throws what kept a file from loading or an atlas from being built.
    void check() const;

protected:
    void beforeComplete() override;

private:
    void build();

    Later<assets::AtlasesAssetsList> atlasList_;
    std::exception_ptr error_;
    std::vector<std::string> atlasNames_;
    std::vector<Ref<TextureAtlas>> atlases_;
    std::map<std::string, TextureAtlas*> atlasOf_;
    std::map<std::string, std::string> externalPaths_;
    std::map<std::string, Ref<LayoutDescription>> external_;
};

}  // namespace model::display
