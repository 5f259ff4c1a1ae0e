#pragma once

#include "match3/refill/components_creation_by_magic.h"
#include "match3/tasks/base_collecting_components_task.h"

namespace match3 {

/// Collect so many items of one colour. Objects that stand for the colour count, too.
class CollectItemsTask final : public GameTask {
public:
    CollectItemsTask(const GameTaskAsset& asset, LevelScope& scope);
    void init() override;

    bool canCellHelpTask(const GameCell& cell) const override;

private:
    void count(const DestroyPlan& plan);

    const GameItemType item_;
};

/// Collect so many thorns, blenders, or bombs of one level. What the board lacks of a kind that the
/// player can't make himself comes in with the refill, one for each that is collected.
class CollectComponentsByCountTask : public BaseCollectingComponentsTask,
                                     public IComponentsCreationByMAGicRequiring {
public:
    CollectComponentsByCountTask(const GameTaskAsset& asset, LevelScope& scope);
    void init() override;

    double preciseProgress() const override;
    bool canCellHelpTask(const GameCell& cell) const override;

    bool active() const override { return active_; }
    void setActive(bool active) override { active_ = active; }
    std::vector<Ref<GameComponentByMAGicCreationHelper>> getComponentsToCreateList() override {
        return requests_.copy();
    }
    void setComponentCreated(const GameComponentByMAGicCreationHelper& request) override;

    void saveProgress(ProgressWriter& out) const override;
    void loadProgress(ProgressReader& in) override;

protected:
    void onDestroy() override;
    /// Only bombs are told apart by their level.
    bool isComponentCorrectForCollecting(const GameComponent& component) const override;

private:
    void count(const DestroyPlan& plan);
    void request();

    /// How many must still be asked for. Those in `requests_` have been, and are still to come.
    int needToGenerate_ = 0;
    Registry<GameComponentByMAGicCreationHelper> requests_;
    bool active_ = false;
};

/// Collect so many rainbow flowers or chameleons. The first match beside one gives it the colour,
/// another one of that colour collects it.
class CollectTransformingByGameItemComponentsTask final : public CollectComponentsByCountTask {
public:
    using CollectComponentsByCountTask::CollectComponentsByCountTask;

    double preciseProgress() const override;
    bool canCellHelpTask(const GameCell& cell) const override;

protected:
    Share shareOf(const GameComponent& component) const override;
};

}  // namespace match3
