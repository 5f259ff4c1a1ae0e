#include <gtest/gtest.h>

#include "match3/boards.h"
#include "match3/creators/prestep_complete_game_object_creator.h"
#include "match3/steps/game_steps_counter.h"

namespace match3::test {
namespace {

/// Notes the signals of a level in the order in which they are sent.
class Course final : public virtual Object {
public:
    explicit Course(Match3Signals& signals) : signals_(signals) {
        note<NtfGameCellsSwaped>("swapped");
        signals_.get<NtfDestroyPlanCreated>().add(
            this, [this](DestroyPlan* plan) { story += plan ? "plan " : "nothing "; });
        note<NtfDestroyPlanReadyToApply>("ready");
        note<NtfDestroyPlanApplied>("applied");
        note<NtfAllQuequeDestroyPlanApplied>("all-applied");
        note<NtfGameFieldStabilized>("stable");
        note<NtfPreStepCompleteActionsRequest>("actions");
        note<NtfNoMoveVariants>("stuck");
        note<NtfGameFieldShuffleCompleted>("shuffled");
        note<NtfGameStepCompeted>("completed");
        note<NtfCheckCompleteGameConditionsRequest>("won?");
    }

    void listenTo(Match3GameField& field) {
        field.MAGicCreated.add(this, [this] { story += "refill "; });
        field.shuffled.add(this, [this] { story += "shuffle "; });
    }

    std::string story;

private:
    template <class Ntf>
    void note(const char* name) {
        signals_.get<Ntf>().add(this, [this, name] { story.append(name).append(" "); });
    }

    Match3Signals& signals_;
};

/// A board whose signals are noted from the first one.
struct NotedBoard {
    explicit NotedBoard(const std::string& drawing, uint64_t seed = 1)
        : board(drawing, seed, signals) {
        course->listenTo(board.field);
    }

    std::string swap(int row, int column, int toRow, int toColumn) {
        course->story.clear();
        board.field.swap(board.at(row, column), board.at(toRow, toColumn));
        return course->story;
    }

    Ref<Match3Signals> signals = make<Match3Signals>();
    Ref<Course> course = make<Course>(*signals);
    Board board;
};

TEST(Move, RunsFromTheSwapToTheStableBoard) {
    NotedBoard noted(R"(^1 ^2 ^1 ^3
                         2 1 3 5
                         4 4 5 4
                         6 5 6 2)");
    EXPECT_EQ(
        noted.swap(0, 1, 1, 1),
        "swapped plan ready applied all-applied refill nothing stable actions completed won? ");
    EXPECT_EQ(noted.board.scope->stepsCounter().stepsLeft(), 24);
}

TEST(Move, LetsASnailLeaveWithoutLosingAHit) {
    Board board(".+exit+snail 1+ice1");
    hit(board, DestroyerType::BOMB, {{0, 0}, {0, 1}, {0, 1}});
    EXPECT_EQ(draw(board.field), ".+exit .");
}

TEST(Move, EndsAlsoWhenEveryRefillMakesAMatch) {
    const Ref<LevelAsset> level = levelOf("^1 ^1 ^2 ^1");
    level->generator->probabilities.front().itemProbabilities = {{"item1", 100}};
    Board board(level);
    board.field.swap(board.at(0, 3), board.at(0, 2));
    EXPECT_EQ(draw(board.field), "^1 ^1 ^1 ^2");
    EXPECT_EQ(board.scope->stepsCounter().stepsLeft(), 24);
}

TEST(Move, ThatNeverSettlesStillBreaksACrackedBottle) {
    const Ref<LevelAsset> level = levelOf("^1 ^1 ^2 ^1\n.+bottle1_ice1 # # #");
    level->generator->probabilities.front().itemProbabilities = {{"item1", 100}};
    Board board(level);
    board.field.swap(board.at(0, 3), board.at(0, 2));
    EXPECT_FALSE(board.at(1, 0).contains(GameComponentType::BOTTLE_ICE));
}

TEST(Move, GivesEachCreatorOneTurnWhateverHappenedBefore) {
    class Creator final : public IPrestepCompleteGameObjectCreator {
    public:
        GameObjectCreatorType creatorType() const override { return GameObjectCreatorType::SPIDER; }
        bool multipleCheck() const override { return false; }
        void checkGameObjectsToCreate() override { ++turns; }
        int turns = 0;
    };
    Board board(".+barbaris:4 .+barbaris:4 1 # 2\n.+barbaris:4 .+barbaris:4 3 # 4");
    const Ref<Creator> creator = make<Creator>();
    board.scope->get<PrestepCompleteGameObjectCreatorManager>().register_(*creator);
    const auto turnsOf = [&](const std::function<void()>& act) {
        creator->turns = 0;
        act();
        return creator->turns;
    };
    const auto move = [&] { board.field.swap(board.at(0, 2), board.at(1, 2)); };
    EXPECT_EQ(turnsOf([&] { board.field.checkGameObjectsToCreate(); }), 1) << "a ripe bush";
    EXPECT_EQ(turnsOf(move), 1);
    board.scope->signal<NtfGameFieldStabilized>().addOnce(creator.get(),
                                                          [] { throw Error("broken off"); });
    EXPECT_THROW(move(), Error);
    EXPECT_EQ(turnsOf(move), 1);
}

TEST(Move, IsGivenUpAfterThreeShuffles) {
    const std::string shuffle = "shuffle nothing stable shuffled ";
    const std::pair<const char*, std::string> cases[] = {
        {"1 2 3 4 5 6", shuffle + shuffle + shuffle + "stuck "},
        {"1 # 2", shuffle + shuffle + shuffle + "stuck "},
        {"1+boards1 2", "stuck "},  // a single cell can't be shuffled
        {"1 2 1 1", ""},
        {".+bomb1 # 2", ""},
    };
    for (const auto& [drawing, story] : cases) {
        NotedBoard noted(drawing);
        noted.course->story.clear();
        noted.board.field.checkMoveVariantsExists();
        EXPECT_EQ(noted.course->story, story) << drawing;
        noted.course->story.clear();
        noted.board.field.checkMoveVariantsExists();
        EXPECT_EQ(noted.course->story.find("stuck"), std::string::npos);  // told once
    }
}

}  // namespace
}  // namespace match3::test
