/*
 * Carries objects from the board to a goal's icon, and coins to the coin counter, and counts them
 * once they have landed. For a goal, execute() gives fly() a callback that leads on to count() and
 * finish(); for a coin, the last part of one serial animation does the counting. Both hold the
 * queue's release before anything moves and give it back through a Finally, so an exception while
 * counting can't leave it held.
 */
#include "board/screen/counter_flights.h"

#include <cmath>

#include "board/animations/animation_factory.h"
#include "board/animations/animation_queue.h"
#include "board/animations/task_object_fly_animation.h"
#include "board/field/game_gui_resource_manager.h"
#include "board/model/profile/game_complete_coins_reward.h"
#include "match3/notify/game_event.h"
#include "platform/display/stage.h"
#include "utils/workflow/finally.h"

namespace view::games {
namespace {

// Sets a speed, not a duration: a coin that crosses five cell widths flies for 0.5 seconds.
constexpr double SECONDS_PER_CELL = 0.1;

/// The scale at which the object is as large as the picture. What has no size stays as it is.
double scaleToMatch(const DisplayObject& object, const DisplayObject& picture) {
    if (object.width() <= 0 || object.height() <= 0) return object.scale();
    // The smaller ratio wins, so that neither side outgrows the picture. An object at scale 2 that
    // measures 100 by 50, against a picture of 60 by 60, gets 2 * min(0.6, 1.2) = 1.2.
    return object.scale() *
           std::min(picture.width() / object.width(), picture.height() / object.height());
}

/// A coin flies straight across, over a hill or through a dip of any height that the screen has
/// room for, and comes nearer to the player halfway.
Ref<IAnimation> coinFlyAnimation(IAnimationFactory& factory, DisplayObject& coin,
                                 const Point& target, double lowest) {
    const double distance = std::hypot(target.x - coin.x(), target.y - coin.y());
    const double seconds = distance / factory.resourceManager().cellWidth() * SECONDS_PER_CELL;
    const double margin = coin.height() / 2;
    // The turning point is a height on the screen, not an offset from the start. With a coin 40
    // high and the lowest edge at 600, a draw of 0.5 between 20 and 580 gives 300.
    const double arc = std::lerp(margin, lowest - margin, factory.random().next());

    const auto tween = [&](Tween::Property property, double end, double share, Easing curve) {
        const auto made = factory.getTweenAnimation(&coin, seconds * share, std::move(curve));
        made->animate(property, end);
        return made;
    };
    // The shares of each track add up to 1, so that all end together. Y slows towards the turning
    // point and gathers speed after it. The final scale is read here, before a tween has run, and
    // so is the one the coin set out with.
    return factory.getParallelAnimation(
        {tween(Tween::X, target.x, 1, easing::linear),
         factory.getSerialAnimation({tween(Tween::Y, arc, 0.4, easing::easeOut),
                                     tween(Tween::Y, target.y, 0.6, easing::easeIn)}),
         factory.getSerialAnimation({tween(Tween::Scale, 1.75, 0.5, easing::linear),
                                     tween(Tween::Scale, coin.scale(), 0.5, easing::linear)})});
}

Point centreIn(const Container& space, const DisplayObject& icon) {
    return icon.bounds(&space).centre();
}

}  // namespace

// ---- To a goal.

UpdateTaskView::UpdateTaskView(Inject in)
    : parameters_(in.value<UpdateTaskViewParameters>()),
      panel_(in),
      goal_(panel_->getTaskView(parameters_.taskID)),
      factory_(in) {}

void UpdateTaskView::execute() {
    hold_ = factory_->animationQueue().suspendAnimationRelease(this);
    const auto landed = [self = Ref(this)] {
        if (!uncaught::guard([&] { self->count(); })) self->finish();
    };
    // What can't fly counts all the same.
    if (!parameters_.flyObject || !uncaught::guard([&] { fly(landed); })) landed();
}

// The goal's picture is fetched even when an object is given, because it may be needed as the
// measure for the scale. If nothing is given, it flies itself, at the size of a cell.
void UpdateTaskView::fly(const std::function<void()>& landed) {
    GameGuiResourceManager& pictures = factory_->resourceManager();
    const Ref<BoardImage> picture = pictures.getTaskImage(parameters_.taskID);
    const Ref<DisplayObject> given = parameters_.objectToFly;
    const Ref<DisplayObject> object = given ? given : Ref<DisplayObject>(picture);
    if (!given) {
        picture->setWidth(pictures.cellWidth());
        picture->setHeight(pictures.cellHeight());
    }
    const double scale =
        parameters_.scaleObject ? scaleToMatch(*object, *picture) : object->scale();
    if (given) picture->release();

    Container& sky = panel_->flyAnimationContainer();
    const Point origin = sky.globalToLocal(parameters_.flyGlobalStartPosition);
    object->setPosition(origin);
    object->setVisible(true);
    object->setAlpha(1);
    sky.addChild(object);

    const auto flight = make<TaskObjectFlyAnimation>(
        object, origin, centreIn(sky, goal_->taskIcon()), *factory_, SECONDS_PER_CELL,
        pictures.cellWidth(), parameters_.curveType, scale);
    if (parameters_.preFly) parameters_.preFly();
    flight->start([=, this](ICommand&) {
        // Runs when the callback is left, so the goal is counted last, and even if the lines below
        // throw.
        const Finally count(landed);
        // A given object is only hidden, as it came from the caller; the picture was fetched here
        // and is released here.
        if (given) {
            given->setVisible(false);
        } else {
            picture->release();
        }
        factory_->eventDispatcher().dispatchEvent(
            GameEventType::COLLECT, parse(parameters_.taskID, GameEventTargetType::TASK_OBJECT));
    });
}

void UpdateTaskView::count() {
    goal_->updateCountValue(parameters_.count);
    if (!parameters_.signalizeByIcon) return finish();
    goal_->signalizeByIcon([self = Ref(this)] { self->finish(); });
}

// If onComplete throws inside count(), execute()'s callback comes here a second time; the exchange
// keeps onComplete from being called again.
void UpdateTaskView::finish() {
    const Finally letGo([this] { hold_->release(); });
    if (const auto onComplete = std::exchange(parameters_.onComplete, nullptr)) onComplete();
}

// ---- To the coins.

UpdateGameCompleteCoinsReward::UpdateGameCompleteCoinsReward(Inject in)
    : start_(in.value<UpdateGameCompleteCoinsRewardParameters>().flyGlobalStartPosition),
      panel_(in),
      factory_(in),
      reward_(in) {}

void UpdateGameCompleteCoinsReward::execute() {
    if (reward_->additionalPerStepReward() <= 0) return;
    Container& sky = panel_->flyAnimationContainer();
    const Ref<BaseFrameClip> coin = factory_->getAnimation("nut_anim_", true);
    coin->alignPivot();
    coin->setPosition(sky.globalToLocal(start_));
    sky.addChild(coin);
    coin->start();

    const auto land = make<HandledCommand>(
        [self = Ref(this), coin, hold = factory_->animationQueue().suspendAnimationRelease(this)] {
            const Finally letGo([&] { hold->release(); });
            self->factory_->releaseAnimation(*coin);
            self->panel_->updateEndGameCoinsCounter(self->reward_->additionalPerStepReward());
            self->factory_->eventDispatcher().dispatchEvent(GameEventType::UPDATE_STATE,
                                                            GameEventTargetType::COIN);
        });
    constexpr double restSeconds = 0.2;
    const double lowest = sky.globalToLocal({0, sky.stage()->stageHeight()}).y;
    const auto way = factory_->getSerialAnimation();
    way->addAnimation(coinFlyAnimation(*factory_, *coin,
                                       centreIn(sky, panel_->endGameCoinsIconContaner()), lowest));
    way->addAnimation(land, restSeconds);
    way->start();
}

}  // namespace view::games
