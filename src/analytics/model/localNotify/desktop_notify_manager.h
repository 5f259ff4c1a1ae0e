#pragma once

#include "analytics/model/localNotify/notify_manager.h"
#include "platform/core/time.h"
#include "platform/system/desktop_messages.h"

namespace model::localNotify {

/// Shows the reminders itself, while the game is minimised. A computer that sleeps meanwhile shows
/// those that were due when it wakes.
class DesktopNotifyManager final : public AbstractNotifyManager {
public:
    explicit DesktopNotifyManager(Inject in) : AbstractNotifyManager(in), desktop_(in) {}

protected:
    void doResetAllNotify() override;
    void doRegisterNotify(const std::vector<LocalNotify>& list) override;

private:
    void showDue();

    Ref<DesktopMessages> desktop_;
    std::vector<LocalNotify> waiting_;
    Ref<Timer> timer_;
};

class DesktopLocalNotifyConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::localNotify
