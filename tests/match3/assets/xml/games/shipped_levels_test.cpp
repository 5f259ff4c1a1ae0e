#include "match3/shipped_levels.h"

#include <gtest/gtest.h>

#include "match3/boards.h"
#include "match3/bot/bot_move_search.h"
#include "match3/bot/game_bot.h"
#include "match3/tasks/game_tasks_list.h"
#include "optimized.h"

namespace match3::test {
namespace {

using enum GameComponentType;

/// Whether the sequence shows the level as a hard one.
bool isHard(int index) {
    const Ref<XmlElement> levels =
        XmlElement::parse(LevelFiles::textOf(std::string(shippedFolder) + "/levels.xml"));
    for (const Ref<XmlElement>& each : levels->first("Sequence")->all("Level")) {
        if (*each->attribute("name") == std::to_string(index)) return each->first("displayHard");
    }
    return false;
}

class ShippedLevel : public testing::TestWithParam<int> {
protected:
    const int index_ = GetParam();
    const LevelFiles files_ = shippedFiles();
    const Ref<LevelAsset> level_ = files_.load(files_.fileOf(index_));
};

TEST_P(ShippedLevel, IsAsHardAsItsPlaceWants) {
    const BotStatistics run = GameBot().start(*level_, {.playCount = optimized ? 200 : 1});
    for (const BotOneRunStatistic& each : run.statistics()) {
        EXPECT_TRUE(each.gameResult == GameResult::WIN || each.movesCount == level_->movesLimit)
            << "game " << each.playIndex << " ends with a board that has no move";
    }
    if (!optimized) return;
    const auto [least, most] = index_ <= 10      ? std::pair(90, 100)
                               : isHard(index_)  ? std::pair(20, 40)
                               : index_ % 5 == 0 ? std::pair(60, 80)
                                                 : std::pair(40, 80);
    EXPECT_GE(run.summaryStatistics().successPercent, least);
    EXPECT_LE(run.summaryStatistics().successPercent, most);
    EXPECT_GE(2 * run.summaryStatistics().averageSuccessMovesCount, level_->movesLimit)
        << "most of its moves are never needed";
}

TEST_P(ShippedLevel, FitsTheScreenAndHoldsNothingBeforeItsLesson) {
    EXPECT_LE(level_->rowCount, 9);
    EXPECT_LE(level_->columnCount, 11);
    const std::pair<GameComponentType, int> lessons[] = {
        {CHEST, 5},  {BLENDER, 7}, {GROUND, 9},       {LADYBUG, 12}, {CHAIN, 15}, {SPIDER, 15},
        {SNAIL, 21}, {BOARDS, 29}, {BARBARIS, 35},    {ICE, 41},     {THORN, 45}, {STONE, 60},
        {MOSS, 80},  {HONEY, 150}, {BOTTLE_ICE, 200}, {TOTEM, 486}};
    for (const auto& [kind, lesson] : lessons) {
        EXPECT_TRUE(index_ >= lesson || level_->countCellsWith(kind) == 0) << nameOf(kind);
    }
}

TEST_P(ShippedLevel, BeginsWithAMoveAndWithoutAMatchAtEveryRank) {
    ASSERT_EQ(level_->generatorPatterns.size(), 4U);
    for (const LevelGeneratorPatternAsset& pattern : level_->generatorPatterns) {
        const Ref<LevelAsset> level = files_.load(files_.fileOf(index_), pattern.id);
        for (uint64_t seed = 0; seed < (optimized ? 50 : 2); ++seed) {
            Board board(level, seed);
            const std::string before = draw(board.field);
            ASSERT_TRUE(board.field.moveVariantExists()) << before;
            board.field.createMAGic();
            ASSERT_EQ(draw(board.field), before);
        }
    }
}

INSTANTIATE_TEST_SUITE_P(All, ShippedLevel, testing::Range(1, shippedLevelsCount + 1),
                         testing::PrintToStringParamName());

// ---- The moves that the lessons show ----

struct Shown {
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
    const Ref<LevelAsset> ranks = files.load(files.fileOf(index));
    for (const LevelGeneratorPatternAsset& pattern : ranks->generatorPatterns) {
        const Ref<LevelAsset> level = files.load(files.fileOf(index), pattern.id);
        for (uint64_t seed = 0; seed < (optimized ? 200 : 5); ++seed) {
            SCOPED_TRACE(
                format("level %s, pattern %s, seed %s", index, pattern.id, static_cast<int>(seed)));
            Board board(level, seed);
            board.field.checkGameObjectsToCreate();
            check(board);
            if (testing::Test::HasFailure()) return;
        }
    }
}

void play(Board& board, const Shown& shown) {
    const auto isIt = [&](const MoveVariant& each) {
        const BotMove move{each.fromCell->position(), each.toCell->position()};
        return move == shown.move || BotMove{move.to, move.from} == shown.move;
    };
    const auto moves = board.field.getAllMoveVariants(MoveVariantInfoType::INCLUDE_DESTROY_PLAN);
    const auto found = std::ranges::find_if(moves, isIt);
    ASSERT_NE(found, moves.end()) << shown.move.from.id() << "\n" << draw(board.field);
    if (shown.hits) {
        EXPECT_GT(found->defaultDestroyPlan->getDestroyedComponentTypesCount(*shown.hits), 0);
    }
    shown.move.play(*board.scope);
    for (const auto& [at, kind] : shown.leaves) {
        EXPECT_TRUE(board.at(at.rowIndex, at.columnIndex).contains(kind)) << draw(board.field);
    }
    EXPECT_FALSE(board.scope->tasks().isCompleted());
}

TEST(Lessons, EachShownMoveIsPossibleInItsTurn) {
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
    };
    for (const auto& lesson : lessons) {
        forManyPlayers(lesson.first, [&](Board& board) {
            for (const Shown& each : lesson.second) play(board, each);
        });
    }
}

TEST(Lessons, TheFirstSnailComesDown) {
    forManyPlayers(21, [](Board& board) {
        ASSERT_TRUE(board.at(1, 9).contains(SNAIL));
        play(board, {{{2, 9}, {3, 9}}});
        for (int row = 1; row < 4; ++row) EXPECT_FALSE(board.at(row, 9).contains(SNAIL));
    });
}

TEST(Lessons, TheHammersHaveSomethingToHit) {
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
