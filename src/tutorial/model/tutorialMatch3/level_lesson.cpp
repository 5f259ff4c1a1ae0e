/*
 * Plays one LevelLesson: the intro dialog if there is one, then the moves on the board with a tip
 * beside them, then the closing dialog or tip. GameFieldTutorial leads through the moves, and its
 * signals come back through `told_` to turn the tip's page or to finish.
 */
#include "tutorial/model/tutorialMatch3/level_lesson.h"

#include "screens/utils/display/release_on_tap.h"
#include "tutorial/model/tutorialMatch3/board_tip.h"

namespace model::tutorial {

StartLevelTutorial::StartLevelTutorial(Inject in, const LevelLesson* lesson)
    : injector_(in.injector()),
      lesson_(*lesson),
      handle_(in),
      board_(in),
      dialogs_(in),
      told_(in),
      moved_(in) {}

void StartLevelTutorial::execute() {
    lesson_.intro.empty() ? teach() : introduce();
}

void StartLevelTutorial::introduce() {
    const Ref<ISuspended> locked = board_->suspendUserInteraction(this);
    hold(locked);
    const Ref<diary::IDialogController> dialog =
        dialogs_->dialog(lesson_.intro, false)->onScreen("game")->show();
    dialog->addLabelEnterListener(
        this, lesson_.label, [this](diary::IReplic&, const Ref<ITrigger>& left) {
            // The target is tied to the trigger `left`, so it lasts only as long as this line of
            // the dialog.
            unsuspendOnTriggered(left, handle_->setTarget(lesson_.lock()));
        });
    dialog->addCompleteListener(this, [this, locked] {
        // The board must take touches again before the moves are taught.
        locked->release();
        teach();
    });
}

void StartLevelTutorial::teach() {
    // A lesson without moves ends with its intro.
    if (lesson_.items.empty()) return finish();
    told_->add(this, [this](const notify::IGameFieldTutorialSignalParameters& told) {
        told.signalString == "complete" ? finish() : turnPage();
    });
    tip_ = tellBesideBoard(injector_, lesson_.tip);
    if (lesson_.tipGoesAfterFirstMove) hideTipAfterStep();
    onBoard_ = Weak(injector_.create<view::games::GameFieldTutorial>(lesson_.items).get());
}

void StartLevelTutorial::turnPage() {
    tip_->setEnabled(true);
    tip_->next();
    hideTipAfterStep();
}

void StartLevelTutorial::hideTipAfterStep() {
    // Only the next step hides the tip; turnPage() shows it again and arms this anew.
    moved_->addOnce(this, [this] { tip_->setEnabled(false); });
}

void StartLevelTutorial::finish() {
    // Cleared first, so that onDestroy() doesn't break off a lesson that is over.
    onBoard_ = {};
    handle_->complete();
    if (tip_) tip_->release();
    if (!lesson_.finalDialog.empty()) {
        dialogs_->dialog(lesson_.finalDialog, false)->onScreen("game")->show();
    }
    if (!lesson_.finalTip.empty()) {
        // Kept out of `tip_`, so onDestroy() doesn't take this tip away with the command.
        const auto last = tellBesideBoard(injector_, lesson_.finalTip);
        const auto untilTouched = make<ReleaseOnTap>(*board_->view().stage(), last);
    }
}

/// An error can end the lesson in the middle of its moves.
void StartLevelTutorial::onDestroy() {
    if (onBoard_) onBoard_->breakOff();
    if (tip_) tip_->release();
}

}  // namespace model::tutorial
