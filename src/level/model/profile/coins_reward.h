#pragma once

#include "board/model/profile/game_complete_coins_reward.h"
#include "home/model/location/current_location.h"
#include "story/model/questsGoals/quest_variable.h"
#include "utils/binding/value_change.h"

namespace match3 {
class FinalGameBonusCounter;
class GameStepsCounter;
class LevelAsset;
}  // namespace match3

namespace model::profile {

/// The nuts that the story adds to every won level.
class LumCoinsReward final : public virtual Object {
public:
    explicit LumCoinsReward(Inject in);
    void init() override;

    int commonCoinsBonus() const;
    int commonCoinsLumBonus() const;
    /// Sent when the sum of the two bonuses has changed.
    Signal<const ValueChange&> valueChanged;

private:
    void update();

    Ref<questsGoals::IQuestVariable> commonCoinsBonus_;
    Ref<questsGoals::IQuestVariable> commonCoinsLumBonus_;
    int sum_ = 0;
};
using ILumCoinsReward = LumCoinsReward;

/// Made anew for each request, while a level is open. It keeps the story's bonuses as they were
/// then; all else is counted at each reading.
class GameCompleteCoinsReward final : public IGameCompleteCoinsReward {
public:
    explicit GameCompleteCoinsReward(Inject in);

    int specialCount() const override;
    int bonusForOpenedLocations() const override;
    int bonusInterior() const override { return commonCoinsBonus_; }
    int bonusLumLevel() const override { return commonCoinsLumBonus_; }
    int additionalPerStepReward() const override;
    int additionalBonus() const override;

private:
    int sumOfOpenLocations(const int location::LocationAsset::*reward) const;

    Ref<match3::LevelAsset> level_;
    Ref<match3::GameStepsCounter> steps_;
    Ref<match3::FinalGameBonusCounter> leftoverPowerups_;
    const int commonCoinsBonus_;
    const int commonCoinsLumBonus_;
    Ref<location::LocationAssetsList> locations_;
    Ref<location::CurrentLocation> world_;
};

}  // namespace model::profile
