/*
 * Checks the timetable of a refill as plain numbers, without views. A listener on the board builds
 * the timetable for each refill while the board is being changed and hands its stretches to the
 * test. Small drawings are compared with exact times, and random games with rules that hold for
 * any board.
 */
#include "board/animations/fall/magic_timing.h"

#include <gtest/gtest.h>

#include "match3/random_levels.h"

namespace view::games {
namespace {

using namespace match3::test;
using enum MAGicSparkActionType;
using Stretch = MAGicAnimationSparkCalculator;

/// Looks at the timetable of each refill that `act` sets off, for cells of 100 × 100.
void eachTimetable(Board& board, const std::function<void()>& act,
                   const std::function<void(const std::vector<Stretch>&)>& look) {
    // Listens only while act() runs. The random source is made anew with the same seed, so equal
    // refills get equal timetables.
    Slot listening = board.field.MAGicCreated.add(nullptr, [&](const MAGic& magic) {
        const MAGicAnimationHelper timetable(
            magic, {100, 100, board.field.rowCount(), board.field.columnCount()}, *make<Random>(1));
        look(timetable.sparks());
    });
    act();
    listening.remove();
}

/// The seconds of each stretch of the first object that moves when the board fills up.
std::vector<double> timesOfFirstPath(const std::string& drawing) {
    Board board(drawing);
    std::vector<double> times;
    eachTimetable(
        board, [&] { board.field.createMAGic(); },
        [&](const std::vector<Stretch>& stretches) {
            EXPECT_EQ(stretches.front().startTime, 0);
            for (const Stretch& each : stretches) {
                // Stretches of other objects are mixed in, and path 0 is the first object.
                if (each.path > 0) continue;
                times.push_back(std::round(each.calculator.totalTime() * 1e4) / 1e4);
            }
        });
    return times;
}

TEST(MAGicTimingTest, SpeedIsCarriedFromCellToCellButNotThroughAPortal) {
    // Starting at 1000 with an acceleration of 1500, the first 100 take 0.0935 s. That leaves a
    // speed of about 1140, so the next 100 take only 0.0832 s.
    EXPECT_EQ(timesOfFirstPath("^.\n."), (std::vector{0.0935, 0.0832}));
    EXPECT_EQ(timesOfFirstPath("^. #\n# ."), (std::vector{0.0935, 0.1123}));
    // Out of the portal it starts as everything does on that row.
    EXPECT_EQ(timesOfFirstPath("^.+portal_disappear\n#\n.+portal_appear\n."),
              (std::vector{0.0935, 0.0832, 0.0699}));
}

TEST(MAGicTimingTest, RowsAndColumnsHaveTheirOwnSpeeds) {
    const MAGicAnimationParameters board{100, 100, 9, 9};
    // The start speed grows with the row as if the object had fallen from the top: 900 further
    // down it is about 1923, and 100 take 0.0510 s.
    EXPECT_NEAR(board.getDefaultCalculator(8).totalTime(), 0.0510, 1e-4);
    const double factors[] = {1, 1.2462, 0.9145, 0.7835, 1.1607, 1.1607, 0.7835, 0.9145, 1.2462};
    for (int column = 0; column < 9; ++column) {
        EXPECT_NEAR(board.getStartSpeed(-1, column), 1000 * factors[column], 0.1);
    }
    // Row -1, above the board, is still allowed, so the valid rows run from -1 to 8.
    EXPECT_THROW(board.getDefaultCalculator(-2), RangeError);
    EXPECT_THROW(board.getDefaultCalculator(9), RangeError);
}

TEST(MAGicTimingTest, NothingOvertakesWhatLeavesTheCellAhead) {
    int waits = 0;
    // A failed ASSERT leaves only this lambda, so later timetables are still checked.
    const auto check = [&](const std::vector<Stretch>& stretches) {
        std::map<const GameCell*, const Stretch*> left;
        std::map<size_t, const Stretch*> paths;
        for (const Stretch& each : stretches) {
            // The last one to leave the cell must have started no later and finished no later than
            // the one that moves in.
            if (const Stretch* ahead = left[each.spark->to]) {
                ++waits;
                ASSERT_GE(each.startTime, ahead->startTime - 1e-9);
                ASSERT_GE(each.completeTime(), ahead->completeTime() - 1e-9);
            }
            if (const Stretch* before = std::exchange(paths[each.path], &each)) {
                // What is destroyed on its exit has come to rest there.
                ASSERT_EQ(before->last, each.spark->actionType == DESTROY);
                ASSERT_EQ(each.spark->from, before->spark->to);
                ASSERT_GE(each.startTime, before->completeTime());
            }
            // A stretch that stays on its cell does not free it, so it is not noted as leaving.
            if (each.spark->from != each.spark->to) left[each.spark->from] = &each;
        }
        for (const auto& [path, end] : paths) ASSERT_TRUE(end->last);
    };
    for (uint64_t seed = 1; seed <= 20; ++seed) {
        const auto random = make<Random>(seed);
        Board board(mixedLevel(*random), seed);
        const auto play = [&] {
            for (int move = 0; move < 5; ++move) playRandomMove(board.field, *random);
        };
        eachTimetable(board, play, check);
    }
    // Without enough pairs that follow each other, the rules above would pass unchecked.
    EXPECT_GT(waits, 1000);
}

}  // namespace
}  // namespace view::games
