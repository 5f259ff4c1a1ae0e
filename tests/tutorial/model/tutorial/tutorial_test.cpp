/*
 * Drives the tutorial through two registered steps whose condition and command belong to the test.
 * Both find the Lesson of their name in the shared map `lessons`: the condition leaves its start
 * signal there, the command its handle and the number of runs. A test starts a step through that
 * signal and ends it through that handle. A step ends only some time after the call that ends it,
 * so the tests wait before they look at the outcome. Announcements gather in `told_` until told()
 * takes them out.
 */
#include "tutorial/model/tutorial/tutorial.h"

#include <gtest/gtest.h>

#include "screens/assets/ui/binding_buttons.h"
#include "screens/view/player.h"
#include "tutorial/model/tutorial/tutorial_locks.h"
#include "tutorial/model/tutorialArrow/tutorial_arrow.h"
#include "tutorial/model/tutorialStory/in_screen_queue.h"

namespace model::tutorial {
namespace {

/// What the test decides about one step, and what it learns of it.
struct Lesson {
    bool allowed = true;
    // Points into the condition and is null while that isn't registered, so the tests read null as
    // "this step no longer listens".
    Signal<>* start = nullptr;
    // Null until the step has run for the first time, so a test must start the step before it uses
    // this.
    Ref<ITutorialHandle> handle;
    std::function<void(ITutorialHandle&)> execute;
    int runs = 0;
};
// Conditions and commands keep references to the entries. Inserting into a std::map leaves these
// valid, but clear() doesn't, which is why it comes after close() or after the TearDown() of the
// base.
std::map<std::string, Lesson> lessons;

class WhenTold final : public ITutorialCondition {
public:
    explicit WhenTold(std::string name) : lesson_(lessons[name]) {}
    void register_() override { lesson_.start = &start_; }
    void remove() override { lesson_.start = nullptr; }
    Signal<>& startSignal() override { return start_; }
    bool check() override { return lesson_.allowed; }

private:
    Lesson& lesson_;
    Signal<> start_;
};

class Teach final : public Command {
public:
    Teach(Inject in, const std::string& name) : lesson_(lessons[name]), handle_(in) {}
    void execute() override {
        // Count and handle are stored before the test's own function is called, so they are there
        // even when that function throws.
        ++lesson_.runs;
        lesson_.handle = handle_;
        if (lesson_.execute) lesson_.execute(*handle_);
    }

private:
    Lesson& lesson_;
    Ref<ITutorialHandle> handle_;
};

struct TutorialTest : PlayerTest {
    void SetUp() override {
        PlayerTest::SetUp();
        lessons.clear();
        play();
    }
    void TearDown() override {
        PlayerTest::TearDown();
        lessons.clear();
    }

    /// At home, with a tutorial that has these two steps in place of the game's.
    void play() {
        arriveHome();
        const auto steps = make<TutorialRequest>();
        for (const std::string name : {"first", "second"}) {
            steps->register_(name).on<WhenTold>(name).execute<Teach>(name);
        }
        // Environment and request are replaced before the Tutorial itself, so that the new
        // singleton finds the steps of the test when it is first asked for.
        const auto env = config::desktopEnvironment(config::ApplicationMode::NORMAL);
        injector().unmap<config::ConfigEnvironment>();
        injector().map<config::ConfigEnvironment>().toValue(env);
        injector().unmap<ITutorialRequest>();
        injector().map<ITutorialRequest>().toValue(steps);
        injector().unmap<ITutorial>();
        injector().map<ITutorial>().toSingleton<Tutorial>();
        injector().get<NtfTutorialCompleted>()->add(
            nullptr, [this](const std::string& name) { told_ += name + " "; });
        tutorial().propertyChangedSignal().add(
            nullptr, [this](INotifyPropertyChanged&, std::string_view name, const Value& value) {
                // A property that becomes true or non-null is written as "active+ ", otherwise as
                // "active- ".
                told_ += std::string(name) + (value.toBool() ? "+ " : "- ");
            });
    }
    ITutorial& tutorial() { return *injector().get<ITutorial>(); }
    void begin(const std::string& name) { lessons[name].start->dispatch(); }
    std::string told() { return std::exchange(told_, ""); }

