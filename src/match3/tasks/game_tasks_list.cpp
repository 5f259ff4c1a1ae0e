/*
 * Builds the goals of a level, notices when the last of them is completed and averages their
 * progress. Each NtfGameTaskCompleted makes the list look at all its goals again; "isCompleted" is
 * then told once, until reset() clears the flag.
 */
#include "match3/tasks/game_tasks_list.h"

#include <algorithm>

#include "match3/level/level_scope.h"
#include "match3/tasks/game_task_type.h"

namespace match3 {

void GameTasksList::init() {
    for (const GameTaskAsset& each : scope_.asset().tasks) {
        tasks_.push_back(createTaskInstance(each, scope_));
    }
    scope_.signal<NtfGameTaskCompleted>().add(this, [this] {
        // The flag has to be tested by itself: isCompleted() is also true once it is set, and a
        // further signal would tell observers again.
        if (completed_ || !isCompleted()) return;
        completed_ = true;
        notify("isCompleted", true);
    });
}

void GameTasksList::onDestroy() {
    while (!tasks_.empty()) {
        tasks_.back()->destroy();
        tasks_.pop_back();
    }
}

double GameTasksList::progress() const {
    double sum = 0;
    // The cap keeps one goal from making up for another: shares of 1.5 and 0.5 give (1 + 0.5) / 2
    // = 0.75, not 1.
    for (const Ref<GameTask>& each : tasks_) sum += std::min(each->progress(), 1.0);
    return tasks_.empty() ? 0 : sum / static_cast<double>(tasks_.size());
}

double GameTasksList::preciseProgress() const {
    // A goal's own estimate overshoots either way when the board holds more than it wants.
    constexpr double almostDone = 0.999;
    // One completed goal and one open goal estimated at 1.2 give (1 + 0.999) / 2 = 0.9995, so the
    // mean reaches 1 only when all are completed.
    double sum = 0;
    for (const Ref<GameTask>& each : tasks_) {
        // What lies on the board after a goal was reached takes nothing back.
        sum += each->isCompleted() ? 1 : std::clamp(each->preciseProgress(), 0.0, almostDone);
    }
    return tasks_.empty() ? 0 : sum / static_cast<double>(tasks_.size());
}

bool GameTasksList::isCompleted() const {
    // all_of holds for an empty list, hence the separate test.
    return completed_ || (!tasks_.empty() &&
                          std::all_of(tasks_.begin(), tasks_.end(), [](const Ref<GameTask>& each) {
                              return each->isCompleted();
                          }));
}

bool GameTasksList::containsTaskWithId(std::string_view id, bool onlyOpen) const {
    const auto found = std::find_if(tasks_.begin(), tasks_.end(), [id](const Ref<GameTask>& each) {
        return each->asset().id == id;
    });
    return found != tasks_.end() && (!onlyOpen || !(*found)->isCompleted());
}

const PropertyTable* GameTasksList::properties() const {
    static const PropertyTable table =
        PropertyTable().add<&GameTasksList::isCompleted>("isCompleted");
    return &table;
}

}  // namespace match3
