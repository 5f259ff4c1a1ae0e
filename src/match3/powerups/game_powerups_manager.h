#pragma once

#include <span>
#include <vector>

#include "match3/creators/prestep_complete_game_object_creator.h"
#include "match3/powerups/bonus_type.h"

namespace match3 {

/// The bonuses of a level. Those chosen before it, or won during it, turn items of the stable board
/// into bombs and blenders, the dearest first. Those that the player uses in the level act at once
/// or wait for a cell. None of them costs a move.
class GamePowerupsManager final : public IPrestepCompleteGameObjectCreator {
public:
    explicit GamePowerupsManager(LevelScope& scope) : scope_(scope) {}
    void init() override;

    /// What the player can use during the level: the hammers, owned or not.
    std::vector<Ref<IGameBonus>> gamePowerups() const;
    /// All bonuses that the inventory knows. Whoever opens the level gives them.
    void setInventory(std::vector<Ref<IGameBonus>> bonuses) { inventory_ = std::move(bonuses); }

    /// Bonuses to place on the board. A unit of each leaves the inventory when its first powerup
    /// finds a cell.
    void addBonuses(const std::vector<Ref<IGameBonus>>& bonuses);

    GameObjectCreatorType creatorType() const override { return GameObjectCreatorType::GAME_BONUS; }
    bool multipleCheck() const override { return false; }
    void checkGameObjectsToCreate() override;

protected:
    void onDestroy() override;

private:
    void use(IGameBonus& bonus);
    bool takeNextBonus();

    LevelScope& scope_;
    std::vector<Ref<IGameBonus>> inventory_;
    std::vector<Ref<IGameBonus>> pending_;
    /// What is left to place of the bonus that left the inventory last.
    std::span<const PowerupType> current_;
};

using IGamePowerupsManager = GamePowerupsManager;

/// The booster that the player has armed; the next cell that he taps receives it.
class ActivePowerupSelector final : public virtual Object {
public:
    explicit ActivePowerupSelector(LevelScope&) {}

    /// Null when none is armed.
    IGameBonus* activeBonus() const { return active_.get(); }
    void setActiveBonus(IGameBonus* bonus) { active_ = bonus; }

private:
    Ref<IGameBonus> active_;
};

using IActivePowerupSelector = ActivePowerupSelector;

/// Counts the powerups that are left on the board of a won level. They pay like moves that were
/// left.
class FinalGameBonusCounter final : public virtual Object {
public:
    explicit FinalGameBonusCounter(LevelScope&) {}

    int amount = 0;
};

using IFinalGameBonusCounter = FinalGameBonusCounter;

}  // namespace match3
