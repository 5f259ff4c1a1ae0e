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
    if (!arguments || comma != ',') throw Error("a cell is missing: ROW,COLUMN");
    return cell;
}

bool shows(const DisplayObject& object, const std::string& name) {
    if (!object.shown()) return false;
    if (object.name().starts_with(name)) return true;
    const auto* container = dynamic_cast<const Container*>(&object);
    return container && std::ranges::any_of(container->children(),
                                            [&](const auto& each) { return shows(*each, name); });
}

}  // namespace

void LevelPlayer::addCommands() {
    const auto add = [this](const std::string& name, std::function<void(std::istream&)> run) {
        scenario_.add(name, [run](Scenario&, std::istream& arguments) { run(arguments); });
    };
    add("seed", [this](std::istream& in) { seed(uint64_t(Scenario::readNumber(in))); });
    add("level", [this](std::istream& in) {
        const std::string which = Scenario::readRest(in);
        if (!which.ends_with(".xml")) return open(std::stoi(which));
        open(read(std::filesystem::path(scenario_.path()).replace_filename(which)));
    });
    add("player level", [this](std::istream& in) {
        waitUntil("the player's profile", [this] {
            return injector().get<model::profile::IProfileData>()->readyStatus()->triggerValue();
        });
        injector().get<model::profile::IProfilePropertyScale>("level")->setValue(
            int(Scenario::readNumber(in)));
    });
    add("tap booster",
        [this](std::istream& in) { scenario_.tap(scenario_.placeOf(Scenario::readWord(in))); });
    add("tap cell", [this](std::istream& in) { tap(readCell(in)); });
    add("swap", [this](std::istream& in) {
        const Cell from = readCell(in);
        swap(from, readCell(in));
    });
    add("move", [this](std::istream&) { playMove(); });
    add("play", [this](std::istream&) { playToEnd(); });
    add("wait board", [this](std::istream&) { waitForBoard(); });
    add("wait for", [this](std::istream& in) { waitForPicture(Scenario::readWord(in)); });
    add("wait level", [this](std::istream&) { waitForLevel(); });
    add("expect board", [this](std::istream&) { expectBoard(); });
    add("expect level", [this](std::istream& in) {
        const int open = status().levelId()->index();
        if (open != Scenario::readNumber(in)) throw Error("it is level " + std::to_string(open));
    });
}

// ---- Opening.

Injector& LevelPlayer::injector() {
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
    injector().get<Random>("board")->setSeed(seed);
    seeded_ = true;
}

void LevelPlayer::open(int index) {
    request(index, nullptr);
}

void LevelPlayer::open(const Ref<LevelAsset>& level) {
    request(1, level);
}

void LevelPlayer::request(int index, const Ref<LevelAsset>& level) {
    // One screen changes at a time, and a level that is over is on its way to the next.
    waitUntil("a screen that stays", [this] {
        const view::IScreenView* screen = injector().get<view::IApplicationView>()->activeScreen();
        const bool stays =
            screen && (screen->screenName() == "home" || screen->screenName() == "game");
        return stays && skyIsClear() && !status().isGameCompleted()->triggerValue();
    });
    if (!seeded_) seed(1);
    injector().get<notify::NtfRequestGameScreen>()->call(make<notify::GameScreenRequest>(
        injector().get<model::gameLevels::IGameLevels>()->mainSequence(), index,
        notify::GameScreenRequest::Bonuses(), level));
    waitForLevel();
}

Ref<LevelAsset> LevelPlayer::read(const std::string& path) {
    const std::filesystem::path file = std::filesystem::absolute(path).lexically_normal();
    const Ref<XmlElement> document =
        XmlElement::parse(File(file.parent_path()).at(file.filename()).readText());
    return injector()
        .get<assets::AssetEnvironmentRoot>()
        ->read<LevelFile>(path, *document, file.stem())
        ->level();
}

LevelScope& LevelPlayer::level() {
    return *injector().get<LevelScope>();
}

GameFieldMediator& LevelPlayer::board() {
    return *injector().get<IGameFieldView>();
}

model::gameStatus::GameStatus& LevelPlayer::status() {
    return *injector().get<model::gameStatus::IGameStatus>();
}

// ---- Touches.

Point LevelPlayer::placeOf(Cell cell) {
    const GameFieldView& view = board().view();
    const Point corner = view.getCellPos(cell.rowIndex, cell.columnIndex);
    return view.localToGlobal(corner + Point{view.cellWidth() / 2, view.cellHeight() / 2});
}

