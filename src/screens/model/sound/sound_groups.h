#pragma once

#include <map>
#include <string>
#include <vector>

#include "screens/model/sound/sound_assets.h"
#include "screens/model/sound/sound_unit.h"
#include "services/model/data/static_data.h"
#include "services/model/platform/application_active_status.h"
#include "services/model/settings/local_settings.h"
#include "utils/collections/dictionary.h"

namespace model::sound {

/// A group that is heard. It is silent while the game is out of sight. Its switch works from the
/// start; its sounds come with the data files.
class AbstractGroup : public ISoundGroup {
public:
    void init() override;
    double soundTransform() const override;

    const PropertyTable* properties() const override;

protected:
    AbstractGroup(Inject in, SoundGroups* group);

    /// Called for each of its sounds, in the order of the data files.
    virtual void addSound(const Ref<SoundAsset>& sound) = 0;
    Ref<ISoundUnit> produce(const SoundAsset& sound) { return factory_->produce(sound, *this); }

    Injector& injector_;

private:
    void addSounds();

    const Ref<settings::ILocalSettings> settings_;
    const Ref<platform::IApplicationActiveStatus> active_;
    const Ref<IStaticData> data_;
    const Ref<ISoundUnitFactory> factory_;
};

/// True as soon as rules may look at the player's profile.
class AutoplayStart final : public Trigger {};

/// Sounds that go round by themselves, for as long as the group is on and their rules hold.
class AutoplayGroup : public AbstractGroup {
protected:
    using AbstractGroup::AbstractGroup;
    void addSound(const Ref<SoundAsset>& sound) override;

private:
    void followRules(const Ref<SoundAsset>& sound);
    Ref<ISuspended> startLoop(const SoundAsset& sound);
};

// Settings belong to a class, so each group has one.

class MusicGroup final : public AutoplayGroup {
public:
    explicit MusicGroup(Inject in) : AutoplayGroup(in, SoundGroups::MUSIC) {}
};
class AmbientGroup final : public AutoplayGroup {
public:
    explicit AmbientGroup(Inject in) : AutoplayGroup(in, SoundGroups::AMBIENT) {}
};
class GameAmbientGroup final : public AutoplayGroup {
public:
    explicit GameAmbientGroup(Inject in) : AutoplayGroup(in, SoundGroups::GAME_AMBIENT) {}
};

/// Sounds that answer what happens. They are loaded when their screen is first shown, and stay
/// until the player switches them off.
class FxGroup final : public AbstractGroup {
public:
    explicit FxGroup(Inject in) : AbstractGroup(in, SoundGroups::FX) {}

    void playSFX(const std::string& trigger, const std::string& path);
    Ref<ISuspended> playDirectionSFX(const std::string& trigger, const std::string& path);

protected:
    void addSound(const Ref<SoundAsset>& sound) override;

private:
    struct Effect {
        Ref<SoundAsset> sound;
        Ref<ISoundUnit> unit = nullptr;  // none while it isn't wanted
    };
    using Effects = std::vector<Effect*>;

    /// True from when a screen is shown while effects are on, until they are switched off.
    const Ref<ITrigger>& latchOf(const std::string& screen);
    Effects find(const std::string& trigger, const std::string& path);

    std::multimap<std::string, Effect> effects_;
    std::map<std::string, Ref<ITrigger>> latches_;
    CachedDictionaryWithPath<Effects(std::string, std::string)> found_{
        [this](const std::string& trigger, const std::string& path) {
            return find(trigger, path);
        }};
};

}  // namespace model::sound
