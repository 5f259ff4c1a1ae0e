/*
 * Plays random moves on random boards and checks after each that the field is whole and that its
 * signals told all that came and went. Books starts from a count of the board and is changed only
 * by what is signalled; play() compares it with a fresh count and then asks flawOf() about the
 * cells. RandomBoards deals the boards out to shares, seeds each with its number and watches for
 * objects and memory left behind. A failure can so be repeated from the board's number.
 */
#include <gtest/gtest.h>
#include <malloc.h>

#include <map>
#include <set>

#include "match3/fitter/fitter.h"
#include "match3/random_levels.h"
#include "match3/refill/magic.h"
#include "optimized.h"

namespace match3::test {
namespace {

using Counts = std::map<std::string_view, int>;

// Components go by name and not by id, so one that only loses a stage still counts the same. An
// object on several cells counts once in each of them.
Counts countAll(GameField& field) {
    Counts counts;
    for (const GameCell& cell : field.gameCells()) {
        if (cell.hasItem()) ++counts["item"];
        for (const auto& each : cell.components()) ++counts[each->name()];
    }
    return counts;
}

/// Keeps the books on what is said to come and go.
class Books final : public virtual Object {
public:
    // The count is taken at once, so the books have to be opened before anything is created or
    // moved. What happens earlier is part of the start, what happens later has to be signalled.
    explicit Books(Board& board) : counts(countAll(board.field)) {
        board.scope->signal<NtfDestroyPlanApplied>().add(
            this, [this](DestroyPlan* plan) { book(*plan); });
        board.scope->signal<NtfGameComponentsCreated>().add(
            this, [this](const std::vector<Ref<GameComponent>>& created, GameObjectCreatorType) {
                for (const auto& each : created) ++counts[each->name()];
            });
        board.field.MAGicCreated.add(this, [this](const MAGic& magic) {
            // One spark can destroy, bring an item and create a component, so the three are booked
            // independently.
            for (size_t i = 0; i < magic.stepCount(); ++i) {
                for (const MAGicSpark& each : magic.step(i)) {
                    if (each.destroyPlan) book(*each.destroyPlan);
                    if (each.actionType == MAGicSparkActionType::ITEM_GENERATE) ++counts["item"];
                    if (each.createdComponent) ++counts[each.createdComponent->name()];
                }
            }
        });
    }

    void book(const DestroyPlan& plan) {
        // Planned components are booked here only under this flag; without it the plan adds
        // nothing for them.
        if (plan.ignoreCreationComponents) {
            for (const GameComponentParams& each : plan.componentsToCreateAfterDestroy) {
                ++counts[nameOf(each.componentType)];
            }
        }
        for (const DestroyWave& wave : plan.waves) {
            for (const DestroyNode& node : wave.nodes) {
                for (const DestroyTarget& each : node.destroyTargets) {
                    const GameComponent* component = each.targetComponent.get();
                    // A target without a component stands for the item of the cell. The next
                    // condition must then be false at its first half, because component is null.
                    if (!component) --counts["item"];
                    if (!each.targetComponentDestroyed() ||
                        !component->specification().removeOnDestroy) {
                        continue;
                    }
                    // Matches the count by cells in countAll(): an object on nine cells takes 9
                    // off the books, and one with an empty list of cells takes 1.
                    const size_t units = component->params().cells.size();
                    counts[component->name()] -= std::max(1, static_cast<int>(units));
                }
            }
            for (const GameComponentCreationWave& creations : wave.componentCreationPlan.waves) {
                for (const GameComponentCreationNode& node : creations.nodes) {
                    if (!node.skip() && node.newComponent) {
                        ++counts[nameOf(node.creationParams->componentType)];
                    }
                }
            }
        }
    }

