#pragma once

#include <span>
#include <vector>

#include "board/components/game_component_view.h"
#include "board/field/game_cell_back_view.h"
#include "board/field/game_item_view.h"
#include "match3/field/game_cell.h"

namespace view::games {

class BaseFrameClip;
class GameFieldView;

/// Views that leave a cell together, in the order of the plan that moves them: the item first. Null
/// where the cell has no view: an object of several cells is drawn by one of them.
using SwapingViews = std::vector<Ref<GameObjectView>>;

/// What is on the screen of one cell: its back, its item and its board objects, which lie spread
/// over the layers of the board view.
///
/// Who moves a view on the screen also hands it from cell view to cell view, so that each always
/// knows what lies on its cell in the picture, which is often behind the model. What was destroyed
/// stays until the move is over.
class GameCellView : public virtual Object {
public:
    GameCellView(GameFieldView& board, GameCell& cell, const Point& place);
    void init() override;

    GameCell& cell() const { return cell_; }
    /// The upper left corner, in the space that all layers of the board share.
    const Point& cellPos() const { return cellPos_; }
    double x() const { return cellPos_.x; }
    double y() const { return cellPos_.y; }

    // ---- What is there.

    /// Null for a hole.
    GameCellBackView* backView() const { return backView_.get(); }

    GameItemView* itemView() const { return itemView_.get(); }
    /// Takes the item's view in. The one before is neither released nor taken off the screen.
    void setItemView(Ref<GameItemView> view);
    /// Takes an item view out of the pool, of the cell's own colour unless another is given. The
    /// board view gives it its layer.
    GameItemView& createItemView(bool visible = true, GameItemType itemType = GameItemType::NONE);
    void removeItemView(bool release = false);

    /// The item, or what stands for one, or null.
    GameObjectView* pieceView() const;

    std::span<const Ref<GameComponentView>> componentsViews() const { return componentsViews_; }
    /// The first one of that kind, or null.
    GameComponentView* getComponentViewByName(std::string_view name) const;
    GameComponentView* getComponentView(const GameComponent& component) const;
    /// Makes the view of an object, which shows it as that began, unless another level is given.
    GameComponentView& createComponentView(GameComponent& component, bool visible = true,
                                           std::optional<int> level = {});
    void addComponentView(Ref<GameComponentView> view);
    void removeComponentView(GameComponentView& view, bool release = false);

    /// Lights the cell up when a powerup clears it. Hidden until then.
    BaseFrameClip& blowShineView();
    /// Darkens the cell when a tutorial keeps it from the player. Hidden at first.
    Image& tutorialBlockerView();

    // ---- Moves. The views stay where they are on the screen.

    SwapingViews getSwapingViews(const CellSwapPlan& plan) const;
    /// Takes the views in. What the plan takes away, if there is one, is given up first.
    void setSwapingViews(const SwapingViews& views, const CellSwapPlan* plan);
    void swapWith(GameCellView& other, const SwapPlan& plan);
    void moveTo(GameCellView& other, const CellSwapPlan& plan);

    // ---- Hits.

    /// Forgets what a hit removed and keeps it for `releaseAllDestroyed`. The animation of the hit
    /// must have been made by then.
    void onDestroyerApplied(DestroyerType destroyer, const DestroyTargets& targets);
    /// Keeps anything that shall go once the move is over. Repeating it does nothing.
    void addObjectToRelease(const Ref<Object>& object);
    void releaseAllDestroyed();

    // ---- The player.

    /// Whether the cell takes touches. Off at first; a view that comes into the cell later follows
    /// only with the next change.
    bool enabled() const { return enabled_; }
    virtual void setEnabled(bool enabled);

    /// Takes everything off the screen.
    virtual void release();

protected:
    virtual void setSelected(bool selected);
    /// Touches on the surface count as touches on this cell.
    void join(TouchableView& surface);

private:
    GameFieldView& board_;
    GameCell& cell_;
    Point cellPos_;
    bool enabled_ = false;
    Ref<GameCellBackView> backView_;
    Ref<GameItemView> itemView_;
    std::vector<Ref<GameComponentView>> componentsViews_;
    Ref<BoardImage> tutorialBlocker_;
    Ref<BaseFrameClip> blowShine_;
    std::vector<Ref<Object>> waitingForRelease_;
};

using IGameCellView = GameCellView;

}  // namespace view::games
