#pragma once

#include <string>

#include "board/tutorial/game_field_tutorial.h"
#include "match3/core/cell_position.h"
#include "match3/powerups/bonus_type.h"
#include "player/model/inventory/inventory_item.h"
#include "tutorial/model/tutorial/tutorial_handle.h"
#include "tutorial/model/tutorialTip/tutorial_tip.h"

// How the player meets his boosters. For the first time they are on the house: he gets what he
// needs to have three of them.

namespace model::tutorial {

/// A booster with which a level can begin. It is marked in the window before the level, explained
/// in a dialog, and then only the way into the level is open.
class GameEnterPowerupTutorial final : public Command {
public:
    GameEnterPowerupTutorial(Inject in, const std::string& item, std::string dialog);
    void execute() override;

private:
    void leadIntoLevel();

    Injector& injector_;
    const Ref<ITutorialHandle> handle_;
    const Ref<inventory::IInventoryItem> item_;
    const std::string dialog_;
};

/// A booster for the board: he is led to its tab, and then to a cell to hit with it.
class InGameEnterPowerupTutorial final : public Command {
public:
    /// The first line of `tip` is about the tab, the second about the cell.
    InGameEnterPowerupTutorial(Inject in, match3::CellPosition cell, match3::PowerupType type,
                               std::string dialog, std::string tip);
    void execute() override;

protected:
    void onDestroy() override;

private:
    void leadToTab();
    void leadToCell();

    Injector& injector_;
    const Ref<ITutorialHandle> handle_;
    const match3::CellPosition cell_;
    const match3::PowerupType type_;
    const Ref<inventory::IInventoryItem> item_;
    const std::string dialog_;
    const std::string tipName_;
    Ref<ISuspended> boardLock_;
    Ref<tutorialTip::TipFromDialogAsset> tip_;
    /// There until the cell is hit.
    Weak<view::games::GameFieldTutorial> onBoard_;
};

}  // namespace model::tutorial
