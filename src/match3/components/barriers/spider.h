#pragma once

#include "match3/components/game_component.h"
#include "match3/core/progress.h"
#include "match3/creators/prestep_complete_game_object_creator.h"

namespace match3 {

struct GameComponentCreationWave;

/// A spider spins a web on some other cell in every move. Nothing destroys it; a hit stuns it for
/// two moves. Its level tells its state.
class Spider final : public GameComponent, public IGameObjectCreator {
public:
    Spider(const GameComponentParams& params, LevelScope* scope);
    void init() override;

    SpiderState state() const { return getStateByLevel(level()); }
    void setState(SpiderState state);
    /// How many moves it has been in its state.
    int stepsInState() const { return stepsInState_; }
    void setStepsInState(int steps) { stepsInState_ = steps; }

    void applyDestroy(const DestroyNode& node, const DestroyTarget& target) override;

    GameObjectCreatorType creatorType() const override { return GameObjectCreatorType::UNDEFINED; }
    GameComponentParams save() const override;

    static int levelOf(SpiderState state);
    static SpiderState getStateByLevel(int level);

protected:
    void release() override;

private:
    /// A new spider is ready for the first move.
    int stepsInState_ = 1;
};

/// Gives the spiders their turn at the first stable board of a move. In every third move the webs
/// go where they hinder the goals.
class SpiderManager final : public IPrestepCompleteGameObjectCreator, public IInLevelProgress {
public:
    explicit SpiderManager(LevelScope& scope) : scope_(scope) {}
    void init() override;

    void register_(Spider& spider);
    void unregister(Spider& spider) { spiders_.remove(spider); }

    GameObjectCreatorType creatorType() const override { return GameObjectCreatorType::SPIDER; }
    bool multipleCheck() const override { return false; }
    void checkGameObjectsToCreate() override;

    void saveProgress(ProgressWriter& out) const override;
    void loadProgress(ProgressReader& in) override;

private:
    GameComponentCreationWave spin(std::vector<Spider*> spinners);

    LevelScope& scope_;
    Registry<Spider> spiders_;
    /// False until the first stable board of the level, which comes before the first move.
    bool activated_ = false;
    int taskObstructStepsBefore_ = 0;
};

}  // namespace match3
