#pragma once

#include <vector>

#include "platform/core/context.h"
#include "services/model/localNotify/local_notify.h"
#include "services/model/platform/application_active_status.h"
#include "services/model/time/time.h"
#include "social/model/social/shared.h"
#include "utils/date/date_align.h"
#include "utils/workflow/priority.h"

namespace model::localNotify {

/// A reminder, and when it is due.
struct LocalNotify {
    Priority* priority;
    Ref<social::IShared> shared;
    Date date;
};
using ILocalNotify = LocalNotify;

class LocalNotifyRequest final : public ILocalNotifyRequest {
public:
    explicit LocalNotifyRequest(Ref<time::ITime> clock) : clock_(std::move(clock)) {}

    void register_(Priority* priority, const Ref<social::IShared>& shared, IntervalUnits* units,
                   double amount) override {
        result_.push_back({priority, shared, Date(clock_->ms() + units->toMS(amount))});
    }
    const std::vector<LocalNotify>& result() const { return result_; }

private:
    const Ref<time::ITime> clock_;
    std::vector<LocalNotify> result_;
};

/// Moves reminders to better hours, unless they are urgent.
class LocalNotifyFilter final : public virtual Object {
public:
    template <IDateAlign Align>
    LocalNotifyFilter* align(Align aligner) {
        dates_.join(aligner);
        return this;
    }
    std::vector<LocalNotify> apply(std::vector<LocalNotify> list) const;

private:
    DateAlignExpression dates_;
};
using ILocalNotifyFilter = LocalNotifyFilter;

/// Asks all modules for their reminders when the player leaves the game, and takes them back when
/// he returns. Each platform has its own way to show them.
class AbstractNotifyManager : public Mediator {
public:
    explicit AbstractNotifyManager(Inject in);
    void init() final;

protected:
    virtual void doInit() {}
    virtual void doResetAllNotify() = 0;
    virtual void doRegisterNotify(const std::vector<LocalNotify>& list) = 0;

private:
    void remind();

    Ref<ILocalNotifyFacade> facade_;
    Ref<ILocalNotifyFilter> filter_;
    Ref<NtfRequestLocalNotify> request_;
    Ref<platform::IApplicationActiveStatus> active_;
    Ref<time::ITime> clock_;
};

class LocalNotifyConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::localNotify
