#pragma once

#include "match3/tasks/base_collecting_components_task.h"

namespace match3 {

/// Clear the board of one kind of object: ice, stones, golden cells. What grows during play raises
/// the target.
class ClearCellsTask final : public BaseCollectingComponentsTask {
public:
    ClearCellsTask(const GameTaskAsset& asset, LevelScope& scope);
    void init() override;

    double preciseProgress() const override;
    bool canCellHelpTask(const GameCell& cell) const override;

protected:
    Share shareOf(const GameComponent& component) const override;

private:
    void recount();
    int left() const;
};

/// Let water flow over the whole board.
class FillGameFieldWithWaterTask final : public GameTask {
public:
    using GameTask::GameTask;
    void init() override;

    double preciseProgress() const override;
    bool canCellHelpTask(const GameCell& cell) const override;
    BonusType alertingPowerupType() const override { return BonusType::SUPER_HAMMER; }

private:
    void count(const DestroyPlan& plan);
};

/// Bring so many snails or caterpillars down to the exits. The goal lets the next ones in.
class MovingDownComponentsTask final : public GameTask {
public:
    MovingDownComponentsTask(const GameTaskAsset& asset, LevelScope& scope);
    void init() override;

    double preciseProgress() const override;
    bool canCellHelpTask(const GameCell& cell) const override;
    BonusType alertingPowerupType() const override { return BonusType::SUPER_HAMMER; }

    void saveProgress(ProgressWriter& out) const override;
    void loadProgress(ProgressReader& in) override;

private:
    void generateNext(GameComponentType type, bool counted);
    void arrived(const GameComponent& component);

    const GameComponentType travellers_;
    /// How many have been on the board so far.
    int generated_ = 0;
    /// From the highest cell to an exit.
    int longestPath_ = 0;
};

}  // namespace match3
