/*
 * Checks the places that each kind of layout gives to its items. groupWith makes a group away from
 * any stage, and places lays it out and writes the result as text, so one comparison covers all
 * children. A test may therefore change the layout or the group between two calls of places
 * without letting time pass.
 */
#include "platform/controls/layout.h"

#include <gtest/gtest.h>

#include "platform/controls/layout_group.h"
#include "platform/display/box.h"
#include "platform/display/stage.h"

namespace {

constexpr double FREE = ViewPort::FREE;

/// The places and sizes of the children, as "x,y wxh".
std::string places(Container& group) {
    // Without a stage nothing else would bring the children up to date.
    group.validate();
    std::string text;
    for (const Ref<DisplayObject>& each : group.children()) {
        const Rectangle place = each->parentBounds();
        text += (text.empty() ? "" : " | ") + numberToText(place.x) + "," + numberToText(place.y) +
                " " + numberToText(place.width) + "x" + numberToText(place.height);
    }
    return text;
}

// A side that is FREE is measured from the children, while a number fixes it. All children start
// at (0, 0), so any other place is the work of the layout.
Ref<LayoutGroup> groupWith(const Ref<Layout>& layout, const std::vector<Point>& sizes,
                           double width = FREE, double height = FREE) {
    auto group = make<LayoutGroup>();
    group->setLayout(layout);
    group->setWidth(width);
    group->setHeight(height);
    for (const Point& each : sizes) addBox(*group, "", 0, 0, each.x, each.y);
    return group;
}

TEST(AnchorLayout, HoldsItemsByTheirAnchors) {
    struct Case {
        const char* what;
        LayoutData data;
        const char* place;
    };
    // The group is 100 by 60 and the box 20 by 10 at (7, 8). An axis without an anchor keeps its
    // own coordinate. One anchor moves the box (100 - 5 - 20 = 75), two opposite ones stretch it
    // (100 - 10 - 30 = 60), and a centre is an offset from the middle: (100 - 20) / 2 + 3 = 43.
    const Case cases[] = {
        {"nothing", {}, "7,8 20x10"},
        {"left and top", {.left = 5, .top = 6}, "5,6 20x10"},
        {"right and bottom", {.right = 5, .bottom = 6}, "75,44 20x10"},
        {"the centre", {.centerX = 3, .centerY = -2}, "43,23 20x10"},
        {"left and right", {.left = 10, .right = 30}, "10,8 60x10"},
        {"all sides", {.left = 0, .right = 0, .top = 0, .bottom = 0}, "0,0 100x60"},
        {"beyond the edges", {.left = -5, .right = -5}, "-5,8 110x10"},
        {"shares", {.right = 0, .percentWidth = 50, .percentHeight = 100}, "50,8 50x60"},
    };
    for (const Case& each : cases) {
        const auto group = groupWith(make<AnchorLayout>(), {}, 100, 60);
        addBox(*group, "", 7, 8, 20, 10)->setLayoutData(each.data);
        EXPECT_EQ(places(*group), each.place) << each.what;
    }
}

TEST(AnchorLayout, MakesAGroupAsLargeAsNeeded) {
    const auto group = groupWith(make<AnchorLayout>(), {{20, 10}, {30, 30}, {5, 5}});
    // The size comes first and the places after it. The second item needs 30 + 10 = 40 in width
    // and this one 40 + 10 = 50 in height. In that 40 by 50 this item is then stretched to 40 - 5
    // - 5 = 30, and the last one, held at all sides, fills everything.
    group->childAt(0)->setLayoutData({.left = 5, .right = 5, .top = 40});
    group->childAt(1)->setLayoutData({.right = 10, .centerY = 0});
    group->childAt(2)->setLayoutData({.left = 0, .right = 0, .top = 0, .bottom = 0});
    EXPECT_EQ(places(*group), "5,40 30x10 | 0,10 30x30 | 0,0 40x50");
    EXPECT_EQ(group->width(), 40);
}

TEST(LineLayout, PlacesOneAfterAnother) {
    const auto row = groupWith(make<HorizontalLayout>(), {{20, 10}, {30, 40}}, 100, 60);
    auto& layout = dynamic_cast<BoxLayout&>(*row->layout());
    EXPECT_EQ(places(*row), "0,0 20x10 | 20,0 30x40");
    // A negative gap lets the items overlap. Together they are 20 - 5 + 30 = 45 wide, so the
    // centred row starts at (100 - 45) / 2 = 27.5.
    layout.setGap(-5);
    layout.setHorizontalAlign(HorizontalAlign::Center);
    layout.setVerticalAlign(VerticalAlign::Center);
    EXPECT_EQ(places(*row), "27.5,25 20x10 | 42.5,10 30x40");
    layout.setHorizontalAlign(HorizontalAlign::Right);
    layout.setVerticalAlign(VerticalAlign::Bottom);
    // In the order left, top, right, bottom: the row ends 3 before the right edge, 100 - 3 - 45 =
    // 52, and 4 above the lower one.
    layout.setPadding({1, 2, 3, 4});
    EXPECT_EQ(places(*row), "52,46 20x10 | 67,16 30x40");
    // With free sides the padding adds to the size: 1 + 45 + 3 = 49 wide and 2 + 40 + 4 = 46 high.
    row->setWidth(FREE);
    row->setHeight(FREE);
    EXPECT_EQ(places(*row), "1,32 20x10 | 16,2 30x40");
    EXPECT_EQ(row->width(), 49);
    EXPECT_EQ(row->height(), 46);
}

TEST(LineLayout, WhatIsTooLargeSticksOutWhereItsAlignmentLetsIt) {
    const auto column = groupWith(make<VerticalLayout>(), {{50, 10}}, 30, 5);
    auto& layout = dynamic_cast<BoxLayout&>(*column->layout());
    layout.setHorizontalAlign(HorizontalAlign::Center);
    layout.setVerticalAlign(VerticalAlign::Bottom);
    // Centred, it sticks out equally at both sides, (30 - 50) / 2 = -10; aligned to the bottom,
    // only at the top, 5 - 10 = -5.
    EXPECT_EQ(places(*column), "-10,-5 50x10");
}

TEST(LineLayout, SharesWhatTheOthersLeave) {
    const auto row = groupWith(make<HorizontalLayout>(), {{20, 10}, {1, 1}, {1, 1}}, 100, 60);
    dynamic_cast<BoxLayout&>(*row->layout()).setGap(5);
    // Beside the fixed 20 and two gaps, 70 is left. The shares add up to 200 percent, so they are
    // scaled down to fit: 70 * 50 / 200 = 17.5 and 70 * 150 / 200 = 52.5.
    row->childAt(1)->setLayoutData({.percentWidth = 50, .percentHeight = 100});
    row->childAt(2)->setLayoutData({.percentWidth = 150});
    EXPECT_EQ(places(*row), "0,0 20x10 | 25,0 17.5x60 | 47.5,0 52.5x1");
}

TEST(TiledLayout, FillsRowsAndColumns) {
    struct Case {
        const char* what;
        Ref<TiledLayout> layout;
        int count;
        double width;
        const char* places;
    };
    // A count of 0 leaves it to the width: 10 + 5 + 10 just fits into 25, so there are two in a
    // row. The columns layout fills downwards first, so its second item lies below the first.
    const Case cases[] = {
        {"three in a row", make<TiledRowsLayout>(), 3, FREE,
         "0,0 10x10 | 15,0 10x10 | 30,0 10x10 | 0,15 10x10"},
        {"two in a column", make<TiledColumnsLayout>(), 2, FREE,
         "0,0 10x10 | 0,15 10x10 | 15,0 10x10 | 15,15 10x10"},
        {"as many as there is room for", make<TiledRowsLayout>(), 0, 25,
         "0,0 10x10 | 15,0 10x10 | 0,15 10x10 | 15,15 10x10"},
    };
    for (const Case& each : cases) {
        const auto group =
            groupWith(each.layout, {{10, 10}, {10, 10}, {10, 10}, {10, 10}}, each.width);
        each.layout->setGap(5);
        each.layout->setRequestedCount(each.count);
        EXPECT_EQ(places(*group), each.places) << each.what;
    }
}

TEST(FlowLayout, GoesOnInTheNextLine) {
    const auto group = groupWith(make<FlowLayout>(), {{20, 10}, {20, 20}, {20, 10}}, 50);
    dynamic_cast<BoxLayout&>(*group->layout()).setGap(5);
    // Two items and the gap take 45 of the 50, so the third begins a new line. That line lies
    // below the tallest item of the first, at 20 + 5 = 25, which makes the group 35 high.
    EXPECT_EQ(places(*group), "0,0 20x10 | 25,0 20x20 | 0,25 20x10");
    EXPECT_EQ(group->height(), 35);
}

}  // namespace
