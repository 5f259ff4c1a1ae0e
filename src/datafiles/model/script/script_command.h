#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "datafiles/model/script/script_assets.h"
#include "platform/core/context.h"

namespace model::script {

/// What a command of a script is told: what to do and why. The script waits until nobody holds the
/// call any more.
class CommandCall final : public SuspendedTrigger {
public:
    CommandCall(Ref<ScriptCommandAsset> command, EventContext context)
        : command_(std::move(command)), context_(std::move(context)) {}

    const std::string& call() const { return command_->call(); }
    const ScriptCommandAsset& command() const { return *command_; }
    const EventContext& context() const { return context_; }

private:
    Ref<ScriptCommandAsset> command_;
    EventContext context_;
};
using ICommandCall = CommandCall;

/// Does what scripts call by a name. A new one is made for each call and gets it through `Inject`:
///
///     explicit GiveCoins(Inject in) : call_(in), coins_(in) {}
class IScriptCommand : public Command {
public:
    /// Tells which coins and items `execute` would give.
    virtual void applyReward(rewards::IRewardsRequest&) {}
};

/// Knows which commands serve which calls. The modules tell it when `NtfReqeustScripts` is sent.
class ScriptCommandMap final : public virtual Object {
public:
    explicit ScriptCommandMap(Inject in);
    void init() override;

    template <class Made>
    void map(const std::string& call) {
        map(call, makerOf<Made>());
    }

    /// Runs all commands of a call, in the order in which they were mapped.
    void execute(const Ref<CommandCall>& call) const;
    void applyRewards(const Ref<ScriptCommandAsset>& command, const EventContext& context,
                      rewards::IRewardsRequest& request) const;

private:
    void map(const std::string& call, Maker command);
    template <class Use>
    void forEach(const Ref<CommandCall>& call, Use&& use) const;

    Injector& injector_;
    Ref<ILogger> logger_;
    std::map<std::string, std::vector<Maker>, std::less<>> commands_;
};
using IScriptCommandMap = ScriptCommandMap;
using IScriptCommandRequest = ScriptCommandMap;

/// Asks all modules to map their commands.
class NtfReqeustScripts final : public Notice<IScriptCommandRequest&> {};

}  // namespace model::script
