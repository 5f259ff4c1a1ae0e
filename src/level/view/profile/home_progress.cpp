#include "level/view/profile/home_progress.h"

#include "level/model/gameLevels/game_levels.h"
#include "level/model/profile/coins_reward.h"
#include "screens/assets/ui/groups.h"
#include "screens/assets/ui/text_fields.h"
#include "screens/utils/tween/act.h"
#include "screens/view/effects/presentation_effects.h"
#include "screens/view/effects/track_effects.h"

namespace view {

ProfileLevelMediator::ProfileLevelMediator(Inject in) : view_(in), levels_(in) {}

void ProfileLevelMediator::init() {
    levels_->mainSequence()->currentIndex().connectNow(this, [this](int index, int) {
        const bool hard = levels_->mainSequence()->levelFromIndex(index)->levelInfo().displayHard();
        view_->level()->setText(std::to_string(index));
        view_->levelFace()->showChild(hard ? "hard" : "normal");
    });
}

GameCompleteCoinsHintMediator::GameCompleteCoinsHintMediator(Inject in)
    : view_(in), reward_(in), clock_(in) {}

void GameCompleteCoinsHintMediator::init() {
    presentation_ =
        hold(make<Presentation>(clock_, view_->coinsRewardHint(),
                                make<SlideEffect>(SlideDirection::FROM_TOP, easing::easeOutBack)));
    presentation_->hide(true);
    zoomOff_ = hold(make<ZoomOffRewardAnimation>(view_->coinsRewardTextContainer()));
    zoomOn_ = hold(make<ZoomOnRewardAnimation>(view_->coinsRewardTextContainer()));
    hold(make<SuspendedAnimatable>(clock_, zoomOff_));
    hold(make<SuspendedAnimatable>(clock_, zoomOn_));
    reward_->valueChanged.add(this, [this](const ValueChange& change) { show(change); });
}

void GameCompleteCoinsHintMediator::show(const ValueChange& change) {
    sum_ = change.currentValue;
    // One quest may raise both bonuses: the sign that is there goes on to the newest sum.
    if (presentation_->visible()) return;
    view_->coinsRewardText()->setText(std::to_string(change.lastValue));
    presentation_->show();
    zoomOldSumOff();
}

void GameCompleteCoinsHintMediator::zoomOldSumOff() {
    zoomOff_->start(make<SuspendedWithCallback>([this] {
        if (!destroyed()) zoomNewSumOn();
    }));
}

void GameCompleteCoinsHintMediator::zoomNewSumOn() {
    view_->coinsRewardText()->setText(std::to_string(sum_));
    zoomOn_->start(make<SuspendedWithCallback>([this, shown = sum_] {
        if (!destroyed()) shown == sum_ ? presentation_->hide() : zoomOldSumOff();
    }));
}

}  // namespace view
