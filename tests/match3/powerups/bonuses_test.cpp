/*
 * Puts bonuses onto small boards and follows what they do through signals, the amount left in each
 * bonus and the drawing of the field. Bonuses given to addBonuses() take the places of items by
 * themselves, in an order that the tests read from a story. Those reported as used, or applied to
 * a cell, act on the board instead. None of the checked ways costs a move.
 */
#include <gtest/gtest.h>

#include "match3/boards.h"
#include "match3/bonus.h"
#include "match3/creators/prestep_complete_game_object_creator.h"
#include "match3/powerups/game_powerups_manager.h"
#include "match3/powerups/powerup_activator.h"
#include "match3/steps/game_steps_counter.h"

namespace match3::test {
namespace {

/// A board with its bonuses. Tells which of them began, and what the inventory refused.
struct BonusBoard : Board {
    explicit BonusBoard(const std::string& drawing)
        : Board(drawing), bonuses(scope->get<GamePowerupsManager>()) {
        // Each name ends with a space, so the expected stories do too. An empty story means that
        // nothing began and nothing was refused.
        scope->signal<NtfPowerupActivateComplete>().add(nullptr, [this](IGameBonus* bonus) {
            story += std::string(nameOf(bonus->type())) + " ";
        });
        // Refusals arrive here and not as exceptions in the test. The handler is shared by the
        // whole program and holds this board, so the destructor has to put the former one back.
        before_ = uncaught::setHandler([this](std::exception_ptr) { story += "refused "; });
    }
    ~BonusBoard() { uncaught::setHandler(before_); }

    int count(std::string_view id) {
        int found = 0;
        for (const GameCell& cell : field.gameCells()) {
            for (const Ref<GameComponent>& each : cell.components()) found += each->id() == id;
        }
        return found;
    }

