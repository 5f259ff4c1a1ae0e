#pragma once

#include "board/model/gameLevels/level_id.h"
#include "utils/async/async_result.h"
#include "utils/enum.h"
#include "utils/trigger/trigger_listener.h"

namespace model::gameStatus {

/// How a level ended. Journals know it by these names.
class GameResult final : public Enum<GameResult> {
public:
    static Constant SUCCESS, JUST_LEAVE, NO_MORE_SHUFFLE_VARIANTS, NO_MORE_STEPS;
    using Enum::Enum;

    bool success() const { return this == SUCCESS; }
};
inline GameResult::Constant GameResult::SUCCESS = define("Success");
inline GameResult::Constant GameResult::JUST_LEAVE = define("Leave game");
inline GameResult::Constant GameResult::NO_MORE_SHUFFLE_VARIANTS = define("No more variants");
inline GameResult::Constant GameResult::NO_MORE_STEPS = define("No more steps");
using IGameResult = GameResult;

/// One level that is being played.
class IGame : public virtual Object {
public:
    virtual Ref<gameLevels::ILevelId> levelId() const = 0;

    /// True from the moment that the player may move.
    virtual Ref<ITrigger> isGameBeenStarted() const = 0;
    /// True once it has a result.
    virtual Ref<ITrigger> isGameCompleted() const = 0;
    /// A `GameResult`, told before anything follows from it.
    virtual Ref<IAsyncResult> result() const = 0;

    /// The player gives up, and goes home or tries again.
    virtual void leaveGame() = 0;
    virtual void replayGame() = 0;
};

/// Whether a level is open, and how it goes. It stands for whichever is the current one; without
/// any, all its triggers are false and its result is an error.
class GameStatus final : public IGame {
public:
    Ref<ITrigger> inGame() const { return inGame_; }
    /// Begun, and not over.
    Ref<ITrigger> isPlayPhase() const { return isPlayPhase_; }

    Ref<gameLevels::ILevelId> levelId() const override { return current().levelId(); }
    Ref<ITrigger> isGameBeenStarted() const override { return started_; }
    Ref<ITrigger> isGameCompleted() const override { return completed_; }
    Ref<IAsyncResult> result() const override;
    void leaveGame() override { current().leaveGame(); }
    void replayGame() override { current().replayGame(); }

    /// Makes a level the current one until the handle is released. There can't be two.
    Ref<ISuspended> startGame(IGame& game);

private:
    IGame& current() const;

    IGame* game_ = nullptr;
    Ref<Trigger> inGame_ = make<Trigger>();
    Ref<AndTrigger> started_ = make<AndTrigger>();
    Ref<AndTrigger> completed_ = make<AndTrigger>();
    Ref<ITrigger> isPlayPhase_ = make<AndTrigger>(started_, make<NotTrigger>(completed_));
};
using IGameStatus = GameStatus;
using IGameStatusSlot = GameStatus;

}  // namespace model::gameStatus
