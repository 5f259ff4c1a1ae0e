#pragma once

#include <vector>

#include "board/model/gameLevels/levels_sequence.h"
#include "match3/level/level_asset.h"
#include "match3/powerups/bonus_type.h"
#include "utils/workflow/async_queue.h"

// How a level is asked for, begun and ended. What the board itself tells stands in
// `match3/notify/match3_signals.h`.

namespace model::profile {
class GameEnterError;
}

namespace notify {

/// Which level to open, and with what.
class GameScreenRequest final : public virtual Object {
public:
    using Bonuses = std::vector<Ref<match3::IGameBonus>>;

    GameScreenRequest(Ref<model::gameLevels::ILevelsSequence> sequence, int index,
                      Bonuses bonuses = {}, Ref<match3::LevelAsset> given = nullptr)
        : levelsSequence(std::move(sequence)),
          levelID(levelsSequence->levelFromIndex(index)),
          activePowerups(std::move(bonuses)),
          levelAsset(std::move(given)) {}

    const Ref<model::gameLevels::ILevelsSequence> levelsSequence;
    /// Null when the sequence has none of that index.
    const Ref<model::gameLevels::ILevelId> levelID;
    /// The bonuses that the player chose before the level.
    const Bonuses activePowerups;
    /// Played in place of the level's file, for whoever tries a board out. Mostly null.
    const Ref<match3::LevelAsset> levelAsset;
};
using IGameScreenRequest = GameScreenRequest;

class NtfRequestGameScreen final : public Notice<Ref<IGameScreenRequest>> {
public:
    void callLevel(const Ref<model::gameLevels::ILevelsSequence>& sequence, int index) {
        call(make<GameScreenRequest>(sequence, index));
    }
};

/// What happens between the board's appearance and the first move. Whoever has a part in it
/// registers a task when the signal comes.
class GameStartAnimationsRequest final : public AsyncQueue {
public:
    GameStartAnimationsRequest() : AsyncQueue(0) {}
};
using IGameStartAnimationsRequest = GameStartAnimationsRequest;
class NtfGameStartAnimationsRequest final : public Notice<IGameStartAnimationsRequest&> {};

/// What happens after the winning move. Tasks are registered in the same way.
class GameCompleteAnimationsRequest final : public AsyncQueue {
public:
    GameCompleteAnimationsRequest() : AsyncQueue(0) {}
};
using IGameCompleteAnimationsRequest = GameCompleteAnimationsRequest;
class NtfRequestGameCompleteAnimations final : public Notice<IGameCompleteAnimationsRequest&> {};

/// The player wants to play. Unless it says which sequence and level, it is the main sequence's
/// current one.
class NtfGameButtonClicked final
    : public Notice<Ref<model::gameLevels::ILevelsSequence>, Ref<model::gameLevels::ILevelId>> {};
/// The player can't enter the level, and why.
class NtfGameEnterFault final : public Notice<model::profile::GameEnterError*> {};

/// A tutorial on the board has reached a point that the game's tutorial waits for.
struct GameFieldTutorialSignalParameters {
    std::string signalString;
    Ref<Object> tutorialCommand;
};
using IGameFieldTutorialSignalParameters = GameFieldTutorialSignalParameters;
class NtfGameFieldTutorialItemRequest final
    : public Notice<const IGameFieldTutorialSignalParameters&> {};

class NtfLeaveGameScreenButtonClicked final : public Notice<> {};

}  // namespace notify
