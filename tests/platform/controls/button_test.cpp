/*
 * Checks when a touch becomes a click, and how a button measures, draws and blocks touches. The
 * fixture puts one button on a stage and sends touches through that stage, so hit testing takes
 * part in each press. Clicks are counted by a listener on the button's signal. Animation moves on
 * only when a test calls advanceTime, and drawn sizes are read by painting the stage with a
 * painter that shows nothing.
 */
#include "platform/controls/button.h"

#include <gtest/gtest.h>

#include "platform/display/box.h"
#include "platform/display/drawing.h"
#include "platform/display/dry_painter.h"
#include "platform/display/stage.h"
#include "tick.h"

namespace {

/// A button at (200, 200), 100 by 60, that counts its clicks.
struct ButtonTest : testing::Test {
    void SetUp() override {
        addBox(*button, "face", 0, 0, 100, 60);
        button->setPosition(200, 200);
        count(*button, clicks);
        stage->addChild(button);
    }
    static void count(Button& button, int& number) {
        // Keeps a reference to the number, which therefore has to live as long as the button can
        // still be clicked.
        button.clicked.add(nullptr, [&number] { ++number; });
    }
    void tap(const Point& place) {
        // The finger slides by (3, 2) before it is lifted, so each tap also shows that a slight
        // movement doesn't spoil a click.
        stage->touchBegan(1, place);
        stage->touchMoved(1, place + Point{3, 2});
        stage->touchEnded(1, place + Point{3, 2});
    }

