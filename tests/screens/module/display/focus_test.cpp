/*
 * Checks that focus follows the point where a touch begins: the bubble there and the bubble around
 * it are told "on", and those that lose focus are told "off".
 */
#include "screens/module/display/focus/focus.h"

#include "fixture.h"

namespace module::display::focus {
namespace {

struct Bubble final : Square, IFocusedItem {
    using Square::Square;
    DisplayObject* focusedDisplayObject() override { return this; }
    void updateFocusedStatus(bool focused) override { tell(focused ? "on" : "off"); }
};

using FocusTest = ScreenTest;

TEST_F(FocusTest, BelongsToWhatATouchBeganOnLast) {
    const auto swipe = [this](const Point& from) {
        stage_->touchBegan(1, from);
        // Goes far away before the end, to show that only the beginning of the touch counts.
        stage_->touchMoved(1, {900, 900});
        stage_->touchEnded(1, {900, 900});
        return told();
    };
    context_->configure<FocusConfig>();
    add<Bubble>("a", {0, 0});
    // The inner bubble stands at (200, 200) on the stage, so a touch at (250, 250) hits it and
    // focuses its parent as well.
    add<Bubble>("b", {200, 0})->addChild(make<Bubble>(log_, "inner", Point{0, 200}));
    EXPECT_EQ(told(), (Log{"a off", "b off", "inner off"}));

    EXPECT_EQ(swipe({50, 50}), Log{"a on"});
    EXPECT_EQ(swipe({50, 50}), Log{});
    EXPECT_EQ(swipe({250, 250}), (Log{"a off", "b on", "inner on"}));
    EXPECT_EQ(swipe({700, 700}), (Log{"b off", "inner off"}));
    EXPECT_EQ(swipe({50, 50}), Log{"a on"});
    closeScreen();
    EXPECT_EQ(told(), Log{"a off"});
}

}  // namespace
}  // namespace module::display::focus
