#pragma once

#include <string>

#include "board/notify/game/game_signals.h"
#include "screens/model/tutorialTip/advice.h"
#include "screens/model/windows/window_catcher.h"
#include "story/model/questTasksHelper/quest_task_helper.h"

namespace model::questTasksHelper {

/// Begins the player's next level, as the play button does.
class PlayGameHelper final : public IQuestTaskHelper {
public:
    /// The first line of the dialog `advice`, if any, is shown over the window before the level.
    explicit PlayGameHelper(Inject in, std::string advice = {})
        : play_(in), refused_(in), windows_(in), tips_(in), advice_(std::move(advice)) {}

    bool available() const override { return true; }
    void execute() override;

private:
    void stopWaiting();

    Ref<notify::NtfGameButtonClicked> play_;
    Ref<notify::NtfGameEnterFault> refused_;
    Ref<windows::IWindowCatcher> windows_;
    Ref<tutorialTip::IAdvice> tips_;
    const std::string advice_;
    Slot refusal_;
    Ref<ISuspended> window_;
};

}  // namespace model::questTasksHelper