void LevelPlayer::tap(Cell cell) {
    swap(cell, cell);
}

void LevelPlayer::swap(Cell from, Cell to) {
    // A finger lands beside the middle of a cell and never stands still, not even in a tap.
    const GameFieldView& view = board().view();
    const double cell =
        (view.localToGlobal({view.cellWidth(), 0}) - view.localToGlobal({})).length();
    const Point start = placeOf(from) + Point{-0.2, 0.15} * cell;
    const Point end = placeOf(to) + Point{-0.16, 0.12} * cell;
    scenario_.touch(TouchInput::Phase::Began, start);
    scenario_.touch(TouchInput::Phase::Moved, end);
    scenario_.touch(TouchInput::Phase::Ended, end);
}

bool LevelPlayer::playMove() {
    if (status().isGameCompleted()->triggerValue()) return false;
    const std::optional<BotMove> move = make<BotMoveSearch>(level().asset())->chooseMove(level());
    if (!move) throw Error("the level goes on, but there is no move");
    // As players do: now a drag, now two taps.
    if (move->isDoubleTouch() || level().stepsCounter().stepsComleted() % 2 == 1) {
        tap(move->from);
        tap(move->to);
    } else {
        swap(move->from, move->to);
    }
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
    if (any.fromCell == any.toCell) tap(any.fromCell->position());
    // Where there is nothing, nothing can be taken hold of.
    const bool back = any.fromCell->isEmpty();
    swap((back ? any.toCell : any.fromCell)->position(),
         (back ? any.fromCell : any.toCell)->position());
    return true;
}

void LevelPlayer::playToEnd() {
    for (int moves = level().stepsCounter().stepsComleted() + 1; playMove(); ++moves) {
        try {
            waitUntil("the board", [this] {
                const bool over = status().isGameCompleted()->triggerValue();
                if (!over && board().userInteractionSuspended() &&
                    !board().animationQueue().playing()) {
                    throw Error("the board is locked while nothing plays");
                }
                return rests();
            });
            if (level().stepsCounter().stepsComleted() != moves) throw Error("it wasn't made");
            expectBoard();
        } catch (const Error& error) {
            throw Error(
                utils::format("%s, move %d: %s", level().asset().id, moves, error.message()));
        }
    }
}

// ---- Eyes.

bool LevelPlayer::rests() {
    return injector().has<IGameFieldView>() && !board().animationQueue().playing() &&
           !board().animationQueue().animationReleaseSuspended() &&
           !board().animationFactory().playsEffects();
}

bool LevelPlayer::free() {
    return rests() && !board().userInteractionSuspended() && status().isPlayPhase()->triggerValue();
}

double LevelPlayer::waitUntil(const std::string& what, const std::function<bool()>& done) {
    double seconds = 0;
    for (; !done(); seconds += Application::tickSeconds) {
        if (seconds > PATIENCE_SECONDS) throw Error("waited in vain for " + what);
        scenario_.wait(Application::tickSeconds);
        scenario_.rethrowUncaught();
    }
    return seconds;
}

double LevelPlayer::waitForBoard() {
    return waitUntil("the board", [this] {
        return free() || (rests() && status().isGameCompleted()->triggerValue());
    });
}

void LevelPlayer::waitForPicture(const std::string& name) {
    waitUntil(name, [&] { return shows(*board().view().root(), name); });
}

void LevelPlayer::waitForLevel() {
    const Weak<LevelScope> before = injector().has<LevelScope>() ? &level() : nullptr;
    waitUntil("a level", [&] {
        if (before || !injector().has<IGameFieldView>()) return false;
        // It may be lost before it begins, and takes no touches while it drops in.
        const bool ready = free() || status().isGameCompleted()->triggerValue();
        return ready && board().view().parent()->visible() && skyIsClear();
    });
}

std::vector<std::string> LevelPlayer::differences() {
    return checkBoard(injector());
}

void LevelPlayer::expectBoard() {
    if (!rests()) throw Error("the board is still moving");
    if (!free() && !status().isGameCompleted()->triggerValue()) throw Error("the board is locked");
    std::string all;
    for (const std::string& each : differences()) all += "\n    " + each;
    if (!all.empty()) throw Error("the picture isn't what the model says:" + all);
}
