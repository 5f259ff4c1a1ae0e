#include "screens/model/sound/desktop_sound_unit.h"

#include "platform/core/missing.h"
#include "screens/model/sound/sound_assets.h"
#include "services/model/assets/sound_resource.h"

namespace model::sound {
namespace {

/// Short enough to seem at once, long enough not to click.
constexpr double fadeOutMs = 150;

class DesktopSoundUnit final : public ISoundUnit {
public:
    /// Only effects have a limit.
    DesktopSoundUnit(Ref<Sounds> mixer, Ref<SoundResourceReferer> file, std::string name,
                     ISoundGroup& group, EffectLimits::Test mayPlay)
        : mixer_(std::move(mixer)),
          file_(std::move(file)),
          name_(std::move(name)),
          group_(&group),
          mayPlay_(std::move(mayPlay)) {}

    void init() override {
        group_->propertyChangedSignal().add(this, [this] {
            for (const int stream : streams_) mixer_->setLevel(stream, level());
        });
        file_->addCompleteHandler(this, [this] { waitForSamples(); });
    }

    Ref<ITrigger> loaded() const override { return loaded_; }
    void play() override { start(false); }
    Ref<ISuspended> playDirectional(bool loop) override {
        return make<SuspendedWithCallback>(
            [mixer = mixer_, stream = start(loop)] { mixer->stop(stream, fadeOutMs); });
    }
    void release() override { destroy(); }

private:
    void onDestroy() override {
        for (const int stream : streams_) mixer_->stop(stream, fadeOutMs);
        file_->release();
    }

    void waitForSamples() {
        if (destroyed()) return;
        if (!file_->isLoaded()) {
            MissingContent::report("sound", name_);
        } else if (mixer_->isLoaded(file_->sound())) {
            loaded_->release();
        } else {
            decoding_ = mixer_->loaded.add(this, [this](int sound) {
                if (sound != file_->sound()) return;
                decoding_.remove();
                loaded_->release();
            });
        }
    }

    SoundLevel level() const {
        const double volume = group_ ? group_->soundTransform() : 0;
        return {volume, volume};
    }

    /// The number of the stream; 0 when nothing is played.
    int start(bool loop) {
        if (destroyed() || !loaded_->triggerValue()) return 0;
        if (mayPlay_ && !mayPlay_()) return 0;
        std::erase_if(streams_, [this](int stream) { return !mixer_->isPlaying(stream); });
        const int stream = mayPlay_
                               ? mixer_->play(file_->sound(), level(), loop ? Sounds::endless : 0)
                               : mixer_->playLoop(file_->sound(), level());
        if (stream != 0) streams_.push_back(stream);
        return stream;
    }

    const Ref<Sounds> mixer_;
    const Ref<SoundResourceReferer> file_;
    const std::string name_;
    const Weak<ISoundGroup> group_;
    EffectLimits::Test mayPlay_;
    const Ref<ReleasebleTrigger> loaded_ = make<ReleasebleTrigger>(false);
    Slot decoding_;
    std::vector<int> streams_;
};

}  // namespace

Ref<ISoundUnit> DesktopSoundUnitFactory::produce(const SoundAsset& sound, ISoundGroup& group) {
    const AssetsResource file = loader_->assets().sound(sound.group->name(), sound.resource);
    const ResourceParam request = file.type(ResourceType::SOUND).asBackground().asOptional();
    return make<DesktopSoundUnit>(
        mixer_, loader_->getResourceItem<SoundResourceReferer>(request), file.url, group,
        sound.group == SoundGroups::FX ? limits_.makeTest(sound.channelId) : nullptr);
}

}  // namespace model::sound
