/*
 * Turns a record's rule elements into conditions that can be asked once through check, or followed
 * as one live trigger through createInstance. The `type` attribute picks the class of each rule
 * among the registered types.
 */
#include "datafiles/model/rules/rule_assets.h"

#include <algorithm>

#include "utils/trigger/trigger_listener.h"

namespace model::rules {
namespace {

class RuleFabric final : public assets::EnumItemFabric<RuleAsset, Type> {
public:
    RuleFabric() : EnumItemFabric("type") {}

protected:
    Ref<RuleAsset> createAssetFromEnum(const Type& type, assets::IAssetsContainer& container,
                                       XmlElement& element) const override {
        return type.createAssetInstance(container, element);
    }
};

}  // namespace

void Rules::init() {
    if (rules_.empty()) {
        // No rules means true, which agrees with check, where all_of over an empty list is true.
        active_ = StaticTrigger::TRUE;
    } else {
        active_ = make<AndTrigger>(std::vector<Ref<ITrigger>>(rules_.begin(), rules_.end()));
    }
}

void Rules::release() {
    while (!rules_.empty()) {
        // Taken off the list before it is destroyed, so that a second release, such as the one
        // from onDestroy, doesn't meet it again.
        const Ref<Rule> last = std::move(rules_.back());
        rules_.pop_back();
        last->destroy();
    }
    // Only the trigger made in init for a non-empty list is released; the constant one belongs to
    // everybody.
    if (const auto all = cast<AndTrigger>(active_)) all->release();
    active_ = nullptr;
}

RuleAssetsList::RuleAssetsList(assets::IAssetsContainer& container, XmlElement& element,
                               std::string_view tag)
    : AssetStorage(container, element, tag, RuleFabric()) {}

bool RuleAssetsList::check(Injector* injector) const {
    Injector& services = injector ? *injector : env().injector();
    // Stops at the first rule that fails, so a chance rule after it draws no random number.
    return std::ranges::all_of(list(),
                               [&](const Ref<RuleAsset>& rule) { return rule->check(services); });
}

Ref<IRules> RuleAssetsList::createInstance(Injector* injector) const {
    Injector& services = injector ? *injector : env().injector();
    std::vector<Ref<Rule>> rules;
    // ChanceAsset throws here: a list that contains one can be checked but not followed.
    for (const Ref<RuleAsset>& rule : list()) rules.push_back(rule->createRuleInstance(services));
    return make<Rules>(std::move(rules));
}

}  // namespace model::rules
