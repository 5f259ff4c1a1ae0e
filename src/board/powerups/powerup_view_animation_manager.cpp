/*
 * Runs a booster's film through four states: at rest, hinting, armed and busy. Selecting the tab
 * arms it, and an alert makes a resting one hint. Deselecting or striking a cell makes it busy,
 * and setUnselected() brings it back to rest. The one clip_ serves all of this, moving between the
 * tab and the sky layer, while subclasses supply the motions.
 */
#include "board/powerups/powerup_view_animation_manager.h"

#include <cmath>

#include "board/field/game_field_mediator.h"
#include "board/powerups/powerup_view.h"
#include "match3/level/level_scope.h"
#include "match3/powerups/powerup_activator.h"
#include "screens/utils/display/change_container.h"
#include "ui/game_powerup_item.h"

namespace view::games {
namespace {

constexpr double SECONDS_PER_CELL = 0.15;

}  // namespace

void PowerupViewAnimationManager::init() {
    clip_ = make<BaseFrameClip>(&factory_.clock(),
                                factory_.resourceManager().getTextures(figure_.film), figure_.fps);
    clip_->setName(figure_.film);
    clip_->setLoop(true);
    clip_->setPivot(figure_.pivot.x, figure_.pivot.y);
    clip_->setInitialPosition(figure_.pivot);

    tab_.propertyChangedSignal().add(this, [this] { onSelectedChanged(); });
    factory_.signals().get<NtfBonusAlertRequest>().add(
        this, [this](BonusType type) { onBonusAlertRequest(type); });
    factory_.signals().get<NtfActivePowerupApplyRequest>().add(
        this,
        [this](IGameBonus* item, GameCell* cell) { onActivePowerupApplyRequest(*item, *cell); });
}

// restAfter() leaves a command that holds a bare `this` in the clip's effect, so the effect must
// be stopped before the manager goes. clip_ is null if init() never ran.
void PowerupViewAnimationManager::onDestroy() {
    if (!clip_) return;
    stopSelectAnimation();
    factory_.stopEffect(*clip_);
    clip_->release();
}

Container& PowerupViewAnimationManager::home() const {
    return *tab_.clip().movie_clip_container();
}

// Wrapped as a command so that it can stand in a series. The guard keeps a failing sound from
// breaking off the animation around it.
Ref<ICommand> PowerupViewAnimationManager::sound(GameEventType event) const {
    return make<HandledCommand>([&sounds = factory_.eventDispatcher(), event, of = figure_.sounds] {
        uncaught::guard([&] { sounds.dispatchEvent(event, of); });
    });
}

// ---- In the tab.

void PowerupViewAnimationManager::onSelectedChanged() {
    if (tab_.selected()) {
        wake(State::ARMED);
    } else if (state_ == State::ARMED) {
        // Reached only from ARMED. After a strike the bar deselects the tab as well, but by then
        // the state is BUSY and the flight goes on undisturbed.
        becomeBusy();
        restAfter(getUnselectAnimation());
    }
}

/// One that is armed or on its way needs no pointing out.
void PowerupViewAnimationManager::onBonusAlertRequest(BonusType type) {
    if (type != tab_.powerup().type() || state_ != State::REST) return;
    wake(State::HINTING);
    // There is no animation to wait for, only the delay: 1 s for the hammer and 1.5 s for the
    // super hammer.
    restAfter(nullptr, figure_.hintSeconds);
}

void PowerupViewAnimationManager::wake(State state) {
    state_ = state;
    // An earlier restAfter() may still be waiting in this effect; left alone, it would call
    // setUnselected() in the midst of the new state.
    factory_.stopEffect(*clip_);
    stopSelectAnimation();
    // An armed tab stays touchable so that a second tap can put the booster down. A hinting one
    // takes no touches until it rests.
    tab_.setTouchable(state == State::ARMED);
    tab_.clip().powerup_icon_container()->setVisible(false);
    sound(GameEventType::ACTIVATE)->start();

    clip_->release();
    clip_->setRotation(0);
    home().addChild(clip_);
    clip_->start();
    selectAnimation_ = getSelectAnimation();
    if (selectAnimation_) selectAnimation_->start();
    sound(GameEventType::POST_ACTIVATE)->start();
}

void PowerupViewAnimationManager::stopSelectAnimation() {
    if (selectAnimation_) std::exchange(selectAnimation_, nullptr)->stop();
}

void PowerupViewAnimationManager::becomeBusy() {
    state_ = State::BUSY;
    // One handle is enough, however often this is called. It makes isLocked() true for the bar
    // until setUnselected() releases it.
    if (!busy_) busy_ = tab_.lock();
    tab_.setTouchable(false);
    stopSelectAnimation();
}

void PowerupViewAnimationManager::restAfter(const Ref<IAnimation>& animation, double delay) {
    const Ref<SerialAnimation> all = factory_.getSerialAnimation({animation});
    all->addAnimation(make<HandledCommand>([this] { setUnselected(); }), delay);
    factory_.playEffect(*clip_, all);
}

void PowerupViewAnimationManager::setUnselected() {
    state_ = State::REST;
    stopSelectAnimation();
    clip_->release();
    tab_.clip().powerup_icon_container()->setVisible(true);
    if (busy_) std::exchange(busy_, nullptr)->release();
    tab_.setTouchable(true);
    sound(GameEventType::DEACTIVATE)->start();
}

// ---- To a cell.

void PowerupViewAnimationManager::onActivePowerupApplyRequest(IGameBonus& item, GameCell& cell) {
    // Each tab's manager hears this signal, and only the armed one that owns this very item
    // answers.
    if (state_ != State::ARMED || &item != &tab_.powerup()) return;
    GameFieldMediator& board = *factory_.gameFieldView();
    LevelScope& level = *factory_.injector().get<LevelScope>();
    // On a cell that the booster can't strike, only the cell's selection is dropped. The booster
    // stays armed for another try.
    if (!createPowerupActivator(item, level)->canApplyToCell(cell)) {
        return board.setSelectedCell(nullptr);
    }
    // Must come before the level is told to apply the bonus: its completion deselects the tab, and
    // an ARMED state would then start the unselect animation.
    becomeBusy();

    const GameFieldView& view = board.view();
    const Point middle =
        view.getCellView(cell).cellPos() + Point{view.cellWidth() / 2, view.cellHeight() / 2};
    const Point target = getTargetContainerPosition(sky(), middle, view);
    const Point way = target - changeContainer(clip_, sky());
    // The time grows with the distance: a way of (120, 160) is 200 long, which at a cell width of
    // 50 makes 4 cells and 0.6 s.
    const double seconds = std::hypot(way.x, way.y) / view.cellWidth() * SECONDS_PER_CELL;

    // The model strikes at once; what that sets off waits in the queue behind the flight.
    board.play(
        factory_.getSerialAnimation({sound(GameEventType::FLY), getFlyAnimation(target, seconds),
                                     sound(GameEventType::DESTROY)}),
        [self = Weak(this), &board, target] {
            board.setSelectedCell(nullptr);
            // The manager may be gone by the time the flight ends, but the board's selection is
            // cleared either way. If building the return fails, `back` stays null and restAfter()
            // still restores the tab.
            if (!self) return;
            Ref<IAnimation> back;
            uncaught::guard([&] { back = self->getReturnAnimation(target); });
            self->restAfter(back);
        });
    level.signal<NtfApplyBonusToCellRequest>().call(&item, &cell);
}

}  // namespace view::games
