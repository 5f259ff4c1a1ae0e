/*
 * A parent process forks one game after another on the same player's files and kills each at a
 * random moment, until enough kills are made or too many errors have come. Each child plays in
 * `live`, where a chronicle reports at the start of a game what was lost or broken. Parent and
 * children talk through `Reports`, which lies in memory mapped before the first fork and so
 * outlives each game. The parent polls it to learn when play has begun, sets the time of death by
 * that, and prints the sums at the end.
 */
#include "deaths.h"

#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <iostream>

#include "chronicle.h"
#include "game.h"
#include "monkey_hands.h"
#include "platform/core/encoding/json.h"
#include "platform/core/time.h"
#include "platform/system/application.h"
#include "platform/system/file.h"
#include "screens/view/application/application_view.h"

namespace {

/// The storage writes a change after three seconds at the latest; the rest is for the writing.
constexpr double MOST_LOST_MS = 3100;
// Seconds that the scenario waits after each act.
constexpr double PAUSE_AFTER_ACTS = 0.4;
/// One of so many games dies before it has come up.
constexpr int EARLY_DEATHS = 8;
// A game that isn't playing after this many seconds is killed and counted as an error.
constexpr double START_PATIENCE_SECONDS = 300;

/// What the games tell the one who kills them.
struct Reports {
    // Set by the child and polled by the parent in a loop, so it must be read anew each time. The
    // parent clears it before each fork.
    volatile bool plays;
    // The virtual clock at the last tick of the game before. The next game goes on from there, so
    // that time doesn't jump back between lives.
    double utcMs;
    int starts;
    int acts;
    int errors;
    // The greatest loss that one start has found, not the sum.
    double lostMs;

    // Must be called before the fork, or the child would write to pages that the parent doesn't
    // see. Anonymous pages begin as zeros, and these are the first values of the fields, as no
    // constructor runs.
    static Reports& makeShared() {
        void* memory = mmap(nullptr, sizeof(Reports), PROT_READ | PROT_WRITE,
                            MAP_SHARED | MAP_ANONYMOUS, -1, 0);
        if (memory == MAP_FAILED) throw Error("There is no memory for reports");
        return *static_cast<Reports*>(memory);
    }
    void complain(const std::string& problem) {
        ++errors;
        std::cerr << "ERROR " << problem << "\n";
    }
};

/// Plays until somebody kills it, or the back key closes the game.
void live(Chronicle& chronicle, Reports& reports, const std::string& files, uint64_t seed) {
    const auto config = make<ChronicleConfig>(chronicle, [&](const Chronicle::Findings& found) {
        reports.lostMs = std::max(reports.lostMs, found.lostMs);
        // A smaller loss is within what the storage may still hold back, and only goes into the
        // maximum.
        if (found.lostMs > MOST_LOST_MS) {
            reports.complain(utils::format("%d ms are lost", int(found.lostMs)));
        }
        for (const std::string& each : found.faults) reports.complain(each);
    });
    Scenario scenario(
        playGame("normal", {}, true, {}, files, config::desktopConfigurations().add(config)));
    Random::shared().setSeed(seed);
    auto& time = dynamic_cast<VirtualTime&>(TimeSource::current());
    // Zero means that no game has ticked yet, so the first one keeps the time it starts with.
    if (reports.utcMs > 0) time.setUtcMs(reports.utcMs);
    LevelPlayer player(scenario);
    Pupil pupil(scenario, player);
    Traveller traveller(scenario, player, pupil);
    MonkeyHands hands(scenario, player, seed);
    // Noted on each tick, because a killed game gets no chance to do it at its end.
    scenario.display().application().ticked.add(nullptr, [&](double) {
        chronicle.live();
        reports.utcMs = time.utcMs();
    });

    player.waitForProfile();
    // Counted once the profile is there, so a game that dies early is missing from the starts.
    ++reports.starts;
    const Ref<Random> chance = make<Random>(seed);
    constexpr int actsPerMischief = 4;
    while (!scenario.display().application().ended()) {
        try {
            // One act in four is mischief, the others follow the traveller.
            if (chance->below(actsPerMischief) == 0) {
                std::cerr << "  " << hands.act() << "\n";
            } else {
                letPlay(traveller);
            }
            // The pause lets the act have its effects before errors and debts are looked for.
            scenario.wait(PAUSE_AFTER_ACTS);
            scenario.rethrowUncaught();
            expectNoDebts(player.injector());
        } catch (...) {
            // An exception is counted as an error and the game plays on, so one life can report
            // several.
            reports.complain(messageOf(std::current_exception()));
        }
        ++reports.acts;
        // Comes after the first act, so the parent's measure of a start includes that act.
        reports.plays = true;
    }
}

// Steady, so a change of the system's time can't bring a death forward or put it off.
double clockSeconds() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch())
        .count();
}

}  // namespace

