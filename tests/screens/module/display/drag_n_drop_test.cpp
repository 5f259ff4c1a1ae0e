/*
 * Drives drag and drop through touches on a stage and reads back, in order, what items, targets
 * and the start and end signals told the log. While an item is dragged, a picture of it lies on
 * the stage above the screen and follows the finger. Reading the log with told() also empties it,
 * so each check covers the steps since the last one.
 */
#include "screens/module/display/dragndrop/drag_n_drop.h"

#include "fixture.h"

namespace module::display::dragndrop {
namespace {

struct Apple final : Square, IDragItem {
    using Square::Square;
    DisplayObject* dragDisplayObject() override { return this; }
    Object* dragModel() override { return this; }
    bool canStartDrag() override { return free; }
    void dragStart() override {
        tell("starts");
        // The item stays on the stage but can't be seen or touched while its picture is dragged.
        // dragComplete() brings it back after a drop as well as after a return.
        setScale(0);
    }
    void dragComplete(IDragNDropResult& result) override {
        tell(result.succes() ? "is dropped" : "comes back");
        setScale(1);
    }
    bool free = true;
};

struct Mouth final : Square, IDropTarget {
    using Square::Square;
    DisplayObject* dropDisplayObject() override { return this; }
    bool canDrop(Object*) override { return hungry; }
    void dropEnter(Object*) override { tell("enter"); }
    void dropExit(Object*) override { tell("exit"); }
    void dragComplete(Object*) override { tell("eats"); }
    bool hungry = true;
};

class DragNDropTest : public ScreenTest {
protected:
    DragNDropTest() {
        context_->configure<DragNDropConfig>();
        // These share the log with the squares, which makes the order between signals and
        // callbacks visible.
        injector().get<NtfDragStarted>()->add(nullptr, [this] { log_.push_back("started"); });
        injector().get<NtfDragCompleted>()->add(nullptr, [this] { log_.push_back("completed"); });
        apple_ = add<Apple>("apple", {0, 0});
        pet_ = add<Mouth>("pet", {400, 0});
    }
    // The screen is child 0, so the first picture is child 1.
    DisplayObject& picture() const { return *stage_->childAt(1); }
    void dragOverThePet() {
        stage_->touchBegan(1, {20, 30});
        stage_->touchMoved(1, {450, 50});
        EXPECT_EQ(told(), (Log{"apple starts", "started", "pet enter"}));
    }

