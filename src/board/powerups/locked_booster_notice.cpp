/*
 * Shows a panel with a lock picture and the level at which a booster opens, at most once in four
 * seconds.
 */
#include "board/powerups/locked_booster_notice.h"

#include "data/ui.h"
#include "datafiles/model/text/live_texts.h"
#include "datafiles/model/text/text_storage.h"
#include "screens/model/displayImage/just_image.h"
#include "screens/model/displayInformation/information_panel.h"
#include "screens/view/application/clocks.h"

namespace view::games {

LockedBoosterNotice::LockedBoosterNotice(Inject in)
    : injector_(in.injector()), clock_(in.named(MAIN_CLOCK)) {}

void LockedBoosterNotice::show(int unlockLevel) {
    // Notices wait for each other: an impatient finger mustn't line up a dozen.
    constexpr double SECONDS_BETWEEN_NOTICES = 4;
    // A call in the quiet time is dropped, not put off, and doesn't prolong it: after a notice at
    // 10 s, a tap at 13.9 s does nothing and one at 14 s shows the next.
    if (clock_->elapsedTime() < quietUntil_) return;
    quietUntil_ = clock_->elapsedTime() + SECONDS_BETWEEN_NOTICES;
    const auto text = make<model::text::SuperTextItem>(
        data::Ui::game_powerup_locked_text(*injector_.get<model::text::ITextStorage>()));
    injector_.get<model::displayInformation::IInformationPanel>()->display(
        make<model::displayImage::JustImage>(injector_.get<model::IGameAssets>(),
                                             "ui_information_panel_lock.png"),
        text->envConst("unlockLevel", unlockLevel));
}

}  // namespace view::games
