#pragma once

#include "screens/model/sound/sound_group.h"
#include "utils/workflow/suspended.h"

namespace model::sound {

class SoundAsset;

/// One sound in memory, until it is released. What can't be played now is dropped, never kept for
/// later.
class ISoundUnit : public virtual ISuspended {
public:
    /// True once it can play.
    virtual Ref<ITrigger> loaded() const = 0;
    virtual void play() = 0;
    /// Plays until the handle is released: once, or round and round.
    virtual Ref<ISuspended> playDirectional(bool loop) = 0;
};

/// What a platform doesn't sound.
class NoSoundUnit final : public ISoundUnit {
public:
    Ref<ITrigger> loaded() const override { return StaticTrigger::TRUE; }
    void play() override {}
    Ref<ISuspended> playDirectional(bool) override { return NoSuspended::INSTANCE; }
    void release() override {}
};

/// How a platform plays sounds.
class ISoundUnitFactory : public virtual Object {
public:
    /// The unit begins to load its file. `group` says how loud it is to be.
    virtual Ref<ISoundUnit> produce(const SoundAsset& sound, ISoundGroup& group) = 0;
};

}  // namespace model::sound
