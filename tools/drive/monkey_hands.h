#pragma once

#include <string>

#include "level_player.h"
#include "platform/core/random.h"
#include "traveller.h"

/// Whoever gets hold of a phone and doesn't know what a game is: taps, drags, the back key, another
/// size of the window, a while in the background, a clock that somebody has set.
class MonkeyHands {
public:
    MonkeyHands(Scenario& scenario, LevelPlayer& player, uint64_t seed)
        : scenario_(scenario), player_(player), random_(make<Random>(seed)) {}

    /// Does one thing, and tells what it was.
    std::string act();

private:
    Stage& stage() { return scenario_.display().stage(); }
    Point anyPlace();

    std::string tapButton();
    std::string tapAnywhere();
    std::string swapPieces();
    std::string drag();
    std::string pressBack();
    std::string resize();
    std::string minimise();
    std::string moveClock();

    Scenario& scenario_;
    LevelPlayer& player_;
    const Ref<Random> random_;
};

/// Somebody who knows the game does one thing with it. After a monkey he may fail, which is no
/// fault of the game.
void letPlay(Traveller& traveller);

/// The player has less than none of something, which is an `Error`.
void expectNoDebts(Injector& game);
