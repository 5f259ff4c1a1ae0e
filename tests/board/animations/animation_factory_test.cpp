/*
 * Checks the stock of animations that a level's factory keeps. Opening a level makes them
 * beforehand, so requests during play are served without new objects; a released film comes back
 * with its settings reset; and opening another level lets go of the old factory and of what it was
 * still running. Counts of living objects and weak references show this from outside.
 */
#include "board/animations/motion_test.h"
#include "screens/model/displayAnimation/display_animation.h"

namespace view::games {
namespace {

using AnimationFactoryTest = MotionTest;

TEST_F(AnimationFactoryTest, WhatALevelWillNeedIsMadeBeforeItBegins) {
    open(
        "^1 ^2 ^3 ^4 ^5\n .+spider1_chain1 3 .+spider1_chain1 5 .+spider1_chain1\n"
        "3 4 5 2 1\n 6 6 1 6 2\n 1 1 2 1 3\n 4 4 5 4 5");
    // Finds the first type whose name ends with the given one and returns how many of its objects
    // live, or 0 if there is none.
    const auto count = [](const std::string& name) {
        for (const auto& [each, living] : Object::living()) {
            if (each.ends_with(name)) return living;
        }
        return 0;
    };
    const int figures = count("SkeletonDisplayAnimation");
    EXPECT_EQ(count("BaseItemDestroyAnimation"), 6 * 90);

    // Holding every animation keeps it from being handed out again, so unchanged counts below mean
    // that the stock itself was large enough.
    std::vector<Ref<Object>> taken;
    // The tenth is the energy gauge.
    for (int i = 0; i < 9; ++i) taken.push_back(factory().getDisplayAnimation("blender"));
    for (int i = 0; i < 20; ++i) taken.push_back(factory().getDisplayAnimation("bomb"));
    for (int i = 0; i < 90; ++i) {
        const auto burst = factory().getItemDestroyFrameClip(GameItemType::ITEM6);
        EXPECT_TRUE(burst->fps() >= 18 && burst->fps() < 25);
        taken.push_back(burst);
    }
    EXPECT_EQ(count("SkeletonDisplayAnimation"), figures);
    EXPECT_EQ(count("BaseItemDestroyAnimation"), 6 * 90);

    // The three spiders have taken theirs.
    taken.push_back(factory().getDisplayAnimation("spider"));
    // A fourth spider has to be made anew, which also shows that the count does move when the
    // stock runs out.
    EXPECT_EQ(count("SkeletonDisplayAnimation"), figures + 1);
}

TEST_F(AnimationFactoryTest, AFilmOutOfThePoolIsWhatWasAskedFor) {
    open(boardWith("3"));
    const std::string key = "game_m3anim_moss_";
    // None of these settings may survive the release: the later request names only the key and
    // expects no loop, 12 frames per second and a pivot at 0.
    const auto first = factory().getAnimation(key, true, 8, true);
    first->setBlendMode(BlendMode::Additive);
    first->setRotation(1);
    factory().releaseAnimation(*first);
    // The second release must not put the film into the pool twice, or the two requests below
    // would both receive it.
    factory().releaseAnimation(*first);

    const auto again = factory().getAnimation(key);
    EXPECT_EQ(again, first);
    EXPECT_TRUE(!again->loop() && again->fps() == 12 && again->pivotX() == 0 && again->x() == 0);
    EXPECT_TRUE(again->rotation() == 0 && again->blendMode() == BlendMode::Auto);
    EXPECT_NE(factory().getAnimation(key), first);
}

TEST_F(AnimationFactoryTest, WhatIsOnItsWayEndsWithTheLevel) {
    open(boardWith("3"));
    Weak<IAnimation> endless;
    {
        const auto spin = factory().getTweenAnimation(make<Container>(), 1, easing::linear, 0);
        spin->start();
        endless = Weak<IAnimation>(spin.get());
    }
    const Weak<IAnimationFactory> before = &factory();
    player.swap({3, 2}, {3, 3});
    // The next level opens 20 ticks after the swap, without waiting for the board to settle.
    tick(20);
    open(boardWith("3"));
    EXPECT_FALSE(before);
    EXPECT_FALSE(endless);
}

}  // namespace
}  // namespace view::games
