#include "level/model/profile/coins_reward.h"

#include <algorithm>
#include <cstdlib>

#include "match3/level/level_asset.h"
#include "match3/powerups/game_powerups_manager.h"
#include "match3/steps/game_steps_counter.h"

namespace model::profile {
namespace {

constexpr int CRYSTALS_OF_A_CHEST_LEVEL = 5;

/// The number with which a variable's text begins: "12 nuts" is 12, "none" is 0.
int bonusOf(const Ref<questsGoals::IQuestVariable>& variable) {
    return toInt32(static_cast<double>(std::strtoll(variable->value().c_str(), nullptr, 10)));
}

}  // namespace

LumCoinsReward::LumCoinsReward(Inject in)
    : commonCoinsBonus_(in.named("commonCoinsBonus")),
      commonCoinsLumBonus_(in.named("commonCoinsLumBonus")) {}

void LumCoinsReward::init() {
    sum_ = commonCoinsBonus() + commonCoinsLumBonus();
    for (const auto& each : {commonCoinsBonus_, commonCoinsLumBonus_}) {
        each->propertyChangedSignal().add(this, [this] { update(); });
    }
}

int LumCoinsReward::commonCoinsBonus() const {
    return bonusOf(commonCoinsBonus_);
}

int LumCoinsReward::commonCoinsLumBonus() const {
    return bonusOf(commonCoinsLumBonus_);
}

void LumCoinsReward::update() {
    const int sum = commonCoinsBonus() + commonCoinsLumBonus();
    if (sum != sum_) valueChanged.dispatch({std::exchange(sum_, sum), sum});
}

GameCompleteCoinsReward::GameCompleteCoinsReward(Inject in)
    : level_(in),
      steps_(in),
      leftoverPowerups_(in),
      commonCoinsBonus_(in.get<ILumCoinsReward>()->commonCoinsBonus()),
      commonCoinsLumBonus_(in.get<ILumCoinsReward>()->commonCoinsLumBonus()),
      locations_(in),
      world_(in) {}

int GameCompleteCoinsReward::specialCount() const {
    const bool chests = std::ranges::count(level_->tasks, match3::GameTaskType::OPEN_ALL_CHESTS,
                                           &match3::GameTaskAsset::type) > 0;
    return chests ? CRYSTALS_OF_A_CHEST_LEVEL : 0;
}

int GameCompleteCoinsReward::bonusForOpenedLocations() const {
    return sumOfOpenLocations(&location::LocationAsset::coinsReward);
}

int GameCompleteCoinsReward::additionalPerStepReward() const {
    return sumOfOpenLocations(&location::LocationAsset::additionalCoinsPerStepReward);
}

int GameCompleteCoinsReward::additionalBonus() const {
    return additionalPerStepReward() * (steps_->ownStepsLeft() + leftoverPowerups_->amount);
}

int GameCompleteCoinsReward::sumOfOpenLocations(const int location::LocationAsset::*reward) const {
    int sum = 0;
    for (const Ref<location::LocationAsset>& each : locations_->list()) {
        const Ref<location::ILocationStatus> status = world_->getStatus(each);
        if (status->opened() && status->enabledStatus()->triggerValue()) sum += (*each).*reward;
    }
    return sum;
}

}  // namespace model::profile
