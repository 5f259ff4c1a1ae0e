/*
 * Takes items off an open board and follows single views through the fall that refills it,
 * comparing place, size and opacity with the laws of motion after a few ticks. Cells are 148 wide
 * and high, so a view one row above the board stands at -148.
 */
#include "board/animations/motion_test.h"

namespace view::games {
namespace {

class MAGicAnimationTest : public MotionTest {
protected:
    /// Takes an item off the board, unseen, and lets everything fall.
    void takeAway(const Cells& cells) {
        for (const auto& [row, column] : cells) {
            // Model and view are emptied together; createMAGic() then fills the gaps from the
            // model.
            cell(row, column).setItemType(GameItemType::NONE);
            cellView(row, column).removeItemView(true);
        }
        player.level().field().createMAGic();
    }
};

TEST_F(MAGicAnimationTest, ANewItemFadesInAsItDropsAndIsSquashedWhenNobodyWaitsAnyMore) {
    open(boardWith("3"));
    takeAway({{0, 0}});
    const GameItemView& item = *cellView(0, 0).itemView();
    EXPECT_EQ(item.itemType(), cell(0, 0).itemType());
    EXPECT_AT(placeOf(item), 0, -148);

    tick(3);
    // After 3 ticks, 0.05 s, at a start speed of 1000 and an acceleration of 1500 this is 51.875,
    // and the item is as opaque as the share of the 148 it has covered.
    const double way = 1000 * 0.05 + 1500 * 0.05 * 0.05 / 2;
    EXPECT_AT(placeOf(item), 0, way - 148);
    EXPECT_NEAR(item.alpha(), way / 148, 1e-6);
    EXPECT_EQ(heard(), "");

    // The whole cell takes about 0.134 s, just over 8 ticks, so it lands on the 9th.
    EXPECT_EQ(ticksUntil([&] { return !queue().playing(); }), 6);
    EXPECT_EQ(heard(), "drop:item");
    tick(6);
    EXPECT_NEAR(item.image()->scaleY(), 0.97, 0.002);
    EXPECT_NEAR(item.image()->y(), 74 + 14.22, 0.5);

    // An item that falls again has its usual shape.
    takeAway({{1, 0}});
    EXPECT_TRUE(item.image()->scaleY() == 1 && item.image()->y() == 74);
    expectRest();
}

TEST_F(MAGicAnimationTest, ALongFallIsOneMotionThatOnlyGetsFaster) {
    open("^1 ^6 ^6 ^1 ^6\n 2 # # # #\n 3 # # # #\n 4 # # # #\n 5 # # # #\n 2 # # # #");
    const GameItemView& item = *cellView(0, 0).itemView();
    takeAway({{1, 0}, {2, 0}, {3, 0}, {4, 0}, {5, 0}});
    double before = 0;
    double speed = 0;
    for (tick(); placeOf(item).y < 5 * 148; tick()) {
        const double way = placeOf(item).y - std::exchange(before, placeOf(item).y);
        if (speed > 0) {
            // Constant acceleration makes each tick's way longer by 1500 / 60², even across the
            // borders of cells.
            EXPECT_NEAR(way - speed, 1500.0 / 3600, 1e-6);
        }
        speed = way;
    }
    EXPECT_GT(speed, 0);
    expectRest();
}

TEST_F(MAGicAnimationTest, ItemsSlideAroundHolesAndShrinkThroughPortals) {
    open("^1 # ^3+portal_disappear ^6 ^6 ^1 ^6\n 2 4 # # # # #\n # # 5+portal_appear # # # #");
    const GameItemView& slider = *cellView(0, 0).itemView();
    const GameItemView& traveller = *cellView(0, 2).itemView();
    takeAway({{2, 2}});
    tick(3);
    // It shrinks on the entrance without leaving it and three ticks later stands on the exit.
    EXPECT_AT(placeOf(traveller), 2 * 148, 0);
    EXPECT_LT(traveller.image()->scale(), 0.5);
    tick(3);
    EXPECT_AT(placeOf(traveller), 2 * 148, 2 * 148);
    EXPECT_LT(traveller.image()->alpha(), 1);
    expectRest();
    EXPECT_EQ(heard(), "drop:item") << "only the new one has landed";

    takeAway({{1, 1}});
    tick(4);
    const Point place = placeOf(slider);
    // On a slide to the cell diagonally below, both coordinates grow alike.
    EXPECT_NEAR(place.x, place.y, 1e-6);
    EXPECT_TRUE(place.x > 0 && place.x < 148);
    expectRest();
}

}  // namespace
}  // namespace view::games
