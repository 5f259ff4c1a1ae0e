#pragma once

#include "platform/core/logger.h"
#include "platform/system/network.h"
#include "services/model/service/service.h"

namespace model::platform {

/// Lets the game try again what needs the network, whenever the device's connections change.
class IntertetStatusMediator final : public Mediator {
public:
    explicit IntertetStatusMediator(Inject in) : service_(in), changed_(in), logger_(in) {}

    void init() override {
        network_->changed.add(this, [this] {
            logger_->debug("Network status changed");
            service_->activate();
            changed_->call();
        });
    }

private:
    Ref<service::IService> service_;
    Ref<service::NtfInternetStatusChanged> changed_;
    Ref<ILogger> logger_;
    const Ref<Network> network_ = make<Network>();
};

}  // namespace model::platform
