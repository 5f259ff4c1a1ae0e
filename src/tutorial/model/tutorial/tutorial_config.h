#pragma once

#include "screens/assets/ui/binding_buttons.h"
#include "tutorial/model/tutorial/tutorial_view_mediator.h"
#include "tutorial/model/tutorialTip/tutorial_tip.h"

namespace model::tutorial {

/// The tutorial, and its say over the views on the stage. It knows no steps, so it is never active.
class TutorialConfig final : public Config {
public:
    using Config::Config;

    void configure() override {
        map<ITutorial>().toSingleton<NoTutorial>();
        map<tutorialTip::ITutorialTip>().toSingleton();
        context()
            .mediators()
            .mapUnless<ITutorialView, assets::BindingContainerButtonWithNoTutorial,
                       TutorialViewMediator>();
    }
};

}  // namespace model::tutorial
