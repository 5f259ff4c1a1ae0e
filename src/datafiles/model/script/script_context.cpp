/*
 * Runs the commands of a script in turn, pauses when the call of one hasn't triggered yet, and
 * tells the complete handlers after the last.
 */
#include "datafiles/model/script/script_context.h"

#include "utils/trigger/on_triggered.h"

namespace model::script {

void ScriptRun::addCompleteHandler(std::function<void()> handler) {
    if (complete_) {
        handler();
    } else {
        completed_.addOnce(nullptr, std::move(handler));
    }
}

void ScriptRun::run() {
    {
        const ScriptAsset::Running running(*script_);
        while (next_ < script_->commands().size()) {
            const auto call = make<CommandCall>(script_->commands()[next_++], context_);
            commands_->execute(call);
            if (!call->triggerValue()) {
                // The captured reference keeps the run alive while it waits. next_ already stands
                // behind the waiting command, so run goes on with the one after it.
                onTriggered(nullptr, call, [self = Ref<ScriptRun>(this)] { self->run(); });
                return;
            }
        }
    }
    complete_ = true;
    completed_.dispatch();
}

}  // namespace model::script
