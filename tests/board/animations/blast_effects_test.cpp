/*
 * Checks two effects of a blast against exact ticks: the shake, which moves the board and its
 * animation layers together, and the light under a cell that was hit. Shakes are asked for
 * directly by their strength, lights come from hits on the board, and both must end by themselves.
 */
#include "board/animations/motion_test.h"

namespace view::games {
namespace {

using BlastEffectsTest = MotionTest;

TEST_F(BlastEffectsTest, TheBoardShakesWithItsLayersAndComesBack) {
    open(boardWith("3"));
    const Container& board = player.board().view().rootContainer();
    const Container& layers = *factory().layers().all;
    // Plays some ticks, checks that the layers stand exactly where the board does, and returns
    // that offset.
    const auto jolt = [&](int ticks = 1) {
        tick(ticks);
        EXPECT_AT((Point{layers.x(), layers.y()}), board.x(), board.y());
        return Point{board.x(), board.y()};
    };
    auto& request = get<NtfGameFieldBlowShakeRequest>();

    request.call(1);
    for (const Point& each : {Point{6, -6}, {3, -3}, {0, -6}, {3, -3}, {6, 0}}) {
        EXPECT_AT(jolt(), each.x, each.y);
    }
    // Five ticks have passed, so this is the 27th; the board is at rest by the 29th and stays
    // there.
    EXPECT_AT(jolt(22), 3, 3);
    EXPECT_AT(jolt(2), 0, 0);
    EXPECT_AT(jolt(), 0, 0);

    // A strong blast raises what is left of a weak one; a weak one only adds to a strong one.
    request.call(1);
    tick(7);
    request.call(5);
    EXPECT_AT(jolt(), -10, -10);
    tick(6);
    request.call(1);
    // This is the first tick of the second weak shake. The board is still off its place at the
    // 22nd and at rest by the 29th, as it was after the first weak one.
    EXPECT_AT(jolt(), -10, 10);
    EXPECT_AT(jolt(21), -6, -6);
    EXPECT_AT(jolt(7), 0, 0);
    EXPECT_AT(jolt(), 0, 0);
}

TEST_F(BlastEffectsTest, ACellFlashesUnderABlastAndNobodyWaitsForIt) {
    open(boardWith("3"));
    const BaseFrameClip& light = cellView(0, 0).blowShineView();
    hit(DestroyerType::HAMMER, {{0, 0}});
    EXPECT_FALSE(light.visible());
    player.waitForBoard();

    hit(DestroyerType::BOMB, {{0, 0}});
    EXPECT_TRUE(light.visible());
    // The queue is done and its release given while the light is still on, so the flash holds up
    // neither.
    ticksUntil([&] { return !queue().playing() && !queue().animationReleaseSuspended(); });
    EXPECT_TRUE(light.visible());
    EXPECT_GT(light.currentFrame(), 0);

    hit(DestroyerType::THUNDERBOLT_H, {{0, 0}});
    // A new blast starts the light again from its first frame, although it was still lit.
    EXPECT_EQ(light.currentFrame(), 0);
    // Ticks divided by 60 are seconds. A light of 12 frames would take 0.2 + 11 / 11 + 0.3 = 1.5
    // seconds, or 90 ticks; the tolerance is just under two ticks.
    EXPECT_NEAR(ticksUntil([&] { return !light.visible(); }) / 60.0,
                0.2 + (light.numFrames() - 1) / 11.0 + 0.3, 0.03);
}

}  // namespace
}  // namespace view::games
