/*
 * Builds a view for each cell of the field and spreads its parts over a fixed stack of layers, so
 * that the layer, not the cell, decides first what covers what. The constructor stacks the layers,
 * `create` fills them, and the two methods for play add single views later. `getCellView` finds a
 * view by the cell's index, so `create` relies on the field giving its cells in index order and on
 * an empty list, which `release` leaves behind.
 */
#include "board/field/game_field_view.h"

#include "board/animations/animation_factory.h"
#include "match3/components/multicell/multicell_game_component.h"

namespace view::games {
namespace {

using enum GameComponentType;

// The parent keeps the layer alive after the local reference ends, so the plain pointer is good as
// long as the layer stays there.
Container* addLayer(Container& to) {
    const Ref<Container> layer = make<Container>();
    to.addChild(layer);
    return layer.get();
}

// Adding a child to its own parent again puts it last, above its siblings. Null is accepted, so a
// lookup that found nothing can be passed straight in; a view must already lie in a layer.
void bringToFront(GameComponentView* view) {
    if (view) view->parent()->addChild(view);
}

/// After a move that couldn't be shown, a layer holds views that no cell knows of.
void emptyLayer(Container& layer) {
    // Walks over a copy, because releasing a view may change the layer's own list of children.
    const std::vector<Ref<DisplayObject>> left(layer.children().begin(), layer.children().end());
    for (const Ref<DisplayObject>& each : left) {
        if (const Ref<GameObjectView> view = cast<GameObjectView>(each)) view->release();
    }
    layer.removeChildren();
}

}  // namespace

// Members are initialised in the order in which the header declares them, whatever the order here.
// That order is the stacking: each `addLayer` puts its layer above the one before, and a parent
// must be declared before its children.
GameFieldView::GameFieldView(Ref<GameField> gameField, Ref<GameGuiResourceManager> resources,
                             Ref<IAnimationFactory> animationFactory,
                             Ref<GameObjectViewPool> itemViews, Ref<Match3Signals> signals)
    : gameField_(std::move(gameField)),
      resources_(std::move(resources)),
      animationFactory_(std::move(animationFactory)),
      itemViews_(std::move(itemViews)),
      signals_(std::move(signals)),
      rootContainer_(addLayer(*this)),
      back_(addLayer(*rootContainer_)),
      cellBacks_(addLayer(*back_)),
      cellEdges_(addLayer(*back_)),
      cellCorners_(addLayer(*back_)),
      bottomComponents_(addLayer(*rootContainer_)),
      cellSelected_(addLayer(*rootContainer_)),
      cellShining_(addLayer(*rootContainer_)),
      underItems_(addLayer(*rootContainer_)),
      items_(addLayer(*rootContainer_)),
      topComponents_(addLayer(*rootContainer_)),
      underSuperTopComponents_(addLayer(*rootContainer_)),
      superTopComponents_(addLayer(*rootContainer_)),
      tutorialBlockers_(addLayer(*rootContainer_)) {}

// ---- Cells.

void GameFieldView::create(bool gameObjectsVisible) {
    for (GameCell& each : gameField_->gameCells()) createCellView(each, gameObjectsVisible);
    // Has to wait until all cells are in, as the parts of a later cell are added above those of an
    // earlier one.
    updateComponentsZOrder();
    // New cell views take no touches, and `setLocked` acts only on a change, so the present state
    // is handed to them here.
    for (const Ref<GameCellView>& each : cellsViews_) each->setEnabled(!locked_);
}

Ref<GameCellView> GameFieldView::getCellViewInstance(GameCell& cell) {
    return make<GameCellView>(*this, cell, getCellPos(cell.rowIndex(), cell.columnIndex()));
}

void GameFieldView::createCellView(GameCell& cell, bool gameObjectsVisible) {
    GameCellView& view = *cellsViews_.emplace_back(getCellViewInstance(cell));
    // A hole has no back. Edges and corners get layers of their own, so that the back of a cell
    // added later can't cover them.
    if (const GameCellBackView* back = view.backView()) {
        for (const Ref<BoardImage>& each : back->corners()) cellCorners_->addChild(each);
        for (const Ref<BoardImage>& each : back->edges()) cellEdges_->addChild(each);
        cellBacks_->addChild(view.backView());
        cellSelected_->addChild(back->selectedImage());
    }
    if (view.cell().hasItem()) items_->addChild(&view.createItemView(gameObjectsVisible));
    for (const Ref<GameComponent>& each : view.cell().components()) {
        const MulticellGameComponent* multicell = each->asMulticell();
        // An object of several cells is listed in each of them, but only its base cell draws it;
        // otherwise it would appear once per cell.
        if (multicell && multicell->baseCell() != &view.cell()) continue;
        // The present level is given, so an object that has already been hit is drawn as it is now
        // and not as it began.
        layerOf(*each).addChild(
            &view.createComponentView(*each, gameObjectsVisible, each->level()));
    }
}

Container& GameFieldView::layerOf(const GameComponent& component) const {
    constexpr GameComponentTypes superTop = {PORTAL, CLOVER, ANT_PORTAL};
    // The special types are tested before the general rule: an `ANT` goes under the items whatever
    // its specification says.
    if (superTop.has(component.type())) return *superTopComponents_;
    if (component.type() == RABBIT_IN_BUSHES) return *underSuperTopComponents_;
    if (component.type() == ANT) return *underItems_;
    return component.specification().isUnderGameItem ? *bottomComponents_ : *topComponents_;
}

/// Thunderbolts lie above what else is in their layer, and portals above clovers, whichever of
/// their cells comes first.
void GameFieldView::updateComponentsZOrder() {
    for (const Ref<GameCellView>& each : cellsViews_) {
        // Only a thunderbolt on top of its cell is raised.
        const GameComponent* top = each->cell().getTopComponent();
        if (top && top->type() == THUNDERBOLT) bringToFront(each->getComponentView(*top));
        bringToFront(each->getComponentViewByName(nameOf(PORTAL)));
        bringToFront(each->getComponentViewByName(nameOf(ANT_PORTAL)));
    }
}

void GameFieldView::setLocked(bool locked) {
    if (locked_ == locked) return;
    locked_ = locked;
    for (const Ref<GameCellView>& each : cellsViews_) each->setEnabled(!locked);
}

// ---- What appears during play.

GameComponentView& GameFieldView::createComponentView(GameComponent& component, bool visible,
                                                      const GameCell* cell) {
    GameCellView& place = getCellView(cell ? *cell : *component.cell());
    GameComponentView& view = place.createComponentView(component, visible);
    const bool under = component.specification().isUnderGameItem;
    (under ? bottomComponents_ : topComponents_)->addChild(&view);
    return view;
}

GameItemView& GameFieldView::createItemView(int row, int column, bool visible,
                                            GameItemType itemType) {
    GameItemView& view = getCellView(row, column).createItemView(visible, itemType);
    items_->addChild(&view);
    return view;
}

void GameFieldView::release() {
    for (const Ref<GameCellView>& each : cellsViews_) each->release();
    cellsViews_.clear();
    // The cells have released their own views by now. What is left in the layers of the game
    // objects belongs to no cell and would otherwise stay on the screen under the next `create`.
    for (Container* layer : {bottomComponents_, underItems_, items_, topComponents_,
                             underSuperTopComponents_, superTopComponents_}) {
        emptyLayer(*layer);
    }
}

}  // namespace view::games
