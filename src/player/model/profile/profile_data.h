#pragma once

#include "services/model/profile/profile_services.h"
#include "utils/trigger/trigger.h"

namespace model::profile {

/// Sets up the player's profile as soon as the data files and the player's tables are there.
class ProfileData final : public virtual Object {
public:
    explicit ProfileData(Inject in) : injector_(in.injector()) {}
    void init() override;

    /// True once the profile and all its services exist. The editor has no profile and is ready at
    /// once.
    Ref<ITrigger> readyStatus() const { return readyStatus_; }

private:
    void mapProfile();

    Injector& injector_;
    const Ref<Trigger> readyStatus_ = make<Trigger>();
};
using IProfileData = ProfileData;

class IsProfileReady final : public Guard {
public:
    explicit IsProfileReady(Inject in) : data_(in.optional()) {}
    bool approve() override { return data_ && data_->readyStatus()->triggerValue(); }

private:
    Ref<IProfileData> data_;
};

}  // namespace model::profile
