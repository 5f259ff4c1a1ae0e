/*
 * Turns the moves left over into powerups and sets them off, portion by portion. execute() notes
 * the number of moves and registers for start(), which holds back input and begins the first
 * portion. queuePortion() changes the model at once and queues the show; when that has played,
 * blast() sends out a destroy plan and waits for the queue to finish, which leads back to
 * playPortion(). When no move or no free item is left, the task in `done_` is released.
 */
#include "board/controller/game/final_game_field_animation.h"

#include <numbers>

#include "board/animations/show_animations.h"
#include "board/field/game_gui_resource_manager.h"
#include "board/screen/energy_gauge.h"
#include "board/screen/moves_counter.h"
#include "board/screen/task_views.h"
#include "match3/core/draw.h"
#include "match3/powerups/final_blast.h"
#include "match3/steps/game_steps_counter.h"
#include "utils/text/format.h"
#include "utils/trigger/on_triggered.h"

namespace controller {
namespace {

using namespace match3;
using namespace view::games;

constexpr double SECONDS_PER_MOVE = 0.4;

/// A light that spins and swells on its way across the screen, and dies down where it lands.
class EnergyLightFlyAnimation final : public SerialAnimation {
public:
    static constexpr double SECONDS_PER_CELL = 0.05;
    static constexpr double FADE_SECONDS = 0.1;

    EnergyLightFlyAnimation(IAnimationFactory& factory, const DisplayObject& from,
                            const DisplayObject& to)
        : SerialAnimation(&factory.clock()),
          factory_(factory),
          from_(inSky(from)),
          to_(inSky(to)) {}

    double flightTime() const {
        // The distance is counted in cell widths: a light that crosses 8 of them flies for 8 *
        // 0.05 = 0.4 s.
        return (to_ - from_).length() / factory_.resourceManager().cellWidth() * SECONDS_PER_CELL;
    }

    // The steps follow one another: the flight, the fade, then the removal of the light from the
    // top layer.
    void start(Completed onComplete) override {
        const Ref<BoardImage> light = factory_.resourceManager().getImage("game_match3_light");
        light->setBlendMode(BlendMode::Additive);
        light->setPosition(from_);
        light->setScale(0.5);
        factory_.layers().screenTop->addChild(light);

        const double seconds = flightTime();
        // The angle grows with the time, so each light spins once a second however far it flies;
        // in 0.4 s it makes 0.4 of a turn.
        addAnimation(&factory_.getTweenAnimation(light, seconds)
                          ->animate(Tween::X, to_.x)
                          .animate(Tween::Y, to_.y)
                          .animate(Tween::Scale, 1.5)
                          .animate(Tween::Rotation, 2 * std::numbers::pi * seconds));
        addAnimation(&factory_.getTweenAnimation(light, FADE_SECONDS)->animate(Tween::Scale, 0.5));
        addAnimation(make<HandledCommand>([light] { light->release(); }));
        SerialAnimation::start(std::move(onComplete));
    }

private:
    Point inSky(const DisplayObject& object) const {
        // An object's x and y count in its parent's space, so the parent converts them. The object
        // must therefore already have a parent when the light is made.
        return factory_.layers().screenTop->globalToLocal(
            object.parent()->localToGlobal({object.x(), object.y()}));
    }

