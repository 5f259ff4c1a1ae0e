/*
 * Loads levels from the shipped folder and checks them against the design rules, against each
 * other and by letting a bot play them. The lesson tests then make fixed moves on boards started
 * from several patterns and seeds, because a shown move has to work whatever items arrive. The
 * flag optimized decides how much is run: without it fewer levels and seeds are used, and the test
 * of difficulty is skipped.
 */
#include "match3/shipped_levels.h"

#include <gtest/gtest.h>

#include "levels/design_rules.h"
#include "match3/boards.h"
#include "match3/bot/bot_move_search.h"
#include "match3/bot/game_bot.h"
#include "match3/tasks/game_tasks_list.h"
#include "optimized.h"

namespace match3::test {
namespace {

using enum GameComponentType;

using design::LevelName;
using design::LevelShelf;

/// So many levels at most, spread over all that there are.
std::vector<LevelName> spreadOfLevels(size_t most) {
    const std::vector<LevelName> all = LevelShelf::namesIn(shippedFolder);
    // With an odd step that is no multiple of five, rests and hard levels are met in their share.
    size_t step = (all.size() + most - 1) / most;
    while (step % 2 == 0 || step % 5 == 0) ++step;
    std::vector<LevelName> some;
    for (size_t i = 0; i < all.size(); i += step) some.push_back(all[i]);
    return some;
}

std::string testNameOf(const testing::TestParamInfo<LevelName>& level) {
    // Test names within a suite must be unique, so a level outside the main sequence carries its
    // sequence before the index.
    return (level.param.isMain() ? "" : level.param.sequence + "_") +
           std::to_string(level.param.index);
}

/// How likely the pattern lets a new item match by itself, once the level is under way.
double giftsOf(const GeneratorPatternAsset& pattern) {
    double gifts = 0;
    double all = 0;
    // Only the last block counts. The weights need not add up to 100, since their own sum divides
    // them: 40 for one, 60 for two and 0 for three give 0. The pattern needs at least one block
    // and a total above zero.
    for (const CountProbabilityAsset& each : pattern.probabilities.back().countProbabilities) {
        all += each.prob;
        if (each.count >= 3) gifts += each.prob;
    }
    return gifts / all;
}

class ShippedLevel : public testing::TestWithParam<LevelName> {
protected:
    const LevelName name_ = GetParam();
    const LevelShelf shelf_{shippedFolder};
    // Members are set up in the order they are declared, so the name and the shelf have to stay
    // above the level that is loaded with them.
    const Ref<LevelAsset> level_ = shelf_.load(name_);
};

TEST_P(ShippedLevel, KeepsTheRulesOfDesignAndCanBePlayed) {
    EXPECT_NE(shelf_.sentenceOf(name_), "");
    // The design checks answer with a description of the flaw, and an empty text means that none
    // was found.
    EXPECT_EQ(design::flawOfPlace(name_, *level_), "");
    EXPECT_EQ(design::flawOfBoard(*level_), "");
    EXPECT_EQ(design::flawOfStart(*level_, optimized ? 30 : 2), "");
    // One game by the bot whose result is not looked at; it only has to run to its end without an
    // exception.
    GameBot().start(*level_, {.playCount = 1});
}

TEST_P(ShippedLevel, GivesMoreWithEveryRank) {
    ASSERT_EQ(level_->generatorPatterns.size(), 4U);
    // Lies below any share, so the first rank may give no gifts at all.
    double before = -1;
    for (const LevelGeneratorPatternAsset& rank : level_->generatorPatterns) {
        const double gifts =
            giftsOf(*shelf_.files().load(shelf_.fileOf(name_), rank.id)->generator);
        // The exchange hands over the share of the previous rank and stores the new one for the
        // next round. Equal shares fail, as each rank must give strictly more.
        EXPECT_GT(gifts, std::exchange(before, gifts)) << "pattern " << rank.id;
    }
}

INSTANTIATE_TEST_SUITE_P(All, ShippedLevel,
                         testing::ValuesIn(spreadOfLevels(optimized ? 9999 : 50)), testNameOf);

// A suite of its own, so that the long runs of the bot get a smaller sample. Tests written for the
// base fixture are not repeated for it.
class SampledLevel : public ShippedLevel {};

TEST_P(SampledLevel, IsAsHardAsItsPlaceWants) {
    if (!optimized) GTEST_SKIP();
    const BotStatistics run = GameBot().start(*level_, {.playCount = 100});
    // Counts games that were not won although moves were left. One such game in 100 is tolerated.
    const auto stuck = std::ranges::count_if(run.statistics(), [&](const BotOneRunStatistic& each) {
        return each.gameResult != GameResult::WIN && each.movesCount < level_->movesLimit;
    });
    EXPECT_LE(stuck, 1) << "games end with a board that has no move";
    // The wins of 100 games stray by about 5, and a level is tuned to the middle of its band.
    constexpr int chance = 12;
    const design::WinBand band = design::winBandOf(name_, shelf_.sentenceOf(name_));
    // A band from 40 to 60 would thus accept 28 to 72 percent.
    EXPECT_GE(run.summaryStatistics().successPercent, band.least - chance);
    EXPECT_LE(run.summaryStatistics().successPercent, band.most + chance);
    // The average win must use at least half of the limit: with 20 moves, 10 or more.
    EXPECT_GE(2 * run.summaryStatistics().averageSuccessMovesCount, level_->movesLimit)
        << "most of its moves are never needed";
}

INSTANTIATE_TEST_SUITE_P(Some, SampledLevel, testing::ValuesIn(spreadOfLevels(48)), testNameOf);

TEST(ShippedLevels, NoTwoAreAlike) {
    const LevelShelf shelf(shippedFolder);
    const std::vector<LevelName> names = spreadOfLevels(optimized ? 9999 : 50);
    design::Likenesses likenesses;
    // All levels are added before the first is judged, so that each is compared with later ones
    // too.
    for (const LevelName& each : names) likenesses.add(each, *shelf.load(each));
    for (const LevelName& each : names) EXPECT_EQ(likenesses.flawOf(each), "") << each.text();
}

TEST(ShippedLevels, TheSequenceShowsTheHardOnesAsHard) {
    const LevelShelf shelf(shippedFolder);
    const Ref<XmlElement> levels =
        XmlElement::parse(LevelFiles::textOf(std::string(shippedFolder) + "/levels.xml"));
    for (const Ref<XmlElement>& each : levels->first("Sequence")->all("Level")) {
        const LevelName name = LevelName::parse(*each->attribute("name"));
        // Works both ways: a hard level without the mark fails, and so does a marked level that is
        // not hard.
        EXPECT_EQ(each->first("displayHard") != nullptr, design::isHard(shelf.sentenceOf(name)))
            << name.text();
    }
}

// ---- The moves that the lessons show ----

struct Shown {
    // The two cells may be the same, as in the second step of level 3, which uses the bomb that
    // the first step left at that place.
    BotMove move;
    /// What lies where afterwards.
    std::vector<std::pair<CellPosition, GameComponentType>> leaves = {};
    /// What the move itself hits.
    std::optional<GameComponentType> hits = std::nullopt;
};

/// Calls `check` with the level's board as many players will meet it.
template <class Check>
void forManyPlayers(int index, Check&& check) {
    const LevelFiles files = shippedFiles();
    // Loaded without a pattern just to learn which ones the level has; the boards use a copy
    // loaded for each pattern id.
    const Ref<LevelAsset> ranks = files.load(files.fileOf(index));
    for (const LevelGeneratorPatternAsset& pattern : ranks->generatorPatterns) {
        const Ref<LevelAsset> level = files.load(files.fileOf(index), pattern.id);
        for (uint64_t seed = 0; seed < (optimized ? 200 : 5); ++seed) {
            SCOPED_TRACE(
                format("level %s, pattern %s, seed %s", index, pattern.id, static_cast<int>(seed)));
            Board board(level, seed);
            board.field.checkGameObjectsToCreate();
            check(board);
            // A failed assertion inside the check leaves only that call, so the loops have to be
            // stopped here. The test counts as failed from then on, and a later lesson in the same
            // test stops after its first board.
            if (testing::Test::HasFailure()) return;
        }
    }
}

void play(Board& board, const Shown& shown) {
    const auto isIt = [&](const MoveVariant& each) {
        const BotMove move{each.fromCell->position(), each.toCell->position()};
        // The search may list a swap from either side, so both directions count as the shown move.
        return move == shown.move || BotMove{move.to, move.from} == shown.move;
    };
    // The destroy plans are asked for because the check of what the move hits reads them.
    const auto moves = board.field.getAllMoveVariants(MoveVariantInfoType::INCLUDE_DESTROY_PLAN);
    const auto found = std::ranges::find_if(moves, isIt);
    // Also keeps the code below from using an end iterator.
    ASSERT_NE(found, moves.end()) << shown.move.from.id() << "\n" << draw(board.field);
    if (shown.hits) {
        // Has to be looked up before the move is played, since it tells what the move is going to
        // destroy.
        EXPECT_GT(found->defaultDestroyPlan->getDestroyedComponentTypesCount(*shown.hits), 0);
    }
    shown.move.play(*board.scope);
    for (const auto& [at, kind] : shown.leaves) {
        EXPECT_TRUE(board.at(at.rowIndex, at.columnIndex).contains(kind)) << draw(board.field);
    }
    // A lesson must not finish the level, or its next step would have no game to be played in.
    EXPECT_FALSE(board.scope->tasks().isCompleted());
}

TEST(Lessons, EachShownMoveIsPossibleInItsTurn) {
    // Each entry is a level and its steps, and a step is a move, what it leaves and what it hits.
    // In level 2 the first move must leave a THUNDERBOLT at {5, 3}; the second starts from that
    // cell, expects nothing to be left and must hit a THUNDERBOLT.
    const std::pair<int, std::vector<Shown>> lessons[] = {
        {1, {{{{3, 4}, {3, 5}}}, {{{1, 1}, {2, 1}}}}},
        {2, {{{{6, 3}, {5, 3}}, {{{5, 3}, THUNDERBOLT}}}, {{{5, 3}, {4, 3}}, {}, THUNDERBOLT}}},
        {3,
         {{{{1, 7}, {2, 7}}, {{{2, 7}, BOMB}}},
          {{{2, 7}, {2, 7}}},
          {{{7, 3}, {7, 2}}, {{{7, 2}, BOMB}}},
          {{{7, 2}, {6, 2}}, {}, BOMB}}},
        {4, {{{{3, 5}, {4, 5}}, {{{4, 5}, THUNDERBOLT}, {{3, 5}, BOMB}}}, {{{4, 5}, {3, 5}}}}},
        {5, {{{{2, 3}, {3, 3}}, {}, CHEST}}},
        {7,
         {{{{4, 4}, {3, 4}}, {{{4, 4}, BOMB}, {{3, 4}, BOMB}}},
          {{{4, 4}, {3, 4}}, {{{8, 0}, BLENDER}}},
          {{{8, 0}, {8, 1}}}}},
        {9, {{{{5, 3}, {4, 3}}, {}, GROUND}}},
        {12, {{{{2, 4}, {2, 3}}, {}, LADYBUG}, {{{3, 6}, {3, 7}}, {}, LADYBUG}}},
        {15, {{{{7, 6}, {7, 5}}, {}, CHAIN}}},
        {29, {{{{2, 2}, {2, 1}}, {}, BOARDS}}},
        {35, {{{{3, 2}, {3, 3}}, {}, BARBARIS}}},
        {41, {{{{2, 2}, {3, 2}}, {}, ICE}}},
        {45, {{{{2, 7}, {2, 6}}, {}, THORN}}},
        {60, {{{{1, 6}, {1, 5}}, {}, STONE}}},
        {80, {{{{3, 3}, {3, 2}}, {}, MOSS}}},
        {150, {{{{6, 4}, {6, 3}}, {}, HONEY}}},
        {200, {{{{4, 1}, {5, 1}}, {}, BOTTLE_ICE}}},
        {272, {{{{6, 5}, {5, 5}}, {}, BOTTLE_ICE}}},
    };
    for (const auto& lesson : lessons) {
        forManyPlayers(lesson.first, [&](Board& board) {
            // The steps share one board, so each starts from what the one before it left.
            for (const Shown& each : lesson.second) play(board, each);
        });
    }
}

TEST(Lessons, TheFirstSnailComesDown) {
    forManyPlayers(21, [](Board& board) {
        ASSERT_TRUE(board.at(1, 9).contains(SNAIL));
        play(board, {{{2, 9}, {3, 9}}});
        // Covers the starting cell and the two below it, so a snail that stops halfway fails as
        // well.
        for (int row = 1; row < 4; ++row) EXPECT_FALSE(board.at(row, 9).contains(SNAIL));
    });
}

TEST(Lessons, TheFirstTotemLeaves) {
    forManyPlayers(486, [](Board& board) {
        // Without this a board that never had a totem would pass the check after the move.
        ASSERT_TRUE(board.at(5, 3).contains(TOTEM));
        play(board, {{{5, 5}, {5, 4}}});
        EXPECT_FALSE(board.at(5, 3).contains(TOTEM));
    });
}

TEST(Lessons, TheHammersHaveSomethingToHit) {
    // No move is made here: the target must lie on top of its cell as soon as the board has
    // started.
    for (const auto& [index, at, hammer] :
         {std::tuple(16, CellPosition{2, 5}, DestroyerType::HAMMER),
          std::tuple(20, CellPosition{4, 0}, DestroyerType::SUPER_HAMMER)}) {
        const LevelFiles files = shippedFiles();
        Board board(files.load(files.fileOf(index)));
        GameCell& cell = board.at(at.rowIndex, at.columnIndex);
        ASSERT_TRUE(cell.getTopComponent());
        EXPECT_TRUE(cell.getTopComponent()->canBeDestroyedBy(hammer));
    }
}

}  // namespace
}  // namespace match3::test
