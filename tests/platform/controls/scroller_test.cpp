#include "platform/controls/scroller.h"

#include <gtest/gtest.h>

#include "platform/controls/button.h"
#include "platform/controls/scroll_bar.h"
#include "platform/display/box.h"
#include "platform/display/stage.h"
#include "tick.h"

namespace {

/// A window of 300 by 100 at (100, 100) on ten boxes of 100 by 100 in a row.
struct ScrollerTest : testing::Test {
    void SetUp() override {
        scroller->setLayout(make<HorizontalLayout>());
        scroller->setWidth(300);
        scroller->setHeight(100);
        scroller->setPosition(100, 100);
        for (int i = 0; i < 10; ++i) addBox(*scroller, std::to_string(i), 0, 0, 100, 100);
        stage->addChild(scroller);
        wait(TICK);
    }
    void wait(double seconds) {
        for (int i = 0; i < std::lround(seconds / TICK); ++i) stage->advanceTime(TICK);
    }
    /// Drags in ten steps, each a tick long.
    void drag(const Point& from, const Point& way) {
        stage->touchBegan(1, from);
        for (int i = 1; i <= 10; ++i) {
            wait(TICK);
            stage->touchMoved(1, from + way * (i / 10.0));
        }
    }
    void letGo() { stage->touchEnded(1, {0, 0}); }
    std::string at(const Point& place) { return stage->hitTest(place)->name(); }

