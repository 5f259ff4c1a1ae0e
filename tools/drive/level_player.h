#pragma once

#include <string>
#include <vector>

#include "board/field/game_field_mediator.h"
#include "match3/level/level_scope.h"
#include "platform/core/random.h"
#include "scenario.h"

namespace model::gameLevels {
class ILevelsSequence;
}
namespace model::gameStatus {
class GameStatus;
}

/// A player's hands and eyes on the board of the running game. Like a scenario, it throws an
/// `Error` for what can't be done or isn't as it should be.
class LevelPlayer {
public:
    using Cell = match3::CellPosition;

    explicit LevelPlayer(Scenario& scenario) : scenario_(scenario) {}
    /// Teaches the scenario the commands of levels. The player must live as long as it plays.
    void addCommands();

    /// What falls onto boards from now on is the same in every run; it is 1 at first.
    void seed(uint64_t seed);
    /// Opens a level, and waits until the first move can be made. One that is open is left.
    void open(int index);
    void open(const Ref<match3::LevelAsset>& level);
    /// The same for a level of any sequence.
    void open(const Ref<model::gameLevels::ILevelsSequence>& sequence, int index,
              const Ref<match3::LevelAsset>& level = nullptr);
    /// Reads a level's file from anywhere.
    Ref<match3::LevelAsset> read(const std::string& path);

    /// The one of the main road that he hasn't won yet.
    int nextLevel();

    // ---- What is there while a level is open.

    Injector& injector();
    match3::LevelScope& level();
    view::games::GameFieldMediator& board();
    model::gameStatus::GameStatus& status();

    // ---- Touches. They take no time, so all that follows can be watched from its beginning.

    /// The middle of a cell, in pixels.
    Point placeOf(Cell cell);
    void tap(Cell cell);
    /// Drags what lies on one cell onto the other.
    void swap(Cell from, Cell to);
    /// Makes the move that the bot would make. False when the level is over or out of moves.
    bool playMove();
    /// Makes any move that is possible. False when there is none.
    bool playAnyMove(Random& random);
    /// Move after move, and looks at the board after each.
    void playToEnd();

    // ---- Eyes.

    /// Nothing plays, flies or wobbles, and the player may move.
    bool free();
    /// Tells the seconds. Waiting for more than a minute is an error.
    double waitUntil(const std::string& what, const std::function<bool()>& done);
    /// Until the player's profile is there.
    void waitForProfile();
    /// Until the board is free, or rests in a level that is over or out of moves. Tells the
    /// seconds.
    double waitForBoard();
    /// Until a picture or film is shown whose name begins so.
    void waitForPicture(const std::string& name);
    /// Until the next level's first move can be made. On the way the player taps through whatever
    /// the road shows, buys nothing, and presses play when he finds himself at home.
    void waitForLevel();
    /// The same until he is at home, with nothing in front of it.
    void waitForHome();
    /// Where the picture isn't what the model says: each item and object has exactly its view,
    /// which can be seen and rests in its place; nothing else is left; the counters agree.
    std::vector<std::string> differences();
    /// The board rests, and has no `differences`.
    void expectBoard();

    /// Where the player wants to get.
    enum class Aim { LEVEL, HOME };
    /// Answers the window in front, if there is one. Tells whether there is.
    bool passWindow(Aim aim);

private:
    void waitForLevel(bool pressPlay);
    bool passShuffleLine();
    void tapIfUncovered(DisplayObject& object);
    bool isOnScreen(const std::string& name);
    bool skyIsClear();
    bool rests();
    bool isOver();
    bool asksForMoves();

    Scenario& scenario_;
    bool seeded_ = false;
};
