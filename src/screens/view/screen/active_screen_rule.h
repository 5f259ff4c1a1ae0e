#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "datafiles/model/rules/rule_assets.h"
#include "screens/view/screen/active_screen_trigger_fabric.h"

namespace view {

/// The rule "activeScreen": the player is on one of the screens that it names. Between two screens
/// the old one still counts.
class ActiveScreenAsset final : public model::rules::RuleAsset {
public:
    ActiveScreenAsset(assets::IAssetsContainer& container, XmlElement& element)
        : RuleAsset(container, element), screenClassList_(getPropertyList("screenClass")) {}

    bool check(Injector& injector) const override { return shown(injector)->triggerValue(); }
    Ref<model::rules::Rule> createRuleInstance(Injector& injector) const override {
        using model::rules::Rule;
        const Ref<ITrigger> there = shown(injector);
        return make<Rule>([there] { return there->triggerValue(); }, Rule::AtEnd::BecomeFalse)
            ->follow(there);
    }

private:
    Ref<ITrigger> shown(Injector& injector) const {
        return injector.get<IActiveScreenTriggerFabric>()->getTriggerWithFilter(
            [names = screenClassList_](IScreenView* screen) {
                return screen && std::ranges::count(names, screen->screenName()) > 0;
            });
    }

    const std::vector<std::string> screenClassList_;
};

}  // namespace view
