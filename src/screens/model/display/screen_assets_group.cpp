#include "screens/model/display/screen_assets_group.h"

#include <algorithm>

#include "platform/display/texture.h"

namespace model::display {

void ScreenAssetsGroup::addGroup(const Ref<ScreenResources>& group) {
    groups_.insert(groups_.begin(), group);
}

void ScreenAssetsGroup::removeGroup(const Ref<ScreenResources>& group) {
    std::erase(groups_, group);
}

Ref<Texture> ScreenAssetsGroup::getTexture(const std::string& name) {
    for (const Ref<ScreenResources>& each : groups_) {
        if (each->textureExists(name)) return each->getTexture(name);
    }
    throw MissingTexture(name);
}

bool ScreenAssetsGroup::textureExists(const std::string& name) {
    return std::ranges::any_of(groups_,
                               [&](const auto& each) { return each->textureExists(name); });
}

std::vector<Ref<Texture>> ScreenAssetsGroup::getTextures(const std::string& prefix) {
    std::vector<Ref<Texture>> all;
    for (const Ref<ScreenResources>& group : groups_) {
        // A screen may name a system atlas once more; its films mustn't play twice for that.
        const auto newer = static_cast<std::ptrdiff_t>(all.size());
        for (const Ref<Texture>& each : group->getTextures(prefix)) {
            const auto same = [&](const Ref<Texture>& known) {
                return known->gpu() == each->gpu() && known->name() == each->name();
            };
            if (std::none_of(all.begin(), all.begin() + newer, same)) all.push_back(each);
        }
    }
    return all;
}

Ref<LayoutDescription> ScreenAssetsGroup::getExternalData(const std::string& key) {
    for (const Ref<ScreenResources>& each : groups_) {
        if (const Ref<LayoutDescription> layout = each->getExternalData(key)) return layout;
    }
    return ILayoutAssets::getExternalData(key);
}

}  // namespace model::display
