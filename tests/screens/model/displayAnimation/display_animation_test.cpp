/*
 * Checks one animated figure from request to release: what it shows before and after its files
 * arrive, how played and pushed animations replace each other, and when their listeners are told.
 * The figure comes from the factory set up in FiguresTest, load() delivers its files and clock_
 * moves its animations. Listeners write names into log_, and most checks compare that log and the
 * skeleton's current animation after a step of time. A figure accepts calls before load(), but its
 * skeleton can't be inspected until then.
 */
#include "screens/model/displayAnimation/display_animation.h"

#include "screens/model/displayAnimation/figures.h"

namespace model::displayAnimation {
namespace {

using Log = std::vector<std::string>;

// Holds one "cat" figure and the log of what has ended.
class DisplayAnimationTest : public FiguresTest {
protected:
    /// Plays and writes down when it is over.
    void play(const std::string& name, bool loop = false) {
        write(figure_->playAnimation(name, loop), name);
    }
    // Puts an animation on top of the current one, which comes back when this one is over; play()
    // replaces everything instead.
    void push(const std::string& name) { write(figure_->pushAnimationToStack(name), name); }
    // The name is captured by value, since the callback may run long after the caller's string is
    // gone.
    void write(const Ref<IAnimationState>& state, const std::string& name) {
        state->onComplete(nullptr, [this, name] { log_.push_back(name); });
    }
    // Empties the log while reading it, so each check sees only what was told since the previous
    // one.
    Log log() { return std::exchange(log_, {}); }
    // Needs a loaded figure: the skeleton is the first child of the figure's display object, and
    // the reference casts throw if something else is found.
    std::string shown() const {
        const auto& place = dynamic_cast<Container&>(*figure_->displayObject());
        return dynamic_cast<Skeleton&>(*place.childAt(0)).animation();
    }

