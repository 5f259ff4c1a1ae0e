/*
 * Plays the game as a learner would, turn by turn, until a step of the tutorial is done. In each
 * turn learn() waits for the clouds to clear and calls act(), which offers the turn to a dialog,
 * then to the tutorial's lock, then to the lit cells, and at last to his own play. Each of these
 * looks at the present state of the game and tells whether the turn was its own, so nothing is
 * remembered between turns but the mischief. Touches go through the scenario, moves on the board
 * through the level player.
 */
#include "pupil.h"

#include <algorithm>

#include "board/notify/game/game_signals.h"
#include "cauldron/view/inventoryRecipes/recipe_ingredient_view.h"
#include "game.h"
#include "home/view/home/food_board_item_view.h"
#include "home/view/home/home_view.h"
#include "level/model/gameLevels/game_levels.h"
#include "level/view/gameWindows/game_pause_window_view.h"
#include "pet/model/character/character_present.h"
#include "platform/display/stage.h"
#include "screens/model/display/async_screen_tasks_queue.h"
#include "screens/model/display/clounds.h"
#include "screens/view/application/application_view.h"
#include "sight.h"
#include "story/view/dialog/dialog_view.h"
#include "story/view/questsEvents/events_window_view.h"
#include "tutorial/model/tutorial/completed_tutorial.h"
#include "tutorial/model/tutorialArrow/tutorial_arrow.h"

using namespace view::games;

namespace {

constexpr double SECONDS_BETWEEN_ACTS = 0.7;
// Turns that only wait for the clouds count too. With 0.7 seconds after each, he gives up after
// seven minutes of game time at the earliest.
constexpr int PATIENCE = 600;

/// Where a finger lands.
Point aimAt(const DisplayObject& object) {
    const Rectangle place = object.bounds(object.stage());
    // A little to the left of the middle and above it: a box at {100, 50} of 200 by 100 gives
    // {184, 95}.
    return {place.x + 0.42 * place.width, place.y + 0.45 * place.height};
}

/// A place on the table at home on which something lies.
view::FoodBoardItemView* findFood(DisplayObject& object) {
    auto* food = dynamic_cast<view::FoodBoardItemView*>(&object);
    if (food && food->slot() && !food->slot()->isEmpty()) return food;
    const auto* container = dynamic_cast<Container*>(&object);
    // A container that isn't shown is passed over with all that is in it.
    if (!container || !object.shown()) return nullptr;
    for (const Ref<DisplayObject>& each : container->children()) {
        if (view::FoodBoardItemView* found = findFood(*each)) return found;
    }
    return nullptr;
}

}  // namespace

// The commands keep `this`, so the pupil must live as long as the scenario can run them.
void Pupil::addCommands() {
    scenario_.add("follow", [this](Scenario&, std::istream& in) {
        const std::string step = Scenario::readWord(in);
        learn(step, Scenario::readRest(in));
    });
    scenario_.add("open", [this](Scenario&, std::istream& in) {
        open(static_cast<int>(Scenario::readNumber(in)));
    });
    scenario_.add("expect learned", [this](Scenario&, std::istream& in) {
        const std::string step = Scenario::readWord(in);
        if (!hasLearned(step)) throw Error("he isn't past " + step);
    });
    // The fixed seed makes the same mischief in each run, and a second "naughty" starts it over.
    // Until the first one the generator is null, which act() takes as good behaviour.
    scenario_.add("naughty", [this](Scenario&, std::istream&) { mischief_ = make<Random>(7); });
}

void Pupil::open(int level) {
    player_.waitForProfile();
    Injector& game = player_.injector();
    game.get<notify::NtfRequestGameScreen>()->callLevel(
        game.get<model::gameLevels::IGameLevels>()->mainSequence(), level);
}

bool Pupil::hasLearned(const std::string& step) {
    return player_.injector()
        .get<model::tutorial::ICompletedTutorial>()
        ->getTrigger({step})
        ->triggerValue();
}

