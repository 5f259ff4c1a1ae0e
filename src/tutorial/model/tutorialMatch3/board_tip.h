#pragma once

#include <string>

#include "platform/core/context.h"
#include "tutorial/model/tutorialTip/tutorial_tip.h"

namespace model::tutorial {

/// Says a dialog line by line beside the board of the level that is open. It keeps clear of the
/// cells and of the panel with moves, goals and boosters.
Ref<tutorialTip::TipFromDialogAsset> tellBesideBoard(Injector& injector, const std::string& dialog);

}  // namespace model::tutorial
