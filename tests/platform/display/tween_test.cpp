#include "platform/display/tween.h"

#include <gtest/gtest.h>

#include "platform/core/error.h"
#include "platform/display/box.h"

namespace {

using Log = std::vector<std::string>;

struct Owner final : virtual Object {};

struct TweenTest : testing::Test {
    void tick(int ticks, double seconds = 0.25) {
        for (int i = 0; i < ticks; ++i) clock->advanceTime(seconds);
    }
    const Ref<Clock> clock = make<Clock>();
    const Ref<Box> box = make<Box>(20, 10);
    Log log;
};

TEST_F(TweenTest, TakesEachPropertyToItsEnd) {
    struct Case {
        Tween::Property property;
        const char* name;
        double end, half;
    };
    const Case cases[] = {{Tween::X, "x", 8, 4},
                          {Tween::Y, "y", 8, 4},
                          {Tween::Scale, "scaleY", 3, 2},
                          {Tween::ScaleX, "scaleX", 3, 2},
                          {Tween::ScaleY, "scaleY", 3, 2},
                          {Tween::Rotation, "rotation", 1, 0.5},
                          {Tween::Alpha, "alpha", 0, 0.5},
                          {Tween::Width, "width", 40, 30},
                          {Tween::Height, "height", 20, 15}};
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        const auto target = make<Box>(20, 10);
        const auto tween = make<Tween>(target.get(), 0.5);
        tween->animate(each.property, each.end);
        clock->add(tween);
        tick(1);
        EXPECT_NEAR(target->getProperty(each.name).toNumber(), each.half, 1e-12);
        tick(1);
        EXPECT_EQ(target->getProperty(each.name).toNumber(), each.end);
        EXPECT_TRUE(tween->complete());
        EXPECT_FALSE(clock->contains(tween.get()));
    }
}

TEST_F(TweenTest, StartsFromWhereItsTargetIsThen) {
    const auto second = make<Tween>(box.get(), 1);
    second->animate(Tween::X, 0);
    const auto first = make<Tween>(box.get(), 1);
    first->animate(Tween::X, 20).setDelay(0.5).setNext(second);
    clock->add(first);
    tick(2);
    box->setX(10);
    tick(2);
    EXPECT_EQ(box->x(), 15);
    tick(2);
    EXPECT_EQ(box->x(), 20);
    tick(2);
    EXPECT_EQ(box->x(), 10);
    tick(2);
    EXPECT_EQ(box->x(), 0);
}

