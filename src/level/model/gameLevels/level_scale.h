#pragma once

#include "platform/core/injector.h"
#include "player/model/profile/property_scale.h"

namespace model::gameLevels {

/// The scale "level" ends where the levels end.
class LevelScaleFactory final : public profile::IProfilePropertyFactory {
public:
    explicit LevelScaleFactory(Inject in) : injector_(in.injector()) {}

    Ref<profile::IProfilePropertyScale> produce(
        const Ref<profile::ProfilePropertyScaleAsset>& asset) override;

private:
    Injector& injector_;
};

}  // namespace model::gameLevels
