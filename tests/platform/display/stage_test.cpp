#include "platform/display/stage.h"

#include <gtest/gtest.h>

#include "platform/display/box.h"

namespace {

using Phase = Touch::Phase;
using Log = std::vector<std::string>;

std::string text(const Touch& touch) {
    static const char* const names[] = {"hover", "began", "moved", "stationary", "ended"};
    return names[static_cast<int>(touch.phase)] + std::string(touch.cancelled ? " cancelled" : "") +
           " " + std::to_string(touch.tapCount);
}

struct StageTest : testing::Test {
    void SetUp() override {
        stage->addChild(group);
        listen(stage.get(), "stage");
        listen(group.get(), "group");
        listen(box, "box");
    }
    void listen(DisplayObject* object, const std::string& name) {
        object->on<TouchEvent>(nullptr, [this, object, name](TouchEvent& event) {
            const Touch* touch = event.touch(object);
            log.push_back(name + " " + (touch ? text(*touch) : "-"));
        });
    }
    Log takeLog() { return std::exchange(log, {}); }

    const Ref<Stage> stage = make<Stage>(1000, 1000);
    const Ref<Container> group = make<Container>();
    Box* box = addBox(*group, "box", 100, 100, 100, 100);
    Log log;
};

TEST_F(StageTest, TouchesKeepTheirTargetAndBubble) {
    stage->touchBegan(1, {150, 150});
    stage->touchMoved(1, {900, 900});
    stage->touchMoved(1, {900, 900});
    stage->touchEnded(1, {900, 900});
    stage->touchMoved(1, {1, 1});
    stage->touchBegan(1, {900, 900});
    EXPECT_EQ(log, (Log{"box began 1", "group began 1", "stage began 1", "box moved 0",
                        "group moved 0", "stage moved 0", "box ended 0", "group ended 0",
                        "stage ended 0", "stage began 1"}));
}

TEST_F(StageTest, TouchesTellWhereTheyAre) {
    group->setPosition(50, 0);
    group->setScale(2);
    Point now;
    Point before;
    box->on<TouchEvent>(nullptr, [&](TouchEvent& event) {
        now = event.touch(box)->location(*box);
        before = event.touch(box)->previousLocation(*box);
    });
    stage->touchBegan(1, {270, 220});
    stage->touchMoved(1, {290, 230});
    EXPECT_EQ(before, (Point{10, 10}));
    EXPECT_EQ(now, (Point{20, 15}));
}

TEST_F(StageTest, CountsTaps) {
    struct Step {
        const char* what;
        double wait;
        Point began;
        Point ended;
        int count;
    };
    const Step steps[] = {
        {"a tap", 1, {150, 150}, {155, 150}, 1},
        {"a quick second one", 0.2, {150, 150}, {150, 150}, 2},
        {"a third", 0.2, {150, 150}, {150, 150}, 3},
        {"a late one", 0.4, {150, 150}, {150, 150}, 1},
        {"elsewhere", 0.1, {180, 150}, {180, 150}, 1},
        {"a stroke", 1, {150, 150}, {180, 150}, 0},
        {"after a stroke", 0.1, {180, 150}, {180, 150}, 1},
    };
    for (const Step& each : steps) {
        SCOPED_TRACE(each.what);
        stage->advanceTime(each.wait);
        stage->touchBegan(0, each.began);
        takeLog();
        stage->touchEnded(0, each.ended);
        EXPECT_EQ(log.front(), "box ended " + std::to_string(each.count));
    }
}

TEST_F(StageTest, GoesOnWhenTheTargetLeaves) {
    stage->touchBegan(1, {150, 150});
    box->removeFromParent();
    takeLog();
    stage->touchMoved(1, {150, 160});
    EXPECT_EQ(takeLog(), (Log{"group moved 1", "stage moved 1"}));  // the box has ended
    stage->touchEnded(1, {150, 160});
    EXPECT_EQ(takeLog(), (Log{"group ended 1", "stage ended 1"}));
}

TEST_F(StageTest, FollowsSeveralFingers) {
    stage->touchBegan(1, {150, 150});
    stage->touchBegan(2, {900, 900});
    stage->touchBegan(3, {160, 160});
    takeLog();
    std::vector<int> ids;
    stage->on<TouchEvent>(nullptr, [&](TouchEvent& event) {
        for (const Touch& each : event.touches) ids.push_back(each.id);
    });
    stage->touchMoved(3, {160, 170});
    EXPECT_EQ(takeLog(), (Log{"box moved 1", "group moved 1", "stage moved 1"}));
    EXPECT_EQ(ids, (std::vector{3, 1, 2}));

    for (const int id : {1, 2, 3}) stage->touchCancelled(id);
    EXPECT_EQ(log.size(), 7u);
    EXPECT_EQ(log.back(), "stage ended cancelled 0");

    takeLog();
    stage->setMultiTouch(false);
    stage->touchBegan(1, {150, 150});
    stage->touchBegan(2, {150, 150});
    stage->touchMoved(2, {150, 160});
    stage->touchEnded(2, {150, 160});
    EXPECT_EQ(log.size(), 3u);
    stage->touchEnded(1, {150, 150});
    stage->touchBegan(2, {150, 150});
    EXPECT_EQ(log.size(), 9u);
}

TEST_F(StageTest, BeginsAnewWhenAnEndGotLost) {
    stage->touchBegan(1, {150, 150});
    takeLog();
    stage->touchBegan(1, {900, 900});
    EXPECT_EQ(log, (Log{"box ended cancelled 0", "group ended cancelled 0",
                        "stage ended cancelled 0", "stage began 1"}));
}

TEST_F(StageTest, TellsWhereTheMouseHovers) {
    stage->mouseHovers({150, 150});
    EXPECT_EQ(takeLog(), (Log{"box hover 0", "group hover 0", "stage hover 0"}));
    stage->mouseHovers({900, 900});
    EXPECT_EQ(takeLog(), (Log{"box -", "group -", "stage hover 0"}));

    // A pressed mouse that strayed still has to leave what it was pressed on.
    stage->touchBegan(0, {150, 150});
    stage->mouseHovers({1, 1});
    stage->touchEnded(0, {900, 900});
    takeLog();
    stage->mouseHovers({900, 901});
    EXPECT_EQ(takeLog(), (Log{"box -", "group -", "stage hover 0"}));

    // A resting mouse keeps nothing alive.
    stage->mouseHovers({150, 150});
    const Weak<Box> watched = box;
    box->removeFromParent();
    EXPECT_FALSE(watched);
}

TEST_F(StageTest, GivesTheFocusToOne) {
    Box* other = addBox(*group, "other", 300, 300);
    const auto note = [&](DisplayObject* object, DisplayEvent::Type type, const char* what) {
        object->on(type, nullptr, [this, object, what] { log.push_back(object->name() + what); });
    };
    for (Box* each : {box, other}) {
        note(each, DisplayEvent::Type::FocusIn, " in");
        note(each, DisplayEvent::Type::FocusOut, " out");
        note(each, DisplayEvent::Type::Key, " key");
    }
    box->on<TextEvent>(nullptr, [&](TextEvent& event) { log.push_back(event.input.text); });
    KeyInput key;
    stage->keyPressed(key);
    stage->setFocus(box);
    stage->setFocus(box);
    stage->keyPressed(key);
    stage->textEntered({"ü"});
    stage->setFocus(other);
    EXPECT_EQ(takeLog(), (Log{"box in", "box key", "ü", "box out", "other in"}));

    stage->touchBegan(1, {305, 305});
    EXPECT_EQ(stage->focus(), other);
    takeLog();
    stage->touchBegan(2, {900, 900});
    EXPECT_EQ(takeLog(), (Log{"other out", "stage began 1"}));
    stage->setFocus(box);
    group->removeFromParent();
    EXPECT_EQ(stage->focus(), nullptr);
    EXPECT_EQ(log.back(), "box out");
}

TEST_F(StageTest, TurnsTheWheelOverWhatLiesThere) {
    group->on<WheelEvent>(nullptr, [&](WheelEvent& event) {
        EXPECT_EQ(event.target, box);
        EXPECT_EQ(event.notches, (Point{0, -1}));
        log.push_back("wheel");
    });
    stage->wheelTurned({150, 150}, {0, -1});
    stage->wheelTurned({900, 150}, {0, -1});
    EXPECT_EQ(log, Log{"wheel"});
}

TEST_F(StageTest, StopsOnTheWay) {
    Slot slot = box->on<TouchEvent>(nullptr, [](TouchEvent& event) { event.stopPropagation(); });
    stage->touchBegan(1, {150, 150});
    EXPECT_EQ(takeLog(), Log{"box began 1"});
    slot.remove();
    stage->touchMoved(1, {151, 150});
    EXPECT_EQ(log.size(), 3u);
}

TEST_F(StageTest, TellsEachFrameToThoseWhoListen) {
    int frames = 0;
    const auto off = make<Box>();
    const Slot early = off->on(DisplayEvent::Type::EnterFrame, nullptr, [&](DisplayEvent& event) {
        EXPECT_EQ(event.data, Value(0.5));
        ++frames;
    });
    stage->advanceTime(0.5);
    EXPECT_EQ(frames, 0);
    group->addChild(off);
    Slot late = box->on(DisplayEvent::Type::EnterFrame, nullptr, [&] { off->removeFromParent(); });
    stage->advanceTime(0.5);
    EXPECT_EQ(frames, 1);
    stage->advanceTime(0.5);
    EXPECT_EQ(frames, 1);
    group->addChild(off);
    late.remove();
    stage->advanceTime(0.5);
    stage->advanceTime(0.5);
    EXPECT_EQ(frames, 3);
}

TEST_F(StageTest, IsDrawnOnlyAfterAChange) {
    const auto mask = make<Box>();
    box->setMask(mask);
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"moving", [&] { box->setX(7); }},
        {"adding", [&] { stage->addChild(make<Box>()); }},
        {"removing", [&] { stage->removeChild(stage->childAt(1)); }},
        {"moving a mask", [&] { mask->setX(7); }},
    };
    EXPECT_TRUE(stage->requiresRedraw());
    for (const auto& [what, change] : changes) {
        SCOPED_TRACE(what);
        stage->drawn();
        box->setX(box->x());
        stage->touchBegan(1, {5, 5});
        stage->advanceTime(1);
        EXPECT_FALSE(stage->requiresRedraw());
        change();
        EXPECT_TRUE(stage->requiresRedraw());
    }
}

TEST(StageEnd, SendsItsObjectsAway) {
    const int before = Object::livingCount();
    {
        auto stage = make<Stage>(10, 10);
        int left = 0;
        stage->objectRemoved.add(nullptr, [&] { ++left; });
        addBox(*stage, "a");
        addBox(*stage, "b");
        stage->touchBegan(0, {5, 5});
        stage = nullptr;
        EXPECT_EQ(left, 2);
    }
    EXPECT_EQ(Object::livingCount(), before);
}

}  // namespace
