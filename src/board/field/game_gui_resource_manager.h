#pragma once

#include <string>
#include <unordered_map>

#include "board/releasable.h"
#include "match3/field/kinds.h"
#include "platform/controls/layout_builder.h"
#include "platform/display/frame_clip.h"

namespace view::games {

class GameGuiResourceManager;

/// A picture of the board. Released, it waits under its name until somebody wants the same again.
class BoardImage final : public Image, public virtual IReleasable {
public:
    BoardImage(Ref<Texture> texture, const std::string& name, GameGuiResourceManager& home);

    void release() override;

private:
    friend class GameGuiResourceManager;

    Weak<GameGuiResourceManager> home_;
    bool free_ = false;
};

/// All pictures of the board, by name: "game_match3_" and the name of an item or a board object,
/// "game_m3anim_" and more for films. Levels show and hide the same pictures thousands of times, so
/// those that come back are handed out again.
class GameGuiResourceManager : public virtual Object {
public:
    static constexpr const char* gameTexturesPrefix = "game_match3_";

    explicit GameGuiResourceManager(Ref<ILayoutAssets> assets);

    /// The size of an ordinary cell's back.
    double cellWidth() const { return cellWidth_; }
    double cellHeight() const { return cellHeight_; }

    bool textureExists(const std::string& name) const { return assets_->textureExists(name); }
    Ref<Texture> getTexture(const std::string& name) const { return assets_->getTexture(name); }
    /// All textures whose names begin with `prefix`, in the order of their names: a film. All who
    /// ask for the same one share it.
    FrameClip::Frames getTextures(const std::string& prefix);

    /// By its full name. Centred, it stands in the middle of a cell that begins at (0, 0);
    /// otherwise in its corner.
    Ref<BoardImage> getImage(const std::string& name, bool centred = true);
    Ref<BoardImage> getItemImage(GameItemType itemType, bool centred = true);
    /// By the id of a board object.
    Ref<BoardImage> getComponentImage(const std::string& id, bool centred = true);
    /// The brighter picture that a hint blinks over this one. Null where the art has none.
    Ref<BoardImage> getHelpImage(const BoardImage& picture);
    /// The icon of a goal. Without one of its own it shows the item or the object that it wants.
    Ref<BoardImage> getTaskImage(const std::string& taskId, bool centred = true);
    /// One of the pictures NAME1, NAME2 and so on: things that come often look a little different
    /// each time.
    Ref<BoardImage> getVariant(const std::string& name, bool centred = true);

protected:
    void onDestroy() override;

private:
    friend class BoardImage;

    Ref<ILayoutAssets> assets_;
    double cellWidth_;
    double cellHeight_;
    std::unordered_map<std::string, FrameClip::Frames> films_;
    std::unordered_map<std::string, int> variants_;
    std::unordered_map<std::string, std::vector<Ref<BoardImage>>> free_;
};

using IGameGuiResourceManager = GameGuiResourceManager;
using IGameResourceManager = GameGuiResourceManager;

}  // namespace view::games
