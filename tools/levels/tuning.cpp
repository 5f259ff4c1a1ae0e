/*
 * Finds a move limit by letting the bot play with more moves than the level should get and
 * counting the wins that a smaller limit would have kept. tune first judges the glance it is
 * given, with some leeway, and pays for a thorough trial only if that passes. The thorough trial
 * then decides without leeway. Flaws travel as text, and an empty one means that there is none.
 */
#include "levels/tuning.h"

#include <algorithm>
#include <cmath>

#include "match3/bot/game_bot.h"

namespace match3::design {
namespace {

/// Other seeds than those with which levels are judged afterwards.
constexpr uint64_t glanceSeed = 7001;
constexpr uint64_t thoroughSeed = 7002;

// With a leeway of 2, lengths from 13 to 42 pass; with 0, those from 15 to 40.
std::string flawOfLength(int moves, int leeway) {
    if (moves < Trial::fewestMoves - leeway) return format("too short: %s moves", moves);
    if (moves > Trial::mostMoves + leeway) return format("too long: %s moves", moves);
    return {};
}

std::string flawOfTrial(const Trial& trial, WinBand band, int leeway) {
    if (const int stuck = trial.stuckGames()) return format("%s games end without a move", stuck);
    if (const std::optional<int> moves = trial.movesFor(band)) return flawOfLength(*moves, leeway);
    return format("too long: %s of 100 won in %s moves, lost games reach %s of 100",
                  static_cast<int>(trial.winPercent(Trial::mostMoves)), Trial::mostMoves,
                  trial.lostProgress());
}

}  // namespace

Trial::Trial(LevelAsset& level, int games, int moves, uint64_t seed)
    : moves_(moves),
      games_(GameBot()
                 .start(level, {.playCount = games,
                                .movesCountFromLevel = false,
                                .movesCount = moves,
                                .seed = seed})
                 .statistics()) {}

Trial Trial::glance(LevelAsset& level) {
    return {level, 20, mostMoves + 6, glanceSeed};
}

Trial Trial::thorough(LevelAsset& level, WinBand band, int likelyMoves) {
    const int games = band.most - band.least > 20 ? 120 : 360;
    // Plays a little beyond the likely limit to save time: 24 likely moves give 24 + 3 + 4 = 31.
    // If the wins don't reach the middle of the band by then, the games are played again with the
    // longest limit.
    const Trial trial(level, games, likelyMoves + 3 + likelyMoves / 6, thoroughSeed);
    return trial.movesFor(band) ? trial : Trial(level, games, mostMoves + 6, thoroughSeed);
}

double Trial::winPercent(int moves) const {
    const auto wins = std::ranges::count_if(games_, [moves](const BotOneRunStatistic& each) {
        return each.gameResult == GameResult::WIN && each.movesCount <= moves;
    });
    return 100.0 * static_cast<double>(wins) / static_cast<double>(games_.size());
}

std::optional<int> Trial::movesFor(WinBand band) const {
    for (int moves = 1; moves <= moves_; ++moves) {
        const double over = winPercent(moves) - band.middle();
        // The share of wins can't fall as moves grow, so the first limit at or over the middle and
        // the one before it are the two candidates. With a middle of 50, 44 percent at 20 moves
        // and 58 at 21, the distances are 6 and 8, and 20 is taken. A tie goes to the larger
        // limit.
        if (over >= 0) return band.middle() - winPercent(moves - 1) < over ? moves - 1 : moves;
    }
    return std::nullopt;
}

int Trial::lostProgress() const {
    double sum = 0;
    int lost = 0;
    for (const BotOneRunStatistic& each : games_) {
        if (each.gameResult == GameResult::WIN) continue;
        sum += each.gameProgress;
        ++lost;
    }
    // Without lost games the sum is 0, and the divisor of 1 makes the result 0.
    return static_cast<int>(100 * sum / std::max(lost, 1));
}

int Trial::stuckGames() const {
    return static_cast<int>(std::ranges::count_if(games_, [this](const BotOneRunStatistic& each) {
        // A lost game that still had moves left can't have ended by the limit.
        return each.gameResult != GameResult::WIN && each.movesCount < moves_;
    }));
}

Tuning tune(LevelAsset& level, WinBand band, const Trial& glance) {
    if (std::string flaw = flawOfTrial(glance, band, 2); !flaw.empty()) return {.flaw = flaw};
    // The glance has a limit to dereference here, as flawOfTrial reports a flaw when movesFor
    // finds none. The same holds for the trial below.
    const Trial trial = Trial::thorough(level, band, *glance.movesFor(band));
    if (std::string flaw = flawOfTrial(trial, band, 0); !flaw.empty()) return {.flaw = flaw};

    const int moves = *trial.movesFor(band);
    Tuning tuning{moves, static_cast<int>(std::lround(trial.winPercent(moves)))};
    // A band from 40 to 60 lets the rate stray 5 from its middle. Beyond that the flaw is set, but
    // the moves and the percentage are kept with it.
    if (std::abs(tuning.winPercent - band.middle()) > (band.most - band.least) / 4) {
        tuning.flaw = format("one move decides too much: %s of 100 won in %s moves",
                             tuning.winPercent, moves);
    }
    return tuning;
}

}  // namespace match3::design
