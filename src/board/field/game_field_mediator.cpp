/*
 * Turns touches into selections, swaps and powerup requests, and turns what the model announces
 * into entries of the animation queue. A swap is first played; its callback then trades the views
 * and calls the model's swap, whose signals come back through the handlers set in `listen` and
 * queue what follows. An entry made by `play` holds its own handle on the user lock from queueing
 * to completion, so the board stays closed across waiting entries. When something can't be shown,
 * `lost_` is set, and `releaseDestroyed` later draws the board anew.
 */
#include "board/field/game_field_mediator.h"

#include "board/animations/hint/next_move_helper.h"
#include "board/components/barriers/clover_view.h"
#include "board/components/powerups/blender_flights.h"
#include "board/components/trails/ant_view.h"
#include "board/components/trails/frog_view.h"
#include "board/screen/task_views.h"
#include "match3/components/multicell/multicell_game_component.h"
#include "match3/powerups/game_powerups_manager.h"
#include "utils/workflow/finally.h"

namespace view::games {
namespace {

constexpr double SHOW_SECONDS = 1;
constexpr double SWAP_SECONDS = 0.2;
// The first hint comes after 6 idle seconds, a further one after 3 more, until `clearNextMove`
// brings the longer wait back.
constexpr double FIRST_HELP_SECONDS = 6;
constexpr double HELP_SECONDS = 3;

/// How many more of the rows or columns are empty at the beginning than at the end.
int emptyBias(int count, const std::function<bool(int)>& isEmpty) {
    // Of 9 columns with the first 2 and the last one empty, the result is 2 - 1 = 1. If everything
    // is empty, both counts reach `count` and the result is 0.
    int before = 0;
    int after = 0;
    while (before < count && isEmpty(before)) ++before;
    while (after < count && isEmpty(count - 1 - after)) ++after;
    return before - after;
}

}  // namespace

GameFieldMediator::GameFieldMediator(Inject in)
    : injector_(in.injector()),
      view_(in),
      gameField_(in),
      queue_(in),
      factory_(in),
      activePowerup_(in),
      sounds_(in),
      signals_(*in.get<Match3Signals>()) {}

void GameFieldMediator::init() {
    // The injector and the factory now know this object by its address; `onDestroy` takes both
    // entries back.
    injector_.map<GameFieldMediator>().toValue(this);
    factory_->setGameFieldView(this);
    // Runs before `listen`, so nothing announced during the start is animated here; `create` then
    // draws the cells as they stand by that time.
    gameField_->start();

    // The view begins locked by itself, so taking this handle before `listen` leaves nothing
    // unannounced. Its release after the opening animation reaches `onUserLockChanged`, which
    // unlocks the view if nobody else holds the lock.
    const Ref<ISuspended> showing = suspendUserInteraction(this);
    view_->create();
    alignFieldToCenter();
    listen();
    shake_ = factory_->getGameFieldBlowShakeAnimation(*view_);
    nextMoveHelper_ = make<NextMoveHelper>(*gameField_, *view_, *factory_);
    factory_->clock().add(this);

    hold(factory_->getStartShowCellsAnimation(view_->cellsViews(), SHOW_SECONDS))
        ->start([self = Weak(this), showing](ICommand&) {
            // The animation can outlive the mediator, hence the weak reference. The handle is
            // released before the announcement, so that listeners no longer find it held.
            if (!self) return;
            showing->release();
            self->signals_.get<NtfGameFieldShowComplete>().call();
        });
}

void GameFieldMediator::listen() {
    view_->parent()->on(DisplayEvent::Type::Resize, this, [this] { alignFieldToCenter(); });
    userLock_->triggerSignal().add(this, [this] { onUserLockChanged(); });
    queue_->animationReleaseUnsuspended.add(this, [this] { releaseDestroyed(); });
    signals_.get<NtfGameEvent>().add(this, [this](auto event, auto to) { playSound(event, to); });

    signals_.get<NtfGameCellTouched>().add(this, [this](GameCell* cell) { onCellTouched(*cell); });
    signals_.get<NtfGameCellObjectMoved>().add(
        this, [this](GameCell* cell, double x, double y) { onCellMoved(*cell, x, y); });

    // What the model announces from here on goes through `follow`, so a failure in showing it
    // doesn't break into the model's move.
    signals_.get<NtfDestroyPlanApplied>().add(
        this, [this](DestroyPlan* plan) { follow([&] { onDestroyPlanApplied(*plan); }); });
    signals_.get<NtfGameComponentsCreated>().add(this, [this](const auto& created, auto creator) {
        follow([&] { onComponentsCreated(created, creator); });
    });
    signals_.get<NtfGameComponentsCreatedByPlans>().add(
        this, [this](const auto& plans) { follow([&] { onComponentsCreatedByPlans(plans); }); });
    signals_.get<NtfGameItemsCreated>().add(
        this, [this](const auto& plans) { follow([&] { onItemsCreated(plans); }); });
    signals_.get<NtfCloverPlansCreated>().add(this, [this](const auto& plans) {
        follow([&] { play(make<ShowCloverApplied>(plans, *factory_)); });
    });
    signals_.get<NtfAntTrailMoveApplied>().add(this, [this](const auto& plans) {
        follow([&] { play(make<ShowAntTrailMoveApplied>(plans, *factory_)); });
    });
    signals_.get<NtfFrogMoveApplied>().add(this, [this](const CycledSwapPlan& step) {
        follow([&] { play(make<ShowFrogMoveApplied>(step, *factory_)); });
    });
    gameField_->MAGicCreated.add(this, [this](const MAGic& magic) {
        follow([&] { play(factory_->getMAGicAnimation(magic)); });
    });
    gameField_->shuffled.add(this, [this](const CycledSwapPlan& plan) {
        follow([&] {
            // Covers the time in which listeners hear of the shuffle. `play` takes a handle of its
            // own before this one is released at the end of the block, so the board doesn't open
            // in between.
            const Ref<ISuspended> lock = suspendUserInteraction(this);
            const Finally unlock([&] { lock->release(); });
            signals_.get<NtfGameFieldShuffled>().call();
            play(factory_->getShuffleAnimation(plan));
        });
    });
}

void GameFieldMediator::onDestroy() {
    injector_.unmap<GameFieldMediator>();
    factory_->clock().remove(this);
    // The helper and the shake are made late in `init`, so both may still be null here.
    if (nextMoveHelper_) nextMoveHelper_->destroy();
    if (shake_) shake_->release();
    factory_->setGameFieldView(nullptr);
}

/// Centres the cells that there are, whatever margin the level's file leaves around them.
void GameFieldMediator::alignFieldToCenter() {
    const int rows = gameField_->rowCount();
    const int columns = gameField_->columnCount();
    const int down = emptyBias(rows, [this](int row) { return gameField_->isRowEmpty(row); });
    const int right = emptyBias(columns, [this](int at) { return gameField_->isColumnEmpty(at); });
    const Container& room = *view_->parent();
    // In the example of `emptyBias`, 9 columns with a bias of 1 are placed as if they were 10. The
    // board moves half a cell further left, and the middle of the used columns 2 to 7 falls on the
    // middle of the parent.
    view_->setPosition((room.width() - view_->cellWidth() * (columns + right)) / 2,
                       (room.height() - view_->cellHeight() * (rows + down)) / 2);
}

// ---- The player.

void GameFieldMediator::onCellTouched(GameCell& cell) {
    if (untouchable()) return;
    inactivityTime_ = 0;
    GameComponent* top = cell.getTopComponent();

    // With a powerup chosen, a touch asks for it to be applied and never leads to a swap. A cell
    // with a multicell object on top isn't marked as selected, but the request still names it.
    if (IGameBonus* booster = activePowerup_->activeBonus()) {
        if (&cell != selectedCell_ && !(top && top->asMulticell())) setSelectedCell(&cell);
        signals_.get<NtfActivePowerupApplyRequest>().call(booster, &cell);
        return;
    }

    // The way from the selected cell to the touched one. A cell that can't be selected is refused
    // unless it is empty and next to the selected one, since a piece may be moved into an empty
    // cell.
    const auto way = selectedCell_ ? selectedCell_->getNeighborCellDirection(cell) : std::nullopt;
    if (!cell.canBeSelected() && !(way && cell.isEmpty())) {
        playSound(GameEventType::WRONG_SELECT, GameEventTargetType::CELL);
    } else if (!selectedCell_) {
        // A bomb that the hint lets swell begins a movement of its own when it is chosen.
        const bool isHinted = &cell == nextMoveHelper_->movingCell();
        if (isHinted && top && top->canActivateByDoubleClick()) clearNextMove();
        select(cell);
    } else if (&cell == selectedCell_) {
        // The second touch on the same cell takes the selection back before it is announced, so
        // listeners find no cell selected.
        playSound(GameEventType::UNSELECT, GameEventTargetType::CELL);
        setSelectedCell(nullptr);
        signals_.get<NtfGameCellDoubleTouch>().call(&cell);
    } else if (!way || !isSwapDirection(*way)) {
        // The touched cell can't be reached by a swap, so it takes over the selection instead.
        select(cell);
    } else if (selectedCell_->canSwapTo(*way)) {
        // If the selected cell can't swap that way, nothing happens and it stays selected.
        trySwap(cell, *selectedCell_);
    }
}

// A drag finds its target by the direction of its offset and needs no selection before it. If that
// is no swap direction, or there is no neighbour, it ends without a sound.
void GameFieldMediator::onCellMoved(GameCell& cell, double x, double y) {
    if (untouchable() || !cell.canSwap()) return;
    const DirectionType way = getDirectionByMoveOffset(x, y);
    GameCell* target = isSwapDirection(way) ? cell.getNeighborCell(way) : nullptr;
    if (target && (target->canSwap() || target->isEmpty())) trySwap(*target, cell);
}

void GameFieldMediator::select(GameCell& cell) {
    playSound(GameEventType::SELECT, GameEventTargetType::CELL);
    setSelectedCell(&cell);
}

void GameFieldMediator::setSelectedCell(GameCell* cell) {
    // The old cell is switched off before the new one is switched on, so choosing the selected
    // cell again leaves it selected.
    if (selectedCell_) selectedCell_->setSelected(false);
    selectedCell_ = cell;
    if (cell) cell->setSelected(true);
}

void GameFieldMediator::trySwap(GameCell& target, GameCell& active) {
    // `active` may be the selected cell. It refers to the cell itself and not to the pointer, so
    // it stays valid when the selection is cleared.
    setSelectedCell(nullptr);
    if (active.canSwapWith(target)) {
        onCellsSwaped(target, active);
    } else {
        fakeSwap(target, active);
    }
}

void GameFieldMediator::onCellsSwaped(GameCell& target, GameCell& active) {
    // Made before anything moves. The callback gets a copy, as it runs after this method has
    // returned.
    const SwapPlan plan = SwapPlan::of(target, active);
    GameCellView& to = view_->getCellView(target);
    GameCellView& from = view_->getCellView(active);
    const Ref<IAnimation> swap = factory_->getSwapAnimation(
        to.getSwapingViews(plan.cellSwapPlan1), to.cellPos(),
        from.getSwapingViews(plan.cellSwapPlan2), from.cellPos(), SWAP_SECONDS);
    // All that follows from the move is in the queue before the swap lets go of the board.
    play(swap, [this, plan, &to, &from] {
        // The cell views trade their views before the model swaps, because the announcements of
        // `swap` make handlers look views up by cell.
        to.swapWith(from, plan);
        gameField_->swap(from.cell(), to.cell());
    });
}

void GameFieldMediator::fakeSwap(GameCell& target, GameCell& active) {
    const SwapPlan plan = SwapPlan::of(target, active);
    const GameCellView& to = view_->getCellView(target);
    const GameCellView& from = view_->getCellView(active);
    // No callback is given: the cell views keep their views and the model hears nothing, so only
    // the picture moves.
    play(factory_->getFakeSwapAnimation(to.getSwapingViews(plan.cellSwapPlan1), to.cellPos(),
                                        from.getSwapingViews(plan.cellSwapPlan2), from.cellPos(),
                                        SWAP_SECONDS));
}

void GameFieldMediator::onUserLockChanged() {
    const bool locked = userInteractionSuspended();
    if (locked) clearNextMove();
    // Several handles may come and go while the board stays closed. Listeners are told only when
    // the view's state really changes, whereas the hint is cleared above even if the view was
    // locked already.
    if (view_->locked() == locked) return;
    view_->setLocked(locked);
    signals_.get<NtfSuspendUserInteractionChanged>().call(bool(locked));
}

// ---- The hint.

void GameFieldMediator::advanceTime(double seconds) {
    // While the board is closed or a hint is showing, the idle time stands still.
    if (untouchable() || nextMoveHelper_->moveVariantShowing()) return;
    inactivityTime_ += seconds;
    // The tolerance lets a sum of frame times that ends a hair below the limit still count as
    // having reached it.
    if (inactivityTime_ < (firstHelp_ ? FIRST_HELP_SECONDS : HELP_SECONDS) - SAME_MOMENT) return;
    inactivityTime_ = 0;
    firstHelp_ = false;
    nextMoveHelper_->showNextMove();
}

void GameFieldMediator::clearNextMove() {
    inactivityTime_ = 0;
    // The next wait is again the long one, 6 seconds instead of 3.
    firstHelp_ = true;
    nextMoveHelper_->clearNextMove();
}

// ---- The model.

/// The model is in the middle of a move when it announces something, and must get to its end
/// whatever becomes of the picture.
void GameFieldMediator::follow(const std::function<void()>& show) {
    // The hint lets go of its pieces before anything else takes hold of them.
    clearNextMove();
    // Only the first failure since the last redraw gets past this line. It queues an empty entry,
    // so that the queue has something to finish even if `show` added nothing; later failures find
    // `lost_` set.
    if (uncaught::guard(show) || std::exchange(lost_, true)) return;
    queue_->add([] {});
}

void GameFieldMediator::onDestroyPlanApplied(const DestroyPlan& plan) {
    // The item that makes room for a blender goes when the blender has flown there.
    if (plan.destroyerType == DestroyerType::ENERGY_ACCUMULATOR) return;
    // Views of components that the plan creates have to exist before the animation of the plan is
    // built.
    for (const DestroyWave& wave : plan.waves) createViews(wave.componentCreationPlan);
    // The animation takes hold of the views before their cells forget them.
    const Ref<IAnimation> animation = factory_->getDestroyAppliedAnimation(plan);
    for (const DestroyWave& wave : plan.waves) {
        for (const DestroyNode& node : wave.nodes) {
            if (node.skip()) continue;
            view_->getCellView(*node.cell)
                .onDestroyerApplied(node.destroyerType, node.destroyTargets);
        }
    }
    play(animation);
}

void GameFieldMediator::onComponentsCreated(const std::vector<Ref<GameComponent>>& components,
                                            GameObjectCreatorType creator) {
    using enum GameObjectCreatorType;
    if (creator == ENERGY_ACCUMULATOR) {
        // This command gets the components themselves; no views are made for them here.
        return play(make<FlyEnergyComponentsToGameField>(components, *factory_));
    }
    // `FinalGameFieldAnimation` shows these itself: they come flying from the panel.
    if (creator == FINAL_ANIMATION) return;
    const auto all = factory_->getParallelAnimation();
    for (const Ref<GameComponent>& each : components) {
        GameComponentView& view = view_->createComponentView(*each);
        if (const auto appear = factory_->getComponentCreateAnimation(view, creator)) {
            all->addAnimation(appear);
        }
    }
    // Without any animation nothing is queued, and the board isn't closed for nothing.
    if (all->empty()) return;
    if (creator == GAME_BONUS) {
        // Put straight into the queue, this entry takes no handle on the user lock, unlike one
        // that goes through `play`.
        queue_->add(all);
    } else {
        play(all);
    }
}

void GameFieldMediator::onComponentsCreatedByPlans(
    const std::vector<GameComponentCreationPlan>& plans) {
    if (plans.empty()) return;
    const auto all = factory_->getParallelAnimation();
    for (const GameComponentCreationPlan& each : plans) {
        // The views come first, so that the animation made from the same plan finds them.
        createViews(each);
        all->addAnimation(factory_->getDefaultComponentCreationPlanAnimation(each));
    }
    play(all);
}

void GameFieldMediator::onItemsCreated(const std::vector<GameItemCreationPlan>& plans) {
    // No views are made here, unlike for components: the factory gets each plan as it is, and all
    // the animations form one queue entry.
    const Ref<ParallelAnimation> all = factory_->getParallelAnimation();
    for (const GameItemCreationPlan& each : plans) {
        all->addAnimation(factory_->getGameItemCteationAnimation(each));
    }
    play(all);
}

void GameFieldMediator::createViews(const GameComponentCreationPlan& plan) {
    for (const GameComponentCreationWave& wave : plan.waves) {
        for (const GameComponentCreationNode& node : wave.nodes) {
            if (node.skip() || !node.newComponent) continue;
            // Made hidden, and placed in the cell that the node names; if it names none, the
            // component's own cell is used.
            view_->createComponentView(*node.createdComponent, false, node.cell);
        }
    }
}

void GameFieldMediator::play(Ref<ICommand> animation, AnimationQueue::Callback onComplete) {
    // The handle is taken while the entry is being queued, not when its animation starts. With
    // three entries waiting, three handles are held, and the board opens only after the last is
    // released.
    queue_->add(std::move(animation), [self = Weak(this), lock = suspendUserInteraction(this),
                                       onComplete = std::move(onComplete)] {
        // Releases the handle last, even if the mediator is gone or `onComplete` throws. Whatever
        // `onComplete` queues through `play` has taken its own handle by then, so no touch slips
        // in between a swap and its results.
        const Finally unlock([&] { lock->release(); });
        if (self && onComplete) onComplete();
    });
}

void GameFieldMediator::releaseDestroyed() {
    // The flag is reset before the redraw, so a later failure can ask for another one.
    if (std::exchange(lost_, false)) {
        clearNextMove();
        view_->release();
        // The objects are visible at once, since no opening animation follows a redraw.
        view_->create(true);
        if (injector_.has<ITaskViewList>()) injector_.get<ITaskViewList>()->catchUp();
    } else if (gameField_->moveVariantExists()) {
        // While the model has no possible move, the destroyed views are kept for a later call.
        for (const Ref<GameCellView>& each : view_->cellsViews()) each->releaseAllDestroyed();
    }
}

void GameFieldMediator::playSound(GameEventType event, std::optional<GameEventTargetType> target) {
    sounds_->play(std::string(nameOf(event)), target ? std::string(nameOf(*target)) : "");
}

}  // namespace view::games
