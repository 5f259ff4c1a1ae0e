#pragma once

#include "board/field/game_gui_resource_manager.h"
#include "editor/package.h"

namespace view::match3Editor {

/// The pictures of the board, and the three marks that only the editor puts on cells.
class Match3EditorResourceManager final : public games::GameGuiResourceManager {
public:
    using GameGuiResourceManager::GameGuiResourceManager;

    Ref<Texture> editorCellNoneTexture() const { return getTexture(NONE); }
    Ref<Texture> editorCellGeneratorTexture() const { return getTexture(GENERATOR); }

    // The marks lie in the corner of a cell, and go back to their pools by `release()`.
    Ref<games::BoardImage> getEditorCellSelectedImage() { return getImage(SELECTED, false); }
    Ref<games::BoardImage> getEditorCellNoneImage() { return getImage(NONE, false); }
    Ref<games::BoardImage> getEditorCellGeneratorImage() { return getImage(GENERATOR, false); }

    /// The picture of an item or a board object by its id, or null where the art has none.
    Ref<Texture> findTexture(std::string_view id) const {
        const std::string name = gameTexturesPrefix + std::string(id);
        return textureExists(name) ? getTexture(name) : nullptr;
    }

private:
    static constexpr const char* SELECTED = "match3_editor_cell_selected";
    static constexpr const char* NONE = "match3_editor_cell_none";
    static constexpr const char* GENERATOR = "match3_editor_cell_generator";
};

using IMatch3EditorResourceManager = Match3EditorResourceManager;

}  // namespace view::match3Editor
