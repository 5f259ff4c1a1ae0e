/*
 * Builds a cell's floor, its selection light and its pieces of outline, and moves and releases
 * them together. Only the floor is added as a child here. The light and the outline don't follow
 * this view by themselves, so setCellPos() and release() handle them one by one.
 */
#include "board/field/game_cell_back_view.h"

#include "board/field/outline.h"

namespace view::games {

GameCellBackView::GameCellBackView(const GameCell& cell, GameGuiResourceManager& resources)
    : backImage_(resources.getComponentImage("cell", false)),
      selectedImage_(resources.getComponentImage("cell_selected", false)) {
    addChild(backImage_);
    selectedImage_->setTouchable(false);
    selectedImage_->setVisible(false);

    DirectionTypes neighbours;
    // The set of sides with a neighbour decides which outline pieces this cell gets.
    for (const auto& [direction, name] : Names<DirectionType>::all) {
        if (cell.hasNeighborCell(direction)) neighbours = neighbours | DirectionTypes{direction};
    }
    const auto place = [&](const GameCellBackEdgeType& piece) {
        if (!piece.shouldExist(neighbours)) return;
        const Ref<BoardImage> image =
            resources.getVariant("game_match3_cell_" + std::string(piece.id));
        // Anchors are fractions of a cell, counted from the origin: 0.5 in a cell 80 wide gives
        // 40. setCellPos() later shifts the piece to its cell.
        image->setPosition(piece.anchor.x * resources.cellWidth(),
                           piece.anchor.y * resources.cellHeight());
        image->setTouchable(false);
        (piece.isCorner ? corners_ : edges_).push_back(image);
    };
    for (const GameCellBackEdgeType& each : outline::pieces) place(each);
    place(outline::innerCornerEdge);
}

void GameCellBackView::setCellPos(const Point& place) {
    // Taken before setPosition() changes x() and y(). Pieces move by the difference and so keep
    // their offsets: from (100, 50) to (100, 80) each goes down by 30.
    const Point way = place - Point{x(), y()};
    setPosition(place);
    selectedImage_->setPosition(place);
    for (const auto* list : {&edges_, &corners_}) {
        for (const Ref<BoardImage>& each : *list) {
            each->setPosition(each->x() + way.x, each->y() + way.y);
        }
    }
}

void GameCellBackView::release() {
    TouchableView::release();
    backImage_->release();
    selectedImage_->release();
    for (auto* list : {&edges_, &corners_}) {
        for (const Ref<BoardImage>& each : *list) each->release();
        list->clear();
    }
}

}  // namespace view::games
