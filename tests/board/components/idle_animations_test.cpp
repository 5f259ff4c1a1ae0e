/*
 * Checks the animations that objects play while they rest, taken from the factory's pool and not
 * from a view on the board. Each test gets one through take(), drives it with states or params,
 * and reads the picture on show as a number in its film. Some give it back and take again, to see
 * whether the pool hands out the same one and in which state. Callbacks are counted, because a new
 * state may arrive before the last one has finished.
 */
#include "board/animations/motion_test.h"
#include "board/components/glow_animations.h"
#include "board/components/moving_down/caterpillar_view.h"
#include "board/components/moving_down/snail_view.h"
#include "board/components/multicell/chest_view.h"

namespace view::games {
namespace {

class IdleAnimationsTest : public MotionTest {
protected:
    // The board is only needed for its factory, player and sounds.
    void SetUp() override { open(boardWith("3")); }

    template <class T = IComponentDefaultAnimation>
    Ref<T> take(const std::string& id) {
        // Gives null for a kind that has no such animation, as with "stone1" below.
        return cast<T>(factory().getComponentDefaultAnimation(paramsOf(id)));
    }
    /// Which picture of a film an image shows, from 1; 0 for none.
    long shows(const DisplayObject* image, const std::string& film) {
        const auto& frames = *factory().resourceManager().getTextures(film);
        const auto found = std::ranges::find(frames, dynamic_cast<const Image&>(*image).texture());
        // The place in the film plus one, so the fourth frame gives 4. An invisible image and a
        // texture from another film both give 0.
        return found == frames.end() || !image->visible() ? 0 : found - frames.begin() + 1;
    }
};

TEST_F(IdleAnimationsTest, ThePoolKeepsTheEndsOfPortalsApart) {
    EXPECT_EQ(take("stone1"), nullptr);
    const auto in = take<GlowAnimation>("portal_disappear");
    EXPECT_NEAR(std::abs(in->rotation()), std::numbers::pi, 1e-9);
    // One end is back in the pool when the other is asked for. Both are GlowAnimations, so handing
    // out this one would show in the rotation of pi.
    factory().releaseComponentDefaultAnimation(*in);
    EXPECT_EQ(take<GlowAnimation>("portal_appear")->rotation(), 0);
    EXPECT_EQ(take<GlowAnimation>("portal_disappear"), in);
    EXPECT_AT((Point{in->x(), in->y()}), 74, 74);

    const auto arrows =
        make<ThunderboltDefaultAnimation>(paramsOf("thunderbolt_item1_h"), factory());
    // The same params as in the constructor: the angle is set and not added to, or it would be pi
    // by now.
    arrows->updateFromComponentParams(paramsOf("thunderbolt_item1_h"));
    EXPECT_EQ(arrows->rotation(), std::numbers::pi / 2);
    arrows->updateFromComponentParams(paramsOf("thunderbolt_item2_v"));
    EXPECT_EQ(arrows->rotation(), 0);
}

TEST_F(IdleAnimationsTest, TheRabbitIsHeardWhenItPeepsOutAgain) {
    const auto rabbit = take("rabbit_in_bushes1");
    rabbit->start();
    // heard() empties the log at each tick, so the sound has to be the only one of its tick. 300
    // to 450 ticks are 5 to 7.5 s.
    const int period = ticksUntil([&] { return heard() == "default_animation:rabbit_in_bushes"; });
    EXPECT_TRUE(period >= 300 && period <= 450) << period;
    factory().releaseComponentDefaultAnimation(*rabbit);
}

TEST_F(IdleAnimationsTest, ASnailTellsWhenItHasLandedUnlessItFallsAgain) {
    const auto snail = take<SnailAnimation>("snail");
    int landings = 0;
    snail->setState(SnailState::AFTER_DROP, [&] { ++landings; });
    tick(5);
    // Falling again after 5 ticks drops the first callback for good. It isn't made up for by the
    // second landing either, so the count ends at 1.
    snail->setState(SnailState::PRE_DROP);
    wait(2);
    EXPECT_EQ(landings, 0);
    EXPECT_EQ(shows(snail->childAt(0), "game_m3anim_snail_pre_drop_"), 4);

    snail->setState(SnailState::AFTER_DROP, [&] { ++landings; });
    wait(2);
    EXPECT_EQ(landings, 1);
    EXPECT_EQ(snail->numChildren(), 1);
}

TEST_F(IdleAnimationsTest, TheCocoonFollowsTheMovesThatAreLeft) {
    auto caterpillar = take<CaterpillarAnimation>("caterpillar");
    const auto stage = [&] {
        wait(0.5);
        const auto& cocoon = dynamic_cast<const Container&>(*caterpillar->children().back());
        EXPECT_FALSE(cocoon.childAt(1)->visible()) << "the step is over";
        return shows(cocoon.childAt(0), "game_m3anim_caterpillar_cocoon_");
    };
    int steps = 0;
    for (const int level : {4, 3}) {
        // Both callbacks come before a single tick has passed, though the second level overtakes
        // the first.
        caterpillar->setState(CaterpillarState::COCOON, level, [&] { ++steps; });
    }
    EXPECT_EQ(steps, 2);
    EXPECT_EQ(stage(), 2);
    // In these steps the picture is 5 minus the level: level 3 shows 2, level 4 shows 1. Another
    // state with the same level keeps the picture.
    caterpillar->setState(CaterpillarState::PRE_DROP, 3);
    EXPECT_EQ(stage(), 2);
    caterpillar->setState(CaterpillarState::COCOON, 4);
    EXPECT_EQ(stage(), 1);

    factory().releaseComponentDefaultAnimation(*caterpillar);
    // The pool returns the same object, but without the cocoon of its last use.
    EXPECT_EQ(take<CaterpillarAnimation>("caterpillar"), caterpillar);
    EXPECT_EQ(stage(), 0);
}

TEST_F(IdleAnimationsTest, AChestShowsHowFarItIsAndOpensWithTheLastHit) {
    GameComponentParams params(GameComponentType::CHEST);
    params.destroyStagesCount = params.destroyStageInitialValue = 10;
    const Ref<GameComponent> object = createComponentInstance(nullptr, params);
    const auto chest = cast<ChestAnimation>(factory().getComponentDefaultAnimation(params));
    const struct {
        int level;
        long picture;
        const char* sound;
    } hits[] = {{9, 1, ""}, {8, 2, "destroy:chest"}, {1, 5, "destroy:chest"}, {0, 6, "open:chest"}};
    for (const auto& [level, picture, sound] : hits) {
        // Each hit states its own levels, so the step from 8 to 1 needs no hits between. The bar
        // is 31.5 wide for each level left: 283.5 at 9, nothing at 0.
        chest->updateStateAfterDestroy(DestroyerType::BOMB,
                                       DestroyTarget::ofComponent(*object, level + 1, level));
        EXPECT_EQ(shows(chest->childAt(0), "game_match3_chest_state_"), picture);
        EXPECT_NEAR(chest->childAt(1)->width(), 31.5 * level, 1e-6);
        EXPECT_EQ(heard(), sound);
    }
    factory().releaseComponentDefaultAnimation(*chest);
    // An opened chest isn't handed out again, unlike the caterpillar above.
    EXPECT_NE(take<ChestAnimation>("chest"), chest);
}

}  // namespace
}  // namespace view::games
