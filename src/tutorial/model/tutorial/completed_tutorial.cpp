/*
 * Keeps the finished steps as keys among the player's variables and turns them into triggers that
 * others can follow. complete() writes a key and then has the triggers ask again; rows that come
 * from storage lead to the same update. The second class does the like for views, asking the
 * current lock. Both need init() before a trigger is asked for.
 */
#include "tutorial/model/tutorial/completed_tutorial.h"

#include <algorithm>
#include <cstdint>

#include "platform/core/time.h"

namespace model::tutorial {

void CompletedTutorial::init() {
    triggers_ = make<Triggers>([this](const std::vector<std::string>& names) {
        // An empty list of names counts as past.
        return std::ranges::all_of(
            names, [this](const std::string& each) { return variables_->hasKey(each); });
    });
    // What he has learned on another device counts, too. It comes row by row.
    storage_->proxy().list<dataStorage::UserVariablesRecord>()->itemAdded().add(
        this, [this] { Timers::once(this, 0, [this] { triggers_->update(); }); });
}

void CompletedTutorial::complete(const std::string& name) {
    if (variables_->hasKey(name)) return;
    // The moment is only kept as text; the checks here ask whether the key exists, not what it
    // holds.
    const auto now = static_cast<int64_t>(TimeSource::current().utcMs());
    variables_->writeString(name, std::to_string(now));
    triggers_->update();
}

void TutorialTriggers::init() {
    triggers_ = make<TriggersProvider<Ref<Object>>>([this](const Ref<Object>& view) {
        const ITutorialLock* lock = tutorial_->currentTutorial();
        return lock && lock->test(*view)->enabled;
    });
    tutorial_->propertyChangedSignal().add(
        this, [this](INotifyPropertyChanged&, std::string_view property, const Value&) {
            if (property == "currentTutorial") triggers_->update();
        });
}

}  // namespace model::tutorial
