/*
 * Checks the life of snails and caterpillars: how they come in, when the next one is asked for,
 * how they leave and what a saved board keeps of them. `Course` turns the counter's signals into
 * words, and `drop` destroys the bottom item of a column, so that what stands above sinks, and
 * returns the words told since the last call. The caterpillar tests read its age as the level of
 * the component on the first cell.
 */
#include <gtest/gtest.h>

#include "match3/boards.h"
#include "match3/components/moving_down/caterpillar.h"
#include "match3/components/moving_down/moving_down_game_components_counter.h"

namespace match3::test {
namespace {

using Hit = DestroyerType;

/// Tells "next" when another snail or caterpillar may come, "instead" when one may come for one
/// that got lost, "home" when one leaves at its exit.
struct Course : Board {
    // Both listeners hold `this`, so a Course has to stay where it was built.
    explicit Course(const std::string& drawing) : Board(drawing) {
        scope->signal<NtfMovingDownGameComponentGenerateNext>().add(
            nullptr,
            [this](GameComponentType, bool counts) { story += counts ? "next " : "instead "; });
        scope->signal<NtfMovingDownGameComponentComplete>().add(nullptr,
                                                                [this] { story += "home "; });
    }
    // Reading empties the story, so each call tells only what happened since the one before.
    std::string tell() { return std::exchange(story, ""); }
    /// Destroys the lowest item of a column.
    std::string drop(int column) {
        hit(*this, Hit::FITTER, {{field.rowCount() - 1, column}});
        return tell();
    }

    std::string story;
};

TEST(MovingDown, AsksForTheNextOneOnce) {
    struct Case {
        const char* name;
        const char* drawing;
        std::vector<std::pair<int, const char*>> drops;
    };
    // In the first case the snail starts in row 0 and its exit is in row 4. The second drop brings
    // it to row 2 and asks for the next one, the fourth brings it home. In the last case it stands
    // two rows above its exit from the start, but "next" waits until it has left its first row; a
    // drop in the other column changes nothing.
    const Case cases[] = {
        {"two rows above its exit",
         "^.+snail\n1\n2\n3\n4+exit",
         {{0, ""}, {0, "next "}, {0, ""}, {0, "home "}, {0, ""}}},
        {"at its exit when it got there too fast", ".+snail\n.\n.\n.\n4+exit", {{0, "next home "}}},
        {"not as long as it stays in its first row",
         "^.+snail ^1\n2 2\n3+exit 4",
         {{1, ""}, {0, "next "}, {0, "home "}}},
    };
    for (const Case& each : cases) {
        Course course(each.drawing);
        for (const auto& [column, expected] : each.drops) {
            EXPECT_EQ(course.drop(column), expected) << each.name;
        }
    }
}

TEST(MovingDown, ComesInWhereTheGoalGrantsIt) {
    // Only column 1 has a generator point, so the snail must not come in through column 0, though
    // that column is dropped first.
    Course course("^1 ^2+generator_point\n.+snail 3\n.+exit 4");
    course.scope->signal<NtfMovingDownGameComponentCreate>().dispatch(GameComponentType::SNAIL);
    course.drop(0);
    EXPECT_FALSE(course.at(0, 0).contains(GameComponentType::SNAIL));
    course.drop(1);
    EXPECT_TRUE(course.at(0, 1).contains(GameComponentType::SNAIL));
    // One signal grants one snail: the new item above it is an ordinary one.
    course.drop(1);
    EXPECT_FALSE(course.at(0, 1).contains(GameComponentType::SNAIL));
}

TEST(MovingDown, GoesBackWithTheBot) {
    Course course("^.+snail\n1\n2\n3\n4+exit");
    // After two drops the snail is in row 2 and "next" has been told. The save is taken after
    // that, so no attempt may tell it again.
    course.drop(0);
    course.drop(0);
    auto& counter = course.scope->get<MovingDownGameComponentsCounter>();
    const std::vector<GameCellAsset> cells = course.field.save();
    ProgressWriter progress;
    counter.saveProgress(progress);
    // The second round passes only if loading also undoes the snail's way home in the first.
    for (int attempt = 0; attempt < 2; ++attempt) {
        EXPECT_EQ(course.drop(0), "");
        EXPECT_EQ(course.drop(0), "home ");
        course.field.updateCellsFromLevelAsset(cells);
        ProgressReader reader(progress.numbers());
        counter.loadProgress(reader);
    }
}

// ---- The caterpillar ----

int stagesOf(Board& board) {
    const GameComponent* caterpillar = board.at(0, 0).getTopComponent();
    return caterpillar ? caterpillar->level() : 0;
}

TEST(Caterpillar, LeavesAfterFiveMoves) {
    Course course(".+caterpillar");
    // The story is read before each move ends, so "instead" may come with the fifth move and no
    // sooner.
    for (int left = 4; left >= 0; --left) {
        EXPECT_EQ(course.tell(), "");
        endMove(course);
        EXPECT_EQ(stagesOf(course), left);
    }
    EXPECT_EQ(course.tell(), "instead ");
    endMove(course);
    EXPECT_EQ(course.tell(), "");
}

TEST(Caterpillar, LivesLongerAfterABlast) {
    Course course(".+caterpillar 1");
    endMove(course);
    endMove(course);
    // Two moves took it from 5 to 3, and a blast gives one stage back. The second hammer changes
    // nothing, as 5 is the most it can have.
    hit(course, Hit::BOMB, {{0, 0}});
    EXPECT_EQ(stagesOf(course), 4);
    hit(course, Hit::HAMMER, {{0, 0}});
    hit(course, Hit::HAMMER, {{0, 0}});
    EXPECT_EQ(stagesOf(course), 5);
    hit(course, Hit::FITTER, {{0, 1}});
    EXPECT_EQ(stagesOf(course), 5);
}

TEST(Caterpillar, HasTheWholeMoveInWhichItCame) {
    Course course("^1");
    course.scope->signal<NtfMovingDownGameComponentCreate>().dispatch(
        GameComponentType::CATERPILLAR);
    course.scope->get<MovingDownGameComponentsCounter>().setActive(true);
    course.drop(0);
    // The move in which it came doesn't age it, so the first end of a move still finds 5.
    for (int stages : {5, 4}) {
        endMove(course);
        EXPECT_EQ(stagesOf(course), stages);
    }
    // A saved board keeps the caterpillar's age.
    course.field.updateCellsFromLevelAsset(course.field.save());
    endMove(course);
    EXPECT_EQ(stagesOf(course), 3);
}

}  // namespace
}  // namespace match3::test