void Pupil::learn(const std::string& step, const std::string& pictures) {
    player_.waitForProfile();
    const auto clouds = player_.injector().get<model::display::IClounds>();
    std::string seen;
    // The step is checked before each turn, so one that is learned already costs no touch.
    for (int acts = 0, shots = 0; !hasLearned(step); ++acts) {
        if (acts == PATIENCE) throw Error("he never learns " + step);
        if (clouds->clearStatus()->triggerValue()) {
            const std::string shown = pictures.empty() ? "" : whatIsShown();
            // Without `pictures` both strings stay empty and no picture is taken.
            if (shown != seen) {
                scenario_.wait(1);
                scenario_.shoot(pictures + "_" + std::to_string(++shots) + ".png");
                // This is the text from before the wait of a second, so what changed during it
                // counts as new in the next turn.
                seen = shown;
            }
            act();
        }
        scenario_.wait(SECONDS_BETWEEN_ACTS);
        scenario_.rethrowUncaught();
    }
}

/// Changes with each line, each pointer and each move that he is to make.
std::string Pupil::whatIsShown() {
    Injector& game = player_.injector();
    const auto lock = game.get<model::tutorial::ITutorial>()->currentTutorial();
    std::string shown = lock ? lock->toString() : "";
    const auto& view = *game.get<view::IApplicationView>();
    const view::IWindow* top = view.windowsQueue().topWindow();
    // Without a window the first root is null and only the effects are searched. The const_cast is
    // needed because the window was reached through a const view.
    for (DisplayObject* root : {top ? const_cast<view::IWindow*>(top)->windowRoot() : nullptr,
                                static_cast<DisplayObject*>(&view.windowsEffectsContainer())}) {
        const DisplayObject* text = root ? root->findByName("#text") : nullptr;
        if (text && text->hasProperty("text")) shown += text->getProperty("text").toText();
    }
    for (const match3::CellPosition& each : litCells()) shown += each.id();
    return shown;
}

void Pupil::act() {
    if (mischief_) misbehave();
    // The chain stops at the first that returns true, so no turn does two of these. When all
    // return false, the turn passes and learn() tries again after its wait.
    readDialog() || obey() || makeShownMove() || playOn();
}

bool Pupil::readDialog() {
    Injector& game = player_.injector();
    view::IWindow* top = game.get<view::IApplicationView>()->windowsQueue().topWindow();
    // A cast of null gives null, so this also covers the case that no window is open.
    if (!dynamic_cast<view::DialogView*>(top)) return false;
    const Stage& stage = scenario_.display().stage();
    // On a stage of 1280 by 960 this is {384, 384}.
    scenario_.tap({0.3 * stage.stageWidth(), 0.4 * stage.stageHeight()});
    return true;
}

bool Pupil::obey() {
    Injector& game = player_.injector();
    const auto lock = game.get<model::tutorial::ITutorial>()->currentTutorial();
    if (!lock || !lock->awaitsTouch()) return false;
    const auto targets = game.get<model::tutorialArrow::ITutorialArrow>()->targets();
    if (!targets.empty()) {
        // Something may stand in front of its middle.
        const DisplayObject& target = *targets.front();
        // When reach() finds no free spot, he taps the target's usual place all the same.
        scenario_.tap(reach(target).value_or(aimAt(target)));
    } else if (view::IWindow* top =
                   game.get<view::IApplicationView>()->windowsQueue().topWindow()) {
        // The pot comes before the button: only when there is no pot, or no ingredient can be
        // dragged, does the window get its confirmation.
        if (brew(*top)) return true;
        DisplayObject* button = top->windowRoot()->findByName("#button_confirm");
        if (button) scenario_.tap(aimAt(*button));
    } else {
        feedPet();
    }
    // True even if there was nothing to touch. Otherwise the later steps would play on while the
    // lock still waits for its touch.
    return true;
}

/// The hand leads from the table to the pet.
void Pupil::feedPet() {
    auto* food = findFood(scenario_.display().stage());
    auto* pet = player_.injector().get<model::character::ICharacterPresent>()->view();
    // While either is missing nothing happens, and the next turn looks again.
    if (food && pet) scenario_.drag(aimAt(*food), aimAt(*pet->pomkiDisplayObject()));
}

