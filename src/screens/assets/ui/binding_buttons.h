#pragma once

#include <string>

#include "platform/controls/button.h"
#include "platform/controls/toggle.h"
#include "screens/model/tutorial/tutorial_view.h"
#include "utils/package.h"

namespace assets {

/// Any button of a layout.
using IBindingButton = Button;

/// A control that the tutorial can lock, or point at.
template <class Base>
class TutorialView : public Base, public model::tutorial::ITutorialView {
public:
    using Base::Base;

    const std::string& name() const override { return Base::name(); }

    Ref<ISuspended> lockByTutorial() override { return locked_->suspend(this); }
    Ref<ITrigger> isLockedByTutorial() const override { return locked_; }

    DisplayObject* tutorialDisplayObject() override { return this; }
    model::tutorial::ITutorial* customTutorial() const override { return customTutorial_.get(); }
    void setCustomTutorial(Ref<model::tutorial::ITutorial> tutorial) {
        customTutorial_ = std::move(tutorial);
    }

private:
    const Ref<SuspendedTrigger> locked_ = make<SuspendedTrigger>(true);
    Ref<model::tutorial::ITutorial> customTutorial_;
};

/// What the game's buttons have beyond those of the runtime: the tutorial can lock them. A locked
/// button looks as ever, but touches go to what lies below it.
template <class Base>
class TutorialButton : public TutorialView<Base> {
public:
    using TutorialView<Base>::TutorialView;

    bool locked() const override { return this->isLockedByTutorial()->triggerValue(); }
};

/// A button made of whatever lies inside: nearly every button of the game.
class BindingContainerButton : public TutorialButton<ContainerButton> {};

/// A button that always works: steps of the tutorial neither lock it nor point at it. Windows can
/// be closed and sounds switched off at any time.
class BindingContainerButtonWithNoTutorial final : public BindingContainerButton {};

/// A button at which steps of the tutorial point by its child "tutorialBounds".
class BindingContainerButtonWithTutorialBounds final : public BindingContainerButton {
public:
    DisplayObject* tutorialDisplayObject() override { return childByName("tutorialBounds"); }
};

/// A button that is a single picture: an arrow, a cross.
class BindingStageButton : public TutorialButton<TextureButton> {
public:
    using TutorialButton::TutorialButton;

    /// A button that is the mere face of another one is never locked by itself: the tutorial knows
    /// only the one around it.
    bool locked() const override {
        const bool face = !name().starts_with('#') && dynamic_cast<const Button*>(parent());
        return !face && TutorialButton::locked();
    }
};

}  // namespace assets
