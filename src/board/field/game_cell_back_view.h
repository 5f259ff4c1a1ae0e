#pragma once

#include "board/field/game_gui_resource_manager.h"
#include "board/field/touchable_view.h"
#include "match3/field/game_cell.h"

namespace view::games {

/// The floor of a cell, which takes touches where nothing else lies, with its share of the board's
/// outline and the light that shows that it is selected. These lie in layers of their own.
class GameCellBackView final : public TouchableView, public ISelectable {
public:
    GameCellBackView(const GameCell& cell, GameGuiResourceManager& resources);

    const std::vector<Ref<BoardImage>>& edges() const { return edges_; }
    const std::vector<Ref<BoardImage>>& corners() const { return corners_; }
    const Ref<BoardImage>& selectedImage() const { return selectedImage_; }

    /// Moves the floor, the outline and the light to a place.
    void setCellPos(const Point& place);

    bool selected() const override { return selectedImage_->visible(); }
    void setSelected(bool selected) override { selectedImage_->setVisible(selected); }

    void release() override;

private:
    Ref<BoardImage> backImage_;
    Ref<BoardImage> selectedImage_;
    std::vector<Ref<BoardImage>> edges_;
    std::vector<Ref<BoardImage>> corners_;
};

}  // namespace view::games
