#pragma once

#include <span>
#include <string>
#include <vector>

#include "board/tutorial/game_field_tutorial.h"
#include "story/model/diary/dialog_assets.h"
#include "tutorial/model/tutorial/tutorial_handle.h"
#include "tutorial/model/tutorialTip/tutorial_tip.h"

namespace model::tutorial {

/// What the player is taught on the board of one level of the main sequence.
struct LevelLesson {
    /// The name of the tutorial's step.
    std::string name;
    int level;
    /// The step that must be over before; empty for most.
    std::string after = {};

    // ---- First, a dialog.

    std::string intro = {};
    /// The line of it at which something beside the board is pointed at, and what.
    std::string label = {};
    Ref<ITutorialLock> (*lock)() = nullptr;

    // ---- Then, moves on the board and a tip beside them. Each signal turns its page, and
    // ---- "complete" ends the lesson.

    std::vector<view::games::GameFieldTutorialItem> items = {};
    std::string tip = {};
    /// The tip goes with the first move, and not only with those after a page was turned.
    bool tipGoesAfterFirstMove = false;

    // ---- At the end, a dialog or one more tip, which stays until the next touch.

    std::string finalDialog = {};
    std::string finalTip = {};
};

/// All lessons, in the order of their levels.
std::span<const LevelLesson> levelLessons();

/// Teaches one lesson.
class StartLevelTutorial final : public Command {
public:
    StartLevelTutorial(Inject in, const LevelLesson* lesson);
    void execute() override;

protected:
    void onDestroy() override;

private:
    void introduce();
    void teach();
    void turnPage();
    void hideTipAfterStep();
    void finish();

    Injector& injector_;
    const LevelLesson& lesson_;
    const Ref<ITutorialHandle> handle_;
    const Ref<view::games::GameFieldMediator> board_;
    const Ref<diary::DialogAssetsList> dialogs_;
    const Ref<notify::NtfGameFieldTutorialItemRequest> told_;
    const Ref<match3::NtfGameStepCompeted> moved_;
    Ref<tutorialTip::TipFromDialogAsset> tip_;
    /// There until the lesson is over.
    Weak<view::games::GameFieldTutorial> onBoard_;
};

}  // namespace model::tutorial
