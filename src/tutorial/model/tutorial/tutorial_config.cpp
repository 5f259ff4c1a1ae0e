/*
 * Binds the tutorial's services, commands and view mediators to the injector, in two configs. The
 * first maps interfaces to shared instances, ties notifications to the commands that answer them,
 * and attaches mediators to views. The second gathers the steps by running four further configs.
 * Both make sure of ITutorialRequest, the registry of the steps.
 */
#include "tutorial/model/tutorial/tutorial_config.h"

#include "player/model/inventoryExchange/inventory_exchange.h"
#include "player/model/profile/coins_are_short.h"
#include "screens/assets/ui/binding_buttons.h"
#include "screens/model/tutorialHand/tutorial_hand.h"
#include "tutorial/model/inventoryExchange/nuts_tutorial_window.h"
#include "tutorial/model/tutorial/script_steps.h"
#include "tutorial/model/tutorial/tutorial.h"
#include "tutorial/model/tutorial/tutorial_view_mediator.h"
#include "tutorial/model/tutorial/welcome.h"
#include "tutorial/model/tutorialCharacter/tutorial_character_config.h"
#include "tutorial/model/tutorialMatch3/match3_tutorial_config.h"
#include "tutorial/model/tutorialPowerups/powerups_tutorial_config.h"
#include "tutorial/model/tutorialStory/story_tutorial_config.h"
#include "tutorial/model/tutorialTip/tutorial_tip.h"
#include "tutorial/view/tutorial/tutorial_steps_window.h"

namespace model::tutorial {
namespace {

class ShowNutsTutorialDialogWindow final : public Command {
public:
    explicit ShowNutsTutorialDialogWindow(Inject in) : window_(in) {}
    void execute() override { window_->display(); }

private:
    Ref<inventoryExchange::INutsTutorialWindow> window_;
};

}  // namespace

void TutorialConfig::configure() {
    map<tutorialArrow::ITutorialArrow>().toSingleton();
    map<tutorialHand::ITutorialHand>().toSingleton();
    map<tutorialTip::ITutorialTip>().toSingleton();
    // Leads to the mapping above instead of a singleton of its own, so advice and tip are one
    // object.
    map<tutorialTip::IAdvice>().toMapping<tutorialTip::ITutorialTip>();

    map<NtfTutorialCompleted>().toSingleton();
    injector().ensure<ITutorialRequest>();
    map<ITutorial>().toSingleton<Tutorial>();
    variables::VariablesProvider::mapToInjector(injector(), "tutorial");
    map<ICompletedTutorial>().toSingleton();
    map<ITutorialTriggers>().toSingleton();
    map<ITutorialStepsWindow>().toSingleton();
    command<script::NtfReqeustScripts, RequestTutorialScript>();

    using namespace inventoryExchange;
    map<INutsTutorialWindow>().toSingleton();
    command<NtfRequestNutsWindow, ShowNutsTutorialDialogWindow>();
    // Unlike the plain request above, a failed purchase opens the window only if the last
    // argument, a guard, lets it.
    command<NtfInventoryItemBuyFailure, ShowNutsTutorialDialogWindow, IsNotEnoughCommonCurrency>();

    mediator<view::WelcomeScreenView, WelcomeScreenMediator>();
    // Views that are a BindingContainerButtonWithNoTutorial are left out, so no running step locks
    // or marks them through this mediator.
    context()
        .mediators()
        .mapUnless<ITutorialView, assets::BindingContainerButtonWithNoTutorial,
                   TutorialViewMediator>();
}

void TutorialStepsConfig::configure() {
    // Asked for with ensure in both configs, so neither depends on the other having run first.
    injector().ensure<ITutorialRequest>();
    Config::configure<StoryTutorialConfig, Match3TutorialConfig, PowerupsTutorialConfig,
                      TutorialCharacterConfig>();
}

}  // namespace model::tutorial
