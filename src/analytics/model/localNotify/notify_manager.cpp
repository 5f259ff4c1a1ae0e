/*
 * Gathers reminders when the game turns inactive and withdraws them when it is active again. The
 * manager sends out a request, the commands bound to it add their entries, the filter shifts the
 * dates, and the subclass gets the finished list. The facade holds the player's switch and learns
 * of each manager that starts.
 */
#include "analytics/model/localNotify/notify_manager.h"

#include "analytics/model/profile/reminders.h"
#include "player/model/profile/profile_data.h"
#include "services/model/settings/local_settings.h"
#include "services/model/settings/typed_settings.h"

namespace model::localNotify {
namespace {

class LocalNotifyFacade final : public ILocalNotifyFacade {
public:
    explicit LocalNotifyFacade(Inject in)
        : enabled_(
              make<settings::TriggerFromIO>(in.get<settings::ILocalSettings>(), "enabled", true)) {}

    bool hasPerformers() const override { return performers_->triggerValue(); }
    Ref<ISuspended> registerPerformer(Object* owner) override {
        return performers_->suspend(owner);
    }
    Ref<ITrigger> enabled() const override { return enabled_; }
    void setEnabled(bool enabled) override { enabled_->setTriggerValue(enabled); }

private:
    const Ref<settings::TriggerFromIO> enabled_;
    const Ref<SuspendedTrigger> performers_ = make<SuspendedTrigger>(true);
};

}  // namespace

std::vector<LocalNotify> LocalNotifyFilter::apply(std::vector<LocalNotify> list) const {
    for (LocalNotify& each : list) {
        // Urgent ones keep their exact time.
        if (each.priority != Priority::HIGH) each.date = dates_.align(each.date);
    }
    return list;
}

AbstractNotifyManager::AbstractNotifyManager(Inject in)
    : facade_(in), filter_(in), request_(in), active_(in), clock_(in) {}

void AbstractNotifyManager::init() {
    doInit();
    doResetAllNotify();
    hold(facade_->registerPerformer(this));
    active_->triggerSignal().add(this, [this](const ITrigger& active) {
        if (active.triggerValue()) {
            // The switch isn't asked here, so reminders are withdrawn even if it has been turned
            // off since. It counts only at the moment of leaving.
            doResetAllNotify();
        } else if (facade_->enabled()->triggerValue()) {
            remind();
        }
    });
}

void AbstractNotifyManager::remind() {
    // New each time: delays count from this departure, and nothing is left of the last list.
    const auto request = make<LocalNotifyRequest>(clock_);
    request_->call(*request);
    doRegisterNotify(filter_->apply(request->result()));
}

void LocalNotifyConfig::configure() {
    injector().ensure<NtfRequestLocalNotify>();
    map<ILocalNotifyFacade>().toSingleton<LocalNotifyFacade>();
    const auto filter = make<LocalNotifyFilter>();
    // Dates are only moved later: 14:20 becomes 15:00. The second rule is for a span that runs
    // past midnight, from 21 to 10.
    filter->align(AlignDateToCeil{IntervalUnits::HOUR})
        ->align(AlignDateToCeilRange<DayRange>{DayRange().from(21).to(10)});
    map<ILocalNotifyFilter>().toValue(filter);

    using namespace profile;
    // Health is asked about only if the guard approves; hunger has no such condition.
    command<NtfRequestLocalNotify, RegisterHealthRestoreNotify, IsProfileReady>();
    command<NtfRequestLocalNotify, RegisterHungerNotify>();
}

}  // namespace model::localNotify
