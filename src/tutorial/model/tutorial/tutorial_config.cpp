#include "tutorial/model/tutorial/tutorial_config.h"

#include "player/model/profile/profile_config.h"
#include "screens/assets/ui/binding_buttons.h"
#include "screens/model/tutorialHand/tutorial_hand.h"
#include "services/model/dataStorage/data_storage.h"
#include "tutorial/model/tutorial/tutorial.h"
#include "tutorial/model/tutorial/tutorial_view_mediator.h"
#include "tutorial/model/tutorialTip/tutorial_tip.h"

namespace model::tutorial {

void TutorialConfig::configure() {
    Config::configure<profile::ProfileConfig, dataStorage::DataStorageConfig>();
    map<tutorialArrow::ITutorialArrow>().toSingleton();
    map<tutorialHand::ITutorialHand>().toSingleton();
    map<tutorialTip::ITutorialTip>().toSingleton();
    map<tutorialTip::IAdvice>().toMapping<tutorialTip::ITutorialTip>();

    map<NtfTutorialCompleted>().toSingleton();
    map<ITutorialRequest>().toSingleton();
    map<ITutorial>().toSingleton<Tutorial>();
    variables::VariablesProvider::mapToInjector(injector(), "tutorial");
    map<ICompletedTutorial>().toSingleton();
    map<ITutorialTriggers>().toSingleton();
    context()
        .mediators()
        .mapUnless<ITutorialView, assets::BindingContainerButtonWithNoTutorial,
                   TutorialViewMediator>();
}

void TutorialStepsConfig::configure() {}

}  // namespace model::tutorial
