#pragma once

#include <string>

#include "level_player.h"

namespace model::tutorial {
class ITutorialLock;
}

namespace view {
class IWindow;
}

/// A new player who does what the game shows him: he reads dialogs, touches what is pointed at,
/// makes the moves of a lesson, and plays on by himself where nobody tells him anything.
class Pupil {
public:
    Pupil(Scenario& scenario, LevelPlayer& player) : scenario_(scenario), player_(player) {}
    /// "open LEVEL" goes there as "level" does, but doesn't wait for the first free move.
    /// "follow STEP [PICTURES]"; "expect learned STEP"; "naughty": from now on he first tries
    /// everything else, and now and then his game is killed.
    void addCommands();

    void open(int level);
    /// Until he is past a step of the tutorial. With `pictures` he takes one, under that name and a
    /// number, whenever he is shown something new.
    void learn(const std::string& step, const std::string& pictures = {});
    bool hasLearned(const std::string& step);

    // ---- What he does when he is shown something. Each tells whether that is so.

    /// Taps through a dialog.
    bool readDialog();
    /// Touches what the arrow points at or, without one, the only big button.
    bool obey();
    /// Drags the next ingredient into the cauldron.
    bool brew(view::IWindow& cauldron);
    /// In a lesson only the cells of its move take touches.
    bool makeShownMove();

private:
    void act();
    void feedPet();
    std::vector<match3::CellPosition> litCells();
    bool playOn();
    void misbehave();
    std::string whatIsShown();

    Scenario& scenario_;
    LevelPlayer& player_;
    Ref<Random> mischief_;
};
