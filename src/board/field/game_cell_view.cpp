/*
 * Keeps the views that show one cell: its floor, its item and its components. Touches and drags on
 * them go out as signals that name the cell. For swaps and moves a plan tells which views leave;
 * they are collected, taken out and put into the other cell without being released. Views
 * destroyed by a hit leave the cell too, but wait in a list until releaseAllDestroyed(), so they
 * can still be seen in their animations. init() has to follow the constructor, as it connects the
 * selection and makes the floor.
 */
#include "board/field/game_cell_view.h"

#include <algorithm>

#include "board/animations/animation_factory.h"
#include "board/components/game_component_view_type.h"
#include "board/field/game_field_view.h"
#include "match3/components/multicell/multicell_game_component.h"
#include "match3/notify/match3_signals.h"

namespace view::games {

GameCellView::GameCellView(GameFieldView& board, GameCell& cell, const Point& place)
    : board_(board), cell_(cell), cellPos_(place) {}

void GameCellView::init() {
    cell_.selectionChanged().add(this, [this] { setSelected(cell_.selected()); });
    // Such a cell gets no floor, which is why `backView_` is checked for null wherever it is used
    // later.
    if (!cell_.isGameCell()) return;
    backView_ = make<GameCellBackView>(cell_, board_.resourceManager());
    backView_->setCellPos(cellPos_);
    join(*backView_);
}

// ---- What is there.

/// A view speaks for the cell that took it in last. The cell that gives it up doesn't disconnect
/// it: in a swap that comes second, and would silence the new cell.
void GameCellView::join(TouchableView& surface) {
    // A third of a cell's width: 30 where cells are 90 wide.
    surface.setMinMoveOffset(board_.cellWidth() / 3);
    surface.setSignalListener(
        this, [this] { board_.signals().get<NtfGameCellTouched>().dispatch(&cell_); },
        [this](const Point& way) {
            board_.signals().get<NtfGameCellObjectMoved>().dispatch(&cell_, way.x, way.y);
        });
}

// The former view is dropped, not released. A caller who still needs it must hold a reference of
// its own.
void GameCellView::setItemView(Ref<GameItemView> view) {
    itemView_ = std::move(view);
    if (itemView_) join(*itemView_);
}

GameItemView& GameCellView::createItemView(bool visible, GameItemType itemType) {
    // NONE stands for the type that the model has in this cell; another value shows that type
    // instead.
    if (itemType == GameItemType::NONE) itemType = cell_.itemType();
    const Ref<GameItemView> view = board_.itemViewPool().getGameItemView(itemType);
    view->setPosition(cellPos_);
    view->setVisible(visible);
    setItemView(view);
    return *view;
}

void GameCellView::removeItemView(bool release) {
    // This reference keeps the view alive once the cell has let go of it. Without `release` it is
    // merely detached.
    const Ref<GameItemView> view = itemView_;
    setItemView(nullptr);
    if (view && release) view->release();
}

GameObjectView* GameCellView::pieceView() const {
    // The item comes first, then the first component that is specified to go with an item. A cell
    // with neither gives null.
    if (itemView_) return itemView_.get();
    for (const Ref<GameComponentView>& each : componentsViews_) {
        if (each->component().specification().isAssociatingWithGameItem) return each.get();
    }
    return nullptr;
}

GameComponentView* GameCellView::getComponentViewByName(std::string_view name) const {
    for (const Ref<GameComponentView>& each : componentsViews_) {
        if (each->component().name() == name) return each.get();
    }
    return nullptr;
}

GameComponentView* GameCellView::getComponentView(const GameComponent& component) const {
    for (const Ref<GameComponentView>& each : componentsViews_) {
        if (&each->component() == &component) return each.get();
    }
    return nullptr;
}

GameComponentView& GameCellView::createComponentView(GameComponent& component, bool visible,
                                                     std::optional<int> level) {
    const GameComponentParams& params = component.params();
    const bool stages = component.specification().hasDestroyStagesCount;
    // A level passed in wins over this. Otherwise a component with destroy stages starts at its
    // initial stage and others at their level: with stage 3 and level 1, that is 3 or 1.
    const int first = stages ? params.destroyStageInitialValue : params.level;
    const GameComponentViewType& kind = GameComponentViewType::of(component.type());
    const Ref<GameComponentView> view = kind.componentViewClass(
        {&component, level.value_or(first), board_.resourceManager(), board_.animationFactory()});
    view->setPosition(cellPos_);
    view->setVisible(visible);
    addComponentView(view);
    return *view;
}

void GameCellView::addComponentView(Ref<GameComponentView> view) {
    join(*view);
    componentsViews_.push_back(std::move(view));
}

void GameCellView::removeComponentView(GameComponentView& view, bool release) {
    const auto found = std::ranges::find(componentsViews_, &view, &Ref<GameComponentView>::get);
    // A view that isn't in this cell is left alone and not released either.
    if (found == componentsViews_.end()) return;
    // Held here because erasing may drop the last other reference, and `view` with it.
    const Ref<GameComponentView> removed = *found;
    componentsViews_.erase(found);
    if (release) removed->release();
}

Image& GameCellView::tutorialBlockerView() {
    // Made on first use and then kept. It starts hidden, so the caller has to show it.
    if (!tutorialBlocker_) {
        tutorialBlocker_ =
            board_.resourceManager().getComponentImage("cell_tutorial_locker", false);
        tutorialBlocker_->setPosition(cellPos_);
        tutorialBlocker_->setVisible(false);
        tutorialBlocker_->setTouchable(false);
        board_.tutorialBlockerContainer().addChild(tutorialBlocker_);
    }
    return *tutorialBlocker_;
}

BaseFrameClip& GameCellView::blowShineView() {
    // Made on demand like the blocker, but it comes from the animation factory and goes back there
    // in release().
    if (!blowShine_) {
        blowShine_ = board_.animationFactory()->getAnimation("game_m3anim_cell_flash_", false, 11);
        blowShine_->setPosition(cellPos_);
        blowShine_->setVisible(false);
        blowShine_->setTouchable(false);
        board_.cellShiningContainer().addChild(blowShine_);
    }
    return *blowShine_;
}

// ---- Moves.

SwapingViews GameCellView::getSwapingViews(const CellSwapPlan& plan) const {
    // One entry for each target of the plan, null where the cell has no view for it;
    // setSwapingViews() skips those. Though const, this also sets the blocked state of the views
    // it finds.
    SwapingViews views;
    if (plan.hasItemTarget) {
        views.emplace_back(itemView_);
        if (itemView_) itemView_->setBlocked(plan.itemBlocked);
    }
    for (const CellSwapTarget& each : plan.components) {
        GameComponentView* view = getComponentView(*each.targetComponent);
        views.emplace_back(view);
        if (view) view->setBlocked(each.blocked);
    }
    return views;
}

void GameCellView::setSwapingViews(const SwapingViews& views, const CellSwapPlan* plan) {
    if (plan) {
        // What leaves must go before anything arrives. The views are looked up in the cell's
        // present state, so an item that had already arrived would be taken for the one that
        // leaves. Without a plan nothing is taken out.
        for (const Ref<GameObjectView>& each : getSwapingViews(*plan)) {
            if (each == itemView_) itemView_ = nullptr;
            std::erase(componentsViews_, each);
        }
    }
    for (const Ref<GameObjectView>& each : views) {
        if (!each) continue;
        if (const Ref<GameItemView> item = cast<GameItemView>(each)) {
            setItemView(item);
        } else {
            addComponentView(cast<GameComponentView>(each));
        }
    }
}

void GameCellView::swapWith(GameCellView& other, const SwapPlan& plan) {
    const CellSwapPlan& own = plan.getCellSwapPlan(cell_);
    const CellSwapPlan& others = plan.getCellSwapPlan(other.cell_);
    // Collected before this cell changes. The other cell's views are likewise read before they are
    // set here, so for a moment both cells hold them and none is lost.
    const SwapingViews views = getSwapingViews(own);
    setSwapingViews(other.getSwapingViews(others), &own);
    other.setSwapingViews(views, &others);
}

// One way only: the other cell gives nothing back. Its components stay, but an arriving item view
// takes the place of its item view.
void GameCellView::moveTo(GameCellView& other, const CellSwapPlan& plan) {
    const SwapingViews views = getSwapingViews(plan);
    setSwapingViews({}, &plan);
    other.setSwapingViews(views, nullptr);
}

// ---- Hits.

void GameCellView::onDestroyerApplied(DestroyerType destroyer, const DestroyTargets& targets) {
    for (const DestroyTarget& each : targets) {
        // A target without a component means the item itself.
        if (!each.targetComponent) {
            if (itemView_) addObjectToRelease(itemView_);
            setItemView(nullptr);
            continue;
        }
        GameComponent& component = *each.targetComponent;
        // An object of several cells is drawn by the first, whichever of them is hit.
        const MulticellGameComponent* large = component.asMulticell();
        GameCellView& home = large ? board_.getCellView(*large->baseCell()) : *this;
        // A large object is sought by name in its base cell, so it is found even if its view was
        // made from another component object than the one that was hit. Others are matched by
        // identity.
        GameComponentView* view =
            large ? home.getComponentViewByName(component.name()) : getComponentView(component);
        if (!view) continue;
        // Types with a destroy animation class of their own aren't told of the hit here. The
        // others are, and what they hand back waits for its release.
        if (!GameComponentViewType::of(component.type()).componentDestroyAnimationClass) {
            for (const Ref<Object>& rest : view->onDestroyerApplied(destroyer, each)) {
                addObjectToRelease(rest);
            }
        }
        if (each.targetComponentDestroyed() && component.specification().removeOnDestroy) {
            // Put on the list first, which keeps the view alive when its cell drops it. It waits
            // in the cell that was hit, even if another one drew it.
            addObjectToRelease(view);
            home.removeComponentView(*view);
        }
    }
}

void GameCellView::addObjectToRelease(const Ref<Object>& object) {
    // A destroyed view still shows, but a player who doesn't wait must be able to touch what lies
    // there by then.
    if (const Ref<GameObjectView> view = cast<GameObjectView>(object)) view->setTouchable(false);
    // An object may be handed in twice, as a leftover and as the view itself, but must be released
    // once.
    if (std::ranges::find(waitingForRelease_, object) == waitingForRelease_.end()) {
        waitingForRelease_.push_back(object);
    }
}

void GameCellView::releaseAllDestroyed() {
    while (!waitingForRelease_.empty()) {
        const Ref<Object> object = std::move(waitingForRelease_.back());
        // Taken off the list before its release, so the list holds only what is still to be done.
        // The last one in goes first.
        waitingForRelease_.pop_back();
        // Objects that can release themselves do so; plain display objects are just taken off the
        // screen.
        if (const Ref<IReleasable> releasable = cast<IReleasable>(object)) {
            releasable->release();
        } else if (const Ref<DisplayObject> shown = cast<DisplayObject>(object)) {
            shown->removeFromParent();
        }
    }
}

// ---- The player.

void GameCellView::setSelected(bool selected) {
    if (backView_) backView_->setSelected(selected);
    // Only component views that can show a selection are told; the item view takes no part.
    for (const Ref<GameComponentView>& each : componentsViews_) {
        if (const Ref<ISelectable> selectable = cast<ISelectable>(each)) {
            selectable->setSelected(selected);
        }
    }
}

void GameCellView::setEnabled(bool enabled) {
    if (enabled_ == enabled) return;
    enabled_ = enabled;
    if (backView_) backView_->setEnabled(enabled);
    if (itemView_) itemView_->setEnabled(enabled);
    for (const Ref<GameComponentView>& each : componentsViews_) each->setEnabled(enabled);
}

void GameCellView::release() {
    // Destroyed views are no longer among the item and component views, so the steps below
    // wouldn't reach them.
    releaseAllDestroyed();
    if (backView_) backView_->release();
    removeItemView(true);
    while (!componentsViews_.empty()) removeComponentView(*componentsViews_.back(), true);
    if (tutorialBlocker_) tutorialBlocker_->release();
    if (!blowShine_) return;
    // The effect is stopped before its clip goes back to the factory. The exchange clears the
    // field, so the clip isn't handed back twice.
    board_.animationFactory()->stopEffect(*blowShine_);
    board_.animationFactory()->releaseAnimation(*std::exchange(blowShine_, nullptr));
}

}  // namespace view::games
