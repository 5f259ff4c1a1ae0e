/*
 * Plays the animations of board objects that act at the end of a move or answer a hit, and
 * compares pictures, goal counters, sounds and the queue at moments along the way. A test opens a
 * drawn board, sets things off with hit, endMove or a swap, and steps ticks until a condition
 * holds. The queue is what the board waits for, so some tests ask when it stops playing, which can
 * be long before the last picture is still. expectRest then lets the board settle before the final
 * state is read.
 */
#include <numbers>

#include "board/animations/motion_test.h"
#include "board/components/multicell/radish_view.h"
#include "board/components/trails/frog_view.h"

namespace view::games {
namespace {

using enum DestroyerType;
using enum GameTaskType;
using std::numbers::pi;

constexpr double CELL = 148;
/// Keeps a level from being won.
const GameTaskAsset farGoal{COLLECT_ITEMS, "item6", 99};

class ComponentAnimationsTest : public MotionTest {
protected:
    /// What happens at the end of every move, without a move.
    void endMove() { player.level().signal<NtfPreStepCompleteActionsRequest>().dispatch(); }
    template <class View = GameComponentView>
    View& viewOf(std::string_view kind, int row, int column) {
        // The cast is to a reference, so a view of another class throws std::bad_cast instead of
        // giving null.
        return dynamic_cast<View&>(*cellView(row, column).getComponentViewByName(kind));
    }
    int ticksOfEntry() {
        // Gives 0 when the queue isn't playing at the moment of the call.
        return ticksUntil([this] { return !queue().playing(); });
    }
};

TEST_F(ComponentAnimationsTest, ACloverCarriesItemsAQuarterOfACircle) {
    for (const auto& [way, side] : {std::pair("clockwise", 1), std::pair("anticlockwise", -1)}) {
        open(format("1 2 3 6\n 4 .+clover1_%s 5 1\n 2 3 4 6\n # # # 6", way));
        const Ref<GameItemView> above = cellView(0, 1).itemView();
        endMove();
        // The item's view belongs to its new cell before the first tick; what follows is only its
        // way there.
        EXPECT_EQ(cellView(1, 1 + side).itemView(), above.get());
        // 15 of 45 ticks are a third of the quarter circle, 30 degrees. Clockwise that is x = 148
        // * 1.5 = 222 and y = 148 * (1 - 0.866) = 19.8.
        tick(15);
        EXPECT_AT(placeOf(*above), CELL * (1 + side * std::sin(pi / 6)),
                  CELL * (1 - std::cos(pi / 6)));
        // After 44 ticks the board still takes no input; the 45th brings the item to its cell.
        tick(29);
        EXPECT_TRUE(player.board().userInteractionSuspended());
        tick();
        EXPECT_AT(placeOf(*above), CELL * (1 + side), CELL);
        expectRest();
    }
}

TEST_F(ComponentAnimationsTest, CloversThatShareCellsPassItemsOn) {
    open(
        "1 2 3 4 5 6\n 4 .+clover1_clockwise 6 .+clover1_clockwise 2 1\n 2 5 1 3 4 6\n # # # # # "
        "6");
    // Cell (1, 2) lies beside both clovers, so what one puts there is in the reach of the other.
    endMove();
    expectRest();
}

TEST_F(ComponentAnimationsTest, AnAntTurnsTheShorterWayAndShrinksThroughAPortal) {
    open(
        ".+ant_road_part_corner_tl .+ant_road_part_line_h+ant_portal_right:1 # "
        "1+ant_road_part_line_h+ant_portal_left:1+ant_right .+ant_road_part_corner_tr\n"
        ".+ant_road_part_corner_bl .+ant_road_part_line_h+ant_portal_right:2 # "
        ".+ant_road_part_line_h+ant_portal_left:2 .+ant_road_part_corner_br\n"
        "# # # # #\n 1 2 1 1 3");
    const Ref<GameComponentView> ant = &viewOf("ant", 0, 3);
    const DisplayObject& figure = *ant->displayObject();
    // Angles in eighths of a circle. The last step goes from 135 degrees to 180, which the figure
    // holds as -180.
    for (const double eighths : {1, 3, -4}) {
        endMove();
        EXPECT_TRUE(player.board().userInteractionSuspended());
        for (double before = figure.rotation(); queue().playing(); before = figure.rotation()) {
            tick();
            // The remainder takes whole circles out of the difference, so a jump from pi to -pi
            // counts as no turn, while a real turn has to stay below 0.03 a tick.
            ASSERT_LT(std::abs(std::remainder(figure.rotation() - before, 2 * pi)), 0.03);
        }
        EXPECT_NEAR(figure.rotation(), eighths * pi / 4, 1e-9);
    }
    endMove();
    // The ant goes from column 3 to column 1 with a hole between. It fades out at the edge of its
    // cell, x = 2.5 cells, and two ticks later it is at 1.5 cells, the edge of the cell where it
    // comes out.
    tick(29);
    EXPECT_NEAR(placeOf(*ant).x, 2.5 * CELL, 3);
    EXPECT_LT(figure.alpha(), 0.1);
    tick(2);
    EXPECT_NEAR(placeOf(*ant).x, 1.5 * CELL, 3);
    EXPECT_NEAR(ticksOfEntry(), 29, 1);
    expectRest();
}

TEST_F(ComponentAnimationsTest, TheFrogJumpsWhenItsFoodHasArrivedAndCountsAtHome) {
    open(
        ".+frog_road_part_start_l+frog_right .+frog_road_part_corner_tr # # # # # # "
        ".+frog_food_item1 .+frog_food_item2\n"
        "# .+frog_road_part_start_b+frog_finish # 1 2 1 1 # # #",
        {{COMPLETE_FROG_TRAIL, "frog"}, farGoal});
    auto& frog = viewOf<FrogView>("frog", 0, 0);
    EXPECT_NEAR(frog.displayObject()->rotation(), pi / 2, 1e-9);
    hit(BOMB, {{0, 8}, {0, 9}});
    endMove();
    // The second one sets off 0.07 s late, flies over nine cells and is swallowed.
    EXPECT_NEAR(ticksUntil([&] { return frog.currentState() == FrogState::JUMP; }), 65, 2);
    // The frog starts in row 0, so a y above 1 means that it has passed the corner and is on its
    // way down. An angle of 0 would be up, pi / 2 is right and pi is down.
    ticksUntil([&] { return placeOf(frog).y > 1; });
    EXPECT_NEAR(frog.displayObject()->rotation(), pi, 1e-9);
    // The goal still shows 1 during the last jump and falls only at the finish. farGoal keeps the
    // level going after that.
    EXPECT_EQ(goalShows("frog"), 1);
    expectRest();
    EXPECT_EQ(goalShows("frog"), 0);
}

TEST_F(ComponentAnimationsTest, OnlyTheLastRadishKeepsTheQueueWaiting) {
    // With a goal for radishes and without one. The box is hit in a cell that doesn't draw it.
    for (const bool wanted : {true, false}) {
        open(".+radish:2 .+radish:2 # # # #\n .+radish:2 .+radish:2 1 2 1 1",
             {wanted ? GameTaskAsset{CLEAR_CELLS, "radish", -1, true} : farGoal, farGoal});
        hit(BOMB, {{1, 1}});
        // One radish of two is gone and the queue is free at once, though the view may still be
        // moving; hence expectRest before the next hit.
        EXPECT_EQ(ticksOfEntry(), 0);
        EXPECT_EQ(viewOf<RadishView>("radish", 0, 0).radishCount(), 1);
        expectRest();
        hit(BOMB, {{1, 1}});
        EXPECT_NEAR(ticksOfEntry(), 30, 1);
        expectRest();
        EXPECT_TRUE(cellView(0, 0).componentsViews().empty());
    }
}

TEST_F(ComponentAnimationsTest, HitsOnOneObjectShowInTheOrderOfThePlan) {
    open(boardWith(".+stone3"));
    const GameComponentView& stone = viewOf("stone", 1, 1);
    const auto hitFrom = [&](int level) {
        return factory().getComponentDestroyAnimation(
            {cell(1, 1), BOMB}, DestroyTarget::ofComponent(stone.component(), level, level - 1),
            cellView(1, 1));
    };
    const Ref<IAnimation> first = hitFrom(3);
    const Ref<IAnimation> second = hitFrom(2);
    // The hits were planned as 3 to 2 and 2 to 1. Starting the later one first changes nothing
    // yet; it is made up for when the earlier one starts, and the level goes straight from 3 to 1.
    second->start();
    EXPECT_EQ(stone.currentLevel(), 3);
    first->start();
    EXPECT_EQ(stone.currentLevel(), 1);
    player.waitForBoard();
}

TEST_F(ComponentAnimationsTest, ARabbitShowsInItsNewBushWhenItHasLeftTheOld) {
    open(".+rabbit_in_bushes1_rabbit .+rabbit_in_bushes1 1 2 1 1");
    const auto hops = [this](int column) {
        return viewOf("rabbit_in_bushes", 0, column).displayObject()->name().ends_with("find_");
    };
    endMove();
    EXPECT_TRUE(hops(0));
    ticksUntil([&] { return hops(1); });
    EXPECT_FALSE(hops(0));
    EXPECT_EQ(heard(), "activate:rabbit_in_bushes deactivate:rabbit_in_bushes");
    expectRest();
}

TEST_F(ComponentAnimationsTest, MossCreepsInFromWhereItIsAndCountsWhenItIsThere) {
    open(".+moss 4 # 1 2 1 1\n # # # 3 4 3 3", {{CLEAR_CELLS, "moss"}});
    // This makes a row of three 1s away from the moss, so the moss isn't hit and grows into (0,
    // 1).
    player.swap({0, 3}, {0, 4});
    ticksUntil([this] { return film("game_m3anim_grow_right_moss") != nullptr; });
    EXPECT_FALSE(viewOf("moss", 0, 1).visible());
    EXPECT_EQ(goalShows("moss"), 1);
    expectRest();
    EXPECT_EQ(goalShows("moss"), 2);
    EXPECT_NE(heard().find("grow:moss"), std::string::npos);
}

TEST_F(ComponentAnimationsTest, IvyThatGrowsThickerIsStillOneObject) {
    open("4+ivy1 # 1 2 1 1\n # # 3 4 3 3", {{CLEAR_CELLS, "ivy"}});
    player.swap({0, 2}, {0, 3});
    expectRest();
    EXPECT_EQ(viewOf("ivy", 0, 0).currentLevel(), 2);
    EXPECT_EQ(goalShows("ivy"), 1);
}

TEST_F(ComponentAnimationsTest, NewIceAddsItsLayersOrItselfToTheGoal) {
    for (const bool byLevel : {true, false}) {
        open(".+bottle1_ice2 # # # 4+ice1 # 1 2 1 1", {{CLEAR_CELLS, "ice", -1, byLevel}});
        hit(BOMB, {{0, 0}});
        expectRest();
        // The goal begins with the one layer at column 4. The bottle sets free ice of two layers:
        // 1 + 2 = 3 by level, 1 + 1 = 2 by object.
        EXPECT_EQ(goalShows("ice"), byLevel ? 3 : 2);
    }
}

TEST_F(ComponentAnimationsTest, BerriesLeaveTheBushBeforeItBeginsAnew) {
    open(".+barbaris:3 .+barbaris:3 # 1 2 1 1\n .+barbaris:3 .+barbaris:3 # 3 4 3 3");
    const GameComponentView& bush = viewOf("barbaris", 0, 0);
    hit(BOMB, {{1, 1}});
    // This is a reference to the layer's live list, so its size changes while the ticks go by.
    const auto& berries = factory().layers().top->children();
    ticksUntil([&] { return berries.size() == 3; });
    EXPECT_AT(placeOf(*berries[0]), CELL / 2, 0);
    EXPECT_AT(placeOf(*berries[2]), CELL, CELL);
    // The bush stays at level 4 while the berries are on their way, and goes back to 1 about 21
    // ticks later.
    EXPECT_EQ(bush.currentLevel(), 4);
    EXPECT_NEAR(ticksUntil([&] { return bush.currentLevel() == 1; }), 21, 1);
    expectRest();
}

}  // namespace
}  // namespace view::games
