/*
 * Checks when a LayoutGroup lays out its children and how it finds its own size. A change marks
 * the group, and the places follow with the next tick of the stage or, away from a stage, with a
 * call to validate. Many changes before a tick cost one pass. Sizes are simple on purpose: a box
 * measures 10 by 10 unless a test says otherwise, so the expected numbers can be added up by hand.
 */
#include "platform/controls/layout_group.h"

#include <gtest/gtest.h>

#include <cmath>

#include "platform/controls/button.h"
#include "platform/display/box.h"
#include "platform/display/images.h"
#include "platform/display/stage.h"
#include "platform/display/text_field.h"
#include "tick.h"

namespace {

/// A row with a gap of 5 that holds boxes of 10, and one more item between the two last.
struct RowTest : testing::Test {
    void SetUp() override {
        const auto layout = make<HorizontalLayout>();
        layout->setGap(5);
        row->setLayout(layout);
        // The box is 10 wide and the gap 5, so the last one starts at 15 when nothing is in
        // between.
        addBox(*row, "first");
        last = addBox(*row, "last");
        stage->addChild(row);
        stage->advanceTime(TICK);
    }
    // Index 1 puts the item between the two boxes, so its width and one more gap push the last one
    // to the right.
    void insert(const Ref<DisplayObject>& item) { row->addChildAt(item, 1); }

