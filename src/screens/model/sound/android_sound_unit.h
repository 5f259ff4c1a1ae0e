/*
 * Makes the units for effects from one shared pool, loader and clock, after init has set the
 * pool's number of streams. One set of limits serves all units, so effects of the same channel
 * share a budget.
 */
#pragma once

#include "screens/model/sound/rate_limits.h"
#include "screens/model/sound/sound_pool.h"
#include "screens/model/sound/sound_unit.h"
#include "services/model/assets/game_assets.h"

namespace model::sound {

/// Plays effects out of the phone's pool. Music and ambience stay silent.
class AndroidSoundUnitFactory final : public ISoundUnitFactory {
public:
    explicit AndroidSoundUnitFactory(Inject in) : pool_(in), loader_(in), time_(in) {}
    void init() override { pool_->setMaxStreams(STREAMS); }

    Ref<ISoundUnit> produce(const SoundAsset& sound, ISoundGroup& group) override;

private:
    static constexpr int STREAMS = 20;

    const Ref<ISoundPool> pool_;
    const Ref<IGameAssets> loader_;
    const Ref<time::ITime> time_;
    // Built from time_, so it must stay declared after it.
    EffectLimits limits_{time_};
};

}  // namespace model::sound
