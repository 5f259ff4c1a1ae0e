#pragma once

#include "board/field/game_cell_view.h"
#include "match3/field/game_field.h"
#include "match3/notify/match3_signals.h"

namespace view::games {

/// The board on the screen: a view for each cell, and the layers in which their pictures lie. All
/// layers share one space, in which cell (0, 0) begins at (0, 0).
class GameFieldView : public Container, public virtual IReleasable {
public:
    /// Without an animation factory nothing moves by itself, as on the level editor's board.
    GameFieldView(Ref<GameField> gameField, Ref<GameGuiResourceManager> resources,
                  Ref<IAnimationFactory> animationFactory, Ref<GameObjectViewPool> itemViews,
                  Ref<Match3Signals> signals);

    GameField& gameField() const { return *gameField_; }
    GameGuiResourceManager& resourceManager() const { return *resources_; }
    IAnimationFactory* animationFactory() const { return animationFactory_.get(); }
    GameObjectViewPool& itemViewPool() const { return *itemViews_; }
    Match3Signals& signals() const { return *signals_; }

    // ---- Cells.

    /// Builds the views of the whole board.
    virtual void create(bool gameObjectsVisible = false);
    /// Row by row from the top, each from the left, holes included.
    std::span<const Ref<GameCellView>> cellsViews() const { return cellsViews_; }
    GameCellView& getCellView(const GameCell& cell) const {
        return *cellsViews_[static_cast<size_t>(cell.index())];
    }
    /// A cell outside the board is an error.
    GameCellView& getCellView(int row, int column) const {
        return getCellView(gameField_->getCell(row, column));
    }
    /// The upper left corner of a cell, also of one beyond the board.
    Point getCellPos(int row, int column) const {
        return {column * cellWidth(), row * cellHeight()};
    }
    double cellWidth() const { return resources_->cellWidth(); }
    double cellHeight() const { return resources_->cellHeight(); }

    // ---- What appears during play.

    /// The view joins that of the object's cell, unless another cell is given.
    GameComponentView& createComponentView(GameComponent& component, bool visible = false,
                                           const GameCell* cell = nullptr);
    /// Of the cell's own colour, unless another is given.
    GameItemView& createItemView(int row, int column, bool visible = false,
                                 GameItemType itemType = GameItemType::NONE);

    /// Whether no cell takes touches. On at first.
    bool locked() const { return locked_; }
    void setLocked(bool locked);

    // ---- Layers.

    /// Holds all of them; it is what shakes.
    Container& rootContainer() const { return *rootContainer_; }
    /// The floor: backs of the cells, edges, corners.
    Container& gameFieldBackContainer() const { return *back_; }
    Container& bottomComponentsContainer() const { return *bottomComponents_; }
    Container& cellShiningContainer() const { return *cellShining_; }
    Container& underItemsContainer() const { return *underItems_; }
    Container& itemsContainer() const { return *items_; }
    Container& topComponentsContainer() const { return *topComponents_; }
    Container& superTopComponentsContainer() const { return *superTopComponents_; }
    Container& tutorialBlockerContainer() const { return *tutorialBlockers_; }

    /// Takes all cells off the screen, and whatever else lies among them; `create` may follow.
    void release() override;

protected:
    /// Makes the view of a cell. Boards whose cells show more override it.
    virtual Ref<GameCellView> getCellViewInstance(GameCell& cell);
    /// Makes the view of the next cell, and puts its parts into their layers.
    virtual void createCellView(GameCell& cell, bool gameObjectsVisible);

private:
    void updateComponentsZOrder();
    Container& layerOf(const GameComponent& component) const;

    Ref<GameField> gameField_;
    Ref<GameGuiResourceManager> resources_;
    Ref<IAnimationFactory> animationFactory_;
    Ref<GameObjectViewPool> itemViews_;
    Ref<Match3Signals> signals_;
    std::vector<Ref<GameCellView>> cellsViews_;
    bool locked_ = true;

    // From the lowest.
    Container *rootContainer_, *back_;
    Container *cellBacks_, *cellEdges_, *cellCorners_;
    Container *bottomComponents_, *cellSelected_, *cellShining_, *underItems_, *items_;
    Container *topComponents_, *underSuperTopComponents_, *superTopComponents_, *tutorialBlockers_;
};

}  // namespace view::games
