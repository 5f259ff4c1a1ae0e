#pragma once

#include "analytics/model/localNotify/notify_manager.h"
#include "platform/system/phone_services.h"

namespace model::localNotify {

/// Has a phone show the reminders, which it does with the game closed, too. An experiment decides
/// whether this player gets any.
class MobileNotifyManager final : public AbstractNotifyManager {
public:
    explicit MobileNotifyManager(Inject in)
        : AbstractNotifyManager(in), phone_(in), wanted_(in.value<bool>("ntf")) {}

protected:
    void doInit() override;
    void doResetAllNotify() override;
    void doRegisterNotify(const std::vector<LocalNotify>& list) override;

private:
    Ref<PhoneNotifications> phone_;
    const bool wanted_;
    bool ready_ = false;
};

class MobileLocalNotifyConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::localNotify
