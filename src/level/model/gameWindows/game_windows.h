#pragma once

#include "board/model/gameLevels/levels_sequence.h"
#include "screens/view/windows/offer_handle.h"

namespace match3 {
class GamePowerupsManager;
class GameStepsCounter;
class GameTasksList;
}  // namespace match3

// The windows on the road of a level, as that road asks for them.

namespace model::gameWindows {

/// Each window of a level comes in three looks; this chooses among them:
///
///     bySkin(sequence, level, &line_special::create, &line_hard::create, &line_normal::create)
template <class Choice>
Choice bySkin(const gameLevels::ILevelsSequence& sequence, const gameLevels::ILevelId& level,
              Choice special, Choice hard, Choice normal) {
    if (sequence.displayAsSpecial()) return special;
    return level.levelInfo().displayHard() ? hard : normal;
}

/// Shows the goals of a sequence's current level and lets the player choose boosters for it. Its
/// result is a `GameScreenRequest` or "close".
class IGameEnterWindow : public virtual Object {
public:
    /// With `autoEnter`, playing opens the level; with `gotoHome`, closing leaves to the screen of
    /// the sequence. Null when all of its levels are won; then the player is told so.
    virtual Ref<view::IOfferHandle> display(const Ref<gameLevels::ILevelsSequence>& levelsSequence,
                                            bool autoEnter = false, bool gotoHome = false) = 0;
};

// The others can be asked for only while a level is open.

/// Makes the lines that cross the board. Whoever asks puts them into the window queue.
class IGameLines : public virtual Object {
public:
    virtual Ref<view::IWindow> createTasksLine() = 0;
    virtual Ref<view::IWindow> createShuffleLine() = 0;
    virtual Ref<view::IWindow> createWinnerLine() = 0;
};

/// Sells five more moves.
class INoMoreStepsWindow : public virtual Object {
public:
    /// Succeeds when they are bought and counted; fails when the player gives up.
    virtual Ref<IAsyncResult> requestMoreSteps(match3::GameTasksList& tasks,
                                               match3::GameStepsCounter& steps,
                                               match3::GamePowerupsManager& powerups) = 0;
};

/// Shows the banner across the board when a level was lost or left.
class IGameFaultWindow : public virtual Object {
public:
    virtual Ref<view::IOfferHandle> display(bool lifeLost) = 0;
};

/// Lets the coins of a won level fly to their counters. They are paid by then.
class IRewardWindow : public virtual Object {
public:
    virtual Ref<view::IOfferHandle> display(int left, int right, int special) = 0;
};

}  // namespace model::gameWindows
