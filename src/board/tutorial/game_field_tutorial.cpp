/*
 * Runs a queue of lesson items on the open board. next() takes an item, sends its signal or has
 * find() turn it into a concrete move, and show() darkens the other cells and starts the hand. The
 * touch and move handlers compare the player's input with shown_; once the move is made, letGo()
 * clears the hints and releases the board before the move is passed on. The applied destroy plan
 * lights the cells up, and the end of the board's animations calls next() again. hold_ suspends
 * the player's interaction from one move to the next.
 */
#include "board/tutorial/game_field_tutorial.h"

#include <algorithm>

#include "board/animations/hint/next_move_helper.h"
#include "match3/components/multicell/multicell_game_component.h"
#include "match3/fitter/fitter.h"
#include "match3/level/level_scope.h"
#include "match3/powerups/bomb.h"
#include "match3/powerups/game_powerups_manager.h"
#include "match3/powerups/powerup_activator.h"

namespace view::games {
namespace {

/// In this order: a neighbour to the side is easier to see.
constexpr DirectionType BLENDER_DIRECTIONS[] = {DirectionType::LEFT, DirectionType::RIGHT,
                                                DirectionType::TOP, DirectionType::BOTTOM};

// Matches, whole objects and the two cells of the move can overlap, so each cell is checked by its
// address before it goes in.
void addOnce(std::vector<GameCell*>& cells, GameCell* cell) {
    if (std::ranges::find(cells, cell) == cells.end()) cells.push_back(cell);
}

/// What the plan hits of one kind, whole objects.
void addObjects(const DestroyPlan& plan, GameComponentType kind, std::vector<GameCell*>& cells) {
    for (const DestroyWave& wave : plan.waves) {
        for (const DestroyNode& node : wave.nodes) {
            const DestroyTarget* target = node.getDestroyTargetForComponentType(kind);
            if (!target) continue;
            addOnce(cells, node.cell);
            const MulticellGameComponent* multicell = target->targetComponent->asMulticell();
            if (!multicell) continue;
            // One hit is enough to light the whole object: if a wave reaches one cell of a
            // four-cell object, the other three are added as well.
            for (GameCell* each : multicell->componentUnitsCells()) addOnce(cells, each);
        }
    }
}

}  // namespace

GameFieldTutorial::GameFieldTutorial(Inject in, std::vector<GameFieldTutorialItem> items)
    : signals_(*in.get<Match3Signals>()),
      level_(in),
      board_(in),
      told_(in),
      boosters_(in),
      hands_(in),
      items_(items.begin(), items.end()) {}

void GameFieldTutorial::init() {
    // Released in onDestroy(), so the lesson has to end through destroy() to be freed.
    self_ = this;
    signals_.get<NtfGameCompleted>().add(this, [this] { destroy(); });
    signals_.get<NtfGameCellTouched>().add(this, [this](GameCell* cell) { onCellTouched(*cell); });
    signals_.get<NtfGameCellObjectMoved>().add(
        this, [this](GameCell* cell, double x, double y) { onCellMoved(*cell, x, y); });
    signals_.get<NtfDestroyPlanApplied>().add(this, [this] { lightUp(); });
    board_->animationQueue().allAnimationsCompleted.add(this, [this] { next(); });
    // With animations still playing, the completion handler above starts the first item instead.
    if (!board_->animationQueue().playing()) next();
}

void GameFieldTutorial::breakOff() {
    if (destroyed() || board_->destroyed()) return;
    // With the queue emptied first, next() takes no new hold after letGo() has released the old
    // one; it lights up what is dark and then destroys the lesson.
    items_.clear();
    letGo();
    next();
}

void GameFieldTutorial::onDestroy() {
    // The member is emptied before the release, so code that gets back here during that call finds
    // nothing left to release.
    if (hold_) std::exchange(hold_, nullptr)->release();
    if (hand_) std::exchange(hand_, nullptr)->release();
    // Comes last, since this may be the reference that keeps the object alive.
    self_ = nullptr;
}

// ---- From item to item.

void GameFieldTutorial::next() {
    // From here on the player waits for the next item, also while the board lights up.
    if (!hold_ && !items_.empty()) hold_ = board_->suspendUserInteraction(this);
    // lightUp() empties dark_ before the animation starts, so the second call of next() gets past
    // this point. The weak reference covers a lesson that is destroyed in the meantime.
    if (!dark_.empty()) {
        return lightUp([self = Weak(this)] {
            if (self) self->next();
        });
    }
    if (items_.empty()) return destroy();
    // A copy, because pop_front() destroys the element, and the item is still needed afterwards.
    const GameFieldTutorialItem item = items_.front();
    items_.pop_front();
    if (!item.signal.empty()) {
        tell(item.signal);
        return next();
    }
    // Looked up only now, as the earlier moves of the lesson have changed the board.
    if (const std::optional<Shown> shown = find(item)) return show(*shown);

    // The board isn't as the lesson was written for it.
    std::erase_if(items_, [](const GameFieldTutorialItem& each) { return each.signal.empty(); });
    next();
}

void GameFieldTutorial::tell(const std::string& signal) {
    uncaught::guard([&] { told_->call({signal, this}); });
}

std::optional<GameFieldTutorial::Shown> GameFieldTutorial::find(
    const GameFieldTutorialItem& item) const {
    if (item.blender) return findBlender(item);
    Match3GameField& field = board_->gameField();
    // Positions come from the lesson's data and may lie outside this level's field, so they are
    // checked before getCell() is used.
    for (const CellPosition& each : {item.from, item.to}) {
        if (!field.contains(each.rowIndex, each.columnIndex)) return std::nullopt;
    }
    GameCell& from = field.getCell(item.from.rowIndex, item.from.columnIndex);
    GameCell& to = field.getCell(item.to.rowIndex, item.to.columnIndex);
    if (&from == &to) {
        if (!canBeHit(from)) return std::nullopt;
    } else if (!from.canSwapWith(to)) {
        return std::nullopt;
    }

    Ref<DestroyPlan> plan;
    if (item.matches) {
        // The pieces change places just for the fitter to work out the plan, and go back before
        // any return, so that the real swap later starts from the unchanged board.
        from.swapWith(to);
        plan = level_->fitter().getDestroyPlanOnSwap(from, to);
        from.swapWith(to);
        if (!plan) return std::nullopt;
    }
    Shown shown = {
        MoveVariant::of(from, to, plan, item.destroyerType), &from, &to, item.canMoveBoth, {}};
    if (plan) {
        // When both pieces find a match, the hand brings the second one back.
        if (plan->destroyedFittedCells.size() != 1) std::swap(shown.first, shown.other);
        for (const FitCells& group : plan->destroyedFittedCells) {
            for (GameCell* each : *group) addOnce(shown.lit, each);
        }
        if (item.lit) addObjects(*plan, *item.lit, shown.lit);
    }
    // For a move without a plan these two are all that stays lit.
    addOnce(shown.lit, &from);
    addOnce(shown.lit, &to);
    return shown;
}

/// Whether a tap hits the cell: by the booster that is armed, or because what lies there goes off
/// by itself.
bool GameFieldTutorial::canBeHit(GameCell& cell) const {
    // An armed booster decides alone; whether the piece could go off by itself doesn't matter
    // then.
    if (IGameBonus* booster = boosters_->activeBonus()) {
        return createPowerupActivator(*booster, *level_)->canApplyToCell(cell);
    }
    return cell.getTopComponent() && cell.getTopComponent()->canActivateByDoubleClick();
}

std::optional<GameFieldTutorial::Shown> GameFieldTutorial::findBlender(
    const GameFieldTutorialItem& item) const {
    for (GameCell& cell : board_->gameField().gameCells()) {
        const GameComponent* top = cell.getTopComponent();
        if (!top || top->type() != GameComponentType::BLENDER) continue;
        for (const DirectionType direction : BLENDER_DIRECTIONS) {
            GameCell* other = cell.getNeighborCell(direction);
            // At the edge there may be no neighbour. A blender with no usable one is passed over,
            // and the search goes on to the next blender.
            if (!other || !other->hasFreeItem() || !cell.canSwapWith(*other)) continue;
            return Shown{MoveVariant::of(cell, *other, nullptr, item.destroyerType),
                         &cell,
                         other,
                         item.canMoveBoth,
                         {&cell, other}};
        }
    }
    return std::nullopt;
}

// ---- What the player sees.

void GameFieldTutorial::show(const Shown& shown) {
    shown_ = shown;
    for (GameCell& each : board_->gameField().gameCells()) {
        const bool lit = std::ranges::find(shown.lit, &each) != shown.lit.end();
        if (each.isGameCell() && !lit) dark_.push_back(&board_->view().getCellView(each));
    }
    // darken() gets a copy; dark_ keeps the list so that lightUp() can later brighten the same
    // cells.
    darken(dark_, true);
    for (GameCell* each : {shown.first, shown.other}) {
        // The board as a whole is still suspended by hold_, so the two cells of the move are
        // enabled one by one.
        board_->view().getCellView(*each).setEnabled(true);
    }
    board_->nextMoveHelper().showMoveVariant(shown.move);
    pointAt(*shown.first, *shown.other);
}

void GameFieldTutorial::pointAt(const GameCell& from, const GameCell& to) {
    GameFieldView& view = board_->view();
    // Half a cell is added to each position so that the path runs from centre to centre.
    const Point half = {view.cellWidth() / 2, view.cellHeight() / 2};
    path_->from(view.getCellPos(from.rowIndex(), from.columnIndex()) + half);
    path_->to(view.getCellPos(to.rowIndex(), to.columnIndex()) + half);
    // The hand is made once and then reused: later moves change the ends of the same path_ object
    // and enable the hand again.
    if (!hand_) hand_ = hands_->display(&view)->curve(path_);
    hand_->setEnabled(true);
}

void GameFieldTutorial::darken(std::vector<GameCellView*> cells, bool dark,
                               std::function<void()> then) {
    if (veil_) veil_->stop();
    veil_ = board_->animationFactory().getTutorialGameFieldBlockerAnimation(cells, dark);
    veil_->start([then = std::move(then)](ICommand&) {
        if (then) then();
    });
}

void GameFieldTutorial::lightUp(std::function<void()> then) {
    // With nothing dark, `then` is not called, so a caller that depends on it must check dark_
    // first, as next() does.
    if (!dark_.empty()) darken(std::exchange(dark_, {}), false, std::move(then));
}

// ---- What the player does. Only the cells of the move take touches.

void GameFieldTutorial::onCellTouched(GameCell& cell) {
    if (!shown_) return;
    GameCell* selected = board_->selectedCell();
    // With a booster armed, the first touch already makes the move. The booster and cell are
    // passed on after letGo(), when the board is no longer held.
    if (IGameBonus* booster = boosters_->activeBonus()) {
        board_->setSelectedCell(&cell);
        letGo();
        signals_.get<NtfActivePowerupApplyRequest>().call(booster, &cell);
    } else if (!selected) {
        if (!shown_->startsOn(cell)) return;
        board_->setSelectedCell(&cell);
        // The hint moves the bomb already.
        auto* bomb = dynamic_cast<Bomb*>(cell.getTopComponent());
        if (bomb && &cell == board_->nextMoveHelper().movingCell()) {
            bomb->selectionChanged().dispatch(false);
        }
    } else if (&cell != selected) {
        // The cell touched second is the target, and the one selected before it is the active one.
        swap(cell, *selected);
    } else {
        board_->setSelectedCell(nullptr);
        const GameComponent* top = cell.getTopComponent();
        // A tap move thus takes two touches: the first selects the cell, the second clears the
        // selection and sets the piece off. In a swap lesson the second touch merely deselects.
        if (!shown_->oneCell() || !top || !top->canActivateByDoubleClick()) return;
        letGo();
        signals_.get<NtfGameCellDoubleTouch>().call(&cell);
    }
}

void GameFieldTutorial::onCellMoved(GameCell& cell, double x, double y) {
    if (!shown_ || !shown_->startsOn(cell)) return;
    GameCell& target = &cell == shown_->first ? *shown_->other : *shown_->first;
    // The drag has to point at the partner cell: if that lies to the right, a drag to the left or
    // upwards does nothing.
    if (cell.getNeighborCellDirection(target) == getDirectionByMoveOffset(x, y)) {
        swap(target, cell);
    }
}

void GameFieldTutorial::letGo() {
    shown_.reset();
    board_->nextMoveHelper().clearNextMove();
    if (hand_) hand_->setEnabled(false);
    if (hold_) std::exchange(hold_, nullptr)->release();
}

void GameFieldTutorial::swap(GameCell& target, GameCell& active) {
    board_->setSelectedCell(nullptr);
    // Clears shown_ first, so further touches are ignored while the board plays the swap.
    letGo();
    board_->onCellsSwaped(target, active);
}

}  // namespace view::games
