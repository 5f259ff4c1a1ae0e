/*
 * Exercises display helpers on a stage in virtual time, from depth sorting and disposal to
 * scrolling, cut-scene bars and fog. show() makes an object and puts it on the stage. pass()
 * counts milliseconds here, and pass(0) runs what was put off without moving time on, such as
 * handing the scrolled world to a scene. Other helpers are driven by advanceTime() on the stage,
 * on a clock or on the object itself.
 */
#include <numbers>

#include "screens/utils/display/change_container.h"
#include "screens/utils/display/children.h"
#include "screens/utils/display/cut_box.h"
#include "screens/utils/display/image_with_hole.h"
#include "screens/utils/display/release_on_tap.h"
#include "screens/utils/display/scroll_view.h"
#include "screens/utils/display/sprites.h"
#include "utils/comparison/z_ordering.h"
#include "utils/virtual_time.h"

namespace utils {
namespace {

class DisplayUtilsTest : public VirtualTimeTest {
protected:
    template <class Made, class... Args>
    Ref<Made> show(Args&&... args) {
        const auto made = make<Made>(std::forward<Args>(args)...);
        stage_->addChild(made);
        return made;
    }

    const Ref<Stage> stage_ = make<Stage>(2048, 1536);
};

TEST_F(DisplayUtilsTest, ShowsChildrenByName) {
    for (const char* name : {"a", "b", "a"}) show<Container>()->setName(name);
    showChild(*stage_, "a");
    for (const auto& each : childs(*stage_)) EXPECT_EQ(each->visible(), each->name() == "a");
}

TEST_F(DisplayUtilsTest, AnotherContainerLeavesThingsWhereTheyAre) {
    const auto from = show<Container>(), to = show<Container>(), thing = make<Container>();
    from->setX(100);
    to->setY(50);
    thing->setPosition(10, 10);
    from->addChild(thing);
    // The thing stands at (110, 10) on the stage, and the new parent's y of 50 is taken off.
    EXPECT_EQ(changeContainer(thing, *to), (Point{110, -40}));
}

TEST_F(DisplayUtilsTest, AWorldSortsByDepthAndThenFromTheTop) {
    struct Front final : Container, ZOrdering {
        int ZOrder() const override { return 1; }
    };
    const auto world = show<SpriteWithDeepSorting>();
    const Ref<DisplayObject> front = make<Front>(), low = make<Container>(),
                             high = make<Container>();
    low->setY(50);
    high->setY(20);
    // Front has the smallest y but the higher order, so it comes last; the other two go by y, 20
    // before 50.
    for (const auto& each : {front, low, high}) world->addChild(each);
    stage_->advanceTime(0.1);
    EXPECT_EQ(world->children(), (std::vector{high, low, front}));
}

TEST_F(DisplayUtilsTest, SpritesTurnOutliveTheirParentAndMask) {
    const auto wheel = make<RotateSprite>();
    wheel->setProperty("rotationTime", 1);
    wheel->setProperty("clockwise", false);
    wheel->advanceTime(0.25);
    // A quarter of a turn that takes one second, negative because it goes counterclockwise.
    EXPECT_DOUBLE_EQ(wheel->rotation(), -std::numbers::pi / 2);

    const auto parent = make<Container>();
    const auto tip = make<UndisposedSprite>();
    parent->addChild(tip);
    tip->addChild(wheel);
    // The tip shields itself and the wheel inside it from the parent's disposal, until
    // disposePlease() ends both.
    parent->dispose();
    EXPECT_FALSE(wheel->disposed());
    tip->disposePlease();
    EXPECT_TRUE(wheel->disposed());

    const auto photo = show<Quad>(200, 100);
    photo->setPosition(300, 300);
    // The ellipse fills the photo around (400, 350) with radii of 100 and 50. (310, 350) is 90
    // units from the centre and inside; for (310, 310) the squares give 0.81 + 0.64 = 1.45, beyond
    // 1, so the stage is hit instead.
    photo->setMask(make<EllipticMask>(photo.get()));
    EXPECT_EQ(stage_->hitTest({310, 350}), photo.get());
    EXPECT_EQ(stage_->hitTest({310, 310}), stage_.get());
}

TEST_F(DisplayUtilsTest, ATapOrFiveSecondsLetGo) {
    std::string released;
    for (const bool orInTime : {false, true}) {
        const auto tip =
            make<SuspendedWithCallback>([&, orInTime] { released += orInTime ? "T" : "t"; });
        // The test's own references end with each round of the loop, yet both have to go on
        // waiting. The capital T belongs to the one that also lets go after 5000 ms.
        const auto waiting = make<ReleaseOnTap>(*stage_, tip, orInTime);
    }
    // Hovering isn't a tap and releases nothing.
    stage_->mouseHovers({5, 5});
    pass(4999);
    EXPECT_EQ(released, "");
    pass(1);
    EXPECT_EQ(released, "T");
    stage_->touchBegan(1, {5, 5});
    EXPECT_EQ(released, "Tt");
}

TEST_F(DisplayUtilsTest, ScenesTakeTheWorldOneAfterAnother) {
    const auto scroller = show<Scroller>();
    scroller->setWidth(2400);
    scroller->setHeight(1536);
    const auto tree = make<Quad>(200, 200);
    tree->setX(1500);
    scroller->addChild(make<Quad>(2800, 1536));
    scroller->addChild(tree);
    const auto world = make<ScrollView>(scroller.get());
    std::vector<Ref<IScrollHandle>> scenes;
    const auto take = [&](const Ref<IScrollHandle>& handle) { scenes.push_back(handle); };
    const auto refused = [] { ADD_FAILURE(); };
    world->capture(nullptr, take, refused);
    // The owner is a temporary that dies with this statement, and its request lapses without
    // either callback.
    world->capture(make<Container>().get(), take, refused);  // it ends before its turn
    world->capture(nullptr, take, refused);
    EXPECT_TRUE(scenes.empty());

    pass(0);
    ASSERT_EQ(scenes.size(), 1u);
    EXPECT_FALSE(scroller->touchable());
    EXPECT_EQ(scenes[0]->x(), 0.5);
    EXPECT_DOUBLE_EQ(scenes[0]->getReleativePositionOf(*tree).x, 0.6);
    // The content is 400 units wider than the view (2800 - 2400), and a quarter of that is 100.
    scenes[0]->moveTo(0.25, NAN);
    EXPECT_EQ(scroller->scrollX(), 100);

    // The release hands the world to the next scene within the call, and take() then grows the
    // vector, so a copied reference holds the handle. The second release must not use up the next
    // scene's turn.
    Ref(scenes[0])->release();
    Ref(scenes[0])->release();
    ASSERT_EQ(scenes.size(), 2u);
    // A released handle moves nothing and reads as NaN, while the world stays locked for the scene
    // that now holds it.
    scenes[0]->moveTo(1, 1);
    EXPECT_TRUE(std::isnan(scenes[0]->x()));
    EXPECT_EQ(scroller->scrollX(), 100);
    EXPECT_FALSE(scroller->touchable());
    scenes[1]->release();
    EXPECT_TRUE(scroller->touchable());
}

TEST_F(DisplayUtilsTest, AWorldKeepsItsRelativePlaceWhenTheScreenChanges) {
    const auto scroller = show<Scroller>();
    const auto resize = [&](double width, double height) {
        scroller->setWidth(width);
        scroller->setHeight(height);
        stage_->validate();
        return Point{scroller->scrollX(), scroller->scrollY()};
    };
    scroller->addChild(make<Quad>(3000, 2000));
    resize(2000, 1500);
    const auto world = make<ScrollView>(scroller.get());
    pass(0);
    // The world begins at the middle of its width and the bottom of its height. This size leaves
    // 2000 and 1000 units to scroll, hence (1000, 1000).
    EXPECT_EQ(resize(1000, 1000), (Point{1000, 1000}));
    scroller->scrollTo(500, 250);
    // (500, 250) was a quarter of both ranges. Now 400 and 800 units are left to scroll, which
    // gives (100, 200).
    EXPECT_EQ(resize(2600, 1200), (Point{100, 200}));
    // Nothing is left to scroll at this size, yet the quarter is remembered and returns with the
    // next one.
    EXPECT_EQ(resize(3200, 2000), (Point{0, 0}));
    EXPECT_EQ(resize(1000, 1000), (Point{500, 250}));
}

TEST_F(DisplayUtilsTest, ScenesThatWaitForAWorldAreToldWhenItHasGone) {
    for (const std::string gone : {"world at once", "world", "view"}) {
        const auto scroller = show<Scroller>();
        Ref<ScrollView> view = make<ScrollView>(scroller.get());
        Ref<IScrollHandle> scene;
        int faults = 0;
        for (int i = 0; i < 3; ++i) {
            view->capture(
                nullptr, [&](const auto& handle) { scene = handle; }, [&] { ++faults; });
        }
        if (gone != "world at once") pass(0);
        if (gone == "view") {
            view = nullptr;
        } else {
            scroller->destroy();
        }
        pass(0);
        // A release may assign `scene` anew during the call and so drop the last reference to this
        // handle; the copy keeps it alive.
        if (scene) Ref(scene)->release();
        // If the world goes at once, all three requests fail. Otherwise the first already has its
        // handle, and the two that wait are told.
        EXPECT_EQ(faults, gone == "world at once" ? 3 : 2) << gone;
    }
}

TEST_F(DisplayUtilsTest, TheBarsOfACutSceneTellWhenTheyRest) {
    const auto clock = make<Clock>();
    const auto bars = show<CutBox>(216, 330, 0.4, clock);
    bars->setWidth(2048);
    bars->setHeight(1536);
    const auto state = [&] {
        return std::tuple(bars->childAt(0)->y(), bars->childAt(1)->y(),
                          bars->ready()->triggerValue(), bars->clear()->triggerValue());
    };
    bars->setActive(true);
    clock->advanceTime(0.2);
    // Half of the 0.4 s has passed: the top bar has come 108 of its 216 units, and the lower one
    // 165 of 330, so 1536 - 165 = 1371. Neither trigger changes before the bars have fully
    // arrived.
    EXPECT_EQ(state(), std::tuple(-108, 1371, false, true));
    clock->advanceTime(0.2);
    EXPECT_EQ(state(), std::tuple(0, 1206, true, false));
    bars->setActive(false);
    clock->advanceTime(0.4);
    EXPECT_EQ(state(), std::tuple(-216, 1536, false, true));
    // Bars at rest leave the clock.
    EXPECT_FALSE(clock->contains(bars.get()));
}

TEST_F(DisplayUtilsTest, TheFogClosesAroundItsHole) {
    const auto fog = make<ImageWithHole>(Texture::empty(128, 128), Rectangle{16, 16, 96, 96});
    fog->setWidth(2048);
    fog->setHeight(1536);
    fog->setHole({-50, -50, 100, 100});
    fog->setHole({512, 256, 192, 96});
    // The hole's own picture comes first, then the strips above, below, left and right of it. The
    // right one starts at 512 + 192 = 704 and is 2048 - 704 = 1344 wide.
    const Rectangle pieces[] = {{512, 256, 192, 96},
                                {0, 0, 2048, 256},
                                {0, 352, 2048, 1184},
                                {0, 256, 512, 96},
                                {704, 256, 1344, 96}};
    for (int i = 0; i < 5; ++i) {
        const Rectangle piece = fog->childAt(i)->parentBounds();
        EXPECT_EQ((Point{piece.x, piece.y}), (Point{pieces[i].x, pieces[i].y}));
        EXPECT_NEAR(piece.width, pieces[i].width, 1e-9);
        EXPECT_NEAR(piece.height, pieces[i].height, 1e-9);
    }
}

}  // namespace
}  // namespace utils
