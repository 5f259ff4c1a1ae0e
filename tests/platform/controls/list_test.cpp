#include "platform/controls/list.h"

#include <gtest/gtest.h>

#include <cmath>

#include "platform/display/box.h"
#include "platform/display/stage.h"
#include "tick.h"

namespace {

/// A card of a given height that counts how many there are.
class Card final : public ListRow {
public:
    explicit Card(int& made, double height = 100) : height_(height) { ++made; }
    void init() override { addBox(*this, "", 0, 0, 200, height_); }

private:
    const double height_;
};

Ref<ArrayList> numbers(int count) {
    auto list = make<ArrayList>();
    for (int i = 0; i < count; ++i) list->addItem(i);
    return list;
}

/// A list of 200 by 1000: ten cards fit.
struct ListTest : testing::Test {
    void SetUp() override {
        list->setWidth(200);
        list->setHeight(1000);
        list->setRowMaker([this] { return make<Card>(made); });
        stage->addChild(list);
    }
    void wait(double seconds) {
        for (int i = 0; i < std::lround(seconds / TICK); ++i) stage->advanceTime(TICK);
    }
    /// What one sees, from top to bottom: "5@0" is item 5 at the upper edge.
    std::string shown() {
        wait(TICK);
        std::string text;
        for (const ListRow* each : list->rows()) {
            const Rectangle place = each->bounds(list.get());
            if (place.bottom() <= 0 || place.y >= 300) continue;
            text += (text.empty() ? "" : " ") + each->data().toText() + "@" + numberToText(place.y);
        }
        return text;
    }

