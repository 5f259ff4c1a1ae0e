/*
 * Plays levels in the running game by touch, and reads the game's own model and views to know
 * where to touch and when to go on. Commands of the scenario call the public methods; these fetch
 * what they need from the injector each time, and the only state kept here is whether a seed has
 * been set. The waits all go through waitUntil, which steps the game tick by tick and asks a
 * condition before each step. Several of these conditions also act: they tap windows away through
 * passWindow until none is in front. Whatever uses level() or board() needs an open level.
 */
#include "level_player.h"

#include <filesystem>

#include "board/model/gameStatus/game_status.h"
#include "board/notify/game/game_signals.h"
#include "board_check.h"
#include "game.h"
#include "level/model/gameLevels/game_levels.h"
#include "match3/assets/xml/games/level_file.h"
#include "match3/bot/bot_move_search.h"
#include "match3/steps/game_steps_counter.h"
#include "platform/system/application.h"
#include "platform/system/file.h"
#include "player/model/profile/profile_data.h"
#include "player/model/profile/property_scale.h"
#include "screens/model/display/clounds.h"
#include "screens/view/application/application_view.h"
#include "screens/view/windows/window_roles.h"
#include "sight.h"

using namespace match3;
using namespace view::games;

namespace {

/// No cascade and no change of screens takes that long.
constexpr double PATIENCE_SECONDS = 60;

/// "3,4" is row 3, column 4; both count from 0.
CellPosition readCell(std::istream& arguments) {
    CellPosition cell;
    char comma = 0;
    arguments >> cell.rowIndex >> comma >> cell.columnIndex;
    // Blanks are skipped in reading, so "3, 4" passes too. In "3 4" the 4 is taken for the comma,
    // and the error is thrown.
    if (!arguments || comma != ',') throw Error("a cell is missing: ROW,COLUMN");
    return cell;
}

// Searches the object and all below it for a name that begins with the given one. An object that
// isn't shown ends the search in its branch, so a visible child of a hidden container doesn't
// count.
bool shows(const DisplayObject& object, const std::string& name) {
    if (!object.shown()) return false;
    if (object.name().starts_with(name)) return true;
    const auto* container = dynamic_cast<const Container*>(&object);
    return container && std::ranges::any_of(container->children(),
                                            [&](const auto& each) { return shows(*each, name); });
}

view::IWindow* frontWindow(Injector& injector) {
    return injector.get<view::IApplicationView>()->windowsQueue().topWindow();
}

// Null when the root is no container or holds nothing of that name. The callers tell kinds of
// windows apart by which controls are found.
DisplayObject* controlOf(view::IWindow& window, const std::string& name) {
    auto* root = dynamic_cast<Container*>(window.windowRoot());
    return root ? root->findByName(name) : nullptr;
}

}  // namespace

void LevelPlayer::addCommands() {
    const auto add = [this](const std::string& name, std::function<void(std::istream&)> run) {
        scenario_.add(name, [run](Scenario&, std::istream& arguments) { run(arguments); });
    };
    add("seed", [this](std::istream& in) { seed(uint64_t(Scenario::readNumber(in))); });
    add("level", [this](std::istream& in) {
        // A name that ends in .xml is looked for beside the scenario: "level b.xml" in tests/a.txt
        // opens tests/b.xml. Anything else has to begin with a number, or std::stoi throws.
        const std::string which = Scenario::readRest(in);
        if (!which.ends_with(".xml")) return open(std::stoi(which));
        open(read(std::filesystem::path(scenario_.path()).replace_filename(which)));
    });
    add("player level", [this](std::istream& in) {
        waitForProfile();
        injector().get<model::profile::IProfilePropertyScale>("level")->setValue(
            int(Scenario::readNumber(in)));
    });
    add("tap booster",
        [this](std::istream& in) { scenario_.tap(scenario_.placeOf(Scenario::readWord(in))); });
    add("tap cell", [this](std::istream& in) { tap(readCell(in)); });
    add("swap", [this](std::istream& in) {
        // Read in a statement of its own, because C++ doesn't fix the order in which the arguments
        // of one call are evaluated; with both reads inside the call, the two cells could change
        // places.
        const Cell from = readCell(in);
        swap(from, readCell(in));
    });
    // The result is dropped, so in a level that is over this command does nothing and is no error.
    add("move", [this](std::istream&) { playMove(); });
    add("play", [this](std::istream&) { playToEnd(); });
    add("wait board", [this](std::istream&) { waitForBoard(); });
    add("wait for", [this](std::istream& in) { waitForPicture(Scenario::readWord(in)); });
    add("wait level", [this](std::istream&) { waitForLevel(); });
    add("wait home", [this](std::istream&) { waitForHome(); });
    add("wait trip", [this](std::istream&) {
        // passWindow has to come first: it answers the window in front, and the screen is looked
        // at only once there is none.
        waitUntil("the trip",
                  [this] { return !passWindow(Aim::HOME) && isOnScreen("levelsSequence"); });
    });
    add("expect board", [this](std::istream&) { expectBoard(); });
    add("expect level", [this](std::istream& in) {
        const int open = status().levelId()->index();
        if (open != Scenario::readNumber(in)) throw Error("it is level " + std::to_string(open));
    });
}

