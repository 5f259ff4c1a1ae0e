#pragma once

#include "platform/system/application.h"
#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model::platform {

/// True while the player has the game in front of them: not minimised, not ended.
class DeviceApplicationActiveStatus final : public Trigger {
public:
    explicit DeviceApplicationActiveStatus(Ref<Application> application)
        : Trigger(application->active()), application_(std::move(application)) {}
    void init() override {
        application_->activated.add(this, [this] { setTriggerValue(true); });
        application_->deactivated.add(this, [this] { setTriggerValue(false); });
    }

private:
    Ref<Application> application_;
};
using IApplicationActiveStatus = DeviceApplicationActiveStatus;

}  // namespace model::platform