    GamePowerupsManager& bonuses;
    std::string story;

private:
    uncaught::Handler before_;
};

TEST(Bonuses, TakeThePlacesOfItemsTheDearestFirst) {
    BonusBoard board("1 2 3 4 1 2 3 4");
    const Ref<Bonus> bombs = make<Bonus>(BonusType::BOMB, 30);
    // The second argument sets the order: 50, 40, 30, however they are listed. BOMB brings two
    // bomb1, BLENDER one blender, and BOMB_BLENDER a bomb2 and a blender, which makes the two
    // blenders counted below.
    board.bonuses.addBonuses(
        {bombs, make<Bonus>(BonusType::BLENDER, 50), make<Bonus>(BonusType::BOMB_BLENDER, 40)});
    EXPECT_EQ(board.story, "powerup_blender powerup_bombblender powerup_bomb ");
    EXPECT_EQ(board.count("bomb1"), 2);
    EXPECT_EQ(board.count("bomb2"), 1);
    EXPECT_EQ(board.count("blender"), 2);
    EXPECT_EQ(bombs->amount, 0);
    EXPECT_EQ(board.scope->stepsCounter().stepsComleted(), 0);
}

TEST(Bonuses, WaitForRoom) {
    BonusBoard board("1 2+ice1 3+boards1");
    const Ref<Bonus> bombs = make<Bonus>(BonusType::BOMB, 2);
    const Ref<Bonus> blender = make<Bonus>(BonusType::BLENDER, 1);
    board.bonuses.addBonuses({blender, bombs});
    // The bombs go first, 2 against 1, but only the first cell is free of ice and boards, so one
    // of the two has to wait. The blender is still waiting when the scope is destroyed, and that
    // is reported once.
    EXPECT_EQ(board.count("bomb1"), 1);
    hit(board, DestroyerType::BOMB, {{0, 1}});  // breaks the ice, and the board is stable
    EXPECT_EQ(board.count("bomb1"), 2);
    EXPECT_EQ(bombs->amount, 0);
    EXPECT_EQ(blender->amount, 1);

    int reported = 0;
    board.scope->signal<NtfPowerupsNotActivated>().add(nullptr, [&] { ++reported; });
    board.scope->destroy();
    EXPECT_EQ(reported, 1);
}

TEST(Bonuses, ChosenBeforeTheLevelComeOntoTheFinishedBoard) {
    const Ref<LevelScope> scope =
        make<LevelScope>(levelOf("1 2 3"), make<Match3Signals>(), make<Random>(1));
    const Ref<Bonus> blender = make<Bonus>(BonusType::BLENDER, 1);
    scope->get<GamePowerupsManager>().addBonuses({blender});
    scope->field().start();
    // Starting the field places nothing; the bonus is spent only when the field looks for objects
    // to create.
    EXPECT_EQ(blender->amount, 1);
    scope->field().checkGameObjectsToCreate();
    EXPECT_EQ(blender->amount, 0);
}

TEST(Bonuses, LeaveItemsAloneWhenTheInventoryHasNone) {
    BonusBoard board("1 2 3");
    board.bonuses.addBonuses({make<Bonus>(BonusType::BOMB, 2, 0),
                              make<Bonus>(BonusType::BLENDER, 1),
                              make<Bonus>(BonusType::HAMMER, 3)});
    // The hammer with 3 comes first and is refused, then the bomb made with 0 as its third
    // argument. Neither keeps the blender from its place.
    EXPECT_EQ(board.story, "refused refused powerup_blender ");
    EXPECT_EQ(board.count("blender"), 1);
    EXPECT_EQ(board.count("bomb1"), 0);
}

TEST(Bonuses, ActAtOnceOrWaitForACell) {
    BonusBoard board("1 2 3 4 5 6");
    const Ref<Bonus> hammer = make<Bonus>(BonusType::HAMMER, 1);
    const Ref<Bonus> tornado = make<Bonus>(BonusType::TORNADO, 1);
    const Ref<Bonus> bombs = make<Bonus>(BonusType::BOMB, 1);
    board.bonuses.setInventory({bombs, hammer, tornado});
    ASSERT_EQ(board.bonuses.gamePowerups().size(), 1u);

    int shuffles = 0;
    board.field.shuffled.add(nullptr, [&] { ++shuffles; });
    NtfPowerupUsed& used = board.scope->signal<NtfPowerupUsed>();
    used.dispatch(bombs.get());
    used.dispatch(hammer.get());
    EXPECT_EQ(board.story, "");
    // The tornado acts without a cell, and the hammer chosen before it stays chosen.
    used.dispatch(tornado.get());
    EXPECT_EQ(board.story, "powerup_shuffle ");
    EXPECT_EQ(shuffles, 1);
    EXPECT_EQ(board.scope->get<ActivePowerupSelector>().activeBonus(), hammer.get());
}

TEST(Hammers, HitACellOrItsRowAndColumn) {
    struct Case {
        BonusType type;
        const char* before;
        const char* after;
        bool acts;
    };
    // All act on 1,1. The hammer takes the 5, and the 2 above falls into its place; on ice it
    // takes one stage and leaves the item. The super hammer clears row 1 and column 1, then 1 and
    // 3 fall into row 1.
    const Case cases[] = {
        {BonusType::HAMMER, "1 2 3\n4 5 6", "1 . 3\n4 2 6", true},
        {BonusType::HAMMER, "1 2 3\n4 5+ice2 6", "1 2 3\n4 5+ice1 6", true},
        {BonusType::HAMMER, "1 2 3\n4 .+snail 6", "1 2 3\n4 .+snail 6", false},
        {BonusType::SUPER_HAMMER, "1 2 3\n4 5 6", ". . .\n1 . 3", true},
    };
    for (const Case& each : cases) {
        BonusBoard board(each.before);
        const Ref<Bonus> hammer = make<Bonus>(each.type, 1);
        std::string after;  // no move is left on such a small board, so it will be shuffled
        board.scope->signal<NtfBonusToCellApplied>().add(nullptr,
                                                         [&] { after = draw(board.field); });
        const Ref<IPowerupActivator> activator = createPowerupActivator(*hammer, *board.scope);
        EXPECT_EQ(activator->canApplyToCell(board.at(1, 1)), each.acts);
        board.field.applyBonusToCell(*hammer, board.at(1, 1));
        // The signal has to come for a refused cell as well, with the board unchanged, or the text
        // would still be empty here.
        EXPECT_EQ(after, each.after);
        EXPECT_EQ(!board.story.empty(), each.acts);
        EXPECT_EQ(board.scope->stepsCounter().stepsComleted(), 0);
    }
}

}  // namespace
}  // namespace match3::test
