/*
 * Plays short effects from a sound pool, loading each file several times so that its copies can
 * take turns. A unit waits for its file, loads the copies, counts them as the pool reports them,
 * and only then sets up the rotation that start needs. Until then, and after release, playing does
 * nothing. Release may come at any of these stages, and the copies are unloaded only when none is
 * still loading.
 */
#include "screens/model/sound/android_sound_unit.h"

#include <algorithm>

#include "platform/core/missing.h"
#include "screens/model/sound/sound_assets.h"

namespace model::sound {
namespace {

/// One effect in several copies, which take turns: the pool doesn't play a sound over itself.
class AndroidSoundUnit final : public ISoundUnit {
public:
    AndroidSoundUnit(Ref<ISoundPool> pool, int copies, Ref<INativePathResource> file,
                     std::string name, Ref<time::ITime> time, EffectLimits::Test mayPlay)
        : pool_(std::move(pool)),
          file_(std::move(file)),
          name_(std::move(name)),
          time_(std::move(time)),
          mayPlay_(std::move(mayPlay)),
          missing_(copies) {}

    void init() override {
        file_->addCompleteHandler(this, [this] { loadCopies(); });
    }

    Ref<ITrigger> loaded() const override { return loaded_; }

    void play() override { start(0); }
    Ref<ISuspended> playDirectional(bool loop) override {
        const int stream = start(loop ? ISoundPool::ENDLESS : 0);
        // Stream 0 means that nothing was started, so there is nothing to stop.
        if (stream == 0) return NoSuspended::INSTANCE;
        return make<SuspendedWithCallback>([pool = pool_, stream] { pool->stop(stream); });
    }

    void release() override {
        released_ = true;
        file_->release();
        // While copies are missing, count does the unloading when the last one arrives.
        if (missing_ == 0) unloadCopies();
    }

private:
    static constexpr double REST_MS = 4500;

    void loadCopies() {
        if (released_) return;
        // Without the file rotation_ stays empty, so the unit is silent and `loaded` isn't
        // triggered.
        if (!file_->isLoaded()) {
            MissingContent::report("sound", name_);
            return;
        }
        // The pool can't unload what still loads, so the unit stays until all copies are there.
        loading_ =
            pool_->loaded.add(pool_.get(), [self = Ref(this)](int copy) { self->count(copy); });
        for (int i = missing_; i > 0; --i) copies_.push_back(pool_->load(file_->nativePath()));
    }

    void count(int copy) {
        // The pool also reports copies of other units, and these mustn't lower the counter. With 3
        // copies the first two reports leave 2 and 1 and return here; the third leaves 0 and goes
        // on.
        if (std::ranges::find(copies_, copy) == copies_.end() || --missing_ > 0) return;
        loading_.remove();
        if (released_) {
            unloadCopies();
            return;
        }
        rotation_.emplace(time_, REST_MS, copies_);
        loaded_->release();
    }

    void unloadCopies() {
        rotation_.reset();
        for (const int copy : std::exchange(copies_, {})) pool_->unload(copy);
    }

    int start(int loops) {
        // The limit is asked before a copy is taken, so a call that passes it counts even if all
        // copies turn out to be resting.
        if (!rotation_ || !mayPlay_()) return 0;
        // A copy rests for 4500 ms after each use, so with 3 copies a fourth start within that
        // time gives 0.
        const std::optional<int> copy = rotation_->take();
        return copy ? pool_->play(*copy, loops) : 0;
    }

    const Ref<ISoundPool> pool_;
    const Ref<INativePathResource> file_;
    const std::string name_;
    const Ref<time::ITime> time_;
    EffectLimits::Test mayPlay_;
    std::vector<int> copies_;
    int missing_;  // copies that haven't loaded yet
    bool released_ = false;
    Slot loading_;
    std::optional<TimeLimitedPool> rotation_;  // only while it can play
    const Ref<ReleasebleTrigger> loaded_ = make<ReleasebleTrigger>(false);
};

}  // namespace

Ref<ISoundUnit> AndroidSoundUnitFactory::produce(const SoundAsset& sound, ISoundGroup&) {
    if (sound.group != SoundGroups::FX) return make<NoSoundUnit>();
    const AssetsResource file = loader_->assets().sound(sound.group->name(), sound.resource);
    const ResourceParam request = file.type(ResourceType::NATIVE_PATH).inNextFrame().asOptional();
    // Sounds of the board get 14 copies, which allows 14 starts within one rest time instead of 3.
    return make<AndroidSoundUnit>(pool_, sound.belongsToBoard() ? 14 : 3,
                                  loader_->getResourceItem<INativePathResource>(request), file.url,
                                  time_, limits_.makeTest(sound.channelId));
}

}  // namespace model::sound
