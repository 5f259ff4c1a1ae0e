#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/core/injector.h"
#include "screens/view/application/application_view.h"
#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace view {

/// Tells whether the player is on a certain screen.
///
///     onTriggered(this, screens->getTrigger("home|travel"), [this] { invite(); });
class ActiveScreenTriggerFabric final : public virtual Object {
public:
    using Filter = std::function<bool(IScreenView* screen)>;

    explicit ActiveScreenTriggerFabric(Inject in);

    /// `pattern` is one of names, see `templateMatcher`. The trigger is followed for as long as
    /// somebody holds it.
    Ref<ITrigger> getTrigger(const std::string& pattern);
    /// The filter is also asked about no screen at all.
    Ref<ITrigger> getTriggerWithFilter(Filter filter);

private:
    struct ScreenTrigger {
        Weak<Trigger> trigger;
        Filter filter;
    };

    void update(IScreenView& screen);

    Later<IApplicationView> view_;
    std::vector<ScreenTrigger> triggers_;
};
using IActiveScreenTriggerFabric = ActiveScreenTriggerFabric;

}  // namespace view
