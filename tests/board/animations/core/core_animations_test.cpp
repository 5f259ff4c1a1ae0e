/*
 * Moves a clock by hand and checks what groups, series, tweens and frame clips report, and when.
 * Parts and the completion callback write words into one shared log, and news() returns and
 * empties it, so each expectation covers just what happened since the last one. Time passes in
 * tick() or advanceTime(), at sixty ticks a second, so delays become exact counts: 0.2 s is 12
 * ticks.
 */
#include <gtest/gtest.h>

#include "board/animations/core/base_frame_clip.h"
#include "board/animations/core/composite_animations.h"
#include "board/animations/core/tween_command_animation.h"
#include "platform/core/error.h"
#include "platform/display/images.h"
#include "tick.h"

namespace view::games {
namespace {

/// Plays until the test says that it is done, and tells when it starts and stops.
class Part final : public CommandAnimation {
public:
    Part(std::string name, std::string& log) : name_(std::move(name)), log_(log) {}

    using CommandAnimation::complete;
    void stop() override { log_ += "-" + name_ + " "; }

private:
    void execute() override { log_ += name_ + " "; }

    std::string name_;
    // Only a reference, so the fixture that holds the log has to outlive the part.
    std::string& log_;
};

class CountingPool final : public ITweenPool {
public:
    // A tween counts as out until it is given back. A balance above 0 at the end is a lost tween,
    // one below 0 a tween returned twice.
    Ref<Tween> getTween(Object* target, double seconds, Easing curve) override {
        ++out;
        return make<Tween>(target, seconds, std::move(curve));
    }
    void releaseTween(Ref<Tween>) override { --out; }

    int out = 0;
};

class CoreAnimationsTest : public testing::Test {
protected:
    ~CoreAnimationsTest() override { clock->destroy(); }

    Ref<Part> part(const std::string& name) { return make<Part>(name, log); }
    ICommand::Completed done() {
        return [this](ICommand&) { log += "done "; };
    }
    void tick(int count = 1) {
        for (int i = 0; i < count; ++i) clock->advanceTime(TICK);
    }
    /// What happened since the last look.
    std::string news() { return std::exchange(log, ""); }
    static FrameClip::Frames film(size_t frames) {
        // All frames share one texture, so only the frame number tells them apart.
        return std::make_shared<const std::vector<Ref<Texture>>>(frames, Texture::empty(4, 4));
    }

