/*
 * Checks when and where spiders spin chains over the cells of a row. Boards are drawn as text, one
 * word a cell with its parts joined by "+"; `move` ends a move and `webs` counts the chains that
 * lie on top. The tests with goals push a task of their own into the scope's list before the first
 * move and repeat over twenty seeds, so that a lucky pick can't pass them.
 */
#include "match3/components/barriers/spider.h"

#include <gtest/gtest.h>

#include "match3/boards.h"
#include "match3/tasks/game_tasks_list.h"

namespace match3::test {
namespace {

/// Lets the creators of the stable board have their turn and completes the move.
void move(Board& board) {
    board.field.checkGameObjectsToCreate();
    board.scope->signal<NtfGameStepCompeted>().dispatch();
}

// Compares the whole id of the top component, so "chain1" counts neither a chain2 nor a
// spider1_chain1.
int webs(Board& board, const std::string& id) {
    int found = 0;
    for (const GameCell& cell : board.field.gameCells()) {
        const GameComponent* top = cell.getTopComponent();
        if (top && top->id() == id) ++found;
    }
    return found;
}

TEST(Spider, SpinsInEveryMoveUnlessItIsStunned) {
    Board board(".+spider2_chain1 1 2 3 4 5 6 1 2 3 4 5 6");
    board.field.checkGameObjectsToCreate();
    std::vector<int> spun;
    for (int m = 1; m <= 7; ++m) {
        // The bomb before move 3 silences the spider in moves 3, 4 and 5. The one before move 4
        // doesn't lengthen that, as move 6 brings the third web.
        if (m == 3 || m == 4) hit(board, DestroyerType::BOMB, {{0, 0}});
        move(board);
        spun.push_back(webs(board, "chain1"));
    }
    EXPECT_EQ(spun, (std::vector{1, 2, 2, 2, 2, 3, 4}));
}

TEST(Spider, StrengthensWeakerWebs) {
    Board board(".+spider1_chain2 .+spider1_chain1 2+ice1 .+boards1 3+chain2");
    board.field.checkGameObjectsToCreate();
    move(board);
    EXPECT_EQ(draw(board.field),
              ".+spider1_chain2 .+spider1_chain1 2+ice1+chain1 .+boards1 3+chain2");
    move(board);
    EXPECT_EQ(draw(board.field),
              ".+spider1_chain2 .+spider1_chain1 2+ice1+chain2 .+boards1 3+chain2");
}

TEST(Spider, HindersTheGoalsInEveryThirdMove) {
    /// A goal that only the last cell helps.
    class LastCell final : public GameTask {
    public:
        using GameTask::GameTask;
        bool canCellHelpTask(const GameCell& cell) const override {
            return cell.columnIndex() == 9;
        }
    };
    for (uint64_t seed = 0; seed < 20; ++seed) {
        Board board(".+spider1_chain1 1 2 3 4 5 6 1 2 3", seed);
        auto& goals = const_cast<std::vector<Ref<GameTask>>&>(board.scope->tasks().tasks());
        goals.push_back(make<LastCell>(GameTaskAsset(), *board.scope));
        board.field.checkGameObjectsToCreate();
        // Three moves make three webs on nine items, so blind chance would reach column 9 in about
        // a third of the seeds.
        for (int m = 0; m < 3; ++m) move(board);
        EXPECT_TRUE(board.at(0, 9).contains(GameComponentType::CHAIN)) << draw(board.field);
    }
}

TEST(Spider, NeverWastesAWebWhereAnotherIsAsStrong) {
    /// A goal that the last two cells help.
    class LastCells final : public GameTask {
    public:
        using GameTask::GameTask;
        bool canCellHelpTask(const GameCell& cell) const override { return cell.columnIndex() > 7; }
    };
    for (uint64_t seed = 0; seed < 20; ++seed) {
        Board board(".+spider1_chain2 .+spider1_chain2 .+boards1 .+boards1 1 2 3 4 5 6", seed);
        auto& goals = const_cast<std::vector<Ref<GameTask>>&>(board.scope->tasks().tasks());
        // Two spiders spin six webs in three moves, and there are six items. A second web on
        // column 8 or 9, which these goals want, would leave fewer than six cells with a chain2.
        for (int i = 0; i < 3; ++i) {
            goals.push_back(make<LastCells>(GameTaskAsset(), *board.scope));
        }
        board.field.checkGameObjectsToCreate();
        for (int m = 0; m < 3; ++m) move(board);
        EXPECT_EQ(webs(board, "chain2"), 6) << draw(board.field);
    }
}

TEST(Spider, GoesOnWhereItWasSaved) {
    Board board(".+spider1_chain1 1 2 3 4 5");
    board.field.checkGameObjectsToCreate();
    hit(board, DestroyerType::BOMB, {{0, 0}});
    move(board);
    // Saved one move into the pause, so both counts below must give what is left of it: two moves
    // without a web and a third that brings one.
    const std::vector<GameCellAsset> cells = board.field.save();
    ProgressWriter writer;
    board.scope->get<SpiderManager>().saveProgress(writer);
    const auto movesUntilWeb = [&] {
        int moves = 0;
        // Gives up after nine moves, so a spider that stays silent fails the test instead of
        // hanging it.
        for (; webs(board, "chain1") == 0 && moves < 9; ++moves) move(board);
        return moves;
    };
    EXPECT_EQ(movesUntilWeb(), 3);
    board.field.updateCellsFromLevelAsset(cells);
    ProgressReader reader(writer.numbers());
    board.scope->get<SpiderManager>().loadProgress(reader);
    EXPECT_EQ(movesUntilWeb(), 3);
}

}  // namespace
}  // namespace match3::test
