/*
 * Registers one tutorial step, "drop_decor_to_chest", with its two conditions and with
 * StartDropDecor as the command that plays it.
 */
#include "tutorial/model/tutorialCharacter/tutorial_character_config.h"

#include "tutorial/model/tutorialCharacter/drop_decor_tutorial.h"

namespace model::tutorial {

void TutorialCharacterConfig::configure() {
    injector()
        .get<ITutorialRequest>()
        ->register_("drop_decor_to_chest")
        .on<OnScreenWithoutWindows>()
        .on<OnDropDecorIntoChest>()
        .execute<StartDropDecor>();
}

}  // namespace model::tutorial