bool Deaths::suffer() const {
    const File folder = File::makeTemporary();
    const std::string player = folder.at("player").path();
    if (!files.empty()) {
        std::filesystem::copy(files, player, std::filesystem::copy_options::recursive);
    }
    // What the games leave about goes with it.
    setenv("TMPDIR", folder.path().c_str(), 1);

    Chronicle& chronicle = Chronicle::makeShared();
    Reports& reports = Reports::makeShared();
    const Ref<Random> chance = make<Random>(seed);
    double startSeconds = 0;
    int killed = 0, closed = 0;
    // Only kills count towards the goal. A game that closes by itself is followed by another.
    while (killed < kills) {
        std::cerr << "life " << killed + closed + 1 << "\n";
        reports.plays = false;
        const double start = clockSeconds();
        const pid_t game = fork();
        if (game < 0) throw Error("The game can't be started");
        if (game == 0) {
            // Each life gets its own seed, and the same run can be repeated: with seed 2 the
            // fourth life plays with 2000003.
            live(chronicle, reports, player, seed * 1'000'000 + uint64_t(killed + closed));
            // Leaves without the exit handlers and buffers that the child has inherited from the
            // parent.
            _exit(0);
        }

        // An early death needs the length of an earlier start. If that took 10 seconds and the
        // draw is 0.3, the game dies 3 seconds after the fork, whether it plays or not.
        const bool early = startSeconds > 0 && chance->below(EARLY_DEATHS) == 0;
        double death = start + (early ? chance->next() * startSeconds : START_PATIENCE_SECONDS);
        int status = 0;
        bool gone = false, played = false;
        while (!gone && clockSeconds() < death) {
            usleep(500);
            // The first sight of play replaces the patience by a real time of death. After a start
            // of 10 seconds, a draw of 0.5 leaves the game 10 more.
            if (!early && !played && reports.plays) {
                played = true;
                startSeconds = clockSeconds() - start;
                death = clockSeconds() + 2 * chance->next() * startSeconds;
            }
            // Gives 0 while the game runs. Once it has ended, this call also collects its status,
            // so it mustn't be waited for again.
            gone = waitpid(game, &status, WNOHANG) == game;
        }
        if (!early && !played && !gone) reports.complain("the game doesn't start any more");
        if (!gone) {
            // This signal can't be caught, so the game can save nothing on its way out. The wait
            // after it makes sure that the old process is gone before a new one opens the same
            // files.
            kill(game, SIGKILL);
            waitpid(game, &status, 0);
            ++killed;
        } else {
            ++closed;
            if (!WIFEXITED(status) || WEXITSTATUS(status) != 0) {
                reports.complain("the game died by itself");
            }
        }
        // After the twenty-first error the run ends early, and the sums are still printed.
        if (reports.errors > 20) break;
    }
    folder.remove();
    std::cout << toJson(Value::makeRecord({{"kills", killed},
                                           {"closed", closed},
                                           {"starts", reports.starts},
                                           {"acts", reports.acts},
                                           {"most_lost_ms", std::round(reports.lostMs)},
                                           {"errors", reports.errors}}))
              << std::endl;
    return reports.errors == 0;
}