TEST_F(TweenTest, RepeatsAndReturns) {
    struct Case {
        const char* what;
        int runs;
        bool reverse;
        double pause;
        std::vector<double> xs;
    };
    const Case cases[] = {
        {"three runs", 3, false, 0, {2, 4, 2, 4, 2, 4, 4}},
        {"there and back", 2, true, 0, {2, 4, 2, 0, 0}},
        {"for ever", 0, true, 0, {2, 4, 2, 0, 2, 4, 2, 0}},
        {"with a pause", 2, false, 0.25, {2, 4, 4, 2, 4, 4}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        const auto target = make<Box>();
        const auto tween = make<Tween>(target.get(), 0.5);
        tween->animate(Tween::X, 4).setRepeatCount(each.runs).setReverse(each.reverse);
        tween->setRepeatDelay(each.pause);
        clock->add(tween);
        std::vector<double> xs;
        for (size_t i = 0; i < each.xs.size(); ++i) {
            tick(1);
            xs.push_back(target->x());
        }
        EXPECT_EQ(xs, each.xs);
        EXPECT_EQ(tween->complete(), each.runs != 0);
    }
}

TEST_F(TweenTest, TellsHowItGoes) {
    const auto tween = make<Tween>(box.get(), 0.5);
    tween->animate(Tween::X, 4)
        .setDelay(0.25)
        .setRepeatCount(2)
        .onStart(nullptr, [&] { log.push_back("start"); })
        .onUpdate(nullptr, [&] { log.push_back(std::to_string(tween->progress()).substr(0, 3)); })
        .onRepeat(nullptr, [&] { log.push_back("repeat"); })
        .onComplete(nullptr, [&] { log.push_back("complete"); });
    clock->add(tween);
    tick(8);
    EXPECT_EQ(log, (Log{"start", "0.5", "1.0", "repeat", "0.5", "1.0", "complete"}));
}

TEST_F(TweenTest, LandsOnTheEndInOneGreatStep) {
    const auto tween = make<Tween>(box.get(), 0.5, easing::easeOutElastic);
    tween->animate(Tween::X, 0.1).animate(Tween::Y, 4).setDelay(3).setRepeatCount(3);
    tween->onComplete(nullptr, [&] { log.push_back("complete"); });
    clock->add(tween);
    tick(1, 10000);
    EXPECT_EQ(box->x(), 0.1);
    EXPECT_EQ(log, Log{"complete"});
}

TEST_F(TweenTest, CompletesOnTheTickThatMakesItWhole) {
    const auto tween = make<Tween>(box.get(), 0.5);
    tween->animate(Tween::X, 4);
    clock->add(tween);
    tick(29, 1.0 / 60);
    EXPECT_FALSE(tween->complete());
    tick(1, 1.0 / 60);
    EXPECT_TRUE(tween->complete());
}

TEST_F(TweenTest, IsUsedAgainFromItsOwnHandler) {
    const auto tween = make<Tween>(box.get(), 0.25);
    int runs = 0;
    const std::function<void()> again = [&] {
        if (++runs == 3) return;
        tween->reset(box.get(), 0.25);
        tween->animate(Tween::X, runs * 10).onComplete(nullptr, again);
        clock->add(tween);
    };
    again();
    tick(1);
    EXPECT_EQ(box->x(), 10);
    tick(5);
    EXPECT_EQ(box->x(), 20);
    EXPECT_EQ(runs, 3);
}

TEST_F(TweenTest, IsStoppedWithoutAWord) {
    struct Case {
        const char* what;
        void (*stop)(Clock&, Box&, Tween&);
    };
    const Case cases[] = {
        {"taken away", [](Clock& on, Box&, Tween& tween) { on.remove(&tween); }},
        {"with all of its target", [](Clock& on, Box& of, Tween&) { on.removeTweens(&of); }},
        {"with the whole clock", [](Clock& on, Box&, Tween&) { on.clear(); }},
        {"its target was destroyed", [](Clock&, Box& of, Tween&) { of.destroy(); }},
    };
    for (const Case& each : cases) {
        for (const bool inside : {false, true}) {
            SCOPED_TRACE(std::string(each.what) + (inside ? " by its own handler" : ""));
            const auto target = make<Box>();
            const auto tween = make<Tween>(target.get(), 0.5);
            tween->animate(Tween::X, 4).onComplete(nullptr, [&] { log.push_back("complete"); });
            tween->onUpdate(nullptr, [&] {
                if (inside) each.stop(*clock, *target, *tween);
            });
            clock->add(tween);
            tick(1);
            if (!inside) each.stop(*clock, *target, *tween);
            tick(3);
            EXPECT_EQ(target->x(), 2);
            EXPECT_TRUE(log.empty());
            EXPECT_FALSE(clock->contains(tween.get()));
        }
    }
}

TEST_F(TweenTest, OutlivesNobody) {
    const int before = Object::livingCount();
    {
        auto owner = make<Owner>();
        const auto own = make<Clock>();
        auto target = make<Box>();
        const Weak<Box> watched = target;
        const auto tween = make<Tween>(target.get(), 0.5);
        tween->animate(Tween::X, 4).onComplete(owner.get(), [&] { log.push_back("owner"); });
        // The target holds the tween, and the tween on its clock holds the target.
        target->on(DisplayEvent::Type::Change, nullptr, [tween] {});
        own->add(tween);
        owner = nullptr;
        target = nullptr;
        EXPECT_TRUE(watched);
        own->advanceTime(1);
        EXPECT_TRUE(log.empty());
    }
    EXPECT_EQ(Object::livingCount(), before);
}

TEST_F(TweenTest, MovesAnyNumber) {
    double value = 1;
    const auto tween = make<Tween>(nullptr, 1);
    tween->animate([&] { return value; }, [&](double now) { value = now; }, 3);
    EXPECT_THROW(tween->animate(Tween::X, 3), Error);
    clock->add(tween);
    tick(2);
    EXPECT_EQ(value, 2);
}

}  // namespace
