#pragma once

#include "platform/core/context.h"
#include "services/config/client_version.h"
#include "services/model/settings/local_settings.h"
#include "utils/trigger/trigger.h"

namespace model::platformUpdate {

/// Whether there is a newer game, as the server has announced it, and whether the player is owed a
/// present for having updated this one. The device remembers both.
class PlatformUpdate final : public virtual Object {
public:
    explicit PlatformUpdate(Inject in);

    /// The server's announcement; a version that the game has reached is none.
    void setNextVersion(double version, bool important);

    Ref<ITrigger> needToUpdate() const { return needToUpdate_; }
    /// The player can't go on without it.
    Ref<ITrigger> importanUpdate() const { return importanUpdate_; }
    Ref<ITrigger> hasUpdateReward() const { return hasUpdateReward_; }
    /// He has got his present.
    void recieveUpdateReward();

private:
    Ref<settings::ILocalSettings> settings_;
    const double build_;
    const Ref<Trigger> needToUpdate_ = make<Trigger>();
    const Ref<Trigger> importanUpdate_ = make<Trigger>();
    const Ref<Trigger> hasUpdateReward_ = make<Trigger>();
};
using IPlatformUpdate = PlatformUpdate;

class PlatformUpdateConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::platformUpdate