    // The base constructor has already filled factory_ when this initialiser runs, so tests start
    // with the files requested but not delivered.
    Ref<IDisplayAnimation> figure_ = factory_->getCharacter("cat");
    Log log_;
};

TEST_F(DisplayAnimationTest, LeavesItsPlaceWhenNobodyHoldsIt) {
    const auto place = make<Container>();
    place->addChild(figure_->displayObject());
    load();
    // This drops the test's own reference; the container still holds the display object, yet it
    // has to leave.
    figure_ = nullptr;
    EXPECT_EQ(place->numChildren(), 0);
}

TEST_F(DisplayAnimationTest, ShowsWhenItsFilesAreThere) {
    EXPECT_EQ(tasks_->loading(),
              (Log{"asseets/character/1x/cat.png", "asseets/character/1x/cat.atlas",
                   "asseets/character/cat.json"}));
    EXPECT_FALSE(assets_->isWorking()->triggerValue()) << "the clouds don't wait for figures";
    const auto place = make<Container>();
    place->addChild(figure_->displayObject());
    // Position and skin are set before there is a skeleton and must be kept until it comes.
    figure_->displayObject()->setPosition(5, 5);
    EXPECT_TRUE(figure_->animationsList().empty());
    figure_->setSkin("hat");

    load();
    EXPECT_TRUE(figure_->ready()->triggerValue());
    EXPECT_EQ(shown(), "Idle");
    // Names are listed in lower case, whereas the file spells them "Idle" and "scratchLeft". The
    // skins below leave out "default".
    EXPECT_EQ(figure_->animationsList(), (Log{"jump", "idle", "scratchleft"}));
    EXPECT_EQ(figure_->skinsList(), Log{"hat"});
    EXPECT_EQ(figure_->getAnimationPoints(), (Log{"root", "hand"}));
    // The body is 20 by 10 and centred on x 100 in the figure, so it starts at 90, -5. The
    // position 5, 5 set before loading moves it to 95, 0.
    EXPECT_EQ(figure_->displayObject()->parentBounds(), (Rectangle{95, 0, 20, 10}));

    // Asked for in lower case, found under the file's own spelling.
    figure_->playAnimation("scratchleft", true);
    EXPECT_EQ(shown(), "scratchLeft");
    EXPECT_EQ(factory_->getCharacter("cat")->ready()->triggerValue(), true)
        << "the files are in memory";
}

TEST_F(DisplayAnimationTest, WhatWasPushedGivesWayToWhatWasPlayedBefore) {
    play("idle", true);
    load();
    clock_->advanceTime(1);
    clock_->advanceTime(1);
    EXPECT_EQ(log(), Log{"idle"}) << "a looping one tells of its first round only";
    // The last one pushed is shown first: scratchleft runs its second, then jump gets its own,
    // then the looping idle returns.
    push("jump");
    push("scratchleft");
    EXPECT_EQ(shown(), "scratchLeft");
    clock_->advanceTime(1);
    EXPECT_EQ(log(), Log{"scratchleft"});
    EXPECT_EQ(shown(), "jump");
    clock_->advanceTime(1);
    EXPECT_EQ(log(), Log{"jump"});
    EXPECT_EQ(shown(), "Idle");

    push("jump");
    push("scratchleft");
    // Playing clears the whole stack. Both pushed animations are told of their end in the order
    // they were pushed, without any time passing.
    play("idle");
    EXPECT_EQ(log(), (Log{"jump", "scratchleft"})) << "cut off, and told so";
}

TEST_F(DisplayAnimationTest, WhoHearsOfTheEndMayPlaySomethingElse) {
    load();
    // Scratches itself whenever it has nothing else to do.
    std::function<void()> scratch = [&] {
        log_.push_back("scratch");
        figure_->playAnimation("scratchleft", false)->onComplete(nullptr, [&] { scratch(); });
    };
    scratch();
    // Cutting off the scratching calls scratch() in the middle of this call, and that asks for
    // another animation. The outer request still wins, so jump is shown while the log has a second
    // "scratch".
    play("jump");
    EXPECT_EQ(shown(), "jump");
    EXPECT_EQ(log(), (Log{"scratch", "scratch"}));
    clock_->advanceTime(1);
    EXPECT_EQ(log(), (Log{"jump", "scratch"}));
    EXPECT_EQ(shown(), "scratchLeft");

    // An animation that is pushed when another one ends isn't cut off at once.
    figure_->playAnimation("idle", true);
    // Throws away what the switch to idle has logged, so that the checks below start empty.
    log();
    figure_->pushAnimationToStack("jump")->onComplete(nullptr, [&] { push("scratchleft"); });
    clock_->advanceTime(1);
    EXPECT_EQ(shown(), "scratchLeft");
    clock_->advanceTime(1);
    EXPECT_EQ(log(), Log{"scratchleft"});
    EXPECT_EQ(shown(), "Idle");
    // The callbacks refer to the local scratch, while figure_ is a member that outlives this body.
    // Releasing it here lets go of the animation while scratch still exists.
    figure_->release();
}

TEST_F(DisplayAnimationTest, EventsAreToldOnceAndAtTheLatestAtTheEnd) {
    // The state is taken before the files arrive, so its listeners have to carry over to the
    // loaded animation.
    const auto state = figure_->playAnimation("jump", true);
    for (const char* name : {"never", "top", "land"}) {
        state->onEvent(name, nullptr, [this, name] { log_.push_back(name); });
    }
    write(state, "over");
    load();
    // The figure's "top" event lies at 0.5, so a step of 0.6 passes it.
    clock_->advanceTime(0.6);
    EXPECT_EQ(log(), Log{"top"});
    clock_->advanceTime(1);
    EXPECT_EQ(log(), (Log{"land", "over"}));
    // The clock is now at 2.6 and the looping jump has passed its top again at 1.5 and 2.5, but
    // nothing is told a second time.
    clock_->advanceTime(1);
    EXPECT_EQ(log(), Log{});
}

TEST_F(DisplayAnimationTest, PointsFollowTheirBonesAndStayWhereTheyWere) {
    load();
    figure_->playAnimation("jump", false);
    const auto hand = figure_->getAnimationPoint("hand");
    clock_->advanceTime(0.5);
    // The hand rests at x 30 and jump moves it evenly from y 0 to -10 within a second, which makes
    // -5 at half time.
    EXPECT_EQ((Point{hand->x(), hand->y()}), (Point{30, -5}));
    // While paused the clock no longer moves the bone, and after the release below the point keeps
    // its last place.
    figure_->pause();
    clock_->advanceTime(0.5);
    EXPECT_EQ(hand->y(), -5);
    EXPECT_EQ(figure_->getAnimationPoint("tail"), nullptr);
    figure_->release();
    EXPECT_EQ(hand->y(), -5);
}

TEST_F(DisplayAnimationTest, EndsWithWhatItIsShownIn) {
    load();
    const auto screen = make<Container>();
    screen->addChild(figure_->displayObject());
    play("idle", true);
    push("jump");
    screen->dispose();
    // Disposing of the screen ends the figure inside it. The pushed animation is told first, then
    // the one beneath it, and the later tick and release add nothing.
    EXPECT_EQ(log(), (Log{"jump", "idle"}));
    clock_->advanceTime(1);
    figure_->release();
    EXPECT_EQ(log(), Log{});
    play("jump");
    // A figure that is over can still be asked to play. Its listener is called after 5000 of the
    // time that pass() counts, without any move of clock_.
    pass(4999);
    EXPECT_EQ(log(), Log{});
    pass(1);
    EXPECT_EQ(log(), Log{"jump"}) << "nobody waits for ever";
}

TEST_F(DisplayAnimationTest, ReleasedBeforeItsFilesComeItShowsNothing) {
    play("jump");
    figure_->release();
    // The release tells the listener at once, though the animation never began. Files that come
    // later don't make the figure ready.
    EXPECT_EQ(log(), Log{"jump"});
    load();
    EXPECT_FALSE(figure_->ready()->triggerValue());
}

TEST_F(DisplayAnimationTest, SomethingStandsInForWhatIsBroken) {
    // An empty skeleton still leaves the figure ready. The error goes to the log, and a name the
    // file doesn't have ends after a second like any other, so callers aren't left hanging.
    load("{}");
    EXPECT_TRUE(figure_->ready()->triggerValue());
    EXPECT_TRUE(logger_->lines.back().starts_with("error loading cat "));
    play("jump");
    clock_->advanceTime(1);
    EXPECT_EQ(log(), Log{"jump"});
}

TEST_F(DisplayAnimationTest, FiguresOfOneKindShareTheirFilesUntilTheLastHasGone) {
    const std::string file = "asseets/character/dog.json";
    Ref<ISingleAnimationFactory> dogs = factory_->getCharacterFactory("dog");
    // The factory can't hand out figures before its files are there.
    EXPECT_THROW(dogs->produce(), Error);
    load();
    EXPECT_TRUE(dogs->readyStatus()->triggerValue());
    const auto dog = dogs->produce();
    EXPECT_TRUE(dog->ready()->triggerValue());
    dogs->release();
    // Tells whether the file is still in memory: with the task list emptied, a request makes a new
    // task only if the file has to be loaded again. The request is released at once so that it
    // doesn't keep the file itself.
    const auto loadsAnew = [&] {
        tasks_->made.clear();
        request(raw(file))->release();
        return !tasks_->made.empty();
    };
    // The factory is gone, but the dog it produced still holds the files.
    EXPECT_FALSE(loadsAnew());
    dog->release();
    EXPECT_TRUE(loadsAnew());
}

}  // namespace
}  // namespace model::displayAnimation
