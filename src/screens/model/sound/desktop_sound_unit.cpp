/*
 * Plays sounds through a shared mixer, with one unit for each asset. The base class waits for the
 * file and then lets its subclass prepare: an effect waits until the mixer has decoded it, a loop
 * is ready at once. Until loaded_ is released, start plays nothing. The streams it starts are
 * remembered, so that a change of the group's volume reaches them and destruction stops them.
 */
#include "screens/model/sound/desktop_sound_unit.h"

#include "platform/core/missing.h"
#include "screens/model/sound/sound_assets.h"
#include "services/model/assets/sound_resource.h"

namespace model::sound {
namespace {

/// Short enough to seem at once, long enough not to click.
constexpr double fadeOutMs = 150;

/// Whatever it plays follows the volume of its group.
class DesktopSoundUnit : public ISoundUnit {
public:
    void init() override {
        group_->propertyChangedSignal().add(this, [this] {
            for (const int stream : streams_) mixer_->setLevel(stream, level());
        });
        file_->addCompleteHandler(this, [this] {
            // The file may complete after the unit was destroyed; then there is nothing to prepare
            // or report.
            if (destroyed()) return;
            file_->isLoaded() ? prepare() : MissingContent::report("sound", name_);
        });
    }

    Ref<ITrigger> loaded() const override { return loaded_; }
    void play() override { start(false); }
    Ref<ISuspended> playDirectional(bool loop) override {
        // start runs while the callback is being built, so the sound is already playing when the
        // caller gets the handle.
        return make<SuspendedWithCallback>(
            [mixer = mixer_, stream = start(loop)] { mixer->stop(stream, fadeOutMs); });
    }
    void release() override { destroy(); }

protected:
    DesktopSoundUnit(Ref<Sounds> mixer, Ref<IResourceItem> file, std::string name,
                     ISoundGroup& group)
        : mixer_(std::move(mixer)),
          name_(std::move(name)),
          file_(std::move(file)),
          group_(&group) {}

    /// The file is there: releases `loaded_` as soon as it can play.
    virtual void prepare() = 0;
    /// Gives the number of the stream; 0 when nothing is played.
    virtual int startStream(SoundLevel level, bool loop) = 0;

    const Ref<Sounds> mixer_;
    const std::string name_;
    const Ref<ReleasebleTrigger> loaded_ = make<ReleasebleTrigger>(false);

private:
    void onDestroy() override {
        for (const int stream : streams_) mixer_->stop(stream, fadeOutMs);
        file_->release();
    }

    SoundLevel level() const {
        // The group is held weakly and may go before the unit does; the volume is then 0.
        const double volume = group_ ? group_->soundTransform() : 0;
        return {volume, volume};
    }

    int start(bool loop) {
        // A call that comes too early is dropped, not kept for later.
        if (destroyed() || !loaded_->triggerValue()) return 0;
        // Streams that have ended are dropped here, or the list would grow with each play.
        std::erase_if(streams_, [this](int stream) { return !mixer_->isPlaying(stream); });
        const int stream = startStream(level(), loop);
        if (stream != 0) streams_.push_back(stream);
        return stream;
    }

    const Ref<IResourceItem> file_;
    const Weak<ISoundGroup> group_;
    std::vector<int> streams_;
};

/// An effect answers at once, so it is decoded beforehand.
class EffectUnit final : public DesktopSoundUnit {
public:
    // The base is initialised before the members, so it gets its copy of `file` before that is
    // moved into sound_.
    EffectUnit(Ref<Sounds> mixer, Ref<SoundResourceReferer> file, std::string name,
               ISoundGroup& group, EffectLimits::Test mayPlay)
        : DesktopSoundUnit(std::move(mixer), file, std::move(name), group),
          sound_(std::move(file)),
          mayPlay_(std::move(mayPlay)) {}

private:
    void prepare() override {
        // A sound that is already decoded must be caught here, because the code below waits for a
        // later signal.
        if (mixer_->isLoaded(sound_->sound())) {
            loaded_->release();
            return;
        }
        decoding_ = mixer_->loaded.add(this, [this](int sound) {
            // The signal also tells of other units' sounds. After the right one the slot is
            // removed, so loaded_ is released once.
            if (sound != sound_->sound()) return;
            decoding_.remove();
            loaded_->release();
        });
    }
    int startStream(SoundLevel level, bool loop) override {
        // The limit is asked only after start has found the sound loaded, so early calls don't use
        // it up. A refusal gives 0, which start doesn't remember.
        return mayPlay_() ? mixer_->play(sound_->sound(), level, loop ? Sounds::endless : 0) : 0;
    }

    const Ref<SoundResourceReferer> sound_;
    EffectLimits::Test mayPlay_;
    Slot decoding_;
};

/// Music or ambience.
class LoopUnit final : public DesktopSoundUnit {
public:
    LoopUnit(Ref<Sounds> mixer, Ref<IRawResourceItem> file, std::string name, ISoundGroup& group)
        : DesktopSoundUnit(std::move(mixer), file, std::move(name), group), mp3_(std::move(file)) {}

private:
    void prepare() override { loaded_->release(); }
    // The loop flag is ignored: a plain play() goes through playLoop as well.
    int startStream(SoundLevel level, bool) override {
        return mixer_->playLoop(name_, mp3_->rawData(), level);
    }

    const Ref<IRawResourceItem> mp3_;
};

}  // namespace

Ref<ISoundUnit> DesktopSoundUnitFactory::produce(const SoundAsset& sound, ISoundGroup& group) {
    const AssetsResource file = loader_->assets().sound(sound.group->name(), sound.resource);
    const auto request = [&](ResourceType* type) {
        return file.type(type).asBackground().asOptional();
    };
    // Only effects are decoded and limited. The other groups get the raw file and no limit.
    if (sound.group == SoundGroups::FX) {
        return make<EffectUnit>(
            mixer_, loader_->getResourceItem<SoundResourceReferer>(request(ResourceType::SOUND)),
            file.url, group, limits_.makeTest(sound.channelId));
    }
    return make<LoopUnit>(mixer_,
                          loader_->getResourceItem<IRawResourceItem>(request(ResourceType::RAW)),
                          file.url, group);
}

}  // namespace model::sound
