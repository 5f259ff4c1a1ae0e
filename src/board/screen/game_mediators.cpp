/*
 * Brings a level's screen to life through two mediators that share the view and the clock.
 * GameMediator gives the animation factory its layers, puts the board on the stage, lets the clock
 * drive the animation queue, and decides when the leave button shows. GameViewMediator follows the
 * view's visible status: one trigger moves the board and the panels, and each tick of the clock
 * scales the background to match. Both take off the clock in onDestroy() what they put on it in
 * init().
 */
#include "board/screen/game_mediators.h"

#include <cmath>

#include "board/animations/animation_factory.h"
#include "board/animations/animation_queue.h"
#include "board/field/game_field_view.h"
#include "board/notify/game/game_signals.h"
#include "match3/field/match3_game_field.h"
#include "screens/utils/geom/rectangle_strategies.h"
#include "screens/view/application/leave_key.h"
#include "screens/view/effects/presentation_effects.h"
#include "screens/view/windows/settings/settings.h"
#include "ui/game_gui.h"
#include "utils/binding/value_handle.h"
#include "utils/trigger/trigger_handler.h"

namespace view::games {

GameMediator::GameMediator(Inject in)
    : injector_(in.injector()),
      view_(in),
      clock_(in),
      queue_(in),
      factory_(in),
      signals_(in),
      tutorial_(in) {}

void GameMediator::init() {
    ui::game_gui& clip = view_->clip();
    clip.leave_button()->clicked.add(
        this, [this] { injector_.get<notify::NtfLeaveGameScreenButtonClicked>()->call(); });
    hold(make<LeaveKey>(injector_.get<IBackButtonService>(), clip.leave_button()));
    clip.settings_button()->clicked.add(this,
                                        [this] { injector_.get<ISettingsWindow>()->display(); });

    hold(injector_.get<notify::IGameScreenRequest>()->levelsSequence->resource()->displayToPanel(
        *clip.levelResourceButton(), *clip.levelResourceContainer(), *clip.levelResourceText()));

    showBoard();
    clock_->addActive(queue_);

    signals_->get<NtfGameAllTasksCompleted>().add(this, [this] {
        // Isn't reset: once the goals are reached, the leave button stays hidden for as long as
        // this mediator lives.
        tasksCompleted_ = true;
        updateLeaveButton();
    });
    hold(make<ValueHandle>(tutorial_, "active", [this](const Value&) { updateLeaveButton(); }));

    clip.clip()->on(DisplayEvent::Type::Resize, this, [this] { fitBackground(); });
    // The event tells only of later changes, so the first fit is made by hand.
    fitBackground();
}

/// The board's controller begins as soon as the board is on the stage, and needs the layers.
void GameMediator::showBoard() {
    const ui::game_gui& clip = view_->clip();
    factory_->setLayers({.all = clip.animation_containers(),
                         .top = clip.top_animation_container(),
                         .bottom = clip.bottom_animation_container(),
                         .superTop = clip.super_top_animation_container(),
                         .screenTop = clip.game_screen_top()});
    board_ = make<GameFieldView>(injector_.get<IMatch3GameField>(),
                                 injector_.get<IGameResourceManager>(), factory_,
                                 injector_.get<IGameObjectViewPool>(), signals_);
    clip.game_container()->addChild(board_);
}

// The queue leaves the clock first, so that no animation moves on with a board that is being taken
// down. The board then leaves the display before it releases what it holds. There is none if
// init() didn't get as far as showBoard().
void GameMediator::onDestroy() {
    clock_->removeActive(queue_.get());
    if (!board_) return;
    board_->removeFromParent();
    board_->release();
}

void GameMediator::fitBackground() {
    const ui::game_gui& clip = view_->clip();
    Image& image = *clip.background_image();
    const Rectangle covering =
        RectangleFitStragegy::FIT_ALL->apply(clip.clip()->ownBounds(), image.ownBounds());
    // Only the size is taken over; the position of the covering rectangle isn't used.
    image.setWidth(covering.width);
    image.setHeight(covering.height);
}

// Called when either condition changes, and reads both afresh, so the order in which they change
// doesn't matter.
void GameMediator::updateLeaveButton() {
    view_->clip().leave_button()->setVisible(!tasksCompleted_ && !tutorial_->active());
}

void GameViewMediator::init() {
    const ui::game_gui& clip = view_->clip();
    // The mediator holds the presentations, and the handler below uses them through plain
    // pointers.
    const std::array presentations = {
        hold(make<Presentation>(clock_, clip.informationPanel(),
                                make<SlideEffect>(SlideDirection::FROM_LEFT))),
        hold(make<Presentation>(clock_, clip.blenderPanel(),
                                make<SlideEffect>(SlideDirection::FROM_BOTTOM_LEFT))),
        hold(make<Presentation>(clock_, clip.game_container(), make<DropDownEffect>(), 1)),
    };
    hold(make<TriggerHandler>(view_->visibleStatus(), [this, presentations](bool visible) {
             for (Presentation* each : presentations) each->setVisible(visible);
             backgroundScale_->setActive(visible);
         })->keepValueOnRelease());
    clock_->addActive(this);
}

bool GameViewMediator::advanceTime(double seconds) {
    // The background draws back more slowly than it comes.
    if (backgroundScale_->advanceTime(seconds * (backgroundScale_->active() ? 0.4 : 1))) {
        // The cube makes the movement stronger: a position of 1.1 gives a scale of about 1.33,
        // while 1 stays 1.
        view_->clip().background()->setScale(std::pow(backgroundScale_->position(), 3));
    }
    // The same answer on each tick, also when the background is at rest, since the status may
    // change again later.
    return false;
}

}  // namespace view::games
