/*
 * Picks a record's scripts by event, then either runs them or tallies what they would give. For a
 * run, apply hands each script to the script context and ties the completions into one trigger;
 * for a tally, applyRewards walks the commands itself, in order, through the command map.
 */
#include "datafiles/model/script/script_assets.h"

#include <algorithm>
#include <iterator>

#include "datafiles/model/script/script_context.h"

namespace model::script {

ScriptCommandAsset::Args ScriptCommandAsset::selectArgs(
    std::optional<std::string_view> name) const {
    Args selected;
    std::ranges::copy_if(args_, std::back_inserter(selected), [&](const Ref<ArgAsset>& arg) {
        // No name doesn't mean all: of category=food and an unnamed 5, only the 5 is selected.
        return name ? arg->hasName() && arg->name() == *name : !arg->hasName();
    });
    return selected;
}

ScriptAsset::Running::Running(const ScriptAsset& script) : script_(script) {
    // Throws before the flag is touched. No destructor follows a constructor that throws, so the
    // mark of the outer run stays in place.
    if (script.running_) throw Error("The script " + script.toString() + " sets itself off again");
    script.running_ = true;
}

std::vector<Ref<ScriptAsset>> ScriptAssetsList::select(std::string_view on) const {
    std::vector<Ref<ScriptAsset>> selected;
    std::ranges::copy_if(list(), std::back_inserter(selected),
                         [&](const Ref<ScriptAsset>& script) { return script->on() == on; });
    return selected;
}

Ref<ITrigger> ScriptAssetsList::apply(std::string_view event, Injector& injector,
                                      const EventContext& context) const {
    const auto done = make<SuspendedTrigger>();
    const auto scripts = injector.get<IScriptContext>();
    for (const Ref<ScriptAsset>& script : select(event)) {
        const Ref<IScriptHandle> handle = scripts->execute(script, context);
        // Each script gets a hold of its own, kept by its completion handler, so the trigger waits
        // for the slowest.
        const Ref<ISuspended> hold = done->suspend(nullptr);
        handle->addCompleteHandler([hold] { hold->release(); });
    }
    return done;
}

void ScriptAssetsList::applyRewards(std::string_view event, rewards::IRewardsRequest& request,
                                    Injector& injector, const EventContext& context) const {
    for (const Ref<ScriptAsset>& script : select(event)) {
        // Lasts until the script's commands are through and is also cleared when one throws. If a
        // reward leads back to the same script, the second mark throws instead of recursing
        // forever.
        const ScriptAsset::Running running(*script);
        for (const Ref<ScriptCommandAsset>& command : script->commands()) {
            injector.get<IScriptCommandMap>()->applyRewards(command, context, request);
        }
    }
}

}  // namespace model::script