bool Pupil::brew(view::IWindow& cauldron) {
    using view::inventoryRecipes::RecipeIngredientView;
    const DisplayObject* pot = cauldron.windowRoot()->findByName("#cauldronClip");
    if (!pot) return false;
    for (auto* each : lookFor<RecipeIngredientView>(*cauldron.windowRoot())) {
        // Only one ingredient is dragged in a turn; those that can't be dragged are passed over.
        if (!each->canStartDrag()) continue;
        scenario_.drag(aimAt(*each), aimAt(*pot));
        return true;
    }
    return false;
}

std::vector<match3::CellPosition> Pupil::litCells() {
    std::vector<match3::CellPosition> lit;
    // The field is asked for first, as there is no board to look at without it. On a board that
    // isn't locked enabled cells mean no lesson, so the list stays empty.
    if (!player_.injector().has<GameFieldMediator>() || !player_.board().view().locked())
        return lit;
    for (const auto& each : player_.board().view().cellsViews()) {
        if (each->enabled()) lit.push_back(each->cell().position());
    }
    return lit;
}

bool Pupil::makeShownMove() {
    Injector& game = player_.injector();
    if (!game.has<GameFieldMediator>()) return false;
    GameFieldMediator& board = player_.board();
    const std::vector<match3::CellPosition> lit = litCells();
    if (lit.empty()) return false;
    if (lit.size() == 1) {
        player_.tap(lit.front());
        scenario_.wait(0.2);
        // Taps again only if the first tap set nothing in motion and the board is still locked.
        if (!board.animationQueue().playing() && board.view().locked()) player_.tap(lit.front());
        return true;
    }
    player_.swap(lit[0], lit[1]);
    // The cells come in the order of the board's views, which needn't be the direction of the
    // move. When the first swap starts no animation, the opposite one is tried.
    if (!board.animationQueue().playing()) player_.swap(lit[1], lit[0]);
    return true;
}

bool Pupil::playOn() {
    Injector& game = player_.injector();
    const auto& view = *game.get<view::IApplicationView>();
    if (view::IWindow* top = view.windowsQueue().topWindow()) {
        const bool quest = dynamic_cast<view::questsEvents::EventsWindowView*>(top);
        if (!quest) return player_.passWindow(LevelPlayer::Aim::LEVEL);
        // It is gone while the reward flies.
        const DisplayObject* button = top->windowRoot()->findByName("#button_confirm");
        // The turn counts as used even when the button can't be reached, so nothing behind the
        // window is touched.
        if (const auto place = button ? reach(*button) : std::nullopt) scenario_.tap(*place);
        return true;
    }
    if (game.has<GameFieldMediator>() && player_.free()) return player_.playMove();

    const auto* home = dynamic_cast<const view::HomeView*>(view.activeScreen());
    const bool busy =
        game.get<model::display::IAsyncScreenTasksQueue>()->isWorking()->triggerValue();
    // On another screen, or while screen tasks still run, he leaves the turn unused.
    if (!home || busy) return false;
    // A quest that is done comes before the next level.
    const bool done = home->eventAlarmIcon()->visible();
    scenario_.tap(aimAt(done ? *home->eventButton() : *home->gui().game_button()));
    return true;
}

/// What isn't meant for him must neither harm the lesson nor end it.
void Pupil::misbehave() {
    const Stage& stage = scenario_.display().stage();
    for (int touches = 0; touches < 2; ++touches) {
        scenario_.tap(
            {mischief_->next() * stage.stageWidth(), mischief_->next() * stage.stageHeight()});
    }
    scenario_.display().application().pressKey({Key::Back});
    scenario_.wait(0.3);
    // In a level that was the pause, from which the same key leads back.
    auto& windows = injectorOf(scenario_).get<view::IApplicationView>()->windowsQueue();
    // Without this second press the pause would stay open and take the turn that follows.
    if (dynamic_cast<const view::gameWindows::GamePauseWindowView*>(windows.topWindow())) {
        scenario_.display().application().pressKey({Key::Back});
        scenario_.wait(0.3);
    }
    // Now and then the phone ends the game to make room for something else.
    if (mischief_->below(12) == 0) {
        killGame(scenario_);
        player_.waitForProfile();
    }
}