    // Both are owned by the screen, so they must not be used once it is closed.
    Apple* apple_;
    Mouth* pet_;
};

TEST_F(DragNDropTest, DroppedOnATargetItShrinksIntoIt) {
    dragOverThePet();
    // The picture hangs from the finger where it was grabbed, at 20, 30 inside the apple: 450 - 20
    // = 430 and 50 - 30 = 20.
    EXPECT_EQ(picture().parentBounds(), (Rectangle{430, 20, 100, 100}));
    stage_->touchEnded(1, {450, 50});
    EXPECT_EQ(told(), (Log{"pet eats", "apple is dropped", "pet exit", "completed"}));
    // Shrinking takes 0.1 seconds, so this is halfway. After the second half the picture is gone
    // and the screen is left alone.
    pass(0.05);
    EXPECT_NEAR(picture().scale(), 0.5, 1e-9);
    pass(0.05);
    EXPECT_EQ(stage_->numChildren(), 1);
}

TEST_F(DragNDropTest, ThePictureCoversTheItemOfAScaledScreen) {
    screen_->setScale(0.5);
    screen_->setPosition(100, 200);
    stage_->touchBegan(1, {110, 240});
    // The picture belongs to the stage, so it must take over the screen's scale and place: 100
    // units at 0.5 are 50.
    EXPECT_EQ(picture().parentBounds(), (Rectangle{100, 200, 50, 50}));
}

TEST_F(DragNDropTest, TheFirstTargetThatTakesItCounts) {
    add<Mouth>("behind", {450, 0});
    add<Mouth>("full", {700, 0})->hungry = false;
    dragOverThePet();
    // 480 lies in both the pet, 400 to 500, and the one behind, 450 to 550, yet nothing changes
    // hands. 520 is past the pet, and at 750 the full one refuses without being entered.
    stage_->touchMoved(1, {480, 50});
    stage_->touchMoved(1, {520, 50});
    stage_->touchMoved(1, {750, 50});
    EXPECT_EQ(told(), (Log{"pet exit", "behind enter", "behind exit"}));
}

TEST_F(DragNDropTest, ALockedItemLeavesTheTouchToOthers) {
    int touches = 0;
    screen_->on<TouchEvent>(nullptr, [&](TouchEvent&) { ++touches; });
    apple_->free = false;
    stage_->touchBegan(1, {20, 30});
    EXPECT_EQ(touches, 1);
    EXPECT_EQ(told(), Log{});
    apple_->free = true;
    stage_->touchBegan(2, {20, 30});
    // The count stays at 1, since a touch that starts a drag doesn't reach the screen.
    EXPECT_EQ(touches, 1);
}

TEST_F(DragNDropTest, ASecondFingerChangesNothing) {
    dragOverThePet();
    // Dragging had shrunk the apple to nothing. At full size the second finger can hit it at 50,
    // 50, while 800, 800 is empty space.
    apple_->setScale(1);
    for (const Point& place : {Point{50, 50}, Point{800, 800}}) {
        stage_->touchBegan(2, place);
        stage_->touchMoved(2, {600, 600});
        stage_->touchEnded(2, {600, 600});
    }
    EXPECT_EQ(told(), Log{});
    EXPECT_EQ(picture().x(), 450);
    stage_->touchEnded(1, {450, 50});
    EXPECT_EQ(told(), (Log{"pet eats", "apple is dropped", "pet exit", "completed"}));
}

TEST_F(DragNDropTest, TwoFingersDragTwoItems) {
    add<Apple>("pear", {0, 200});
    dragOverThePet();
    stage_->touchBegan(2, {50, 250});
    stage_->touchMoved(2, {700, 700});
    // Pictures lie in the order the drags began, and each follows its own finger.
    EXPECT_EQ(stage_->childAt(1)->x(), 450);
    EXPECT_EQ(stage_->childAt(2)->x(), 700);
    stage_->touchEnded(2, {700, 700});
    EXPECT_EQ(told(), (Log{"pear starts", "started", "pear comes back", "completed"}));
}

TEST_F(DragNDropTest, LetGoOutsideTheWindowItFliesBack) {
    dragOverThePet();
    stage_->touchMoved(1, {-980, 2030});
    stage_->touchEnded(1, {-980, 2030});
    EXPECT_EQ(told(), (Log{"pet exit", "apple comes back", "completed"}));
    pass(0.05);
    // Halfway home after 0.05 of 0.1 seconds: from -980 back to the grab point at 20, the middle
    // is -480.
    EXPECT_NEAR(picture().x(), -480, 1e-6);
    EXPECT_NEAR(picture().alpha(), 0.5, 1e-9);
}

TEST_F(DragNDropTest, ATouchThatTheSystemTakesAwayDropsNothing) {
    dragOverThePet();
    // The finger is still over the pet, but a cancelled touch must not feed it.
    stage_->touchCancelled(1);
    EXPECT_EQ(told(), (Log{"pet exit", "apple comes back", "completed"}));
}

TEST_F(DragNDropTest, AScreenThatClosesEndsTheDragOnce) {
    dragOverThePet();
    closeScreen();
    // Closing counts as letting go where the finger is, here over the pet. The touches that follow
    // find no drag left to end again.
    EXPECT_EQ(told(), (Log{"pet eats", "apple is dropped", "pet exit", "completed"}));
    stage_->touchMoved(1, {460, 60});
    stage_->touchEnded(1, {460, 60});
    pass(0.1);
    EXPECT_EQ(told(), Log{});
    EXPECT_EQ(stage_->numChildren(), 0);
}

TEST_F(DragNDropTest, ATargetThatHasLeftTheStageGetsNothing) {
    // Keeps the pet alive after its removal, so that it can still tell the log about the exit.
    const Ref<Mouth> pet = pet_;
    dragOverThePet();
    pet->removeFromParent(true);
    stage_->touchEnded(1, {450, 50});
    EXPECT_EQ(told(), (Log{"pet exit", "apple comes back", "completed"}));
}

}  // namespace
}  // namespace module::display::dragndrop
