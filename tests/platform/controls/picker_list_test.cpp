#include "platform/controls/picker_list.h"

#include <gtest/gtest.h>

#include "platform/controls/grouped_list.h"
#include "platform/display/drawing.h"
#include "tick.h"

namespace {

Ref<ArrayList> named(const std::vector<std::string>& names) {
    auto list = make<ArrayList>();
    for (const std::string& each : names) list->addItem(Value::makeRecord({{"name", each}}));
    return list;
}

struct PickerListTest : testing::Test {
    void SetUp() override {
        useFonts();
        picker->setTextField("name");
        picker->setPrompt("Choose");
        picker->setItems(named({"one", "two", "three"}));
        picker->setPosition(100, 100);
        stage->addChild(picker);
        stage->advanceTime(TICK);
        for (Type type : {Type::Open, Type::Change, Type::Close}) {
            picker->on(type, nullptr, [this, type] {
                log += "OcC"[type == Type::Open ? 0 : type == Type::Change ? 1 : 2];
            });
        }
    }
    void tap(const Point& place) {
        stage->touchBegan(1, place);
        stage->touchEnded(1, place);
        stage->advanceTime(TICK);
    }
    void tapRow(size_t row) { tap(picker->list().rows().at(row)->bounds(nullptr).centre()); }

    using Type = DisplayEvent::Type;
    const Ref<Stage> stage = make<Stage>(1000, 1000);
    const Ref<PickerList> picker = make<PickerList>();
    std::string log;
};

TEST_F(PickerListTest, OpensUnderItsButtonAndShowsTheChoice) {
    EXPECT_EQ(picker->text(), "Choose");
    tap({120, 110});
    EXPECT_EQ(picker->list().bounds(nullptr).y, picker->bounds(nullptr).bottom());
    tapRow(1);
    EXPECT_EQ(picker->text(), "two");
    EXPECT_EQ(picker->selectedIndex(), 1);
    EXPECT_FALSE(picker->isOpen());
    tap({120, 110});
    tap({900, 900});
    EXPECT_EQ(log, "OcCOC");
    picker->setY(950);
    stage->advanceTime(TICK);
    picker->open();
    EXPECT_EQ(picker->list().bounds(nullptr).bottom(), 950);
    picker->removeFromParent();
    EXPECT_FALSE(picker->isOpen());
}

TEST_F(PickerListTest, ADrawerForSeveralChoicesKeepsThem) {
    picker->setDrawer(true);
    picker->setOnlyPrompt(true);
    picker->list().setSeveral(true);
    picker->open();
    stage->advanceTime(TICK);
    EXPECT_EQ(picker->list().bounds(nullptr).bottom(), 1000);
    EXPECT_EQ(picker->list().bounds(nullptr).width, 1000);
    tapRow(2);
    tapRow(0);
    EXPECT_TRUE(picker->isOpen());
    tap({500, 10});
    EXPECT_EQ(picker->list().selection(), (std::vector{2, 0}));
    EXPECT_EQ(picker->text(), "Choose");
    picker->open();
    EXPECT_EQ(picker->list().selection(), (std::vector{2, 0}));
    picker->close();
}

TEST(GroupedList, HeadingsAreNoChoice) {
    useFonts();
    const auto stage = make<Stage>(500, 1000);
    const auto list = make<GroupedList>();
    list->setWidth(500);
    list->setHeight(1000);
    list->setGroups({{"Fruit", {"apple", "pear"}}, {"", {"stone"}}});
    stage->addChild(list);
    stage->advanceTime(TICK);
    int triggered = 0;
    list->itemTriggered.add(nullptr, [&] { ++triggered; });
    ASSERT_EQ(list->rows().size(), 4u);
    list->rows()[0]->trigger();
    EXPECT_TRUE(list->selectedItem().isUndefined());
    list->rows()[2]->trigger();
    EXPECT_EQ(list->selectedItem(), Value("pear"));
    EXPECT_EQ(triggered, 1);
}

}  // namespace
