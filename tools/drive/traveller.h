#pragma once

#include <functional>
#include <set>
#include <string>

#include "habits.h"
#include "level_player.h"
#include "pupil.h"

namespace model::quests {
class IQuest;
}
namespace view {
class IWindow;
}
namespace view::gameWindows {
class GameEnterWindowView;
}
namespace view::store {
class StoreView;
}

/// A player who wants to see all of the game and never pays for it: he does what he is shown, reads
/// dialogs, plays level after level, and between them lives in his home. He looks after the pet,
/// does what the quest asks, buys what is new, and puts the game away when he is out of lives.
///
/// He knows what is on the screen and touches nothing but that.
class Traveller {
public:
    Traveller(Scenario& scenario, LevelPlayer& player, Pupil& pupil, Habits habits = {})
        : scenario_(scenario), player_(player), pupil_(pupil), habits_(std::move(habits)) {}

    /// Does one thing, if anything can be done at this moment.
    void act();
    /// How often he has been away.
    int visits() const { return visits_; }

    /// Hears what he does.
    std::function<void(const std::string&)> tell = [](const std::string&) {};

private:
    // ---- On the way.

    /// Goes about something else until his next visit. The game lies in his pocket, or every second
    /// time is closed.
    void putAway();
    const Habits::Visit& visit() const;
    bool playLevel();
    bool losesGame() const;
    bool answerWindow();
    void read(const model::quests::IQuest& quest);
    bool takeBooster(view::gameWindows::GameEnterWindowView& start);
    bool buyInStore(view::IWindow& window);
    bool buyWanted(view::store::StoreView& store);
    bool takeColour(view::store::StoreView& store);
    bool chooseColour(view::IWindow& window);
    bool buyDearest(view::store::StoreView& store);
    bool answerPlace(view::IWindow& window);

    // ---- At home. Each tells whether it did anything.

    bool liveAtHome();
    bool likesStory();
    bool pickThings();
    bool feedPet();
    bool grantWish();
    bool shakeBush();
    bool tidyUp();
    bool goShopping();
    bool lacksPower();
    bool expectsPlace();
    bool goTravelling();
    bool followQuest();
    bool visitNeighbour();
    bool playNext();
    bool visit(const std::string& chore, const std::string& button, const std::string& why);

    // ---- Hands and eyes.

    /// Taps it, having scrolled to it if it is somewhere in the scene.
    bool touch(DisplayObject* thing, const std::string& why);
    bool touch(const std::string& name, const std::string& why);
    std::optional<Point> reachByScrolling(DisplayObject& wanted);
    int numberOn(const std::string& name);
    static int numberOn(const DisplayObject* thing);
    DisplayObject* see(const std::string& name);

    Scenario& scenario_;
    LevelPlayer& player_;
    Pupil& pupil_;
    const Habits habits_;

    /// What he has looked after since the last level.
    std::set<std::string> done_;
    bool once(const std::string& chore) { return done_.insert(chore).second; }
    int waited_ = 0;
    int bought_ = 0;
    void newDay();
    int misses_ = 0;
    /// The one that he plays, or played last.
    Weak<match3::LevelScope> game_;
    int games_ = 0;
    /// How many he has begun at this visit.
    int levels_ = 0;
    int visits_ = 0;
    bool isBack_ = false;
    bool isSentToNeighbour_ = false;
    bool hasTidied_ = false;
    /// The title of the level that he began last.
    std::string begun_;
    /// What the next place costs, and the level and the power that it asks for.
    int savings_ = 0;
    int levelOfNextPlace_ = 0;
    int powerOfNextPlace_ = 0;
    /// The price of what a quest wants and he can't pay for yet.
    int wish_ = 0;
    /// What he had when he last said yes to a price.
    int nutsAtPurchase_ = -1;
    /// There may be something new among his things.
    bool isCurious_ = true;
};
