#pragma once

#include "services/model/profile/profile_services.h"
#include "utils/trigger/trigger.h"

namespace model::profile {

/// The stored profile of the player. Where a game has one, its first screen waits for this.
class IProfileData : public virtual Object {
public:
    virtual Ref<ITrigger> readyStatus() const = 0;
};

class IsProfileReady final : public Guard {
public:
    explicit IsProfileReady(Inject in) : data_(in.optional()) {}
    bool approve() override { return data_ && data_->readyStatus()->triggerValue(); }

private:
    Ref<IProfileData> data_;
};

}  // namespace model::profile
