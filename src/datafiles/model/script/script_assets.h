#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "utils/trigger/trigger.h"

namespace model::journal {
class IEventContext;
}
namespace model::rewards {
class IRewardsRequest;
class Rewards;
}  // namespace model::rewards

namespace model::script {

using EventContext = Ref<journal::IEventContext>;

/// <Arg name="category">food</Arg>; the name is optional.
class ArgAsset final : public assets::AssetItem {
public:
    ArgAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element), value_(getValue()) {}

    const std::string& value() const { return value_; }

private:
    std::string value_;
};

/// One thing that a script does: the call says what, the arguments how.
class ScriptCommandAsset final : public assets::AssetItem {
public:
    using Args = std::vector<Ref<ArgAsset>>;

    ScriptCommandAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element),
          call_(getAttrubute("call")),
          args_(getAssetsList<ArgAsset>("Arg")) {}

    const std::string& call() const { return call_; }
    const Args& args() const { return args_; }
    /// The text of the argument at that place. A missing one is an error.
    const std::string& arg(size_t index) const {
        if (index >= args_.size()) throw DataError("The call " + call_ + " lacks an argument");
        return args_[index]->value();
    }
    /// The arguments of that name; without one, those that have none.
    Args selectArgs(std::optional<std::string_view> name = {}) const;
    int numArgs(std::optional<std::string_view> name = {}) const {
        return static_cast<int>(selectArgs(name).size());
    }

private:
    std::string call_;
    Args args_;
};

/// What is to be done, one thing after another, when something happens to the record that carries
/// it: the item is used, bought, given.
class ScriptAsset final : public assets::AssetItem {
public:
    ScriptAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element),
          on_(getAttrubute("on")),
          commands_(getAssetsList<ScriptCommandAsset>("Command")) {}

    const std::string& on() const { return on_; }
    const std::vector<Ref<ScriptCommandAsset>>& commands() const { return commands_; }

    /// Says that the script runs. One that sets itself off again, as an item that gives itself
    /// would, is an error: it would never end.
    class Running {
    public:
        explicit Running(const ScriptAsset& script);
        ~Running() { script_.running_ = false; }
        Running(const Running&) = delete;
        Running& operator=(const Running&) = delete;

    private:
        const ScriptAsset& script_;
    };

private:
    std::string on_;
    std::vector<Ref<ScriptCommandAsset>> commands_;
    mutable bool running_ = false;
};

/// The scripts of a record, read over the record's own element.
class ScriptAssetsList final : public assets::AssetStorage<ScriptAsset> {
public:
    ScriptAssetsList(assets::IAssetsContainer& container, XmlElement& element)
        : AssetStorage(container, element, "Script") {}

    std::vector<Ref<ScriptAsset>> select(std::string_view on) const;

    /// Runs all scripts of the event. The trigger is true when they are through.
    Ref<ITrigger> apply(std::string_view event, Injector& injector,
                        const EventContext& context) const;
    /// Tells what they would give, and gives nothing.
    void applyRewards(std::string_view event, rewards::IRewardsRequest& request, Injector& injector,
                      const EventContext& context) const;
    /// What the scripts would give, in a new tally. Its class lies above this district: the caller
    /// includes it.
    template <class Tally = rewards::Rewards>
    Ref<Tally> getReward(std::string_view event, Injector& injector,
                         const EventContext& context) const {
        const Ref<Tally> tally = injector.create<Tally>();
        applyRewards(event, *tally, injector, context);
        return tally;
    }
};

}  // namespace model::script
