/*
 * Keeps the makers of commands under the names of the calls they serve, and makes a new command
 * from each maker whenever a call comes in. The names are mapped while init sends its notice to
 * the modules. Running and asking for rewards both go through forEach, so they meet the same
 * commands in the same order.
 */
#include "datafiles/model/script/script_command.h"

namespace model::script {

ScriptCommandMap::ScriptCommandMap(Inject in) : injector_(in.injector()), logger_(in) {}

void ScriptCommandMap::init() {
    injector_.get<NtfReqeustScripts>()->call(*this);
}

void ScriptCommandMap::map(const std::string& call, Maker command) {
    commands_[call].push_back(command);
    logger_->debug("Добавлен обработчик скрипта <{0}> командой {1}", {call, command.type});
}

template <class Use>
void ScriptCommandMap::forEach(const Ref<CommandCall>& call, Use&& use) const {
    const auto found = commands_.find(call->call());
    if (found == commands_.end()) {
        logger_->warn("No command recievers for {0}", {call->call()});
        return;
    }
    for (const Maker& maker : found->second) {
        // The call is given to this one making only, which is how the command finds it among its
        // injected values.
        use(*cast<IScriptCommand>(maker.make(injector_, Given().put(call))));
    }
}

void ScriptCommandMap::execute(const Ref<CommandCall>& call) const {
    forEach(call, [](IScriptCommand& command) { command.execute(); });
}

void ScriptCommandMap::applyRewards(const Ref<ScriptCommandAsset>& command,
                                    const EventContext& context,
                                    rewards::IRewardsRequest& request) const {
    // This call is made just for asking, so no script waits for it.
    forEach(make<CommandCall>(command, context),
            [&](IScriptCommand& each) { each.applyReward(request); });
}

}  // namespace model::script
