/*
 * Plays the effects for a finished quest: a heap of nuts that appears and flies off, a bar that
 * fills, and an icon that blinks. CommonRewards owns the heap, and the tasks drive the rest. Each
 * task has to release `done` on every path, even with nothing to show, or the queue that started
 * it would not go on.
 */
#include "story/view/questsEvents/quest_reward_effects.h"

#include "rewards/model/rewards/coins_in_basket.h"
#include "screens/module/display/flyaway/fly_away_path.h"
#include "screens/utils/tween/act.h"
#include "utils/functional/ease.h"

namespace view::questsEvents {
namespace {

/// Up to `peak` times the size, and back.
Ref<EasingAnimation> swellingTo(double peak, Easing rise) {
    // The first half rises and the second runs easeInCubic backwards. For a peak of 1.2, t = 0.5
    // gives 1.2, and t = 1 gives easeInCubic(0) = 0, which is size 1 again.
    return make<EasingAnimation>(
        1, peak, [rise](double t) { return t < 0.5 ? rise(2 * t) : easeInCubic(2 - 2 * t); });
}

}  // namespace

void CommonRewards::setVisible(bool visible) {
    // The heap's existence is the visible state, so a repeated call changes nothing.
    if (visible == (heap_ != nullptr)) return;
    if (!visible) return std::exchange(heap_, nullptr)->clip()->removeFromParent(true);

    heap_ = ui::events_window_reward_nuts::create(injector_);
    DisplayObject* heap = heap_->clip();
    place_->addChild(heap);
    // The entrance is played once per quest; later the heap is simply there at full size.
    if (seen_->readBoolDef("showed", false)) return;
    seen_->writeBool("showed", true);
    // Clear from the start, so the heap does not flash up before the animation's first step.
    heap->setAlpha(0);
    ActFactory()
        .add(make<EasingAnimation>(0, 1))
        .add(swellingTo(1.2, easeInCubic))
        .play(1.2, clock_)
        ->onApply(heap, [heap](double alpha, double scale) {
            heap->setAlpha(alpha);
            heap->setScale(scale);
        });
}

void CommonRewards::give(module::display::flyaway::IFlyAway& flyAway, model::profile::ICoins& coins,
                         int amount) {
    // There is no heap while the reward is hidden, as with an amount of 0.
    if (!heap_) return;
    heap_->ribbon()->setVisible(false);
    model::rewards::CoinsInBasket(*heap_->nuts(), coins, amount, flyAway, /*wrap=*/true,
                                  module::display::flyaway::FlyAwayPathProc::FAST);
}

void ShowCommonCoinsReward::start(const Ref<ISuspended>& done) {
    // Comes before the check of the amount, so the hold on the coins ends even when nothing flies.
    keptBack_->release();
    if (amount_ <= 0) return done->release();
    heap_->give(*flyAway_, *coins_, amount_);
    flyAway_->apply(0.5)->addCompleteHandler(nullptr, [done] { done->release(); });
}

void ShowProgressChange::start(const Ref<ISuspended>& done) {
    sound_->play("chapter_progress", "events_window");
    ActFactory()
        .add(make<EasingAnimation>(from_, to_, easeOutCubic))
        .play(0.7, clock_)
        ->onApply(bar_.get(), [bar = bar_.get()](double share) { bar->setProgress(share); })
        ->onComplete(nullptr, [done] { done->release(); });
}

void BlinkWithChapterReward::start(const Ref<ISuspended>& done) {
    // Blinks only for a full chapter: 0.9 is passed over, 1 is shown.
    if (!chapter_->hasRewardSmallIcon() || chapter_->progress() < 1) return done->release();
    ActFactory()
        .add(swellingTo(1.5, easeOutCubic))
        .play(0.7, clock_)
        ->onApply(icon_.get(), [icon = icon_.get()](double scale) { icon->setScale(scale); })
        ->onComplete(nullptr, [done] { done->release(); });
}

}  // namespace view::questsEvents
