#pragma once

#include <string>
#include <vector>

#include "player/model/flags/flags.h"
#include "player/model/profile/property_scale.h"
#include "services/model/settings/typed_settings.h"

namespace model::time {
class ITime;
}

namespace model::characterWishes {

/// Sleep gives strength back, also while the game is closed.
class EnergyFactory final : public profile::IProfilePropertyFactory {
public:
    explicit EnergyFactory(Inject in);

    Ref<profile::IProfilePropertyScale> produce(
        const Ref<profile::ProfilePropertyScaleAsset>& asset) override;

private:
    void fallAsleep();
    void wake();
    /// Counts whole minutes; what is left of one is kept for later.
    void rest();

    Injector& injector_;
    Ref<time::ITime> clock_;
    Ref<flags::IFlag> sleeping_;
    const Ref<settings::ISettingsIO> stored_;
    const Ref<settings::BooleanIO> restStarted_ =
        make<settings::BooleanIO>(stored_, "restStarted", false);
    const Ref<settings::NumberIO> countedUntil_ = make<settings::NumberIO>(stored_, "time", -1);
    Weak<profile::IProfilePropertyScale> energy_;
    Ref<Timer> timer_;
};

/// Strokes make it happy.
class MoodFactory final : public profile::IProfilePropertyFactory {
public:
    explicit MoodFactory(Inject in) : injector_(in.injector()) {}

    Ref<profile::IProfilePropertyScale> produce(
        const Ref<profile::ProfilePropertyScaleAsset>& asset) override;

private:
    Injector& injector_;
};

}  // namespace model::characterWishes