// ---- Opening.

Injector& LevelPlayer::injector() {
    // Just after a start the application view may not exist yet, so each fetch waits for it here.
    // The condition asks `game` itself; calling injector() in it would recurse without end.
    Injector& game = injectorOf(scenario_);
    if (!game.has<view::IApplicationView>()) {
        waitUntil("the game", [&] { return game.has<view::IApplicationView>(); });
    }
    return game;
}

bool LevelPlayer::skyIsClear() {
    return injector().get<model::display::IClounds>()->clearStatus()->triggerValue();
}

void LevelPlayer::seed(uint64_t seed) {
    // The flag tells open() that a seed has been chosen, so that it doesn't put its own in place
    // of it.
    injector().get<Random>("board")->setSeed(seed);
    seeded_ = true;
}

void LevelPlayer::open(int index) {
    waitForProfile();
    open(injector().get<model::gameLevels::IGameLevels>()->mainSequence(), index);
}

void LevelPlayer::open(const Ref<LevelAsset>& level) {
    waitForProfile();
    // A level from a file has no place of its own on the road, so it is asked for as number 1 of
    // the main sequence, with its asset handed along.
    open(injector().get<model::gameLevels::IGameLevels>()->mainSequence(), 1, level);
}

void LevelPlayer::open(const Ref<model::gameLevels::ILevelsSequence>& sequence, int index,
                       const Ref<LevelAsset>& level) {
    // One screen changes at a time, and a level that is over is on its way home.
    waitUntil("a screen that stays", [this] {
        // A window over a level is answered on the way home, and the wait goes on. The request
        // goes out from home or from a level still in play under a clear sky. A level that is won
        // or out of steps fits neither case, so it is waited out until home shows.
        if (status().inGame()->triggerValue() && passWindow(Aim::HOME)) return false;
        return isOnScreen("home") ||
               (status().inGame()->triggerValue() && skyIsClear() && !isOver());
    });
    // Only the first opening falls back on 1. seed() sets the flag, so later levels go on from
    // where the generator stands.
    if (!seeded_) seed(1);
    injector().get<notify::NtfRequestGameScreen>()->call(make<notify::GameScreenRequest>(
        sequence, index, notify::GameScreenRequest::Bonuses(), level));
    // Without pressing play, since the level has been asked for already; a press at home would ask
    // once more.
    waitForLevel(false);
}

Ref<LevelAsset> LevelPlayer::read(const std::string& path) {
    // Made absolute first, because a bare file name has an empty parent path and there would be no
    // folder to open. The file's name without its extension is handed to the reader as well.
    const std::filesystem::path file = std::filesystem::absolute(path).lexically_normal();
    const Ref<XmlElement> document =
        XmlElement::parse(File(file.parent_path()).at(file.filename()).readText());
    return injector()
        .get<assets::AssetEnvironmentRoot>()
        ->read<LevelFile>(path, *document, file.stem())
        ->level();
}

int LevelPlayer::nextLevel() {
    return injector().get<model::gameLevels::IGameLevels>()->mainSequence()->currentIndex().value();
}

// Dereferenced unchecked, so a level has to be open; waitForLevel asks has<LevelScope>() before it
// calls this.
LevelScope& LevelPlayer::level() {
    return *injector().get<LevelScope>();
}

