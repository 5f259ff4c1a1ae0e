/*
 * Looks up a dialog by name and puts its first text, beside an alert picture, into the information
 * panel instead of playing the dialog.
 */
#pragma once

#include <string_view>

#include "screens/model/displayImage/just_image.h"
#include "screens/model/displayInformation/information_panel.h"
#include "story/model/diary/dialog_assets.h"

namespace model::inventoryRecipes {

/// Says the first line of a dialog as a short notice.
inline void showRecipeTip(Injector& injector, std::string_view dialog) {
    const auto& lines = injector.get<diary::DialogAssetsList>()->getAsset(dialog)->replics();
    // A dialog without lines shows nothing; `front` on an empty list would be undefined.
    if (lines.empty()) return;
    injector.get<displayInformation::IInformationPanel>()->display(
        make<displayImage::JustImage>(injector.get<IGameAssets>(),
                                      "ui_information_panel_red_alert.png"),
        lines.front()->getText());
}

}  // namespace model::inventoryRecipes
