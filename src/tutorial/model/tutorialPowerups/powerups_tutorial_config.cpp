/*
 * Registers the steps that introduce the boosters, three over the window before a level and two on
 * the board. Each table row becomes one registration in which the conditions come first and the
 * command to run last. Both groups wait until the inventory item of the booster is unlocked; the
 * board group also waits for a given level.
 */
#include "tutorial/model/tutorialPowerups/powerups_tutorial_config.h"

#include "data/dialogs.h"
#include "level/view/gameWindows/game_enter_window_view.h"
#include "tutorial/model/tutorial/tutorial_conditions.h"
#include "tutorial/model/tutorialMatch3/match3_wait_to_game_started.h"
#include "tutorial/model/tutorialPowerups/powerup_tutorials.h"

namespace model::tutorial {

void PowerupsTutorialConfig::configure() {
    using data::Dialogs;
    using match3::CellPosition;
    using match3::PowerupType;
    using view::gameWindows::GameEnterWindowView;
    const auto steps = injector().get<ITutorialRequest>();

    // Before a level: the step, the item, the dialog.
    constexpr const char* forTheStart[][3] = {
        {"powerup_bomb", "powerup_bomb", Dialogs::tutorial_bomb_powerup},
        {"powerup_rune", "powerup_blender", Dialogs::tutorial_rune_powerup},
        {"powerup_bomb_rune", "powerup_bombblender", Dialogs::tutorial_bomb_rune_powerup}};
    // The name of the step and the item may differ: the step "powerup_rune" waits for the item
    // "powerup_blender" and hands that same item to its command.
    for (const auto& [step, item, dialog] : forTheStart) {
        steps->register_(step)
            .on<OnOpenWindow<GameEnterWindowView>>()
            .on<OnInventoryItemUnlocked>(item)
            .execute<GameEnterPowerupTutorial>(item, dialog);
    }

    // On the board: the level, what to hit there, the dialog and the tip.
    const struct {
        PowerupType type;
        int level;
        CellPosition cell;
        const char *dialog, *tip;
    } forTheBoard[] = {{PowerupType::HAMMER,
                        16,
                        {2, 5},
                        Dialogs::tutorial_hammer_powerup,
                        Dialogs::tutorial_hammer_powerup_tip},
                       {PowerupType::SUPER_HAMMER,
                        20,
                        {4, 0},
                        Dialogs::tutorial_super_hammer_powerup,
                        Dialogs::tutorial_super_hammer_powerup_tip}};
    for (const auto& each : forTheBoard) {
        // One name serves as step and as inventory item here, so what `nameOf` gives for a type
        // must be the id under which the inventory knows it.
        const std::string item(nameOf(each.type));
        // The command for the board is passed on as a description, and `Match3WaitToGameStarted`
        // receives it in place of being skipped over. For HAMMER that means level 16, cell {2, 5}
        // and the two hammer texts.
        steps->register_(item)
            .on<OnGameScreen>(each.level)
            .on<OnInventoryItemUnlocked>(item)
            .execute<Match3WaitToGameStarted>(StepCommand::of<InGameEnterPowerupTutorial>(
                each.cell, each.type, each.dialog, each.tip));
    }
}

}  // namespace model::tutorial
