/*
 * Checks how display objects behave as a tree: where they lie in each other's spaces, how children
 * are ordered, what a touch hits, which events travel where, and how long objects live. The tests
 * build small trees of containers and boxes, change them and compare what can be seen from
 * outside. Those with many variants run a table of cases, building fresh objects for each case so
 * that none inherits another's changes. Where the order of calls matters, listeners write strings
 * into a Log that is compared as a whole.
 */
#include "platform/display/display_object.h"

#include <gtest/gtest.h>

#include <numbers>

#include "platform/core/error.h"
#include "platform/display/box.h"
#include "platform/display/stage.h"

namespace {

using Type = DisplayEvent::Type;
using Log = std::vector<std::string>;
// In radians. A quarter turn swaps width and height, so the expected bounds stay whole numbers.
constexpr double QUARTER = std::numbers::pi / 2;

// Compares with a tolerance, because the cosine of a rounded quarter turn is not exactly 0 and
// leaves tiny remainders in the bounds.
void expectNear(const Rectangle& found, const Rectangle& expected) {
    EXPECT_NEAR(found.x, expected.x, 1e-9);
    EXPECT_NEAR(found.y, expected.y, 1e-9);
    EXPECT_NEAR(found.width, expected.width, 1e-9);
    EXPECT_NEAR(found.height, expected.height, 1e-9);
}

// Joins the names without a separator, so children with names of one letter read as their order,
// "bcad" for instance. An empty container gives an empty string.
std::string names(const Container& container) {
    std::string result;
    for (const auto& each : container.children()) result += each->name();
    return result;
}

TEST(DisplayObject, MeasuresItsPlaceInItsParent) {
    struct Case {
        const char* what;
        std::function<void(Box&)> change;
        Rectangle expected;
    };
    // Each change starts from a box of 20 by 10 at the origin, and the expected rectangle is what
    // it then covers in its parent's space.
    const Case cases[] = {
        {"as made", [](Box&) {}, {0, 0, 20, 10}},
        {"moved", [](Box& box) { box.setPosition(5, 7); }, {5, 7, 20, 10}},
        {"by its centre", [](Box& box) { box.alignPivot(); }, {-10, -5, 20, 10}},
        {"turned, then moved",
         [](Box& box) {
             // The turn takes (x, y) to (-y, x), so the box covers x from -10 to 0 and y from 0 to
             // 20. Moving it by 30 puts its left edge at 20.
             box.setRotation(QUARTER);
             box.setX(30);
         },
         {20, 0, 10, 20}},
        {"turned about its pivot, then stretched",
         [](Box& box) {
             // The stretch is set last but applies along the box's own x axis, before the turn.
             // Around the pivot the box covers -20 to 20 by -5 to 5, and turning swaps these into
             // a width of 10 and a height of 40.
             box.alignPivot();
             box.setRotation(QUARTER);
             box.setScaleX(2);
         },
         {-5, -20, 10, 40}},
        {"given a size", [](Box& box) { box.setWidth(50), box.setHeight(5); }, {0, 0, 50, 5}},
        {"given a size while mirrored",
         [](Box& box) {
             // Setting the width must keep the sign of the scale: 50 over 20 gives -2.5, so the
             // box still extends to the left, from -50 to 0.
             box.setScaleX(-1);
             box.setWidth(50);
         },
         {-50, 0, 50, 10}},
        {"given a size out of nothing",
         [](Box& box) {
             // After this the scale is 0, so the next width cannot be reached by multiplying with
             // the ratio of new to current width. The unscaled width of 20 has to be found in
             // another way.
             box.setWidth(0);
             box.setWidth(30);
         },
         {0, 0, 30, 10}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        const auto box = make<Box>(20, 10);
        each.change(*box);
        expectNear(box->parentBounds(), each.expected);
    }
}

TEST(DisplayObject, ConvertsBetweenSpaces) {
    const auto root = make<Container>();
    const auto left = make<Container>();
    const auto right = make<Container>();
    root->addChild(left);
    root->addChild(right);
    left->setPosition(100, 0);
    right->setPosition(0, 50);
    right->setScale(2);
    Box* box = addBox(*left, "box", 10, 10);

    expectNear(box->bounds(nullptr), {110, 10, 10, 10});
    expectNear(box->bounds(left.get()), {10, 10, 10, 10});
    // From the root's space to that of right, the offset comes off first and then the scale: (110
    // - 0) / 2 = 55, (10 - 50) / 2 = -20, and a size of 10 / 2 = 5.
    expectNear(box->bounds(right.get()), {55, -20, 5, 5});
    expectNear(box->bounds(box), {0, 0, 10, 10});
    // The offsets of box and left add up: 1 + 10 + 100 = 111 and 2 + 10 + 0 = 12.
    EXPECT_EQ(box->localToGlobal({1, 2}), (Point{111, 12}));
    EXPECT_EQ(right->globalToLocal({4, 54}), (Point{2, 2}));

    // A container is as small as its children allow, also when it is turned.
    left->setRotation(QUARTER / 2);
    // The two turns cancel out, so the box stands upright in the root. Bounding it in left's space
    // first would give a square of about 14.1, which would grow to 20 when turned again. Only
    // measuring the child's corners directly in the parent's space gives 10.
    box->setRotation(-QUARTER / 2);
    expectNear({0, 0, left->width(), left->height()}, {0, 0, 10, 10});
    // What is scaled to nothing takes no room.
    addBox(*left, "hidden", 1000, 1000)->setScale(0);
    expectNear({0, 0, left->width(), left->height()}, {0, 0, 10, 10});
}

// Follows one row of four children through a chain of moves, so each expected string depends on
// all the steps before it.
TEST(Container, KeepsItsChildrenInOrder) {
    const auto container = make<Container>();
    const auto other = make<Container>();
    for (const char* name : {"a", "b", "c", "d"}) addBox(*container, name);
    const auto child = [&](const char* name) { return container->childByName(name); };

    // The index is the place the child has afterwards, counted without its old place: "a" leaves
    // "bcd" and goes in at 2, which gives "bcad".
    container->setChildIndex(child("a"), 2);
    EXPECT_EQ(names(*container), "bcad");
    container->setChildIndex(child("d"), 0);
    EXPECT_EQ(names(*container), "dbca");
    // Adding a child that is already there does not duplicate it but moves it to the end.
    container->addChild(child("b"));
    EXPECT_EQ(names(*container), "dcab");
    // A child has one parent at a time, so adding it here takes it out of the first container.
    other->addChild(child("c"));
    EXPECT_EQ(names(*container) + "|" + names(*other), "dab|c");
    container->addChildAt(other->childAt(0), 1);
    EXPECT_EQ(names(*container) + "|" + names(*other), "dcab|");
    container->removeChildAt(0);
    EXPECT_EQ(names(*container), "cab");

    child("a")->setY(20);
    child("b")->setY(10);
    const auto byHeight = [](const DisplayObject& a, const DisplayObject& b) {
        return a.y() < b.y();
    };
    container->sortChildren(byHeight);
    EXPECT_EQ(names(*container), "cba");
    // Sorting what is already in order must not count as a change, so the global counter stays as
    // it was.
    const uint64_t before = DisplayObject::changes();
    container->sortChildren(byHeight);
    EXPECT_EQ(DisplayObject::changes(), before);

    // Three children are left, so 2 is the last valid index.
    EXPECT_THROW(container->childAt(3), RangeError);
    other->addChild(container);
    // The container is already inside other, so this would close a circle in the tree and has to
    // be refused.
    EXPECT_THROW(container->addChild(other), Error);
    // The search goes deeper than direct children: "b" is a child of container, which is itself a
    // child of other.
    EXPECT_EQ(other->findByName("b"), child("b"));
    EXPECT_EQ(other->findByName("x"), nullptr);
}

TEST(DisplayObject, IsHitWhereItShows) {
    // An empty name in hit stands for no object at all.
    struct Case {
        const char* what;
        std::function<void(Container& root, Box& below, Box& above)> change;
        Point place;
        const char* hit;
    };
    // The box below covers 0 to 30 on both axes and the one above 10 to 20, so (15, 15) lies in
    // both and (5, 5) only in the lower. An alpha of 0 does not keep a box from being hit, while
    // being hidden, untouchable or scaled to 0 does. A mask without a parent is placed in the
    // space of what it masks: 3 by 3 there is 10 to 13 in the root, which holds (12, 12) but not
    // (15, 15).
    const Case cases[] = {
        {"the upper one", [](Container&, Box&, Box&) {}, {15, 15}, "above"},
        {"the one below, beside it", [](Container&, Box&, Box&) {}, {5, 5}, "below"},
        {"nothing outside", [](Container&, Box&, Box&) {}, {35, 5}, ""},
        {"through an untouchable one",
         [](Container&, Box&, Box& above) { above.setTouchable(false); },
         {15, 15},
         "below"},
        {"through a hidden one",
         [](Container&, Box&, Box& above) { above.setVisible(false); },
         {15, 15},
         "below"},
        {"through one of scale 0",
         [](Container&, Box&, Box& above) { above.setScaleY(0); },
         {15, 15},
         "below"},
        {"a transparent one",
         [](Container&, Box&, Box& above) { above.setAlpha(0); },
         {15, 15},
         "above"},
        {"a whole group",
         [](Container& root, Box&, Box&) { root.setTouchGroup(true); },
         {15, 15},
         "root"},
        {"nothing in an untouchable group",
         [](Container& root, Box&, Box&) { root.setTouchable(false); },
         {15, 15},
         ""},
        {"inside a mask of its own space",
         [](Container&, Box&, Box& above) { above.setMask(make<Box>(3, 3)); },
         {12, 12},
         "above"},
        {"outside a mask of its own space",
         [](Container&, Box&, Box& above) { above.setMask(make<Box>(3, 3)); },
         {15, 15},
         "below"},
        {"inside a mask that stands beside it, and not the mask",
         [](Container& root, Box&, Box& above) {
             // This mask is a child of the root, so it is placed in the root's space and covers 14
             // to 18, wherever the masked box stands.
             Box* mask = addBox(root, "mask", 14, 14, 4, 4);
             // Being untouchable must not stop it from working as a mask: (15, 15) still reaches
             // the box through it.
             mask->setTouchable(false);
             above.setMask(mask);
         },
         {15, 15},
         "above"},
        {"outside a mask that stands beside it",
         [](Container& root, Box&, Box& above) {
             // (12, 12) is within the upper box but outside the mask, so the hit falls through to
             // the lower one.
             above.setMask(addBox(root, "mask", 14, 14, 4, 4));
         },
         {12, 12},
         "below"},
        {"a mask that serves no more",
         [](Container& root, Box&, Box& above) {
             above.setMask(addBox(root, "mask", 14, 14, 4, 4));
             // Once released, the mask is an ordinary child again. It was added last and so lies
             // on top, and takes the hit itself.
             above.setMask(nullptr);
         },
         {15, 15},
         "mask"},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        const auto root = make<Container>();
        root->setName("root");
        Box* below = addBox(*root, "below", 0, 0, 30, 30);
        Box* above = addBox(*root, "above", 10, 10, 10, 10);
        each.change(*root, *below, *above);
        const DisplayObject* hit = root->hitTest(each.place);
        EXPECT_EQ(hit ? hit->name() : "", each.hit);
    }
}

TEST(DisplayObject, TellsOfItsWayThroughTheTree) {
    const auto stage = make<Stage>(100, 100);
    const auto group = make<Container>();
    Box* box = addBox(*group, "box");
    Log log;
    // Logs the four events of the tree for one object, and notes whether the event's target had a
    // stage at that moment. Since added and removed also travel up, an ancestor logs them for its
    // descendants too.
    const auto listen = [&](DisplayObject* object, const std::string& name) {
        const std::pair<Type, const char*> types[] = {{Type::Added, "added"},
                                                      {Type::Removed, "removed"},
                                                      {Type::AddedToStage, "reached"},
                                                      {Type::RemovedFromStage, "left"}};
        for (const auto& [type, what] : types) {
            // Both strings are copied into the listener, because the name passed to listen may be
            // a temporary that is gone when the event comes.
            object->on(type, nullptr, [&log, name, what = std::string(what)](DisplayEvent& event) {
                log.push_back(name + " " + what + (event.target->stage() ? "" : " offstage"));
            });
        }
    };
    listen(stage.get(), "stage");
    listen(group.get(), "group");
    listen(box, "box");
    stage->objectAdded.add(nullptr,
                           [&](DisplayObject& object) { log.push_back("+" + object.name()); });
    stage->objectRemoved.add(nullptr,
                             [&](DisplayObject& object) { log.push_back("-" + object.name()); });

    stage->addChild(group);
    // Added is sent and travels up before the group belongs to the stage, hence "offstage". Only
    // then is each object reported, parent before child, first by the stage's objectAdded and then
    // by its own event. The group has no name, which leaves a bare "+".
    EXPECT_EQ(log, (Log{"group added offstage", "stage added offstage", "+", "group reached",
                        "+box", "box reached"}));
    log.clear();
    group->removeFromParent();
    // On the way out everything is told while the stage can still be reached, so nothing is
    // "offstage" here. The stage is cleared by the time the call returns.
    EXPECT_EQ(log, (Log{"group removed", "stage removed", "-", "group left", "-box", "box left"}));
    EXPECT_EQ(box->stage(), nullptr);
    // Only the link between group and stage is cut; the subtree below the group stays together.
    EXPECT_EQ(box->parent(), group.get());
}

// Lets a listener remove or move the box in the middle of the very operation that it is told of.
// The tree must end up consistent, and the child inside the box must be told of each arrival and
// departure no more than once.
TEST(DisplayObject, MayBeMovedOrRemovedByThoseWhoAreTold) {
    struct Case {
        const char* what;
        Type type;
        std::function<void(DisplayObject& box, Container& other)> reaction;
        const char* where;
        int reached;
        int left;
    };
    const auto remove = [](DisplayObject& box, Container&) { box.removeFromParent(); };
    const auto move = [](DisplayObject& box, Container& other) { other.addChild(&box); };
    // The two numbers count how often the inner child reached and left the stage. A box removed
    // while being added, or on its own arrival, never gets its child there, so both stay 0. A box
    // moved while being removed leaves once and arrives twice, first in first and then in other.
    const Case cases[] = {
        {"removed when added", Type::Added, remove, "nowhere", 0, 0},
        {"removed when on stage", Type::AddedToStage, remove, "nowhere", 0, 0},
        {"removed when removed", Type::Removed, remove, "nowhere", 1, 1},
        {"removed when leaving", Type::RemovedFromStage, remove, "nowhere", 1, 1},
        {"moved when removed", Type::Removed, move, "other", 2, 1},
        {"moved when leaving", Type::RemovedFromStage, move, "other", 2, 1},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        const auto stage = make<Stage>(100, 100);
        const auto first = make<Container>();
        const auto other = make<Container>();
        stage->addChild(first);
        stage->addChild(other);
        const auto box = make<Container>();
        addBox(*box, "inner");
        int reached = 0;
        int left = 0;
        // The box itself is left out of the counts, so that only its inner child is counted.
        stage->objectAdded.add(nullptr,
                               [&](DisplayObject& object) { reached += &object != box.get(); });
        stage->objectRemoved.add(nullptr,
                                 [&](DisplayObject& object) { left += &object != box.get(); });
        // The listener removes itself before it reacts, because the reaction can send the same
        // event again and would otherwise call it without end.
        Slot slot = box->on(each.type, nullptr, [&] {
            slot.remove();
            each.reaction(*box, *other);
        });
        first->addChild(box);
        // If the listener has already taken the box away during the adding, there is nothing left
        // to remove.
        if (box->parent() == first.get()) first->removeChild(box.get());
        EXPECT_EQ(std::string(box->parent() == other.get() ? "other"
                              : box->parent()              ? "?"
                                                           : "nowhere"),
                  each.where);
        EXPECT_EQ(reached, each.reached);
        EXPECT_EQ(left, each.left);
        // Whatever the listener did, having a stage must go with having a parent, and the inner
        // child must agree with the box.
        EXPECT_EQ(box->stage() != nullptr, box->parent() != nullptr);
        EXPECT_EQ(box->childAt(0)->stage(), box->stage());
    }
}

TEST(DisplayObject, SendsEventsUpTheTreeUntilStopped) {
    struct Case {
        const char* what;
        // A pointer to the method that stops the event, or null to let it pass.
        void (DisplayEvent::*stop)();
        Log expected;
    };
    // stopPropagation still lets the other listeners of the same object run and only keeps the
    // event from the parent. stopImmediatePropagation also skips the listeners that are left on
    // the same object.
    const Case cases[] = {{"not stopped", nullptr, {"box 1", "box 2", "root"}},
                          {"stopped", &DisplayEvent::stopPropagation, {"box 1", "box 2"}},
                          {"stopped at once", &DisplayEvent::stopImmediatePropagation, {"box 1"}}};
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        const auto root = make<Container>();
        Box* box = addBox(*root, "box");
        Log log;
        box->on(Type::Triggered, nullptr, [&](DisplayEvent& event) {
            log.push_back("box 1");
            if (each.stop) (event.*each.stop)();
        });
        box->on(Type::Triggered, nullptr, [&] { log.push_back("box 2"); });
        root->on(Type::Triggered, nullptr, [&](DisplayEvent& event) {
            log.push_back("root");
            // The target stays the object that sent the event, while currentTarget follows the
            // object whose listeners are running.
            EXPECT_EQ(event.target, box);
            EXPECT_EQ(event.currentTarget, root.get());
        });
        box->dispatch(Type::Triggered, true);
        EXPECT_EQ(log, each.expected);
    }
}

// Removes and disposes the box from within its own listener, while the dispatch that called it is
// still running.
TEST(DisplayObject, EndsInsideItsOwnEvents) {
    const auto root = make<Container>();
    Box* box = addBox(*root, "box");
    const Weak<Box> watched = box;
    int calls = 0;
    box->on(Type::Triggered, nullptr, [&] {
        ++calls;
        box->removeFromParent(true);
        // The weak reference already reads as empty, yet the object must stay usable until its
        // event is over, which the name shows.
        EXPECT_FALSE(watched);
        EXPECT_EQ(box->name(), "box");
    });
    box->on(Type::Triggered, nullptr, [&] { ++calls; });
    root->on(Type::Triggered, nullptr, [&] { ++calls; });
    box->dispatch(Type::Triggered, true);
    // Besides the first listener, exactly one of the other two still runs.
    EXPECT_EQ(calls, 2);
}

// Keeps an object alive after its disposal and takes it into use again, as a pool would.
TEST(DisplayObject, IsDisposedApartFromDeletion) {
    class Pooled final : public DisplayObject {
    public:
        explicit Pooled(Log& log) : log_(log) {}
        Rectangle ownBounds() const override { return {}; }
        void render(Painter&) override {}
        void dispose() override {
            // Disposing twice must do nothing the second time. The base goes first, so that
            // disposed() already holds when the object leaves its parent.
            if (disposed()) return;
            DisplayObject::dispose();
            log_.push_back("pooled");
            // This changes the parent's list of children while the parent may be going through it
            // to dispose them, which Container has to withstand.
            removeFromParent();
        }
        void reuse() { resetToDefaults(); }

    private:
        Log& log_;
    };
    // Declared before the objects that hold a reference to it, so it is destroyed after them.
    Log log;
    const auto root = make<Container>();
    const auto pooled = make<Pooled>(log);
    pooled->setX(5);
    pooled->on(Type::Change, nullptr, [&] { log.push_back("change"); });
    root->addChild(pooled);
    addBox(*root, "box");
    // Disposing the root disposes its children as well. Pooled leaves it on the way, so the box is
    // then child 0.
    root->dispose();
    root->dispose();
    pooled->dispose();
    // Disposal has dropped the listeners, so "change" never appears in the log.
    pooled->dispatch(Type::Change);
    EXPECT_EQ(log, Log{"pooled"});
    EXPECT_EQ(pooled->parent(), nullptr);
    EXPECT_TRUE(root->childAt(0)->disposed());

    // The reset clears the disposed state along with the position, so the next dispose() runs in
    // full and logs a second time.
    pooled->reuse();
    EXPECT_FALSE(pooled->disposed());
    EXPECT_EQ(pooled->x(), 0);
    pooled->dispose();
    EXPECT_EQ(log, (Log{"pooled", "pooled"}));
}

TEST(DisplayObject, OutlivesItsParent) {
    auto root = make<Container>();
    // This reference keeps the box alive when the root goes, so its pointer to the parent has to
    // be cleared or it would dangle.
    const Ref<Box> box = addBox(*root, "box");
    root = nullptr;
    EXPECT_EQ(box->parent(), nullptr);
    EXPECT_EQ(box->localToGlobal({1, 1}), (Point{1, 1}));
}

TEST(DisplayObject, HasPropertiesByName) {
    const auto box = make<Box>(20, 10);
    const std::pair<const char*, Value> written[] = {{"x", 1},           {"y", 2},
                                                     {"width", 40},      {"height", 5},
                                                     {"rotation", 0},    {"alpha", 0.5},
                                                     {"pivotX", 3},      {"pivotY", 4},
                                                     {"scaleX", 3},      {"scaleY", 4},
                                                     {"visible", false}, {"touchable", false},
                                                     {"name", "n"},      {"blendMode", "none"}};
    for (const auto& [name, value] : written) {
        SCOPED_TRACE(name);
        // Each value is read back before the next is written, since they affect each other: the
        // width of 40 would be 60 once scaleX is 3.
        box->setProperty(name, value);
        EXPECT_EQ(box->getProperty(name), value);
    }
    EXPECT_EQ(box->blendMode(), BlendMode::None);
    EXPECT_THROW(box->setProperty("blendMode", "odd"), Error);
}

}  // namespace