    const Ref<Stage> stage = make<Stage>(1000, 1000);
    const Ref<List> list = make<List>();
    int made = 0;
};

TEST_F(ListTest, HasOnlyAsManyRowsAsOneSees) {
    list->setItems(numbers(10000));
    wait(TICK);
    EXPECT_EQ(list->maxScrollY(), 999000);
    list->scrollTo(0, 999000, 2);
    wait(3);
    list->setScrollY(50);
    wait(TICK);
    EXPECT_EQ(shown(), "0@-50 1@50 2@150 3@250");
    EXPECT_LE(made, 12);
}

TEST_F(ListTest, TheWheelMovesAShelfByACard) {
    const auto shelf = make<HorizontalLayout>();
    shelf->setGap(10);
    list->setLayout(shelf);
    list->setItems(numbers(30));
    wait(TICK);
    stage->wheelTurned({50, 50}, {0, -1});
    wait(1);
    EXPECT_EQ(list->scrollX(), 210);
}

TEST_F(ListTest, FollowsItsItems) {
    const auto items = numbers(30);
    list->setItems(items);
    EXPECT_EQ(shown(), "0@0 1@100 2@200");
    ListRow* second = list->rowOf(1);
    list->setSelectedIndex(1);
    items->addItemAt("new", 1);
    EXPECT_EQ(shown(), "0@0 new@100 1@200");
    EXPECT_EQ(list->rowOf(1), second);
    EXPECT_EQ(list->selectedItem(), Value(1));
    items->removeItemAt(0);
    EXPECT_EQ(shown(), "new@0 1@100 2@200");
    EXPECT_EQ(list->selectedIndex(), 1);
    items->setItemAt("other", 0);
    EXPECT_EQ(shown(), "other@0 1@100 2@200");
    items->removeAll();
    EXPECT_EQ(shown(), "");
    EXPECT_EQ(list->selectedIndex(), -1);
}

TEST_F(ListTest, HasRowsOfSeveralKinds) {
    int large = 0;
    list->setRowMaker("large", [&] { return make<Card>(large, 150); });
    list->setRowMaker("small", [&] { return make<Card>(made, 50); });
    list->setKindOf([](const Value& item) {
        return item.toInt() % 3 == 0 ? "large" : item.toInt() % 3 == 1 ? "small" : "none";
    });
    list->setItems(numbers(3000));
    EXPECT_EQ(shown(), "0@0 1@150 3@200");
    EXPECT_EQ(list->maxScrollY(), 200000 - 1000);
    list->setScrollY(100000);
    EXPECT_EQ(shown(), "1500@0 1501@150 1503@200");
    EXPECT_LE(large + made, 14);
}

TEST_F(ListTest, ReusesRowsWithoutTakingThemOffTheStage) {
    struct Telling final : ListRow {
        explicit Telling(std::string& log) : told(log) {}
        void init() override { addBox(*this, "", 0, 0, 200, 500); }
        void setData(const Value& data) override {
            ListRow::setData(data);
            told += data.isUndefined() ? "-" : data.toText();
        }
        std::string& told;
    };
    std::string told;
    list->setRowMaker([&] { return make<Telling>(told); });
    list->setItems(numbers(9));
    wait(TICK);
    int left = 0;
    for (ListRow* each : list->rows()) {
        each->on(DisplayEvent::Type::RemovedFromStage, nullptr, [&] { ++left; });
    }
    EXPECT_EQ(told, "012");
    list->setScrollY(1250);
    wait(TICK);
    EXPECT_EQ(told, "01234");
    list->setItems(numbers(1));
    wait(TICK);
    EXPECT_EQ(told, "012340--");
    EXPECT_EQ(left, 0);
    list->removeFromParent();  // while those who count are still there
}

TEST_F(ListTest, SelectsWhatThePlayerChooses) {
    list->setItems(numbers(5));
    wait(TICK);
    std::string triggered;
    int changes = 0;
    list->itemTriggered.add(nullptr, [&](const Value& item) { triggered += item.toText(); });
    list->on(DisplayEvent::Type::Change, nullptr, [&] { ++changes; });
    for (int index : {3, 3, 1}) list->rows()[static_cast<size_t>(index)]->trigger();
    EXPECT_EQ(triggered, "331");
    EXPECT_EQ(changes, 2);
    EXPECT_TRUE(list->rowOf(1)->selected());
    EXPECT_FALSE(list->rowOf(3)->selected());
    list->setSeveral(true);
    for (int index : {3, 0, 1}) list->rows()[static_cast<size_t>(index)]->trigger();
    EXPECT_EQ(list->selection(), (std::vector{3, 0}));
}

TEST_F(ListTest, GivesAllRowsToALayoutThatWantsThem) {
    struct Pile final : Layout {
        Result layout(const Items& items, const ViewPort& port) override {
            for (size_t i = 0; i < items.size(); ++i) placeAt(*items[i], 0, 10.0 * i);
            return {port.explicitWidth, port.explicitHeight, 0, 0};
        }
    };
    list->setLayout(make<Pile>());
    list->setItems(numbers(50));
    wait(TICK);
    EXPECT_EQ(made, 50);
    EXPECT_EQ(list->rowOf(20)->y(), 200);
}

TEST_F(ListTest, ScrollsToAnItem) {
    list->setItems(numbers(100));
    list->scrollToIndex(50);
    EXPECT_EQ(list->scrollY(), 5050 - 500);
    list->scrollToIndex(99, 0.5);
    wait(0.6);
    EXPECT_EQ(list->scrollY(), 9000);
}

/// Cards of 200 in a window of 600.
struct SpinnerTest : testing::Test {
    void SetUp() override {
        spinner->setWidth(600);
        spinner->setHeight(100);
        spinner->setRowMaker([this] { return make<Card>(made); });
        spinner->setItems(numbers(9));
        stage->addChild(spinner);
        wait(TICK);
    }
    void wait(double seconds) {
        for (int i = 0; i < std::lround(seconds / TICK); ++i) stage->advanceTime(TICK);
    }
    double middle(int item) { return spinner->rowOf(item)->bounds(spinner.get()).centre().x; }
    const Ref<Stage> stage = make<Stage>(1000, 1000);
    const Ref<SpinnerList> spinner = make<SpinnerList>();
    int made = 0;
};

TEST_F(SpinnerTest, KeepsTheSelectedItemInTheMiddle) {
    EXPECT_EQ(middle(0), 300);
    spinner->setSelectedItem(8);
    wait(TICK);
    EXPECT_EQ(middle(8), 300);
    spinner->setWidth(500);
    wait(TICK);
    EXPECT_EQ(middle(8), 250);
    spinner->rowOf(7)->trigger();
    wait(1);
    EXPECT_EQ(middle(7), 250);
    EXPECT_EQ(spinner->selectedIndex(), 7);
}

TEST_F(SpinnerTest, ComesToRestOnAnItem) {
    int changes = 0;
    spinner->on(DisplayEvent::Type::Change, nullptr, [&] { ++changes; });
    stage->touchBegan(1, {500, 50});
    for (int i = 1; i <= 10; ++i) {
        wait(TICK);
        stage->touchMoved(1, {500 - i * 15.0, 50});
    }
    wait(0.5);
    stage->touchEnded(1, {350, 50});
    wait(2);
    EXPECT_EQ(middle(1), 300);
    EXPECT_EQ(spinner->selectedIndex(), 1);
    EXPECT_EQ(changes, 1);
}

/// What is not in the middle is smaller.
class ScalingLayout final : public SpinnerLayout {
public:
    Result layout(const Items& items, const ViewPort& port) override {
        const Result result = SpinnerLayout::layout(items, port);
        for (DisplayObject* each : items) {
            const double place = each->x() - port.scrollX + each->width() / 2;
            const double away = std::abs(place - port.explicitWidth / 2) / each->width();
            dynamic_cast<Container&>(*each).childAt(0)->setScale(1 - 0.5 * std::min(away, 0.5));
        }
        return result;
    }
    bool requiresLayoutOnScroll() const override { return true; }
};

TEST_F(SpinnerTest, LayoutsCanBeMadeOfItsOwn) {
    spinner->setRowMaker([this] {
        auto card = make<Card>(made);
        card->setWidth(200);
        return card;
    });
    spinner->setLayout(make<ScalingLayout>());
    wait(TICK);
    const auto scaleOf = [this](int item) { return spinner->rowOf(item)->childAt(0)->scale(); };
    EXPECT_EQ(scaleOf(0), 1);
    EXPECT_EQ(scaleOf(1), 0.75);
    stage->touchBegan(1, {300, 50});
    stage->touchMoved(1, {280, 50});
    stage->touchMoved(1, {230, 50});
    wait(TICK);
    EXPECT_EQ(scaleOf(0), 0.875);
    stage->touchEnded(1, {230, 50});
    spinner->scrollToIndex(3, 0.2);
    wait(0.5);
    EXPECT_EQ(scaleOf(3), 1);
    EXPECT_EQ(spinner->selectedIndex(), 3);
}

}  // namespace