    IAnimationFactory& factory_;
    const Point from_;
    const Point to_;
};

}  // namespace

void FinalGameFieldAnimation::execute() {
    movesLeft_ = level_->stepsCounter().stepsLeft();
    // The request is given up here, so execute() can run only once.
    std::exchange(request_, nullptr)->register_(this);
}

void FinalGameFieldAnimation::start(const Ref<ISuspended>& done) {
    done_ = done;
    // Both holds last for the rest of the level.
    board_->suspendUserInteraction(this);
    injector_.get<EnergyMediator>()->suspendUpdate(this);
    injector_.get<ITaskViewList>()->hideTasksView();
    playPortion();
}

/// Whatever fails in the show, the reward comes after it.
void FinalGameFieldAnimation::playPortion() {
    // This becomes true only if queuePortion() returns true. An exception leaves it false and so
    // leads to the release below.
    bool goesOn = false;
    uncaught::guard([&] { goesOn = queuePortion(); });
    if (goesOn) return;
    onTriggered(board_.get(), board_->animationQueue().animationsReadyToRelease(),
                [done = std::exchange(done_, nullptr)] { done->release(); });
}

bool FinalGameFieldAnimation::queuePortion() {
    std::vector<GameCell*> cells;
    for (GameCell& each : level_->field().gameCells()) {
        if (each.hasFreeItem()) cells.push_back(&each);
    }
    // blast() works on this portion alone; powerups of an earlier one mustn't be counted again.
    portion_.clear();
    const Ref<ParallelAnimation> all = board_->animationFactory().getParallelAnimation();
    // The loop ends when the moves or the cells run out. With 3 moves and enough items the changes
    // are due at 0, 0.4 and 0.8 s.
    for (double delay = 0; movesLeft_ > 0 && !cells.empty(); delay += SECONDS_PER_MOVE) {
        // Lowered first, because turnIntoPowerup() keeps this number for the counter: with 3 moves
        // left it shows 2, 1, 0 as the lights set off.
        --movesLeft_;
        all->addAnimation(turnIntoPowerup(*draw(cells, level_->random())), delay);
    }
    if (all->empty()) return false;
    // The callback holds a reference to this command, which keeps it alive while the queue plays.
    board_->animationQueue().add(all, [self = Ref(this)] { self->blast(); });
    return true;
}

/// The model changes at once; what is returned shows it.
Ref<ICommand> FinalGameFieldAnimation::turnIntoPowerup(GameCell& cell) {
    constexpr DestroyerType hit = DestroyerType::POWERUP_CREATOR;
    // Read before the destroy is applied to the cell, since the choice of the powerup below
    // depends on it.
    const GameItemType item = cell.itemType();
    const Ref<DestroyPlan> removal = make<DestroyPlan>(hit);
    DestroyNode& node = removal->addWave().nodes.emplace_back(cell, hit);
    node.destroyTargets.push_back(DestroyTarget::ofItem(item));
    cell.applyDestroy(node);
    const Ref<GameComponent> powerup =
        level_->field()
            .createGameComponents({getCreationParams(cell, nextPowerup(item))},
                                  GameObjectCreatorType::FINAL_ANIMATION)
            .at(0);
    portion_.push_back(powerup);

    IAnimationFactory& factory = board_->animationFactory();
    const Ref<DisplayObject> picture =
        board_->view().createComponentView(*powerup, true).displayObject();
    const auto sound = [&factory] {
        factory.eventDispatcher().dispatchEvent(GameEventType::CREATE,
                                                GameEventTargetType::POWERUP);
    };
    const Ref<IAnimation> change = factory.getParallelAnimation(
        {factory.getDestroyAppliedAnimation(*removal),
         make<ShowWithExpandConstrictAnimation>(picture, factory, 1.4, 0.4, 0.1, sound)});

    const Ref<GameStepsMediator> counter = injector_.get<GameStepsMediator>();
    const auto light =
        make<EnergyLightFlyAnimation>(factory, counter->lastStepsCounterView(), *picture);
    const Ref<ParallelAnimation> all = factory.getParallelAnimation(
        {make<HandledCommand>([counter, left = movesLeft_] { counter->updateStepsLeft(left); }),
         light});
    // The change begins as the light starts to fade, not after it: a flight of 0.4 s gives a delay
    // of 0.3 s. Flights shorter than the fade are held at 0.
    all->addAnimation(change,
                      std::max(0.0, light->flightTime() - EnergyLightFlyAnimation::FADE_SECONDS));

    // This runs last, so the cell keeps its old item view until the change has been shown. The
    // targets are copied, as they are needed long after this function has returned.
    const auto forgetItem =
        make<HandledCommand>([view = Ref(&board_->view().getCellView(cell)),
                              gone = node.destroyTargets] { view->onDestroyerApplied(hit, gone); });
    return factory.getSerialAnimation({all, forgetItem});
}

/// A bomb, a thunderbolt along its row, a bomb, one along its column, and so on.
std::string FinalGameFieldAnimation::nextPowerup(GameItemType item) {
    // The count runs on through all portions: after 5 powerups the next turn is 5 % 4 = 1, a
    // thunderbolt along the row. An item that isn't a real one gives a bomb, but uses up its turn
    // all the same.
    const int turn = spent_++ % 4;
    if (turn % 2 == 0 || !isRealItem(item)) return "bomb1";
    return format("thunderbolt_%s_%s", nameOf(item), turn == 1 ? "h" : "v");
}

/// The portion still counts as playing, so the queue is empty only after the blast's last cascade.
void FinalGameFieldAnimation::blast() {
    // Set before the plan is sent out, so that the end of its cascade can't be missed. It fires
    // once, as each portion adds its own.
    board_->animationQueue().allAnimationsCompleted.addOnce(
        board_.get(), [self = Ref(this)] { self->playPortion(); });
    // Finds how many of this portion the level's own steps cover. With 5 own steps and portions of
    // 3 and 4, the first has all 3 covered; for the second, 7 - 4 = 3 were spent before, so 2 of
    // its 4 are.
    const int spentBefore = spent_ - int(portion_.size());
    const int paid = std::max(0, level_->stepsCounter().ownStepsLeft() - spentBefore);
    const Ref<DestroyPlan> plan =
        planFinalBlast(*level_, portion_, std::min(portion_.size(), size_t(paid)));
    level_->signal<NtfDestroyPlanCreated>().dispatch(plan.get());
}

}  // namespace controller