    std::string told_;
};

TEST_F(TutorialTest, StepsRunOneAfterAnotherAndOnce) {
    begin("first");
    begin("second");
    // The step has set no target, so currentTutorial is announced as null although the tutorial is
    // active.
    EXPECT_EQ(told(), "active+ currentTutorial- ");
    EXPECT_EQ(lessons["second"].runs, 0);

    // It waits for the first, and by then its moment has passed.
    lessons["second"].allowed = false;
    lessons["first"].handle->complete();
    // The call that comes second has no effect: "first" is still announced as completed.
    lessons["first"].handle->abort();
    EXPECT_EQ(told(), "") << "a step ends when the call has returned";
    wait(0.02);
    EXPECT_EQ(told(), "first currentTutorial- active- ");
    lessons["second"].allowed = true;
    begin("second");
    // An aborted step isn't learned. Its condition goes on listening, so the same signal starts it
    // again and the count reaches 2.
    lessons["second"].handle->abort();
    wait(0.02);
    begin("second");
    EXPECT_EQ(lessons["second"].runs, 2);
    EXPECT_EQ(lessons["first"].start, nullptr);

    // What has been learned stays so.
    lessons["second"].handle->complete();
    wait(2);
    close();
    lessons.clear();
    // The map was emptied before, so a start that is null here means that no condition was
    // registered in the new session.
    play();
    EXPECT_EQ(lessons["first"].start, nullptr);
    EXPECT_EQ(lessons["second"].start, nullptr);
}

TEST_F(TutorialTest, OthersMayHoldTheStepsOrRunTheirOwn) {
    // The hold stops registered and queued steps, but not one that is run directly.
    const Ref<ISuspended> hold = tutorial().suspend(nullptr);
    begin("first");
    EXPECT_FALSE(tutorial().active());
    EXPECT_TRUE(tutorial().run<Teach>(std::string("own")));
    // While a step is active run() refuses another and forgets it, whereas runInQueue() keeps its
    // step for later.
    EXPECT_FALSE(tutorial().run<Teach>(std::string("refused")));
    tutorial().runInQueue<Teach>(std::string("queued"));
    lessons["own"].handle->putFlag("panels");
    EXPECT_TRUE(tutorial().tutorialFlags()->has("panels"));
    lessons["own"].handle->complete();
    wait(0.02);
    EXPECT_FALSE(tutorial().active() || tutorial().tutorialFlags()->has("panels"));
    // On release the registered step, whose signal came during the hold, goes first. The queued
    // one follows when that is complete.
    hold->release();
    EXPECT_EQ(lessons["first"].runs, 1);
    lessons["first"].handle->complete();
    wait(0.02);
    EXPECT_EQ(lessons["queued"].runs, 1);
    EXPECT_EQ(lessons["refused"].runs, 0);
}

TEST_F(TutorialTest, NoStepKeepsTheGameFromThePlayer) {
    // One that fails.
    lessons["first"].execute = [](ITutorialHandle& step) {
        // The lock is set before the throw, so the step fails while it holds something that has to
        // be given back.
        step.setTarget(make<LockAll>());
        throw Error("lost the thread");
    };
    begin("first");
    wait(0.02);
    EXPECT_FALSE(tutorial().active());
    EXPECT_EQ(std::exchange(uncaught_, {}), Lines{"lost the thread"});
    windows().clear();
    wait(1);

    // One that fails when it is its turn among what happens on the screen.
    lessons["queued"].execute = lessons["first"].execute;
    // Here the same failing command runs inside another one, and its error must end the outer step
    // as well.
    EXPECT_TRUE(tutorial().run<InScreenQueue>(StepCommand::of<Teach>(std::string("queued"))));
    wait(0.02);
    EXPECT_EQ(lessons["queued"].runs, 1);
    EXPECT_FALSE(tutorial().active());
    EXPECT_EQ(std::exchange(uncaught_, {}), Lines{"lost the thread"});
    windows().clear();
    wait(1);

    // One that waits for what isn't there.
    begin("second");
    const Ref<ISuspended> target =
        lessons["second"].handle->setTarget(TypeAndNameLock::of<Button>("#nowhere"));
    // A step can't take a second target while it still has the first.
    EXPECT_THROW(lessons["second"].handle->setTarget(make<LockAll>()), Error);
    // A target that can't be found is waited for: the step is still active after 3 seconds and
    // given up before 5 have passed. It then counts as learned, so its condition is gone.
    wait(3);
    EXPECT_TRUE(tutorial().active());
    wait(2);
    EXPECT_FALSE(tutorial().active());
    EXPECT_EQ(lessons["second"].start, nullptr) << "it would be lost again";
    // The step has ended by now, so release() and setTarget() must neither throw nor bring it
    // back.
    target->release();
    lessons["second"].handle->setTarget(make<LockAll>());
    EXPECT_EQ(tutorial().currentTutorial(), nullptr) << "late words change nothing";
}

TEST_F(TutorialTest, AnArrowPointsAtWhatIsMarkedAndOnlyThatWorks) {
    const auto play = make<assets::BindingContainerButton>();
    play->setName("#test");
    play->addChild(make<Quad>(200, 100));
    play->setPosition(924, 1000);
    injector().get<view::IApplicationView>()->activeScreen()->windowsContainer()->addChild(play);
    int clicks = 0;
    play->clicked.add(nullptr, [&] { ++clicks; });

    begin("first");
    lessons["first"].handle->setTarget(TypeAndNameLock::of<Button>("#test"));
    // This is as long as the missing target above was given, so a step that had not found its
    // button would be over.
    wait(5);
    EXPECT_TRUE(tutorial().active()) << "it can be touched";
    const auto arrows = injector().get<tutorialArrow::ITutorialArrow>()->targets();
    ASSERT_EQ(arrows.size(), 1u);
    EXPECT_EQ(arrows.front(), play.get());
    const Container& layer = injector().get<view::IApplicationView>()->effectsContainer();
    // The arrow is the last child, the one drawn on top.
    const DisplayObject& arrow = *layer.childAt(layer.numChildren() - 1);
    // The button is 200 wide and starts at 924, so its middle is 924 + 100 = 1024. Its upper edge
    // is at 1000.
    EXPECT_NEAR(arrow.x(), 1024, 1) << "from above";
    EXPECT_NEAR(arrow.y(), 1000, 1);

    tap(*play);
    EXPECT_EQ(clicks, 1);
    lessons["first"].handle->complete();
    wait(0.1);
    EXPECT_EQ(layer.numChildren(), 0);
}

}  // namespace
}  // namespace model::tutorial