GameFieldMediator& LevelPlayer::board() {
    return *injector().get<GameFieldMediator>();
}

model::gameStatus::GameStatus& LevelPlayer::status() {
    return *injector().get<model::gameStatus::IGameStatus>();
}

// ---- Touches.

Point LevelPlayer::placeOf(Cell cell) {
    const GameFieldView& view = board().view();
    // Half a cell is added while still in the field's own coordinates, so that a scaled field
    // scales the offset together with the corner.
    const Point corner = view.getCellPos(cell.rowIndex, cell.columnIndex);
    return view.localToGlobal(corner + Point{view.cellWidth() / 2, view.cellHeight() / 2});
}

void LevelPlayer::tap(Cell cell) {
    swap(cell, cell);
}

void LevelPlayer::swap(Cell from, Cell to) {
    // A finger lands beside the middle of a cell and never stands still, not even in a tap.
    const GameFieldView& view = board().view();
    // The width of a cell as it appears on the stage, since the offsets below are added to global
    // points.
    const double cell =
        (view.localToGlobal({view.cellWidth(), 0}) - view.localToGlobal({})).length();
    // In a cell 100 pixels wide the finger lands 20 to the left of the middle and 15 below it, and
    // lifts 16 to the left and 12 below. A tap, which has the same cell twice, thus still moves by
    // 5 pixels and stays well inside the cell.
    const Point start = placeOf(from) + Point{-0.2, 0.15} * cell;
    const Point end = placeOf(to) + Point{-0.16, 0.12} * cell;
    scenario_.touch(TouchInput::Phase::Began, start);
    scenario_.touch(TouchInput::Phase::Moved, end);
    scenario_.touch(TouchInput::Phase::Ended, end);
}

bool LevelPlayer::playMove() {
    if (isOver()) return false;
    const std::optional<BotMove> move = make<BotMoveSearch>(level().asset())->chooseMove(level());
    if (!move) throw Error("the level goes on, but there is no move");
    // Where there is nothing, nothing can be taken hold of.
    const bool back =
        level().field().getCell(move->from.rowIndex, move->from.columnIndex).isEmpty();
    // If the bot moves from an empty 3,4 to a filled 3,5, the finger takes 3,5 and drags it to
    // 3,4.
    const Cell from = back ? move->to : move->from;
    const Cell to = back ? move->from : move->to;
    // As players do: now a drag, now two taps. A cell that shines has been chosen already, and
    // another tap would let go of it.
    if (move->isDoubleTouch() || level().stepsCounter().stepsComleted() % 2 == 1) {
        // The steps made so far decide the manner: after 0 or 2 it is a drag, after 1 or 3 two
        // taps. If `from` is chosen already, the tap on `to` is enough.
        const GameCell* chosen = board().selectedCell();
        if (!chosen || chosen->position() != from) tap(from);
        tap(to);
    } else {
        swap(from, to);
    }
    // No tick has passed since the touches, so the queue must be playing as a direct result of
    // them. If it isn't, the move was not taken, and the error names what lies under the finger at
    // the move's first cell.
    if (board().animationQueue().playing()) return true;
    const DisplayObject& hit = *scenario_.display().stage().hitTest(placeOf(move->from));
    throw Error(utils::format("nothing came of moving %s to %s; the touch met %s \"%s\"",
                              move->from.id(), move->to.id(), hit.toString(), hit.name()));
}

bool LevelPlayer::playAnyMove(Random& random) {
    const std::vector<match3::MoveVariant> moves =
        level().field().getAllMoveVariants(match3::MoveVariantInfoType::JUST_MOVE_VARIANT);
    if (moves.empty()) return false;
    const match3::MoveVariant& any =
        moves[static_cast<size_t>(random.below(static_cast<int>(moves.size())))];
    // A move from a cell onto itself needs two taps: this is the first, and the swap below, with
    // the same cell twice, is the second.
    if (any.fromCell == any.toCell) tap(any.fromCell->position());
    // Where there is nothing, nothing can be taken hold of.
    const bool back = any.fromCell->isEmpty();
    swap((back ? any.toCell : any.fromCell)->position(),
         (back ? any.fromCell : any.toCell)->position());
    return true;
}