    const Ref<Stage> stage = make<Stage>(1000, 1000);
    const Ref<ContainerButton> button = make<ContainerButton>();
    int clicks = 0;
};

TEST_F(ButtonTest, KnowsWhatCountsAsAPress) {
    struct Case {
        const char* what;
        Point began;
        std::vector<Point> moves;
        Point buttonMoves;
        bool click;
    };
    // The button covers x 200 to 300 and y 200 to 260, and a finger may stray 50 beyond that.
    // (350, 310) is exactly 50 past both edges and still clicks; x 351 and y 149 are 51 away and
    // don't. Once lost, a press isn't regained by coming back.
    const Case cases[] = {
        {"a tap", {250, 230}, {}, {}, true},
        {"lifted just beside it", {250, 230}, {{350, 310}}, {}, true},
        {"too far to the right", {250, 230}, {{351, 230}}, {}, false},
        {"too far above", {250, 230}, {{250, 149}}, {}, false},
        {"coming back doesn't help", {250, 230}, {{500, 230}, {250, 230}}, {}, false},
        {"begun beside it", {199, 230}, {{250, 230}}, {}, false},
        {"it moves a little", {250, 230}, {}, {50, -50}, true},
        {"it moves away under the finger", {250, 230}, {{260, 230}}, {51, 0}, false},
    };
    for (const Case& each : cases) {
        clicks = 0;
        // The cases share one button, and the last ones leave it displaced.
        button->setPosition(200, 200);
        stage->touchBegan(1, each.began);
        for (const Point& place : each.moves) stage->touchMoved(1, place);
        // Happens after the last touchMoved, so only the lifting of the finger can notice it. In
        // the last case the button then spans 251 to 351 with the finger still on it at 260, yet
        // its own shift of 51 costs the click.
        button->setPosition(200 + each.buttonMoves.x, 200 + each.buttonMoves.y);
        stage->touchEnded(1, each.moves.empty() ? each.began : each.moves.back());
        // A true counts as 1 here, so a press that clicked twice would fail too.
        EXPECT_EQ(clicks, each.click) << each.what;
        EXPECT_FALSE(button->pressed()) << each.what;
    }
}

TEST_F(ButtonTest, IsMeasuredAroundItsChildrenWhereverTheyLie) {
    // Reaches up and left of the button's origin: from 200 - 150 = 50 to the face's far corner at
    // (300, 260), which makes 250 by 210.
    addBox(*button, "crown", -150, -150, 150, 150);
    EXPECT_EQ(button->bounds(nullptr), (Rectangle{50, 50, 250, 210}));
    tap({60, 60});
    EXPECT_EQ(clicks, 1);
}

TEST_F(ButtonTest, GrowsWithAPictureThatArrivesDeepInside) {
    const auto around = make<LayoutGroup>();
    const auto place = make<Container>();
    stage->addChild(around);
    around->addChild(button);
    button->addChild(place);
    stage->advanceTime(TICK);
    addBox(*place, "late", 0, 0, 300, 300);
    // Tapped before the next tick: the touch must find the new picture at once, without waiting
    // for a layout. The button starts at 200, so the picture reaches to 500, which is also the
    // width of the group after the tick.
    tap({480, 480});
    EXPECT_EQ(clicks, 1);
    stage->advanceTime(TICK);
    EXPECT_EQ(around->width(), 500);
}

TEST_F(ButtonTest, DisabledUnderTheFingerItDoesNotClick) {
    stage->touchBegan(1, {250, 230});
    button->setEnabled(false);
    stage->touchEnded(1, {250, 230});
    EXPECT_EQ(clicks, 0);
    EXPECT_FALSE(button->pressed());
}

TEST_F(ButtonTest, ATouchThatTheSystemTakesIsNoClick) {
    stage->touchBegan(1, {250, 230});
    // A second finger that comes and goes on the same button neither clicks nor ends the press of
    // the first.
    stage->touchBegan(2, {250, 230});
    stage->touchEnded(2, {250, 230});
    EXPECT_TRUE(button->pressed());
    stage->touchCancelled(1);
    EXPECT_EQ(clicks, 0);
}

TEST_F(ButtonTest, TheInnerButtonKeepsTheClickButAFaceDoesNot) {
    const auto inner = make<ContainerButton>();
    addBox(*inner, "", 0, 0, 20, 20);
    int innerClicks = 0;
    count(*inner, innerClicks);
    button->addChild(inner);
    tap({210, 210});
    EXPECT_EQ(innerClicks, 1);
    EXPECT_EQ(clicks, 0);
    useFonts();
    const auto face = make<TextureButton>(nullptr, "Buy");
    int faceClicks = 0;
    count(*face, faceClicks);
    face->setWidth(100);
    face->setHeight(60);
    // Added last, it lies above the inner button at (210, 210). Its click is counted by the outer
    // button as well, whereas the inner ContainerButton kept its click to itself.
    button->addChild(face);
    tap({210, 210});
    EXPECT_EQ(faceClicks, 1);
    EXPECT_EQ(clicks, 1);
}

TEST_F(ButtonTest, LetsTouchesThroughWhileItIsLockedOrDisabled) {
    class LockedButton final : public ContainerButton {
        bool locked() const override { return true; }
    };
    const auto above = make<LockedButton>();
    // The new button stands at (0, 0), so its box is placed to cover the other one exactly.
    addBox(*above, "", 200, 200, 100, 60);
    stage->addChild(above);
    tap({250, 230});
    EXPECT_EQ(clicks, 1);
    button->setEnabled(false);
    EXPECT_EQ(button->alpha(), 0.5);
    tap({250, 230});
    EXPECT_EQ(clicks, 1);
    // With both buttons letting the touch through, only the stage itself is left to be hit.
    EXPECT_EQ(stage->hitTest({250, 230}), stage.get());
}

/// Remembers the size at which it is drawn.
struct Probe final : DisplayObject {
    Rectangle ownBounds() const override { return {0, 0, 100, 60}; }
    // Goes through the painter's matrix, so the shrinking of a pressed button shows here, though
    // not in the button's own width.
    void render(Painter& painter) override { drawn = painter.matrix().bounds(ownBounds()); }
    Rectangle drawn;
};

TEST_F(ButtonTest, AShortTapStillPlaysTheWholePress) {
    const auto probe = make<Probe>();
    button->addChild(probe);
    const auto widthNow = [&] {
        // Drawing is what makes the probe record its size, so each reading needs a new pass. The
        // centre must stay at 250: the button shrinks around its middle.
        DryPainter painter;
        painter.draw(*stage);
        EXPECT_NEAR(probe->drawn.centre().x, 250, 1e-6);
        return probe->drawn.width;
    };
    EXPECT_EQ(widthNow(), 100);
    tap({250, 230});
    EXPECT_EQ(clicks, 1);
    // The finger is already up, so the press is still being played during these ticks. The
    // smallest width of them has to reach nine tenths of 100.
    double smallest = 100;
    for (int i = 0; i < 9; ++i) {
        stage->advanceTime(TICK);
        smallest = std::min(smallest, widthNow());
    }
    EXPECT_NEAR(smallest, 90, 1e-6);
    // What surrounds the button must not move when it is pressed, so its measured width stays the
    // same.
    EXPECT_EQ(button->width(), 100);
    for (int i = 0; i < 9; ++i) stage->advanceTime(TICK);
    EXPECT_EQ(widthNow(), 100);

    button->setScaleWhenDown(1);
    stage->touchBegan(1, {250, 230});
    for (int i = 0; i < 20; ++i) stage->advanceTime(TICK);
    EXPECT_EQ(widthNow(), 100);
    // Changed while the finger is down, it counts in the next drawing without another tick: 100 *
    // 0.5 = 50.
    button->setScaleWhenDown(0.5);
    EXPECT_EQ(widthNow(), 50);
}

TEST_F(ButtonTest, ShowsAHandWhereItCanBePressed) {
    stage->mouseHovers({250, 230});
    EXPECT_EQ(stage->cursor(), Stage::Cursor::Hand);
    stage->mouseHovers({10, 10});
    EXPECT_EQ(stage->cursor(), Stage::Cursor::Arrow);
}

TEST(TextureButton, ShowsItsStates) {
    using State = TextureButton::State;
    const auto up = Texture::empty(100, 50), down = Texture::empty(50, 50);
    const auto stage = make<Stage>(1000, 1000);
    const auto button = make<TextureButton>(up, "", down);
    stage->addChild(button);
    stage->advanceTime(TICK);
    EXPECT_EQ(button->width(), 100);
    // One Image serves all states and only changes its texture, so this reference stays good to
    // the end.
    const auto& face = dynamic_cast<Image&>(*button->childAt(0));
    stage->touchBegan(1, {50, 25});
    stage->advanceTime(TICK);
    EXPECT_EQ(button->state(), State::Down);
    EXPECT_EQ(face.texture(), down);
    // The narrower picture isn't stretched but centred: (100 - 50) / 2 = 25.
    EXPECT_EQ(face.parentBounds(), (Rectangle{25, 0, 50, 50}));
    stage->touchEnded(1, {50, 25});
    // Read without a tick: lifting the finger changes the texture at once.
    EXPECT_EQ(face.texture(), up);
    button->setEnabled(false);
    EXPECT_EQ(button->state(), State::Disabled);
    EXPECT_EQ(face.alpha(), 0.5);
    button->setWidth(200);
    stage->advanceTime(TICK);
    EXPECT_EQ(face.width(), 200);
}

}  // namespace
