/*
 * Applies the registered actions whenever the scope signals the request, and passes on reset and
 * release. Each loop goes over a copy, so a change to the registry doesn't disturb it.
 */
#include "match3/steps/pre_step_complete_action.h"

#include "match3/level/level_scope.h"

namespace match3 {

void PreStepCompleteActionManager::init() {
    scope_.signal<NtfPreStepCompleteActionsRequest>().add(this, [this] {
        for (const Ref<IPreStepCompleteAction>& each : actions_.copy()) each->apply();
    });
}

void PreStepCompleteActionManager::register_(IPreStepCompleteAction& action) {
    actions_.add(action, [](const IPreStepCompleteAction& each) { return each.priority(); });
}

void PreStepCompleteActionManager::reset() {
    for (const Ref<IPreStepCompleteAction>& each : actions_.copy()) each->reset();
    // After a reset an action must register again to be applied.
    actions_.clear();
}

void PreStepCompleteActionManager::onDestroy() {
    for (const Ref<IPreStepCompleteAction>& each : actions_.copy()) each->release();
    actions_.clear();
}

}  // namespace match3
