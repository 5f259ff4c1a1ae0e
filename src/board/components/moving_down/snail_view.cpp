/*
 * Plays a snail's idle, falling and landing films, and its way out through an exit. Leaving is a
 * chain: play drops the whole view off the screen, flyUp reports and sends the picture to the
 * goal, and arrive lets it land there and fade. Each step starts the next through a callback
 * wrapped in later.
 */
#include "board/components/moving_down/snail_view.h"

#include "board/components/carry_away.h"
#include "screens/utils/display/change_container.h"

namespace view::games {

void SnailView::createImage(bool centred) {
    if (!animationFactory()) return TouchableGameComponentView::createImage(centred);
    addDefaultAnimation();
    setState(SnailState::DEFAULT);
}

void SnailView::setState(SnailState state, Callback onComplete) {
    defaultAnimationAs<SnailAnimation>()->setState(state, std::move(onComplete));
}

void SnailView::onMoveStartAction(Callback onComplete) {
    setState(SnailState::PRE_DROP, std::move(onComplete));
}

void SnailView::onMoveCompleteAction(Callback onComplete) {
    // While the snail leaves, its destroy animation alone chooses the films.
    if (leaving_) return;
    setState(SnailState::AFTER_DROP,
             [this, onComplete] { setState(SnailState::DEFAULT, onComplete); });
}

std::vector<Ref<Object>> SnailView::onDestroyerApplied(DestroyerType, const DestroyTarget&) {
    // Unlike with the caterpillar, any hit means that the snail leaves, whatever the target says.
    leaving_ = true;
    return {};
}

void SnailDestroyAnimation::play() {
    holdRelease();
    auto& snail = viewAs<SnailView>();
    snail.onDestroyerApplied(node_.destroyerType, target_);
    snail.setState(SnailState::PRE_DROP);
    // The view moves to the top layer before the end is computed, since end and snail.y() must be
    // in the same space.
    changeContainer(&snail, *factory_.layers().top);
    const double end = belowTheScreen(snail, snail.height());
    // Time grows with distance, so the speed stays the same: a drop of 6 cells takes 6 times
    // movingDownTime.
    const double cells = (end - snail.y()) / factory_.resourceManager().cellHeight();
    dispatchEvent();
    factory_.getTweenAnimation(&snail, cells * IAnimationFactory::movingDownTime)
        ->animate(Tween::Y, end)
        .start([next = later([this] { flyUp(); })](ICommand&) { next(); });
}

void SnailDestroyAnimation::flyUp() {
    // Reporting comes before the check for a goal, so it happens with or without a flight.
    report();
    if (!factory_.hasGoal(componentName())) return liftHold();
    DisplayObject& snail = *componentView_->displayObject();
    snail.setScale(1.2);
    factory_.updateGoal({.taskID = componentName(),
                         .flyObject = true,
                         .flyGlobalStartPosition = globalPositionOf(snail),
                         .objectToFly = &snail,
                         .curveType = CurveType::CONCAVE,
                         .signalizeByIcon = false,
                         .onComplete = later([this] { arrive(); })});
}

void SnailDestroyAnimation::arrive() {
    // Runs when the landing film is over. The fade stops at half alpha, and the command then hides
    // the picture; its Ref keeps the picture alive until then.
    const auto settle = [this] {
        viewAs<SnailView>().setState(SnailState::DEFAULT);
        const Ref<DisplayObject> snail = componentView_->displayObject();
        playClip(factory_.getSerialAnimation(
            {&factory_.getTweenAnimation(snail, 0.3)
                  ->animate(Tween::Scale, 1.1)
                  .animate(Tween::Alpha, 0.5),
             make<HandledCommand>([snail] { snail->setVisible(false); })}));
    };
    // A hidden picture would play the landing film unseen.
    componentView_->displayObject()->setVisible(true);
    viewAs<SnailView>().setState(SnailState::AFTER_DROP, later(settle));
}

}  // namespace view::games