    const Ref<Stage> stage = make<Stage>(1000, 1000);
    const Ref<LayoutGroup> row = make<LayoutGroup>();
    // A plain pointer: the row is what keeps the box alive.
    Box* last;
};

TEST_F(RowTest, SettlesInTheFrameOfTheChange) {
    EXPECT_EQ(last->x(), 15);
    struct Case {
        const char* what;
        std::function<void(DisplayObject&)> change;
        double x;
    };
    const auto box = [] { return make<Box>(20, 10); };
    // The item is 20 wide, so the last box goes to 10 + 5 + 20 + 5 = 40, or to 60 when it is
    // scaled to 40. At scale 0, or left out of the layout, it takes its gap along and 15 remains;
    // merely invisible, it keeps its place.
    const Case cases[] = {
        {"an item comes", [](DisplayObject&) {}, 40},
        {"it is scaled", [](DisplayObject& item) { item.setScaleX(2); }, 60},
        {"it is hidden by scale 0", [](DisplayObject& item) { item.setScale(0); }, 15},
        {"it is left out", [](DisplayObject& item) { item.setIncludeInLayout(false); }, 15},
        {"it is invisible", [](DisplayObject& item) { item.setVisible(false); }, 40},
        {"it gets a width", [](DisplayObject& item) { item.setWidth(30); }, 50},
        {"it goes", [](DisplayObject& item) { item.removeFromParent(); }, 15},
        {"it moves behind", [this](DisplayObject& item) { row->setChildIndex(&item, 2); }, 15},
    };
    for (const Case& each : cases) {
        const Ref<Box> item = box();
        insert(item);
        // Settles the row with the item first, so that the change alone has to cause the next
        // layout.
        stage->advanceTime(TICK);
        each.change(*item);
        stage->advanceTime(TICK);
        EXPECT_EQ(last->x(), each.x) << each.what;
        // Back to two boxes for the next case; after "it goes" the item is out already.
        item->removeFromParent();
    }
}

TEST_F(RowTest, TextsAndGroupsGrowWithWhatTheyHold) {
    const auto text = make<TextField>(50, 20);
    // Without this the text could choose its own width instead of the 50 it was given.
    text->setAutoSize(TextField::AutoSize::None);
    const auto inner = make<LayoutGroup>();
    inner->addChild(text);
    insert(inner);
    stage->advanceTime(TICK);
    EXPECT_EQ(last->x(), 70);
    text->setWidth(80);
    // Still the old place, for the change is laid out with the tick: 10 + 5 + 80 + 5 = 100.
    EXPECT_EQ(last->x(), 70);
    stage->advanceTime(TICK);
    EXPECT_EQ(last->x(), 100);
    EXPECT_EQ(row->width(), 110);
}

TEST_F(RowTest, HiddenContainerButtonsLeaveNoGap) {
    const auto button = make<ContainerButton>();
    addBox(*button, "face", 0, 0, 40, 10);
    insert(button);
    // Asked without a tick: the width is measured on demand, 10 + 5 + 40 + 5 + 10 = 70.
    EXPECT_EQ(row->width(), 70);
    button->setVisible(false);
    // Unlike a box, an invisible ContainerButton measures 0, so the row closes up to 10 + 5 + 10 =
    // 25.
    EXPECT_EQ(button->width(), 0);
    EXPECT_EQ(row->width(), 25);
    button->setVisible(true);
    stage->advanceTime(TICK);
    EXPECT_EQ(last->x(), 60);
}

TEST(LayoutGroup, Measures) {
    const auto group = make<LayoutGroup>();
    // With no layout the size runs from the origin to the farthest edges: 10 + 30 = 40 and 20 + 30
    // = 50. The box at -50 ends before the origin and adds nothing, and the one at 500 is left
    // out.
    addBox(*group, "", 10, 20, 30, 30);
    addBox(*group, "", -50, 0, 20, 10);
    addBox(*group, "", 500, 500)->setIncludeInLayout(false);
    struct Case {
        const char* what;
        std::function<void()> change;
        Point size;
    };
    // The changes pile up from case to case. A height of its own goes before the lower limit, so 5
    // stands against 80. Once the height is free again the limit returns, doubled by the scale to
    // 160.
    const Case cases[] = {
        {"its children", [] {}, {40, 50}},
        {"a limit above", [&] { group->setMaxWidth(35); }, {35, 50}},
        {"a limit below", [&] { group->setMinHeight(80); }, {35, 80}},
        {"a size of its own", [&] { group->setHeight(5); }, {35, 5}},
        {"its scale", [&] { group->setScale(2); }, {70, 10}},
        {"a size in the parent's units", [&] { group->setWidth(100); }, {100, 10}},
        {"none any more", [&] { group->setHeight(ViewPort::FREE); }, {100, 160}},
    };
    for (const Case& each : cases) {
        each.change();
        EXPECT_EQ((Point{group->width(), group->height()}), each.size) << each.what;
    }
}

TEST(LayoutGroup, FollowsTheSizeOfItsParent) {
    const auto stage = make<Stage>(100, 100);
    const auto window = make<LayoutGroup>();
    window->setLayout(make<AnchorLayout>());
    window->setWidth(300);
    window->setHeight(200);
    const auto root = make<LayoutGroup>();
    root->setLayout(make<AnchorLayout>());
    // Held at all four sides, the root always takes the size of the window: 300 - 5 - 10 = 285 for
    // the corner.
    root->setLayoutData({.left = 0, .right = 0, .top = 0, .bottom = 0});
    window->addChild(root);
    Box* corner = addBox(*root, "corner");
    corner->setLayoutData({.right = 5, .bottom = 5});
    stage->addChild(window);
    stage->advanceTime(TICK);
    EXPECT_EQ(corner->x(), 285);
    int resized = 0;
    // Added after the first layout, so only the later change of size is counted.
    root->on(DisplayEvent::Type::Resize, nullptr, [&] { ++resized; });
    window->setWidth(400);
    // Changes one anchor and keeps the other, so x still follows the right edge (400 - 5 - 10)
    // while y becomes 200 - 50 - 10.
    corner->changeLayoutData().bottom = 50;
    stage->advanceTime(TICK);
    EXPECT_EQ(corner->x(), 385);
    EXPECT_EQ(corner->y(), 140);
    EXPECT_EQ(resized, 1);
    // Elsewhere it has its own size again.
    root->removeFromParent();
    // Off the stage no tick reaches it. With no parent to fill, it is as wide as its content
    // needs: the box of 10 and its right anchor of 5.
    root->validate();
    EXPECT_EQ(root->width(), 15);
}

TEST(LayoutGroup, ValidatesOnDemandAllThatIsInside) {
    const auto row = make<LayoutGroup>();
    row->setLayout(make<HorizontalLayout>());
    const auto plain = make<Container>();
    const auto inner = make<LayoutGroup>();
    inner->setLayout(make<VerticalLayout>());
    plain->addChild(inner);
    row->addChild(plain);
    addBox(*inner, "a");
    Box* second = addBox(*inner, "b");
    Box* last = addBox(*row, "c");
    // There is no stage here. The call has to reach the inner column through a plain Container,
    // and settle it before the row can place what comes after it.
    row->validate();
    EXPECT_EQ(second->y(), 10);
    EXPECT_EQ(last->x(), 10);
}

TEST(LayoutGroup, IsTouchedAtItsChildrenAndItsSkinOnly) {
    const auto group = make<LayoutGroup>();
    group->setWidth(100);
    group->setHeight(100);
    Box* outside = addBox(*group, "", 200, 0);
    // A size alone doesn't catch touches: the empty middle is hit only once there is a skin. The
    // child at 200 is hit although it lies outside of the group's 100.
    EXPECT_EQ(group->hitTest({50, 50}), nullptr);
    EXPECT_EQ(group->hitTest({205, 5}), outside);
    const auto skin = make<Quad>(1, 1);
    group->setBackgroundSkin(skin);
    // The group answers for its skin, which is stretched to its size and isn't counted among the
    // children.
    EXPECT_EQ(group->hitTest({50, 50}), group.get());
    EXPECT_EQ(skin->width(), 100);
    EXPECT_EQ(group->numChildren(), 1);
    group->setEnabled(false);
    EXPECT_EQ(group->hitTest({50, 50}), nullptr);
}

/// Counts how often it is asked.
class CountingLayout final : public LineLayout {
public:
    // The flag makes the line run downwards, as the last check of y shows.
    CountingLayout() : LineLayout(true) {}
    Result layout(const Items& items, const ViewPort& port) override {
        ++passes;
        return LineLayout::layout(items, port);
    }
    int passes = 0;
};

TEST(LayoutGroup, IsLaidOutOnceForManyChanges) {
    const auto stage = make<Stage>(1000, 1000);
    const auto counting = make<CountingLayout>();
    const auto column = make<LayoutGroup>();
    column->setLayout(counting);
    for (int i = 0; i < 100; ++i) {
        const auto row = make<LayoutGroup>();
        addBox(*row, "");
        column->addChild(row);
    }
    stage->addChild(column);
    stage->advanceTime(TICK);
    // Adding a hundred rows before the first tick costs a single pass.
    EXPECT_EQ(counting->passes, 1);
    for (const Ref<DisplayObject>& row : column->children()) {
        // The change is two levels below the column, so it has to be passed up through each row,
        // and still gives one more pass for all of them.
        static_cast<LayoutGroup&>(*row).childAt(0)->setScale(3);
    }
    stage->advanceTime(TICK);
    EXPECT_EQ(counting->passes, 2);
    // Each box is now 10 * 3 = 30 high, and 99 rows lie above the last.
    EXPECT_EQ(column->children().back()->y(), 99 * 30);
}

}  // namespace