void LevelPlayer::playToEnd() {
    // `moves` is what the counter must show after the coming move. With 4 steps made it starts at
    // 5, and a counter that still shows 4 once the board rests means that the move didn't count.
    for (int moves = level().stepsCounter().stepsComleted() + 1; playMove(); ++moves) {
        try {
            waitUntil("the board", [this] {
                // The line that tells of a shuffle has to be tapped away first; the board is
                // judged on a later tick, when no such line is in front.
                if (passShuffleLine()) return false;
                // A lock with nothing playing would otherwise only show as a wait that runs into
                // its limit. In a level that is over, the lock is no error.
                if (!isOver() && board().userInteractionSuspended() &&
                    !board().animationQueue().playing()) {
                    throw Error("the board is locked while nothing plays");
                }
                return rests();
            });
            if (level().stepsCounter().stepsComleted() != moves) throw Error("it wasn't made");
            // What was destroyed is cleared away only after the player has answered.
            if (!asksForMoves()) expectBoard();
        } catch (const Error& error) {
            throw Error(
                utils::format("%s, move %d: %s", level().asset().id, moves, error.message()));
        }
    }
}

// ---- The windows on the way.

bool LevelPlayer::passWindow(Aim aim) {
    view::IWindow* window = frontWindow(injector());
    if (!window) return false;
    // A window that is still moving isn't touched, but it counts as present, so the caller asks
    // again on its next tick.
    if (seesWindowMove(scenario_.display().stage())) return true;
    // A window with #powerups_container is confirmed when the player wants a level, and closed
    // when he wants to go home.
    const bool plays = aim == Aim::LEVEL && controlOf(*window, "#powerups_container");
    DisplayObject* button = controlOf(*window, plays ? "#button_confirm" : "#button_close");
    // Without its cross, a window has one button that closes it.
    if (button && !isSeen(*button)) button = controlOf(*window, "#button_confirm");
    if (!button) button = controlOf(*window, "#today");
    // Without a button, a window that closes on touch is tapped on its own root. Both taps go
    // through tapIfUncovered and may do nothing this time.
    if (button || dynamic_cast<view::IWindowClosedOnTouch*>(window)) {
        tapIfUncovered(button ? *button : *window->windowRoot());
    } else if (skyIsClear()) {
        // The reward and the offers take a tap beside them.
        const Point beside = {4, 0.85 * scenario_.display().stage().stageHeight()};
        scenario_.touch(TouchInput::Phase::Began, beside);
        scenario_.touch(TouchInput::Phase::Ended, beside);
    }
    // True even when nothing could be tapped. Callers repeat the question until it is false, which
    // means that no window is left.
    return true;
}

bool LevelPlayer::passShuffleLine() {
    // The checks before passWindow keep it from answering any other window, such as the one that
    // asks for more moves. With no window the cast gives null, and the result is false.
    return status().isPlayPhase()->triggerValue() &&
           dynamic_cast<view::IWindowClosedOnTouch*>(frontWindow(injector())) &&
           passWindow(Aim::LEVEL);
}

/// What is still sliding in, or lies behind the clouds, has to be tried again.
void LevelPlayer::tapIfUncovered(DisplayObject& object) {
    if (!object.stage()) return;
    // The point lies a little off the middle: for bounds at 10,20 that are 200 wide and 100 high
    // it is 100,65.
    const Rectangle bounds = object.bounds(object.stage());
    const Point place = {bounds.x + 0.45 * bounds.width, bounds.y + 0.45 * bounds.height};
    // What is hit is usually a part of the object, so the search climbs through the parents. If it
    // never meets the object, something else lies on top, and a touch would go there instead.
    const DisplayObject* hit = object.stage()->hitTest(place);
    while (hit && hit != &object) hit = hit->parent();
    if (!hit) return;
    scenario_.touch(TouchInput::Phase::Began, place);
    scenario_.touch(TouchInput::Phase::Ended, place);
}

bool LevelPlayer::isOnScreen(const std::string& name) {
    // Behind clouds the right screen doesn't count yet, as a touch would not reach it.
    const view::IScreenView* screen = injector().get<view::IApplicationView>()->activeScreen();
    return screen && screen->screenName() == name && skyIsClear();
}

// ---- Eyes.