    Counts counts;
};

/// What is wrong with a board at rest; empty when nothing is.
std::string flawOf(Match3GameField& field) {
    std::set<const GameComponent*> seen;
    for (GameCell& cell : field.gameCells()) {
        const int row = cell.rowIndex();
        const int column = cell.columnIndex();
        // A neighbour must be the very cell at those coordinates, and null beyond the edge. Holes
        // count as neighbours here.
        const auto knows = [&](DirectionType side, int down, int right) {
            const bool there = field.contains(row + down, column + right);
            return cell.getNeighborCell(side, false) ==
                   (there ? &field.getCell(row + down, column + right) : nullptr);
        };
        using enum DirectionType;
        if (!knows(LEFT, 0, -1) || !knows(RIGHT, 0, 1) || !knows(TOP, -1, 0) ||
            !knows(BOTTOM, 1, 0) || !knows(TOP_LEFT, -1, -1) || !knows(BOTTOM_RIGHT, 1, 1) ||
            !knows(TOP_RIGHT, -1, 1) || !knows(BOTTOM_LEFT, 1, -1)) {
            return cell.id() + " has wrong neighbours";
        }
        // SOME stands for an item whose colour is still to be chosen, which must have happened
        // before the board rests.
        if (cell.itemType() == GameItemType::SOME) return cell.id() + " has an item without colour";
        if (!cell.isGameCell() && !(cell.components().empty() && !cell.hasItem())) {
            return cell.id() + " is a hole with something in it";
        }
        for (const Ref<GameComponent>& each : cell.components()) {
            if (each->cell() != &cell) return each->id() + " doesn't know it is on " + cell.id();
            const GameComponentSpecification& rules = each->specification();
            // An object may share its cell with an item only if it lies under it or is able to
            // hide it.
            if (cell.hasItem() && !rules.isUnderGameItem && !rules.hidingGameItem &&
                !rules.canHideObject(GameObjectType::ITEM)) {
                return each->id() + " shares " + cell.id() + " with an item";
            }
            // The set spans the whole board, so an instance may not lie on two cells either.
            // Objects on several cells need an instance for each.
            if (!seen.insert(each.get()).second) return each->id() + " is there twice";
        }
    }
    return {};
}

/// What the board has more than the books, with a minus what it lacks; empty when they agree.
std::string differenceOf(const Counts& board, const Counts& books) {
    Counts difference = board;
    // A name missing on either side counts as 0. With 3 of a kind on the board and 5 in the books
    // the text says -2.
    for (const auto& [name, count] : books) difference[name] -= count;
    std::string text;
    for (const auto& [name, count] : difference) {
        if (count != 0) text += std::string(name) + " " + std::to_string(count) + "\n";
    }
    return text;
}

/// Plays at random, and looks at the board after every move.
void play(Ref<LevelAsset> level, Random& random, int moves) {
    Board board(std::move(level), static_cast<uint64_t>(random.below(1'000'000)));
    const Ref<Books> books = make<Books>(board);
    // This creates objects, so it has to come after the books are opened. The loop ends early when
    // the player has no move left.
    board.field.checkGameObjectsToCreate();
    for (int move = 1; move <= moves && playRandomMove(board.field, random); ++move) {
        ASSERT_EQ(differenceOf(countAll(board.field), books->counts), "") << "move " << move << "\n"
                                                                          << draw(board.field);
        ASSERT_EQ(flawOf(board.field), "") << "move " << move << "\n" << draw(board.field);
    }
}

/// Each share of the boards can run in a process of its own.
class RandomBoards : public testing::TestWithParam<int> {
public:
    static constexpr int shares = 8;

protected:
    // Errors that reach the handler would not fail a test by themselves. The former handler comes
    // back in TearDown().
    void SetUp() override {
        before_ = uncaught::setHandler(
            [](const std::exception_ptr& error) { ADD_FAILURE() << messageOf(error); });
    }
    void TearDown() override { uncaught::setHandler(before_); }

    /// Every board has its number for a seed, and leaves nothing behind.
    template <class Play>
    void forBoards(int count, Play&& playBoard) {
        const int living = Object::livingCount();
        size_t bytes = 0;
        // Share 3 plays boards 3, 11, 19 and so on. ASSERT in play() leaves only play(), so the
        // failure is looked at here to stop the rest.
        for (int number = GetParam(); number < count && !HasFailure(); number += shares) {
            SCOPED_TRACE("board " + std::to_string(number));
            Random random(static_cast<uint64_t>(number));
            playBoard(number, random);
            ASSERT_EQ(Object::livingCount(), living);
            // The first board also makes what all levels share.
            if (!bytes) bytes = mallinfo2().uordblks;
        }
        EXPECT_LT(mallinfo2().uordblks, bytes + 512 * 1024);  // what the allocator keeps at hand
    }

private:
    uncaught::Handler before_;
};

TEST_P(RandomBoards, OfEverySizeStayWhole) {
    forBoards(optimized ? 100'000 : 1'024, [](int number, Random& random) {
        // The columns grow by one each time the rows have gone through all sizes, so every pair of
        // sizes comes up once in maxBoardSide squared boards.
        const int rows = 1 + number % maxBoardSide;
        const int columns = 1 + number / maxBoardSide % maxBoardSide;
        play(raggedLevel(random, rows, columns), random, 3);
    });
}

TEST_P(RandomBoards, WithAllKindsLoseAndGainOnlyWhatTheyTell) {
    forBoards(optimized ? 10'000 : 80,
              [](int, Random& random) { play(mixedLevel(random), random, 20); });
}

// The range leaves out its end, giving 0 to 7. It has to agree with the stride in forBoards(), or
// boards would be left out or played twice.
INSTANTIATE_TEST_SUITE_P(Share, RandomBoards, testing::Range(0, RandomBoards::shares));

}  // namespace
}  // namespace match3::test
