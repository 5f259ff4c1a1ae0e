/*
 * Keeps what is left of a goal and its target, tells observers when either changes, and saves and
 * restores them. Running down to zero completes nothing here: complete() is a separate step for
 * the derived kind to take.
 */
#include "match3/tasks/game_task.h"

#include "match3/level/level_scope.h"

namespace match3 {

void GameTask::updateProgress(double value, double maximum) {
    const bool newMaximum = maximum != maximum_;
    const bool newValue = value != value_;
    if (!newMaximum && !newValue) return;
    if (newMaximum) {
        maximum_ = maximum;
        notify("progressMaximum", maximum);
    }
    if (newValue) {
        value_ = value;
        notify("progressValue", value);
    }
    // Told last, when both fields are up to date: 3 left of 12 gives (12 - 3) / 12 = 0.75.
    notify("progress", progress());
}

void GameTask::complete() {
    if (completed_) return;
    completed_ = true;
    scope_.signal<NtfGameTaskCompleted>().dispatch(this);
    notify("isCompleted", true);
}

void GameTask::saveProgress(ProgressWriter& out) const {
    // loadProgress() reads in this same order, so the two must change together.
    out.writeReal(value_);
    out.writeReal(maximum_);
    out.write(completed_);
}

void GameTask::loadProgress(ProgressReader& in) {
    const double value = in.readReal();
    const double maximum = in.readReal();
    // Set directly and not through complete(), so loading dispatches no NtfGameTaskCompleted.
    completed_ = in.read() != 0;
    updateProgress(value, maximum);
}

const PropertyTable* GameTask::properties() const {
    static const PropertyTable table = PropertyTable()
                                           .add<&GameTask::progressValue>("progressValue")
                                           .add<&GameTask::progressMaximum>("progressMaximum")
                                           .add<&GameTask::progress>("progress")
                                           .add<&GameTask::preciseProgress>("preciseProgress")
                                           .add<&GameTask::isCompleted>("isCompleted");
    return &table;
}

}  // namespace match3
