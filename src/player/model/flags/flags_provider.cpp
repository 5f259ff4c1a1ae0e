/*
 * Builds the three kinds of flags from the profile's assets and lets rules test them. Each flag is
 * itself a trigger; the kinds differ in what drives it: the rules of its asset, a set of holders
 * and slots, or a stored variable. `FlagsProvider` chooses the class by the asset's type and also
 * publishes the flag under its narrower interface. `FlagsConfig` maps the variables that stored
 * flags ask for, so it has to run before such a flag is created.
 */
#include "player/model/flags/flags_provider.h"

#include "datafiles/model/rules/rule_types.h"
#include "services/model/variables/variables.h"
#include "utils/trigger/trigger_listener.h"

namespace model::flags {
namespace {

constexpr const char* FLAG_VARIABLES = "profileFlags";

class AbstractFlag : public virtual IFlag, public Trigger {
public:
    explicit AbstractFlag(Ref<FlagAsset> asset) : asset_(std::move(asset)) {}
    const FlagAsset& asset() const override { return *asset_; }

private:
    const Ref<FlagAsset> asset_;
};

/// On while its rules hold.
class Flag final : public AbstractFlag {
public:
    using AbstractFlag::AbstractFlag;
    // The flag holds the rule instance, so the trigger it is bound to lives as long as the flag
    // does.
    void init() override { bind(hold(asset().rules->createInstance())->active()); }

protected:
    void onDestroy() override { bind(nullptr); }
};

// Joins two sources with an "or": the holders taken through `activate` and the triggers put into
// the slot. Releasing the last holder doesn't turn the flag off while a slot trigger is still
// true.
class DirectionalFlag final : public AbstractFlag, public IDirectionalFlag {
public:
    using AbstractFlag::AbstractFlag;
    void init() override { bind(reasons_); }

    Ref<ISuspended> activate(Object* holder) override { return held_->suspend(holder); }
    Ref<ITriggerSlot> activateSlot() const override { return reasons_; }

private:
    // Must be declared before `reasons_`, which is built from it.
    const Ref<SuspendedTrigger> held_ = make<SuspendedTrigger>(true);
    const Ref<OrTrigger> reasons_ = make<OrTrigger>(held_);
};

class StorageFlag final : public AbstractFlag, public IStorageFlag {
public:
    StorageFlag(Inject in, Ref<FlagAsset> asset)
        : AbstractFlag(std::move(asset)), variables_(in.named(FLAG_VARIABLES)) {}
    // A variable that was never written reads as false.
    void init() override { setTriggerValue(variables_->readBoolDef(key(), false)); }

    void update(Object*, bool value) override {
        // False is stored as an empty value, which matches the default in `init`. The variable is
        // written before the trigger changes, so a listener that reads it finds the new state.
        variables_->write(key(), value ? Value(true) : Value());
        setTriggerValue(value);
    }

private:
    // A flag named "hungry" is kept under "hungry.value".
    std::string key() const { return asset().name() + ".value"; }

    Ref<variables::IVariables> variables_;
};

/// "flagActive": a flag of the player's profile is on, or off.
class FlagActiveAsset final : public rules::SubjectRuleAsset<IFlag> {
public:
    FlagActiveAsset(assets::IAssetsContainer& container, XmlElement& element)
        : SubjectRuleAsset(container, element),
          flag_(getFirst("flag")),
          value_(getFirstBool("value")) {}

protected:
    Ref<IFlag> subject(Injector& injector) const override { return injector.get<IFlag>(flag_); }
    // The rule can ask for either state: with `value` false it holds exactly while the flag is
    // off.
    bool holds(const IFlag& flag) const override { return flag.triggerValue() == value_; }

private:
    const std::string flag_;
    const bool value_;
};

}  // namespace

Ref<IFlag> FlagsProvider::getMappedValue(const Ref<FlagAsset>& asset) {
    if (asset->type == FlagType::DIRECTIONAL) return make<DirectionalFlag>(asset);
    // Only this kind takes an `Inject`, so the injector has to create it.
    if (asset->type == FlagType::STORAGE) return injector().create<StorageFlag>(asset);
    return make<Flag>(asset);
}

// Makes the flag available by the same name as its narrower interface too, resolved through the
// `IFlag` mapping so that both lead to one object. A flag driven by rules gets no second mapping.
void FlagsProvider::elementMapped(const Ref<FlagAsset>& asset, const std::string& name,
                                  const Ref<IProvider>&) {
    if (asset->type == FlagType::DIRECTIONAL) {
        injector().map<IDirectionalFlag>(name).toMapping<IFlag>(name);
    } else if (asset->type == FlagType::STORAGE) {
        injector().map<IStorageFlag>(name).toMapping<IFlag>(name);
    }
}

void FlagsConfig::configure() {
    variables::VariablesProvider::mapToInjector(injector(), FLAG_VARIABLES);
    rules::Type::add<FlagActiveAsset>("flagActive");
}

}  // namespace model::flags
