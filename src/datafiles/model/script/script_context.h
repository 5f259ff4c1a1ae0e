#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "datafiles/model/script/script_command.h"

namespace model::script {

/// A script that runs. It lives until its last command is through, whether somebody holds it or
/// not.
class ScriptRun final : public virtual Object {
public:
    /// Called once, when the script is through; at once when it is already.
    void addCompleteHandler(std::function<void()> handler);

    ScriptRun(Ref<IScriptCommandMap> commands, Ref<ScriptAsset> script, EventContext context)
        : commands_(std::move(commands)),
          script_(std::move(script)),
          context_(std::move(context)) {}
    void init() override { run(); }

private:
    void run();

    Ref<IScriptCommandMap> commands_;
    Ref<ScriptAsset> script_;
    EventContext context_;
    size_t next_ = 0;
    bool complete_ = false;
    Signal<> completed_;
};
using IScriptHandle = ScriptRun;

/// Runs scripts. What waits for nothing has happened when `execute` returns.
class ScriptContext final : public virtual Object {
public:
    explicit ScriptContext(Inject in) : commands_(in) {}

    Ref<IScriptHandle> execute(const Ref<ScriptAsset>& script, const EventContext& context) const {
        return make<ScriptRun>(commands_, script, context);
    }

private:
    Ref<IScriptCommandMap> commands_;
};
using IScriptContext = ScriptContext;

/// Scripts for all modules. Those that map commands must be named before: the first script asks
/// them.
class ScriptConfig final : public Config {
public:
    using Config::Config;

    void configure() override {
        injector().ensure<NtfReqeustScripts>();
        map<IScriptCommandMap>().toSingleton();
        map<IScriptContext>().toType();
    }
};

}  // namespace model::script
