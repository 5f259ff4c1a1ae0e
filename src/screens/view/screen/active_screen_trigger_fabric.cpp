/*
 * Hands out triggers that tell whether a filter accepts the active screen. Each begins with the
 * answer for the present screen and is asked again whenever one is added or removed.
 */
#include "screens/view/screen/active_screen_trigger_fabric.h"

#include "screens/view/application/notify.h"
#include "utils/template/template_matcher.h"

namespace view {

ActiveScreenTriggerFabric::ActiveScreenTriggerFabric(Inject in) : view_(in) {
    const auto follow = [this](IScreenView& screen) { update(screen); };
    in.get<NtfActiveScreenAdded>()->add(this, follow);
    // A removed screen is put to the filters as well, so its trigger stays true until another
    // screen is added.
    in.get<NtfActiveScreenRemoved>()->add(this, follow);
}

Ref<ITrigger> ActiveScreenTriggerFabric::getTrigger(const std::string& pattern) {
    return getTriggerWithFilter([matches = templateMatcher(pattern)](IScreenView* screen) {
        return screen && matches(screen->screenName());
    });
}

Ref<ITrigger> ActiveScreenTriggerFabric::getTriggerWithFilter(Filter filter) {
    const auto trigger = make<Trigger>(filter(view_->activeScreen()));
    // Triggers that nobody holds any more are swept out here, and `update()` merely skips them.
    std::erase_if(triggers_, [](const ScreenTrigger& each) { return !each.trigger; });
    triggers_.push_back({trigger, std::move(filter)});
    return trigger;
}

void ActiveScreenTriggerFabric::update(IScreenView& screen) {
    // Who hears of a screen may ask for further triggers.
    const std::vector<ScreenTrigger> triggers = triggers_;
    for (const ScreenTrigger& each : triggers) {
        // The reference keeps the trigger alive while its listeners run, even if they let go of
        // it.
        if (const Ref<Trigger> trigger = each.trigger.get()) {
            trigger->setTriggerValue(each.filter(&screen));
        }
    }
}

}  // namespace view
