#pragma once

#include "board/model/gameStatus/game_status.h"
#include "platform/core/context.h"

namespace match3 {
class LevelScope;
}
namespace model::profile {
class ICredit;
}
namespace notify {
class GameScreenRequest;
}
namespace view::games {
class AnimationQueue;
}

namespace model::gameStatus {

/// Decides how a level ends: its goals are reached, its moves are used up and no more are bought,
/// its board has no move left, or the player gives up. The first of these counts.
///
/// The first move reserves what the level costs; a win gives it back, any other end spends it. All
/// that a result changes is saved at once and as one. What the player sees of it waits until the
/// board has played all that came before.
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

protected:
    void onDestroy() override;

private:
    void reserveCost();
    void askForMoreSteps(const Ref<ISuspended>& done);
    void end(GameResult* result, const Maker& action);
    void settle(GameResult* result);
    void payWin();
    void advanceSequence();

    Injector& injector_;
    Ref<notify::GameScreenRequest> request_;
    Ref<match3::LevelScope> level_;
    Ref<view::games::AnimationQueue> queue_;
    Ref<profile::ICredit> credit_;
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
