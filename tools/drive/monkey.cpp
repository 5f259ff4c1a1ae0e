/*
 * Plays the game by chance for a given number of acts, and reports in JSON what it met. Each act
 * kills the game, restarts it, lets a sensible player play, or lets MonkeyHands do something; then
 * the game runs for a moment and its state is checked. Errors and long blockades are counted and
 * the run goes on, and it succeeds only if there were none of either.
 */
#include "monkey.h"

#include <filesystem>
#include <iostream>
#include <set>

#include "game.h"
#include "monkey_hands.h"
#include "platform/core/encoding/json.h"
#include "platform/system/application.h"
#include "platform/system/file.h"
#include "screens/model/display/clounds.h"
#include "screens/view/application/application_view.h"

namespace {

constexpr double STUCK_SECONDS = 60;
constexpr double MONKEY_PAUSE = 0.5;
/// How many acts lie between two crashes of the phone, and between two orderly ends.
constexpr int ACTS_PER_END = 200;
/// Sometimes it does what is expected, or it would never see much of the game.
constexpr int ACTS_PER_SENSIBLE_ONE = 5;

/// What keeps touches from having any effect at this moment; empty for nothing.
std::string obstacle(LevelPlayer& player) {
    Injector& game = player.injector();
    const auto view = game.get<view::IApplicationView>();
    // The broadest obstacle is asked for first, so it is the one reported when several hold.
    if (!view->takesTouches()) return "the screen is locked";
    if (!game.get<model::display::IClounds>()->clearStatus()->triggerValue()) return "clouds";
    // A window in front can be touched itself, so a locked board behind it is no obstacle.
    if (view->windowsQueue().topWindow() || !game.has<view::games::GameFieldMediator>()) return "";
    // A lesson leaves some cells free.
    const view::games::GameFieldMediator& board = player.board();
    return board.userInteractionSuspended() && !board.view().locked() ? "the board is locked" : "";
}

}  // namespace

bool Monkey::play() const {
    // All play happens on a temporary copy, so the files given stay as they are. Without any, the
    // folder starts empty.
    const File copy = File::makeTemporary();
    if (!files.empty()) {
        std::filesystem::copy(files, copy.path(), std::filesystem::copy_options::recursive);
    }
    Scenario scenario(playGame("normal", {}, true, {}, copy.path()));
    Random::shared().setSeed(seed);
    // Drawn on only in this loop, so the choice of acts doesn't shift with how often the game uses
    // the shared generator.
    const Ref<Random> chance = make<Random>(seed);
    LevelPlayer player(scenario);
    Pupil pupil(scenario, player);
    Traveller traveller(scenario, player, pupil);
    traveller.tell = [](const std::string& what) { std::cerr << what << ", "; };
    MonkeyHands hands(scenario, player, seed);

    std::set<std::string> windows;
    int errors = 0, stuck = 0;
    double blocked = 0;
    for (int done = 1; done <= acts; ++done) {
        // Each act is told at once: the last line is there even after a crash.
        std::cerr << done << " ";
        try {
            // The cases are drawn one after another, each only if those before it failed. Of 1000
            // acts about 5 kill the game, 5 restart it, 198 are sensible and the other 792 are
            // left to the hands.
            if (chance->below(ACTS_PER_END) == 0) {
                killGame(scenario);
                std::cerr << "killed the game\n";
            } else if (chance->below(ACTS_PER_END) == 0) {
                restartGame(scenario);
                std::cerr << "restarted\n";
            } else if (chance->below(ACTS_PER_SENSIBLE_ONE) == 0) {
                letPlay(traveller);
                std::cerr << "\n";
            } else {
                std::cerr << hands.act() << "\n";
            }
            scenario.wait(MONKEY_PAUSE);
            scenario.rethrowUncaught();

            // The back key ends the game, too.
            if (scenario.display().application().ended()) {
                // The checks below need a running game, so they are passed over for this act.
                scenario.endProgram();
                continue;
            }
            const auto view = player.injector().get<view::IApplicationView>();
            if (const view::IWindow* top = view->windowsQueue().topWindow()) {
                // insert() tells whether the kind is new, so each kind is printed once; the size
                // of the set becomes windows_seen.
                if (windows.insert(kindOf(*top)).second) std::cerr << "  " << kindOf(*top) << "\n";
            }
            expectNoDebts(player.injector());
            const std::string problem = obstacle(player);
            // Counts only the pauses, in a row: 120 blocked acts make 60 seconds, and the 121st
            // goes beyond the limit. A single act without an obstacle sets it back to 0.
            blocked = problem.empty() ? 0 : blocked + MONKEY_PAUSE;
            if (blocked > STUCK_SECONDS) {
                ++stuck;
                blocked = 0;
                std::cerr << "STUCK: " << problem << "\n";
                // Taken before the restart, which would clear away what is to be seen. The picture
                // bears the number of the act, such as 340.png.
                if (!shots.empty()) scenario.shoot(utils::format("%s/%d.png", shots, done));
                restartGame(scenario);
            }
        } catch (...) {
            // An exception costs only the rest of its act; the loop goes on with the next one.
            ++errors;
            std::cerr << "ERROR " << messageOf(std::current_exception()) << "\n";
        }
    }
    // The program is ended before its folder is removed, as it plays on the files there.
    scenario.endProgram();
    copy.remove();
    // The result goes to standard output and the running account to standard error, so the JSON
    // can be read by itself.
    std::cout << toJson(Value::makeRecord({{"acts", acts},
                                           {"windows_seen", int(windows.size())},
                                           {"errors", errors},
                                           {"stuck", stuck}}))
              << std::endl;
    return errors == 0 && stuck == 0;
}