bool LevelPlayer::rests() {
    // The mediator is asked for first because board() needs it. While the window asks for more
    // moves the queue may still be playing, and waiting for its end would be waiting for an answer
    // that nobody gives.
    return injector().has<GameFieldMediator>() &&
           (!board().animationQueue().playing() || asksForMoves()) &&
           !board().animationQueue().animationReleaseSuspended() &&
           !board().animationFactory().playsEffects();
}

bool LevelPlayer::isOver() {
    // Out of steps counts as over even if the game isn't completed, so the question for more moves
    // also falls under it.
    return status().isGameCompleted()->triggerValue() || level().stepsCounter().stepsLeft() <= 0;
}

bool LevelPlayer::asksForMoves() {
    view::IWindow* window = frontWindow(injector());
    return window && controlOf(*window, "#button_confirm_steps");
}

bool LevelPlayer::free() {
    return rests() && !board().userInteractionSuspended() && status().isPlayPhase()->triggerValue();
}

double LevelPlayer::waitUntil(const std::string& what, const std::function<bool()>& done) {
    // The condition is asked before the first tick, so what holds already costs no time and gives
    // 0. The limit is measured in ticks of the game, not by the clock.
    double seconds = 0;
    for (; !done(); seconds += Application::tickSeconds) {
        if (seconds > PATIENCE_SECONDS) throw Error("waited in vain for " + what);
        scenario_.wait(Application::tickSeconds);
        // Ends the wait with the game's own error rather than letting it run on to "waited in
        // vain".
        scenario_.rethrowUncaught();
    }
    return seconds;
}

double LevelPlayer::waitForBoard() {
    // A level that is over never becomes free again, so there it is enough that the board rests.
    return waitUntil("the board",
                     [this] { return !passShuffleLine() && (free() || (rests() && isOver())); });
}

void LevelPlayer::waitForProfile() {
    waitUntil("the player's profile", [this] {
        return injector().get<model::profile::IProfileData>()->readyStatus()->triggerValue();
    });
}

void LevelPlayer::waitForPicture(const std::string& name) {
    waitUntil(name, [&] { return shows(*board().view().root(), name); });
}

void LevelPlayer::waitForLevel() {
    waitForLevel(true);
}

void LevelPlayer::waitForLevel(bool pressPlay) {
    // A level that has been asked for takes a moment to close the clouds.
    constexpr int idleTicks = 30;
    // The level that is open at the start doesn't count: `there` needs it to be gone. The
    // reference is weak because a strong one would keep the old level alive, and the wait would
    // never end. With no level open it is empty from the beginning.
    const Weak<LevelScope> before = injector().has<LevelScope>() ? &level() : nullptr;
    int ticksAtHome = 0;
    waitUntil("a level", [&] {
        const bool there = !before && injector().has<GameFieldMediator>();
        // It may be lost before it begins, and takes no touches while it drops in.
        if (there && (free() || status().isGameCompleted()->triggerValue()) &&
            board().view().parent()->visible() && skyIsClear()) {
            return true;
        }
        // When a level has been asked for, windows are left alone until the new one is there. With
        // pressPlay they are answered from the start, since they may stand between the player and
        // the button.
        const bool covered = (there || pressPlay) && passWindow(Aim::LEVEL);
        // Counts ticks in a row at home with nothing in front; a window or another screen sets it
        // back to 0. Play is pressed on the 30th such tick only, so the ticks after it don't press
        // again while the level is on its way.
        ticksAtHome = !covered && isOnScreen("home") ? ticksAtHome + 1 : 0;
        if (pressPlay && ticksAtHome == idleTicks) tapIfUncovered(scenario_.find("#game_button"));
        return false;
    });
}

void LevelPlayer::waitForHome() {
    waitUntil("home", [this] { return !passWindow(Aim::HOME) && isOnScreen("home"); });
}

std::vector<std::string> LevelPlayer::differences() {
    return checkBoard(injector());
}

void LevelPlayer::expectBoard() {
    // Asked before the comparison, because views that are still on their way would show up as
    // differences.
    if (!rests()) throw Error("the board is still moving");
    if (!free() && !isOver()) throw Error("the board is locked");
    // All differences go into one error, each on its own line, so that a single run shows the
    // whole extent.
    std::string all;
    for (const std::string& each : differences()) all += "\n    " + each;
    if (!all.empty()) throw Error("the picture isn't what the model says:" + all);
}
