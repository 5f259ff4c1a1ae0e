#include "level/view/gameWindows/reward_window_view.h"

#include "player/model/profile/profile.h"
#include "rewards/model/rewards/coins_in_basket.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/view/profile/profile_progress_view.h"
#include "ui/reward_window.h"
#include "utils/flags/conditional_object_value.h"
#include "utils/trigger/on_triggered.h"

namespace view::gameWindows {

RewardWindowView::RewardWindowView(Inject in, const Ref<ui::reward_window>& clip,
                                   const LevelPay& pay)
    : LayoutWindow(clip, make<ConditionalObjectValue>(Value(), [this] { return hidden_; })),
      injector_(in.injector()),
      clip_(clip),
      pay_(pay),
      flyAway_(in),
      clouds_(in),
      sounds_(in),
      flags_(make<Set>(classOf<IProfileProgressView>())) {}

void RewardWindowView::init() {
    showFigures();
    showNova();
    heapCoins();
    windowRoot()->on<TouchEvent>(this, [this](TouchEvent& event) {
        if (event.touch(windowRoot(), Touch::Phase::Began)) collect();
    });
}

void RewardWindowView::showFigures() {
    const bool withCrystals = pay_.crystals > 0;
    clip_->chest()->setVisible(withCrystals);
    clip_->rewardPanelWSpecial()->setVisible(withCrystals);
    clip_->rewardPanel()->setVisible(!withCrystals);
    clip_->rewardSpecial()->setText(std::to_string(pay_.crystals));
    for (auto* each : {clip_->rewardNuts(), clip_->rewardNutsWSpecial()})
        each->setText(std::to_string(pay_.nuts));
    for (auto* each : {clip_->rewardNutsBonus(), clip_->rewardNutsBonusWSpecial()})
        each->setText(std::to_string(pay_.bonusNuts));
    if (pay_.bonusNuts > 0) return;
    // "+ 0" is no reward.
    for (LayoutGroup* pad : {clip_->rewardPanel(), clip_->rewardPanelWSpecial()}) {
        for (const char* part : {"plus", "bonusSlot"}) {
            pad->findByName(part)->setVisible(false);
            pad->findByName(part)->setIncludeInLayout(false);
        }
    }
}

void RewardWindowView::showNova() {
    auto* nova =
        hold(injector_.get<model::displayAnimation::IDisplayAnimationsFactory>()->getCharacter(
            "character_nova_happy"));
    clip_->characterPlace()->setScale(1.2);
    clip_->characterPlace()->addChild(nova->displayObject());
    nova->playAnimation("idle", true);
    nova->pushAnimationToStack("jump");
}

void RewardWindowView::heapCoins() {
    using model::profile::Currency;
    using model::rewards::CoinsInBasket;
    auto* sparks =
        hold(injector_.get<model::displayAnimation::IDisplayAnimationsFactory>()->getCharacter(
            "effect_reward_nuts"));
    clip_->basketPlace()->addChild(sparks->displayObject());

    const auto profile = injector_.get<model::profile::IProfile>();
    CoinsInBasket(*clip_->nuts(), *profile->coins(Currency::COMMON), pay_.nuts + pay_.bonusNuts,
                  *flyAway_, true);
    if (pay_.crystals == 0) return;
    CoinsInBasket(*clip_->cryistalls(), *profile->coins(Currency::SPECIAL), pay_.crystals,
                  *flyAway_, false);
}

void RewardWindowView::collect() {
    if (std::exchange(tapped_, true)) return;
    windowRoot()->setTouchable(false);
    clip_->basketPlace()->setVisible(false);
    sounds_->play("reward_click", "reward_window");
    // A flight that fails mustn't keep the player here.
    const auto goOn = [this] { closeBehindClouds(); };
    if (!uncaught::guard([&] { flyAway_->apply()->addCompleteHandler(this, goOn); })) goOn();
}

void RewardWindowView::closeBehindClouds() {
    hold(clouds_->request(this));
    onTriggered(this, clouds_->closedStatus(), [this] {
        hidden_ = true;
        close();
    });
}

}  // namespace view::gameWindows
