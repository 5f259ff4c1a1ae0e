#pragma once

#include <string>
#include <vector>

#include "screens/model/display/screen_resources.h"

namespace model::display {

/// Where every layout, window and screen finds its pictures by name: in what the screen loaded
/// last, then in what was there before, and at the end in the system atlases.
class ScreenAssetsGroup final : public ILayoutAssets {
public:
    void addGroup(const Ref<ScreenResources>& group);
    /// Nothing happens when it isn't here.
    void removeGroup(const Ref<ScreenResources>& group);

    Ref<Texture> getTexture(const std::string& name) override;
    bool textureExists(const std::string& name) override;
    std::vector<Ref<Texture>> getTextures(const std::string& prefix) override;
    /// A layout that a screen loaded as a file. One that nobody has is an error.
    Ref<LayoutDescription> getExternalData(const std::string& key) override;

private:
    /// The newest first.
    std::vector<Ref<ScreenResources>> groups_;
};
using IScreenAssetsGroup = ScreenAssetsGroup;

}  // namespace model::display
