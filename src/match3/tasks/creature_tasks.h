#pragma once

#include "match3/tasks/base_collecting_components_task.h"

namespace match3 {

/// Dig up all seeds.
class CollectAllSeedsTask final : public BaseCollectingComponentsTask {
public:
    CollectAllSeedsTask(const GameTaskAsset& asset, LevelScope& scope)
        : BaseCollectingComponentsTask(asset, scope, GameComponentType::GROUND) {}
    void init() override;

    double preciseProgress() const override;
    bool canCellHelpTask(const GameCell& cell) const override;

protected:
    bool isComponentCorrectForCollecting(const GameComponent& component) const override;

private:
    int left() const;
    void recount();
};

/// Find so many rabbits. Those that the level file doesn't hide are hidden when the level begins.
class CollectAllRabbitInBushesTask final : public BaseCollectingComponentsTask {
public:
    CollectAllRabbitInBushesTask(const GameTaskAsset& asset, LevelScope& scope)
        : BaseCollectingComponentsTask(asset, scope, GameComponentType::RABBIT_IN_BUSHES) {}
    void init() override;

    double preciseProgress() const override;
    bool canCellHelpTask(const GameCell& cell) const override;

protected:
    bool isComponentCorrectForCollecting(const GameComponent& component) const override;

private:
    void hideMissingRabbits();
    void count(const DestroyPlan& plan);
};

/// Open all chests.
class OpenAllChestsTask final : public GameTask {
public:
    using GameTask::GameTask;
    void init() override;

    double preciseProgress() const override;
    bool canCellHelpTask(const GameCell& cell) const override;
    /// The last chest needs one more hit.
    bool needPowerupAlert() const override;

    void loadProgress(ProgressReader& in) override;

private:
    void findChests();
    void recount();

    /// The base of each.
    std::vector<Ref<GameComponent>> chests_;
};

/// Wake all ladybugs.
class CollectAllLadybugsTask final : public GameTask {
public:
    using GameTask::GameTask;
    void init() override;

    bool canCellHelpTask(const GameCell& cell) const override;

private:
    int asleep() const;
    void recount();
};

/// Bring the frog home.
class CompleteFrogTrailTask final : public GameTask {
public:
    using GameTask::GameTask;
    void init() override;

    double preciseProgress() const override;
    bool canCellHelpTask(const GameCell& cell) const override;
    /// The frog is one jump from home.
    bool needPowerupAlert() const override;
};

}  // namespace match3
