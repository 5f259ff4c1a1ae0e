/*
 * Drives moves with simulated touches and checks where the object ends up and what the containers
 * are told. The fixture puts a bench on the screen, keeps the handle of the move that began last
 * and logs "ended" when a move is over. While a move is active the bench is hidden and a shadow
 * follows the finger. The expected points rest on the grip: the finger takes hold at (120, 130) of
 * a bench at (100, 100), so the corner stays 20 and 30 units behind it.
 */
#include "screens/module/display/movable/movable.h"

#include "fixture.h"

namespace module::display::movable {
namespace {

/// May stand anywhere in the upper half of the screen.
struct Bench final : Square, IMovableView {
    using Square::Square;
    DisplayObject* movableDisplayObject() override { return this; }
    Object* movableObject() override { return this; }
    bool canStartMove() override { return true; }
    std::optional<Polygon> movableBorder() override {
        return Polygon{{{0, 0}, {1000, 0}, {1000, 500}, {0, 500}}};
    }
};

struct Chest final : Square, IMovableContainer {
    using Square::Square;
    Container* movableDisplayObject() override { return this; }
    // The point is in the chest's own coordinates, so the same box serves chests that stand at
    // different places.
    bool movableHitTest(const Point& point) override {
        return Rectangle{0, 0, 100, 100}.contains(point);
    }
    bool canAcceptMovableObject(Object*) override { return open; }
    void movableObjectAdded(Object*, DisplayObject&) override { tell("added"); }
    void movableObjectRemoved(Object*, DisplayObject&) override { tell("removed"); }
    // A fixed answer marks a position that went through the container: the 7 turns up as the
    // shadow's x and again in the result.
    Point normalizeMovablePosition(Object*, const Point&) override { return {7, 8}; }
    void movaleObjectPlaced(const IMovableResult& result) override {
        tell(result.success && result.x == 7 ? "placed" : "not placed");
    }
    bool open = true;
};

class MovableTest : public ScreenTest {
protected:
    MovableTest() {
        context_->configure<MovableConfig>();
        injector().get<NtfMovableBegined>()->add(nullptr, [this](IMovableHandle& move) {
            move_ = &move;
            // Subscribes to each move anew, so a move that ended twice would log two lines.
            move.avaliable()->triggerSignal().add(nullptr, [this] { log_.push_back("ended"); });
        });
        bench_ = add<Bench>("bench", {100, 100});
    }
    void grab() { stage_->touchBegan(1, {120, 130}); }
    void moveTo(const Point& place) { stage_->touchMoved(1, place); }
    // An empty point will do, because the bench is expected where the last moveTo() took it.
    void letGo() { stage_->touchEnded(1, {}); }
    // Means the shadow only while a move is active and no container holds it; otherwise the
    // screen's last child is another view.
    DisplayObject& shadow() const { return *screen_->children().back(); }
    Point place() const { return {bench_->x(), bench_->y()}; }

    Ref<Bench> bench_;
    Ref<IMovableHandle> move_;
};

TEST_F(MovableTest, StaysWhereItIsPutDownInsideItsBorder) {
    bench_->setScale(2);
    grab();
    EXPECT_FALSE(bench_->visible());
    EXPECT_EQ(shadow().parentBounds(), bench_->parentBounds());
    // The corner would come to (300, 600), below the border's 500, so the shadow turns half
    // transparent and the bench stays put. Later (320, 520) gives (300, 490), which is inside.
    moveTo({320, 630});
    EXPECT_EQ(shadow().alpha(), 0.5);
    letGo();
    EXPECT_EQ(place(), (Point{100, 100}));

    grab();
    moveTo({320, 520});  // the finger is outside, the bench isn't
    EXPECT_EQ(shadow().alpha(), 1);
    letGo();
    EXPECT_EQ(place(), (Point{300, 490}));
    EXPECT_TRUE(bench_->visible());
    EXPECT_EQ(screen_->numChildren(), 1);
}

TEST_F(MovableTest, WhileItIsHeldTheFingerBelongsToTheScene) {
    Ref<ISuspended> longPress;
    // Holds each new move inactive until the suspension is released. Meanwhile the bench stays
    // visible and the finger's moves reach the screen.
    injector().get<NtfMovableBegined>()->add(
        nullptr, [&](IMovableHandle& move) { longPress = move.suspend(nullptr); });
    int scrolled = 0;
    screen_->on<TouchEvent>(nullptr, [&](TouchEvent& event) {
        scrolled += event.touches.front().phase == Touch::Phase::Moved;
    });
    grab();
    moveTo({200, 200});
    EXPECT_TRUE(bench_->visible());
    EXPECT_FALSE(move_->active()->triggerValue());
    letGo();
    longPress->release();  // too late
    EXPECT_TRUE(bench_->visible());
    EXPECT_EQ(place(), (Point{100, 100}));

    grab();
    longPress->release();
    EXPECT_TRUE(move_->active()->triggerValue());
    moveTo({220, 230});
    letGo();
    EXPECT_EQ(place(), (Point{200, 200}));
    // Counts the move made during the first hold; the one made after the release went to the bench
    // and not to the screen.
    EXPECT_EQ(scrolled, 1);
}

TEST_F(MovableTest, GoesFromContainerToContainer) {
    add<Chest>("first", {400, 800});
    Chest* second = add<Chest>("second", {500, 800});
    add<Chest>("shut", {600, 800})->open = false;
    grab();
    // The finger visits the first chest, the second, the shut one and the second again. The shut
    // one logs nothing, but going there still takes the shadow out of the second.
    for (const double x : {450, 550, 650, 550}) moveTo({x, 850});
    EXPECT_EQ(second->children().back()->x(), 7);
    letGo();
    EXPECT_EQ(told(), (Log{"first added", "first removed", "second added", "second removed",
                           "second added", "ended", "second placed"}));
    // The place in a chest is reported to the chest, and the bench's own position is left alone.
    EXPECT_EQ(place(), (Point{100, 100}));
}

TEST_F(MovableTest, ASecondFingerChangesNothing) {
    grab();
    // Shown again so that the second finger has the bench under it.
    bench_->setVisible(true);
    stage_->touchBegan(2, {150, 150});
    stage_->touchMoved(2, {400, 400});
    stage_->touchEnded(2, {400, 400});
    EXPECT_EQ(shadow().x(), 100);
    EXPECT_EQ(told(), Log{});
}

TEST_F(MovableTest, NothingMovesWhenItIsCalledOff) {
    const std::function<void()> ways[] = {[this] { move_->cancel(); },
                                          [this] { stage_->touchCancelled(1); },
                                          [this] {
                                              // Here letGo() ends the move, outside the border. In
                                              // the other two ways it is already over, and letGo()
                                              // must not log a second end.
                                              moveTo({-500, -500});
                                          }};
    for (const auto& callOff : ways) {
        grab();
        moveTo({300, 300});
        callOff();
        letGo();
        EXPECT_EQ(place(), (Point{100, 100}));
        EXPECT_EQ(told(), Log{"ended"});
    }
}

TEST_F(MovableTest, AScreenThatClosesEndsTheMoveOnce) {
    grab();
    moveTo({300, 300});
    closeScreen();
    moveTo({400, 400});
    letGo();
    EXPECT_EQ(told(), Log{"ended"});
}

}  // namespace
}  // namespace module::display::movable