    const Ref<Clock> clock = make<Clock>();
    const Ref<CountingPool> pool = make<CountingPool>();
    std::string log;
};

TEST_F(CoreAnimationsTest, AGroupStartsEachAtItsOwnTime) {
    const auto group = make<ParallelAnimation>(clock);
    const Ref<Part> parts[] = {part("a"), part("b"), part("c"), part("d")};
    // Without a delay b starts inside start() itself; d follows at tick 12.
    const double delays[] = {0.4, 0, 0.4, 0.2};
    for (size_t i = 0; i < 4; ++i) group->addAnimation(parts[i], delays[i]);
    group->addAnimation(nullptr);
    group->completeSignal.add(nullptr, [this] { log += "signal "; });

    group->start(done());
    EXPECT_EQ(news(), "b ");
    tick(11);
    EXPECT_EQ(news(), "");
    tick();
    EXPECT_EQ(news(), "d ");
    // One long step from 0.2 to 0.7 s passes the 0.4 s of both a and c, and they start in the
    // order in which they were added.
    clock->advanceTime(0.5);
    EXPECT_EQ(news(), "a c ");

    // The group goes on until its last part is complete. Then the signal goes out before the
    // callback, and the group leaves the clock.
    for (const Ref<Part>& each : parts) {
        EXPECT_TRUE(group->executing());
        each->complete();
    }
    EXPECT_EQ(news(), "signal done ");
    EXPECT_FALSE(clock->contains(group.get()));
}

TEST_F(CoreAnimationsTest, ASeriesCountsFromTheEndOrFromTheStartOfTheOneBefore) {
    const auto series = make<SerialAnimation>(clock);
    const Ref<Part> a = part("a"), b = part("b"), c = part("c");
    series->addAnimation(a);
    // With false b counts its 0.1 s from the start of a and plays beside it. The 0.3 s of c run
    // from the end of b, so c starts 18 ticks after b->complete().
    series->addNextAnimation(b, 0.1, false);
    series->addAnimation(c, 0.3);

    series->start(done());
    tick(5);
    EXPECT_EQ(news(), "a ");
    tick(60);
    EXPECT_EQ(news(), "b ");
    b->complete();
    tick(17);
    EXPECT_EQ(news(), "");
    tick();
    c->complete();
    EXPECT_EQ(news(), "c ") << "the first one is still playing";
    a->complete();
    EXPECT_EQ(news(), "done ");
}

TEST_F(CoreAnimationsTest, WhatIsEmptyOrFailsIsCompleteAtOnce) {
    int errors = 0;
    const uncaught::Handler before = uncaught::setHandler([&](std::exception_ptr) { ++errors; });
    const auto series = make<SerialAnimation>(clock);
    series->addAnimation(make<ParallelAnimation>(clock));
    series->addAnimation(make<HandledCommand>([] { throw Error("broken"); }));
    series->addAnimation(make<SerialAnimation>(clock));
    series->start(done());
    // The old handler can go back right away, because all three steps are over within start(),
    // without a tick.
    uncaught::setHandler(before);
    EXPECT_EQ(news(), "done ");
    EXPECT_EQ(errors, 1);
}

TEST_F(CoreAnimationsTest, AStoppedSeriesSaysNothingMore) {
    const auto series = make<SerialAnimation>(clock);
    const Ref<Part> a = part("a");
    series->addAnimation(a);
    series->addNextAnimation(part("b"), 0.1, false);
    series->start(done());
    series->stop();
    a->complete();
    tick(60);
    // Stopping reaches b as well, though it had not started, and neither the completion of a nor
    // more ticks bring a callback.
    EXPECT_EQ(news(), "a -a -b ");
}

TEST_F(CoreAnimationsTest, ATweenGoesBackToItsPoolHoweverItEnds) {
    const auto picture = make<Image>();
    const auto fade = make<TweenCommandAnimation>(picture, 0.5, easing::linear, clock, pool);
    fade->reset(picture, 0.1);
    fade->animate(Tween::Alpha, 0).start(done());
    EXPECT_EQ(pool->out, 1);
    // This does not cut the fade short: it still reaches 0 after 6 ticks, its 0.1 s, and then the
    // tween goes back.
    clock->removeTweens(picture.get());
    tick(6);
    EXPECT_EQ(news(), "done ");
    EXPECT_EQ(picture->alpha(), 0);
    EXPECT_EQ(pool->out, 0);

    fade->reset(picture, 0.1, easing::linear, 0, true);
    fade->animate(Tween::Alpha, 1).start(done());
    tick(600);
    fade->stop();
    EXPECT_EQ(news(), "") << "it was endless";
    EXPECT_EQ(pool->out, 0);

    fade->reset(picture, 10);
    fade->start(done());
    // A destroyed target ends the tween on the next tick, long before its 10 s, and that counts as
    // completion.
    picture->destroy();
    tick();
    EXPECT_EQ(news(), "done ");
    EXPECT_EQ(pool->out, 0);
}

TEST_F(CoreAnimationsTest, AFilmIsOverWhenItsLastFrameComesUp) {
    // A frame lasts 5 ticks, and the end comes when the last one appears, not when its time is up:
    // 12 frames take 11 × 5 = 55. One frame or none still takes a tick, so the callback does not
    // come from within start().
    const struct {
        size_t frames;
        int ticks;
    } cases[] = {{12, 55}, {1, 1}, {0, 1}};
    for (const auto& [frames, ticks] : cases) {
        const auto clip = make<BaseFrameClip>(clock, film(frames));
        clip->start(done());
        tick(ticks - 1);
        EXPECT_EQ(news(), "") << frames;
        tick();
        EXPECT_EQ(news(), "done ") << frames;
        tick(60);
        EXPECT_EQ(news(), "") << frames;
    }
}

TEST_F(CoreAnimationsTest, AReleasedFilmIsAsNew) {
    const auto layer = make<Container>();
    const auto clip = make<BaseFrameClip>(clock, film(12));
    clip->setInitialPosition({74, 74});
    layer->addChild(clip);
    clip->setPosition(1, 2);
    clip->setScale(3);
    clip->setVisible(false);
    clip->start(done());
    tick(30);
    // Releasing a playing clip drops its callback, and x goes back to the initial position, 74,
    // rather than to 0.
    clip->release();
    tick(60);
    EXPECT_EQ(news(), "");
    EXPECT_TRUE(!clip->parent() && clip->visible() && clip->scale() == 1 && clip->x() == 74);
    EXPECT_EQ(clip->currentFrame(), 0);
}

TEST_F(CoreAnimationsTest, APeriodicFilmRestsAndPlaysAgain) {
    const auto clip = make<PeriodicallyRepeatFrameClipAnimation>(clock, film(12));
    clip->start();
    // A round takes 300 ticks: 55 to reach frame 11, and the rest of the time it stays there.
    tick(299);
    EXPECT_EQ(clip->currentFrame(), 11);
    EXPECT_TRUE(clip->executing());
    tick();
    EXPECT_EQ(clip->currentFrame(), 0);
    tick(10);
    // Starting a clip that is already playing does not rewind it: 10 ticks into the round it is
    // still on frame 2.
    clip->start();
    EXPECT_EQ(clip->currentFrame(), 2);
    clip->stop();
    tick(600);
    EXPECT_EQ(clip->currentFrame(), 0);
}

}  // namespace
}  // namespace view::games
