/*
 * Draws one task of a quest as a text with a tick, and plays the tick the first time the task is
 * seen done. The completed status feeds showDone(), at init and on later changes, and the settings
 * keep what was shown last.
 */
#include "story/view/questsEvents/task_view.h"

#include "screens/utils/tween/act.h"

namespace view::questsEvents {
namespace {

/// The window has come to rest by then.
constexpr double secondsBeforeTick = 0.8;

}  // namespace

void TaskView::init() {
    LayoutGroup::init();
    addChild(clip_->clip());
    clip_->description()->setTextEnv(task_);
    clip_->description()->setLocalizableText(task_->taskText());

    FrameClip* tick = clip_->done();
    tick->setLoop(false);
    tick->setFrameDuration(0, secondsBeforeTick);
    hold(make<SuspendedAnimatable>(clock_, tick));

    task_->completedStatus()->triggerSignal().add(
        this, [this](ITrigger& done) { showDone(done.triggerValue()); });
    showDone(task_->completedStatus()->triggerValue());
}

void TaskView::showDone(bool done) {
    const std::string key = task_->id() + "_check";
    FrameClip* tick = clip_->done();
    tick->setVisible(done);
    if (done && !seen_->readBoolDef(key, false)) {
        tick->setCurrentFrame(0);
        tick->play();
        sound_->play("quest_task_complete", "task_view");
    } else {
        tick->setCurrentFrame(tick->numFrames() - 1);
    }
    // False is written too, so a task that is undone and then done again gets its tick played
    // anew.
    seen_->writeBool(key, done);
}

}  // namespace view::questsEvents