    const Ref<Stage> stage = make<Stage>(1000, 1000);
    const Ref<Scroller> scroller = make<Scroller>();
};

TEST_F(ScrollerTest, ShowsAPartOfItsContent) {
    EXPECT_EQ(scroller->maxScrollX(), 700);
    EXPECT_EQ(scroller->maxScrollY(), 0);
    EXPECT_EQ(at({150, 150}), "0");
    scroller->setScrollX(250);
    EXPECT_EQ(at({150, 150}), "3");
    EXPECT_EQ(at({99, 150}), "");
    DisplayObject* third = scroller->childByName("3");
    EXPECT_EQ(third->x(), 300);
    EXPECT_EQ(third->bounds(scroller.get()).x, 50);
    EXPECT_EQ(third->localToGlobal({0, 0}).x, 150);
    scroller->setScrollX(9999);
    EXPECT_EQ(scroller->scrollX(), 700);
    scroller->removeChildAt(9);
    wait(TICK);
    EXPECT_EQ(scroller->scrollX(), 600);
}

TEST_F(ScrollerTest, FollowsTheFingerAndGlidesOn) {
    std::vector<DisplayEvent::Type> events;
    using Type = DisplayEvent::Type;
    for (Type type : {Type::ScrollStart, Type::ScrollComplete}) {
        scroller->on(type, nullptr, [&, type] { events.push_back(type); });
    }
    drag({380, 150}, {-200, 0});
    const double pushed = scroller->scrollX();
    EXPECT_NEAR(pushed, 180, 1);
    letGo();
    wait(0.1);
    EXPECT_GT(scroller->scrollX(), pushed + 50);
    EXPECT_EQ(events, std::vector{Type::ScrollStart});
    // A touch stops it, and nothing under the finger is meant.
    EXPECT_EQ(stage->hitTest({150, 150}), scroller.get());
    stage->touchBegan(1, {150, 150});
    letGo();
    const double stopped = scroller->scrollX();
    wait(1);
    EXPECT_EQ(scroller->scrollX(), stopped);
    EXPECT_EQ(events, (std::vector{Type::ScrollStart, Type::ScrollComplete}));
    scroller->setDeceleration(0.125);
    drag({380, 150}, {-50, 0});
    const double before = scroller->scrollX();
    letGo();
    wait(1);
    EXPECT_NEAR(scroller->scrollX(), before, 1);
}

TEST_F(ScrollerTest, ComesBackFromBeyondItsEnds) {
    drag({150, 150}, {200, 0});
    EXPECT_LT(scroller->scrollX(), -80);
    letGo();
    wait(2);
    EXPECT_EQ(scroller->scrollX(), 0);
    scroller->setElastic(false);
    drag({150, 150}, {200, 0});
    EXPECT_EQ(scroller->scrollX(), 0);
    letGo();
    wait(1);
    scroller->setScrollX(690);
    drag({380, 150}, {-200, 0});
    letGo();
    wait(1);
    EXPECT_EQ(scroller->scrollX(), 700);
    EXPECT_FALSE(scroller->scrolling());
}

TEST_F(ScrollerTest, ScrollsToAPlaceInTime) {
    scroller->scrollTo(400, 0, 0.5);
    wait(0.25);
    EXPECT_GT(scroller->scrollX(), 0);
    EXPECT_LT(scroller->scrollX(), 400);
    wait(0.25);
    EXPECT_EQ(scroller->scrollX(), 400);
    scroller->setWheelStep(200);
    stage->wheelTurned({150, 150}, {0, 1});
    wait(1);
    EXPECT_EQ(scroller->scrollX(), 200);
    scroller->setWholeUnits(true);
    scroller->setScrollX(10.4);
    EXPECT_EQ(scroller->scrollX(), 10);
}

TEST_F(ScrollerTest, GoesToWhereItsBarIsTouched) {
    scroller->setLayout(make<VerticalLayout>());
    const auto bar = make<ScrollBar>(*scroller);
    bar->setPosition(376, 100);
    bar->setHeight(100);
    stage->addChild(bar);
    wait(TICK);
    stage->touchBegan(1, {388, 198});
    EXPECT_EQ(scroller->scrollY(), 900);
    stage->touchMoved(1, {300, 0});
    EXPECT_EQ(scroller->scrollY(), 0);
    letGo();
}

TEST_F(ScrollerTest, RestsOnWholePages) {
    scroller->setPaging(true);
    const std::pair<double, double> drags[] = {{-40, 0}, {-190, 300}, {-290, 600}, {190, 300}};
    for (const auto& [way, rest] : drags) {
        drag({way < 0 ? 390.0 : 110.0, 150}, {way, 0});
        wait(0.3);
        letGo();
        wait(1);
        EXPECT_EQ(scroller->scrollX(), rest) << way;
    }
    // A click turns no page: it means what the wheel has brought there.
    scroller->setScrollX(400);
    stage->touchBegan(1, {150, 150});
    letGo();
    wait(1);
    EXPECT_EQ(scroller->scrollX(), 400);
}

TEST_F(ScrollerTest, LeavesOtherDirectionsToTheScrollerAround) {
    const auto outer = make<Scroller>();
    outer->setWidth(1000);
    outer->setHeight(300);
    addBox(*outer, "tall", 0, 0, 10, 900);
    stage->addChild(outer);
    outer->addChild(scroller);
    wait(TICK);
    drag({380, 150}, {-100, 20});
    letGo();
    EXPECT_GT(scroller->scrollX(), 50);
    EXPECT_EQ(outer->scrollY(), 0);
    scroller->stopScrolling();
    const double before = scroller->scrollX();
    drag({380, 150}, {20, -100});
    letGo();
    EXPECT_EQ(scroller->scrollX(), before);
    EXPECT_GT(outer->scrollY(), 50);
}

TEST_F(ScrollerTest, ButtonsInsideAreClickedUntilTheyAreScrolledAway) {
    const auto button = make<ContainerButton>();
    addBox(*button, "", 0, 0, 100, 100);
    scroller->addChildAt(button, 0);
    wait(TICK);
    int clicks = 0;
    button->clicked.add(nullptr, [&] { ++clicks; });
    drag({150, 150}, {0, 0});
    letGo();
    EXPECT_EQ(clicks, 1);
    drag({150, 150}, {-90, 0});
    letGo();
    EXPECT_EQ(clicks, 1);
}

/// Places each item by how far the content is scrolled.
class LaggingLayout final : public Layout {
    Result layout(const Items& items, const ViewPort& port) override {
        for (DisplayObject* each : items) each->setX(port.scrollX / 2);
        return {port.explicitWidth, port.explicitHeight, 1000, port.explicitHeight};
    }
    bool requiresLayoutOnScroll() const override { return true; }
};

TEST_F(ScrollerTest, LayoutsCanFollowEachStep) {
    scroller->setLayout(make<LaggingLayout>());
    scroller->setScrollX(200);
    wait(TICK);
    EXPECT_EQ(scroller->childAt(3)->x(), 100);
}

}  // namespace
