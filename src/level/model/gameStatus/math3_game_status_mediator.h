#pragma once

#include "board/model/gameStatus/game_status.h"
#include "platform/core/context.h"

namespace match3 {
class LevelScope;
}
namespace notify {
class GameScreenRequest;
}
namespace view::games {
class AnimationQueue;
}

namespace model::gameStatus {

/// Decides how a level ends: its goals are reached, its moves are used up, its board has no move
/// left, or the player gives up. The first of these counts. A win is in the player's tables at
/// once; what he sees of the end waits until the board has played all that came before.
class Math3GameStatusMediator final : public Mediator, public IGame {
public:
    explicit Math3GameStatusMediator(Inject in);
    void init() override;

    Ref<gameLevels::ILevelId> levelId() const override;
    Ref<ITrigger> isGameBeenStarted() const override { return started_; }
    Ref<ITrigger> isGameCompleted() const override { return completed_; }
    Ref<IAsyncResult> result() const override { return result_; }
    void leaveGame() override;
    void replayGame() override;

private:
    void onNoMoreSteps();
    void end(GameResult* result, const Maker& action);
    void advanceSequence();

    Injector& injector_;
    Ref<notify::GameScreenRequest> request_;
    Ref<match3::LevelScope> level_;
    Ref<view::games::AnimationQueue> queue_;
    Ref<ReleasebleTrigger> started_ = make<ReleasebleTrigger>(false);
    Ref<ReleasebleTrigger> completed_ = make<ReleasebleTrigger>(false);
    Ref<PromiseResult> result_ = make<PromiseResult>();
};

class GameStatusConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::gameStatus
