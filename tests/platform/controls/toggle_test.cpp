#include "platform/controls/toggle.h"

#include <gtest/gtest.h>

#include "platform/display/drawing.h"

namespace {

struct ToggleTest : testing::Test {
    void SetUp() override { useFonts(); }
    void tap(const DisplayObject& object) {
        const Point place = object.bounds(nullptr).centre();
        stage->touchBegan(1, place);
        stage->touchEnded(1, place);
    }
    const Ref<Stage> stage = make<Stage>(1000, 1000);
};

TEST_F(ToggleTest, TellsTheClickBeforeTheChange) {
    const auto box = make<CheckBox>("Sound");
    stage->addChild(box);
    std::string log;
    const auto note = [&](char what) {
        return [&log, what, box = box.get()] {
            log += what + std::string(box->selected() ? "+" : "-");
        };
    };
    box->on(DisplayEvent::Type::Triggered, nullptr, note('t'));
    box->on(DisplayEvent::Type::Change, nullptr, note('c'));
    box->clicked.add(nullptr, note('k'));
    tap(*box);
    tap(*box);
    box->setSelected(false);
    EXPECT_EQ(log, "t-c+k+t+c-k-");
}

TEST_F(ToggleTest, AGroupKeepsOneSelected) {
    const auto group = make<ToggleGroup>();
    std::vector<int> changes;
    group->changed.add(nullptr, [&](int index) { changes.push_back(index); });
    std::vector<Ref<Toggle>> toggles = {make<Radio>("a"), make<Radio>("b"),
                                        make<Toggle>(nullptr, "c")};
    for (size_t i = 0; i < toggles.size(); ++i) {
        toggles[i]->setY(static_cast<double>(i) * 100);
        stage->addChild(toggles[i]);
        group->add(toggles[i]);
    }
    for (size_t index : {1u, 1u, 2u, 2u}) tap(*toggles[index]);
    EXPECT_EQ(changes, (std::vector{0, 1, 2}));
    EXPECT_EQ(group->selectedIndex(), 2);
    EXPECT_TRUE(toggles[2]->selected());
    EXPECT_FALSE(toggles[1]->selected());
}

}  // namespace
