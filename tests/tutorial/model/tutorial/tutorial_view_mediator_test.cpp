/*
 * Checks which of several buttons lying on top of each other gets a tap while a tutorial step
 * points at one of them. Step takes the place of the tutorial: pointAt() changes the name and
 * announces it, and test() marks the view of that name and locks the others. A locked button lets
 * the touch through to the one below, so the name that tap() returns tells which button works.
 */
#include "tutorial/model/tutorial/tutorial_view_mediator.h"

#include <gtest/gtest.h>

#include "platform/display/box.h"
#include "platform/display/drawing.h"
#include "platform/display/mediate_stage.h"
#include "platform/display/stage.h"
#include "screens/assets/ui/binding_buttons.h"
#include "screens/model/tutorial/custom_tutorial.h"
#include "tutorial/model/tutorial/tutorial_locks.h"

namespace model::tutorial {
namespace {

using assets::BindingContainerButton;

/// A step that points at the view of one name.
class Step final : public ITutorial, public ITutorialLock, public ObservableObject {
public:
    void pointAt(const std::string& name) {
        // The name is set before the notification, so whoever asks back during it already sees the
        // new step. With an empty name there is no step.
        name_ = name;
        notify("currentTutorial", currentTutorial());
    }

    bool active() const override { return !name_.empty(); }
    ITutorialLock* currentTutorial() const override {
        return active() ? const_cast<Step*>(this) : nullptr;
    }
    Ref<ISuspended> suspend(Object*) override { return NoSuspended::INSTANCE; }
    LockStatus* test(const Object& view) const override {
        // The cast to a reference throws std::bad_cast for a view that isn't an ITutorialView.
        const bool meant = dynamic_cast<const ITutorialView&>(view).name() == name_;
        return meant ? LockStatus::MARK : LockStatus::LOCK;
    }
    /// No arrow, please.
    Ref<ITutorialDisplayLock> displayLock() const override { return make<NoDisplayLock>(); }

private:
    std::string name_;
};

struct TutorialLockTest : testing::Test {
    void SetUp() override {
        context->injector().map<ITutorial>().toValue(step);
        // The mediator goes to tutorial views except those of the excluded class, which therefore
        // are never locked by a step.
        context->mediators()
            .mapUnless<ITutorialView, assets::BindingContainerButtonWithNoTutorial,
                       TutorialViewMediator>();
        mediateStage(*stage, context->mediators());
    }
    void TearDown() override { context->destroy(); }

    /// All lie in one place, the last one on top.
    template <class T = BindingContainerButton>
    Ref<T> button(const std::string& name) {
        const Ref<T> made = make<T>();
        made->setName(name);
        addBox(*made, "");
        // The name is captured here, so a button that is renamed later still reports the one it
        // was made with.
        made->clicked.add(nullptr, [this, name] { clicked += name; });
        return made;
    }
    /// The name of the button that a tap there reaches.
    std::string tap() {
        stage->validate();
        stage->touchBegan(1, {5, 5});
        stage->touchEnded(1, {5, 5});
        return std::exchange(clicked, "");
    }

    const Ref<Context> context = make<Context>();
    const Ref<Stage> stage = make<Stage>(100, 100);
    const Ref<Step> step = make<Step>();
    std::string clicked;
};

TEST_F(TutorialLockTest, TouchesGoThroughAllButWhatAStepPointsAt) {
    stage->addChild(button("#play"));
    const auto store = button("#store");
    stage->addChild(store);
    EXPECT_EQ(tap(), "#store");
    step->pointAt("#play");
    EXPECT_EQ(tap(), "#play");

    // Off the stage the button loses its lock. Back on it, the step that still points elsewhere
    // locks it again.
    store->removeFromParent();
    EXPECT_FALSE(store->locked());
    stage->addChild(store);
    EXPECT_EQ(tap(), "#play");

    store->setName("#play");
    // Dispatched by hand after the renaming, so that the view is tested again under its new name.
    store->dispatch(DisplayEvent::Type::Change);
    EXPECT_EQ(tap(), "#store") << "it has become what is pointed at";

    step->pointAt("#nothing");
    EXPECT_EQ(tap(), "");
    // This lock is held beside that of the step. When the step ends, only the step's own lock
    // goes, and "#store" stays closed until the other is released.
    const auto other = store->lockByTutorial();
    step->pointAt("");
    EXPECT_EQ(tap(), "#play") << "locks are counted";
    other->release();
    EXPECT_EQ(tap(), "#store");
}

TEST_F(TutorialLockTest, SomeButtonsAlwaysWork) {
    // No button here has this name, so an ordinary one would be locked.
    step->pointAt("#play");
    const auto use = button("#use");
    use->setCustomTutorial(CustomTutorial::NO_TUTORIAL);
    stage->addChild(use);
    EXPECT_EQ(tap(), "#use");
    stage->addChild(button<assets::BindingContainerButtonWithNoTutorial>("#close"));
    EXPECT_EQ(tap(), "#close");
}

TEST_F(TutorialLockTest, AFaceWorksAsLongAsItsButtonDoes) {
    useFonts();
    const auto play = button("#play");
    play->removeChildren();
    // The face is a button of its own without the name the step asks for, so it must follow the
    // button around it instead of being judged by itself.
    play->addChild(make<assets::BindingStageButton>(Texture::empty(10, 10)));
    stage->addChild(play);
    step->pointAt("#play");
    EXPECT_EQ(tap(), "#play");
    step->pointAt("#store");
    EXPECT_EQ(tap(), "");
}

}  // namespace
}  // namespace model::tutorial
