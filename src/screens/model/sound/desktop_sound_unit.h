#pragma once

#include "platform/system/sounds.h"
#include "screens/model/sound/rate_limits.h"
#include "screens/model/sound/sound_unit.h"
#include "services/model/assets/game_assets.h"

namespace model::sound {

/// Plays all groups through the mixer. Whatever sounds follows the volume of its group.
class DesktopSoundUnitFactory final : public ISoundUnitFactory {
public:
    explicit DesktopSoundUnitFactory(Inject in) : mixer_(in), loader_(in), limits_(in) {}

    Ref<ISoundUnit> produce(const SoundAsset& sound, ISoundGroup& group) override;

private:
    const Ref<Sounds> mixer_;
    const Ref<IGameAssets> loader_;
    EffectLimits limits_;
};

}  // namespace model::sound
