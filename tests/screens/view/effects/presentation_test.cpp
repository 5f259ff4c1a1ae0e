/*
 * Checks how a presentation shows and hides a display object. On the way a shadow in the same
 * parent moves in the object's stead, and the object itself is seen again only on arrival. The
 * tests run on a clock of their own, so each position follows from the seconds given to it. Some
 * start with slideIn() and read shadowPlace(); others apply effects to a shadow directly, tween
 * plain numbers, or present a tip.
 */
#include "screens/view/effects/presentation.h"

#include <gtest/gtest.h>

#include "platform/controls/button.h"
#include "platform/core/error.h"
#include "platform/display/images.h"
#include "platform/display/stage.h"
#include "screens/utils/display/display_presentation.h"
#include "screens/view/effects/presentation_effects.h"
#include "screens/view/effects/tween_presentation.h"

namespace view {
namespace {

/// A panel of 200 × 100 at (300, 400), and what stands in for it on its way.
struct Presented : testing::Test {
    const Ref<Clock> clock = make<Clock>();
    const Ref<Container> parent = make<Container>();
    const Ref<Quad> panel = make<Quad>(200, 100);

    Presented() {
        panel->setPosition(300, 400);
        parent->addChild(panel);
    }
    // The shadow is put before the panel in the list of children, so it is child 0 as long as both
    // are there.
    DisplayObject& shadow() const { return *parent->childAt(0); }
    Point shadowPlace() const { return {shadow().x(), shadow().y()}; }
    // The way is as long as the panel is wide: from x = 100 to 300 in 0.4 seconds, which makes 50
    // points in each 0.1.
    Ref<Presentation> slideIn(double seconds = 0.4) const {
        return make<Presentation>(
            clock, panel, make<SlideEffect>(SlideDirection::FROM_LEFT, easing::linear), seconds);
    }
};

TEST_F(Presented, SlidesInWithAShadowInItsPlace) {
    const auto presentation = slideIn();
    EXPECT_FALSE(panel->visible());
    EXPECT_EQ(shadowPlace(), (Point{100, 400}));
    clock->advanceTime(5);  // the first frame doesn't count
    EXPECT_EQ(shadowPlace(), (Point{100, 400}));
    clock->advanceTime(0.1);
    EXPECT_EQ(shadowPlace(), (Point{150, 400}));

    presentation->hide();  // goes back from here, in the same time
    // A zero tick serves as the first frame that doesn't count, so the next 0.05 seconds count in
    // full: 150 - 500 × 0.05 = 125.
    clock->advanceTime(0);
    clock->advanceTime(0.05);
    EXPECT_EQ(shadowPlace(), (Point{125, 400}));
    clock->advanceTime(0.06);
    EXPECT_FALSE(panel->visible());
    EXPECT_FALSE(shadow().visible());

    presentation->show();
    clock->advanceTime(0);
    clock->advanceTime(0.4);
    EXPECT_TRUE(panel->visible());
    EXPECT_FALSE(shadow().visible());
    EXPECT_EQ(panel->x(), 300);
}

TEST_F(Presented, AButtonKeepsItsRoomOnTheWay) {
    const auto corner = make<LayoutGroup>();
    const auto button = make<ContainerButton>();
    button->addChild(make<Quad>(200, 100));
    corner->addChild(button);
    const auto presentation = make<Presentation>(
        clock, button, make<SlideEffect>(SlideDirection::FROM_LEFT, easing::linear), 0.4);
    presentation->hide(true);
    EXPECT_EQ(corner->width(), 0);
    presentation->show();
    clock->advanceTime(0);
    clock->advanceTime(0.1);
    // The button's own place is x = 0, so its shadow starts at -200 and is at -150 after a quarter
    // of the way. The group has its full width from the start, while the hidden button took none.
    EXPECT_EQ(corner->childAt(0)->x(), -150);
    EXPECT_EQ(corner->width(), 200);
}

TEST_F(Presented, HiddenAtOnceItShowsFromTheBeginning) {
    const auto presentation = slideIn();
    presentation->hide(true);
    clock->advanceTime(1);
    EXPECT_FALSE(panel->visible());
    EXPECT_FALSE(shadow().visible());
    // No tick comes before the check, so the shadow has to stand at the start of the way as soon
    // as it is shown.
    presentation->setVisible(true);
    EXPECT_EQ(shadowPlace(), (Point{100, 400}));
}

TEST_F(Presented, EndsWhenItHasHidden) {
    int released = 0;
    const auto presentation = slideIn();
    clock->advanceTime(0);
    clock->advanceTime(1);
    presentation->hide();
    // This settles the end: show() can no longer turn the way back, and once the panel has hidden,
    // both it and the shadow leave the parent.
    presentation->releaseOnHide(true, [&] { ++released; });
    presentation->show();  // too late
    clock->advanceTime(0);
    clock->advanceTime(1);
    EXPECT_EQ(released, 1);
    EXPECT_EQ(parent->numChildren(), 0);
    presentation->show();
    presentation->release();
    clock->advanceTime(1);
    EXPECT_EQ(released, 1);
    EXPECT_EQ(parent->numChildren(), 0);
}

TEST_F(Presented, ScreenMayCloseOnTheWay) {
    int released = 0;
    const auto stage = make<Stage>(1000, 1000);
    stage->addChild(parent);
    const auto presentation = slideIn();
    clock->advanceTime(0);
    clock->advanceTime(0.3);
    presentation->hide();
    presentation->releaseOnHide(true, [&] { ++released; });
    // Takes the screen down while the hiding still has to be done. The callback must come within
    // this call, and the ticks below must not bring it again.
    parent->removeFromParent(true);
    EXPECT_EQ(released, 1);  // without another tick: the screen's clock has stopped
    clock->advanceTime(0);
    clock->advanceTime(1);
    EXPECT_EQ(released, 1);
}

TEST_F(Presented, EffectsPlaceTheShadowOfAStretchedObject) {
    panel->setScale(2);
    panel->setPivot(50, 50);
    const auto shade = make<DisplayObjectShadow>(panel);
    parent->addChild(shade);
    // At scale 2 the pivot lies 100 points in from the corner, so this is 400 × 200 at (200, 300).
    const Rectangle place = panel->parentBounds();
    SlideEffect corner(SlideDirection::FROM_TOP_RIGHT, easing::linear);
    DropDownEffect drop(easing::linear, easing::linear);
    SlideFromTopWithRotation swing(easing::linear);
    // Ratio 0 is the start of the way and 1 the object's own place. From the top right it starts a
    // full width to the right and a full height up, at (600, 100). The drop starts at 80% of the
    // size about the same centre: 320 × 160, inset by 40 and 20.
    const struct {
        IPresentationEffect* effect;
        double ratio;
        Rectangle bounds;
    } cases[] = {
        {&corner, 0, {place.x + 400, place.y - 200, 400, 200}},
        {&corner, 1, place},
        {&drop, 0, {place.x + 40, place.y + 20, 320, 160}},
        {&drop, 1, place},
        {&swing, 1, place},
    };
    for (const auto& each : cases) {
        // Puts the shadow back over the panel, so that no case starts from what the one before it
        // left.
        shade->coverSource();
        each.effect->apply(*panel, *shade, each.ratio, true);
        EXPECT_EQ(shade->parentBounds(), each.bounds);
    }
    swing.apply(*panel, *shade, 0.5, true);
    EXPECT_EQ(shade->rotation(), -1);
    EXPECT_EQ(shade->alpha(), 0.5);
}

TEST_F(Presented, TweensItsNumbers) {
    int released = 0;
    const auto presentation = make<TweenPresentation>();
    clock->add(presentation);
    // After 0.25 of 1 second x is -120 + 120 × 0.25 = -90. The NAN below stands for the panel's
    // own alpha as the end, here 1, so half of its 0.5 seconds gives 0.5.
    const auto slide = presentation->animate(panel, "x", -120, 0, 1, easing::linear);
    presentation->animate(panel, "alpha", 0, NAN, 0.5, easing::linear);
    clock->advanceTime(1);
    EXPECT_EQ(panel->x(), 300);  // it was never shown
    presentation->show();
    clock->advanceTime(0.25);
    EXPECT_EQ(panel->x(), -90);
    EXPECT_EQ(panel->alpha(), 0.5);
    clock->advanceTime(1);
    EXPECT_EQ(panel->x(), 0);
    // A new start value leaves a shown panel where it is and takes effect at the next hiding. A
    // panel that is already hidden, as further below, moves there at once.
    slide->setFrom(-200);
    EXPECT_EQ(panel->x(), 0);
    presentation->hide(true);
    EXPECT_EQ(panel->x(), -200);
    slide->setFrom(-100);
    EXPECT_EQ(panel->x(), -100);
    EXPECT_THROW(presentation->animate(panel, "hight"), Error);

    presentation->show();
    presentation->releaseOnHide(false, [&] { ++released; });
    for (int i = 0; i < 4; ++i) clock->advanceTime(0.5);
    EXPECT_EQ(released, 1);
    EXPECT_EQ(panel->x(), 0);
}

TEST_F(Presented, TipFollowsItsTarget) {
    // Here the shadow comes after the panel, as child 1, so shadow() would find the panel itself.
    const auto tip = make<DisplayPresentation>(panel, clock);
    clock->advanceTime(0.1);
    clock->advanceTime(0.1);
    EXPECT_FALSE(panel->visible());
    tip->setVisible(true);
    clock->advanceTime(0.25);
    EXPECT_TRUE(parent->childAt(1)->visible());
    EXPECT_FALSE(panel->visible());
    clock->advanceTime(0.25);
    EXPECT_TRUE(panel->visible());
    EXPECT_FALSE(parent->childAt(1)->visible());
    tip->release();
    EXPECT_EQ(parent->numChildren(), 1);
}

}  // namespace
}  // namespace view
