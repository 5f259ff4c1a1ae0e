/*
 * Checks moves of pieces and loose display objects at chosen ticks on the way, not just at their
 * end. The first two tests run on an opened board, where a piece may travel through another layer,
 * so they read positions through placeOf. FlightsAndShows starts its animations by hand on an
 * object outside the board and counts ticks until executing() is false. Times follow from 60 ticks
 * to the second: a move of 0.5 s takes 30.
 */
#include "board/animations/motion_test.h"
#include "board/animations/show_animations.h"
#include "board/animations/task_object_fly_animation.h"

namespace view::games {
namespace {

using MoveAnimationsTest = MotionTest;

TEST_F(MoveAnimationsTest, ARefusedSwapGoesThereAndTwiceAsFastBack) {
    open(boardWith("3"));
    const Ref<GameItemView> mine = cellView(0, 0).itemView();
    const Ref<GameItemView> other = cellView(0, 1).itemView();
    const Container& above = *factory().layers().top;
    player.swap({0, 0}, {0, 1});

    // Half of the way out: both are at 148 / 2 = 74, one coming from 0 and the other from 148. The
    // way out takes 12 ticks, the way back 6.
    tick(6);
    EXPECT_AT(placeOf(*mine), 74, 0);
    EXPECT_AT(placeOf(*other), 74, 0);
    EXPECT_NEAR(mine->image()->scale(), 1.2, 1e-6);
    EXPECT_NEAR(other->image()->scale(), 0.8, 1e-6);
    EXPECT_GT(above.childIndex(mine.get()), above.childIndex(other.get()));
    EXPECT_EQ(heard(), "swap");

    tick(6);
    EXPECT_AT(placeOf(*mine), 148, 0);
    EXPECT_EQ(heard(), "fake_swap");
    EXPECT_EQ(ticksUntil([&] { return player.free(); }), 6);
    EXPECT_EQ(cellView(0, 0).itemView(), mine.get());
    player.expectBoard();
}

TEST_F(MoveAnimationsTest, AShuffleCarriesEveryPieceToItsNewCell) {
    open(boardWith("3+chain1"));
    const Ref<GameItemView> piece = cellView(0, 0).itemView();
    const GameItemView* chained = cellView(1, 1).itemView();
    const CycledSwapPlan plan({&cell(0, 0), &cell(0, 4), &cell(2, 4)}, false, true);
    queue().add(factory().getShuffleAnimation(plan));
    // The new cell has the piece's view before the first tick; only the place on the screen lags
    // behind.
    EXPECT_EQ(cellView(0, 4).itemView(), piece.get());
    // The piece crosses four cells in 30 ticks, so it is two cells along after 15.
    tick(15);
    EXPECT_AT(placeOf(*piece), 2 * 148, 0);
    EXPECT_EQ(ticksUntil([&] { return player.free(); }), 15);
    player.expectBoard();
    for (GameCell* each : plan.cells()) {
        player.tap(each->position());
        EXPECT_EQ(player.board().selectedCell(), each) << "the piece answers for its new cell";
    }
    player.board().setSelectedCell(nullptr);

    player.level().field().shuffleGameCells();
    EXPECT_EQ(cellView(1, 1).itemView(), chained);
    expectRest();
}

TEST_F(MoveAnimationsTest, FlightsAndShows) {
    open(boardWith("3"));
    const auto object = make<Container>();
    const auto ticksOf = [&](const Ref<IAnimation>& animation) {
        return ticksUntil([&] { return !animation->executing(); });
    };

    for (const auto& [curve, halfway] : {std::pair{CurveType::CONVEX, Point{150, 50}},
                                         std::pair{CurveType::CONCAVE, Point{262.5, 200}}}) {
        object->setPosition(0, 400);
        // The way is 500 long (300 by 400) and takes 0.1 s for each 500 / 6 of it: 0.6 s, or 36
        // ticks. After 18 ticks one axis has done half of its way and the other 7/8: y = 400 - 350
        // = 50 for CONVEX, x = 262.5 for CONCAVE.
        const auto flight = make<TaskObjectFlyAnimation>(object, Point{0, 400}, Point{300, 0},
                                                         factory(), 0.1, 500.0 / 6, curve, 0.5);
        flight->start();
        tick(18);
        EXPECT_AT((Point{object->x(), object->y()}), halfway.x, halfway.y);
        EXPECT_EQ(ticksOf(flight), 18);
        EXPECT_EQ(object->scale(), 0.5);
    }

    const auto show = make<ShowWithExpandConstrictAnimation>(object, factory());
    EXPECT_TRUE(object->alpha() == 0 && object->scale() == 0.1);
    show->start();
    tick(24);
    EXPECT_TRUE(object->alpha() == 1 && object->scale() == 1.4);
    EXPECT_EQ(ticksOf(show), 6);
    EXPECT_EQ(object->scale(), 1);

    object->setPosition(0, 0);
    const Ref<IAnimation> drop = factory().getMoveAndShowAnimation(object, {0, 100}, 0.5, true);
    drop->start();
    EXPECT_EQ(ticksOf(drop), 30);
    tick();
    EXPECT_EQ(object->y(), 80) << "it bounces when nobody waits any more";
    tick(30);
    EXPECT_EQ(object->y(), 100);
}

}  // namespace
}  // namespace view::games
