/*
 * Hands out the board's pictures by texture name and takes them back for reuse. getImage takes a
 * released picture from the free list of that name and builds a new one only when the list is
 * empty; the getters for items, components, goals, hints and variants work out a name and go
 * through it. Films and variant counts are remembered by name as well.
 */
#include "board/field/game_gui_resource_manager.h"

#include "board/field/goal_icon.h"
#include "platform/core/random.h"

namespace view::games {

BoardImage::BoardImage(Ref<Texture> texture, const std::string& name, GameGuiResourceManager& home)
    : Image(std::move(texture)), home_(&home) {
    setName(name);
}

void BoardImage::release() {
    // Keeps the picture alive: removeFromParent drops the parent's reference, which may be the
    // last one.
    const Ref<BoardImage> self = this;
    removeFromParent();
    // A second release ends here, so a picture stands in its list at most once. When the manager
    // is gone, the picture isn't kept.
    if (free_ || !home_) return;
    free_ = true;
    // The name picks the list, so it must still be the name of the texture.
    home_->free_[name()].push_back(self);
}

GameGuiResourceManager::GameGuiResourceManager(Ref<ILayoutAssets> assets)
    : assets_(std::move(assets)) {
    const Ref<Texture> cell = getTexture(std::string(gameTexturesPrefix) + "cell");
    cellWidth_ = cell->width();
    cellHeight_ = cell->height();
}

FrameClip::Frames GameGuiResourceManager::getTextures(const std::string& prefix) {
    FrameClip::Frames& film = films_[prefix];
    if (!film) {
        // A film that can't be loaded is empty, and so over at once.
        std::vector<Ref<Texture>> frames;
        // The empty film is stored like a loaded one, so the next call for this prefix doesn't try
        // again.
        uncaught::guard([&] { frames = assets_->getTextures(prefix); });
        film = std::make_shared<const std::vector<Ref<Texture>>>(std::move(frames));
    }
    return film;
}

Ref<BoardImage> GameGuiResourceManager::getImage(const std::string& name, bool centred) {
    Ref<BoardImage> image;
    std::vector<Ref<BoardImage>>& free = free_[name];
    if (free.empty()) {
        image = make<BoardImage>(getTexture(name), name, *this);
    } else {
        image = std::move(free.back());
        free.pop_back();
        image->free_ = false;
        image->resetToDefaults();
        image->setName(name);
    }
    if (centred) {
        image->alignPivot();
        image->setPosition(cellWidth_ / 2, cellHeight_ / 2);
    }
    return image;
}

Ref<BoardImage> GameGuiResourceManager::getItemImage(GameItemType itemType, bool centred) {
    return getImage(gameTexturesPrefix + std::string(nameOf(itemType)), centred);
}

Ref<BoardImage> GameGuiResourceManager::getComponentImage(const std::string& id, bool centred) {
    return getImage(gameTexturesPrefix + id, centred);
}

Ref<BoardImage> GameGuiResourceManager::getHelpImage(const BoardImage& picture) {
    const std::string name = picture.name() + "h";
    return textureExists(name) ? getImage(name) : nullptr;
}

Ref<BoardImage> GameGuiResourceManager::getTaskImage(const std::string& taskId, bool centred) {
    return getImage(goalIconName(*assets_, BOARD_GOAL_ICONS, taskId), centred);
}

Ref<BoardImage> GameGuiResourceManager::getVariant(const std::string& name, bool centred) {
    // The count starts at 0 and grows until a number is missing. With NAME1 to NAME3 it stops at
    // 3, and the draw below gives 0 to 2, plus one.
    int& count = variants_[name];
    while (textureExists(name + std::to_string(count + 1))) ++count;
    const int variant = Random::shared().below(count) + 1;
    return getImage(name + std::to_string(variant), centred);
}

void GameGuiResourceManager::onDestroy() {
    free_.clear();
    films_.clear();
}

}  // namespace view::games
