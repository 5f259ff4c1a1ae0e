/*
 * Decides between a game with sound and a silent one as soon as the environment is configured, and
 * binds what each needs. With sound, one command adds the two sound lists to the static data, and
 * the groups pick their sounds from these once the data is ready. Another command maps Autoplay
 * when the services of a profile are requested, which turns on the AutoplayStart that music and
 * ambience wait for. Button clicks go through a mediator to ISoundSystem and on to the effects
 * group. The platform configs add the factory of units to this.
 */
#include "screens/model/sound/sound_config.h"

#include "screens/assets/ui/binding_buttons.h"
#include "screens/model/sound/android_sound_unit.h"
#include "screens/model/sound/desktop_sound_unit.h"
#include "screens/model/sound/sound_groups.h"
#include "screens/model/sound/sound_system.h"
#include "screens/view/panels/sound_controls.h"
#include "services/config/config_environment.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/profile/profile_services.h"

namespace model::sound {
namespace {

// Knows the effects group twice: by its own class, because ISoundGroup can't play anything, and in
// the map with the others. Both are one object, which mapGroup sees to.
class SoundSystem final : public ISoundSystem {
public:
    explicit SoundSystem(Inject in) : fx_(in) {
        // Needs a mapping under the name of each kind, so a new constant in SoundGroups needs its
        // mapGroup line in mapSounds, too.
        for (SoundGroups* kind : SoundGroups::getList()) groups_[kind] = in.named(kind->name());
    }

    void play(const std::string& trigger, const std::string& path) override {
        fx_->playSFX(trigger, path);
    }
    Ref<ISuspended> playDirection(const std::string& trigger, const std::string& path) override {
        return fx_->playDirectionSFX(trigger, path);
    }
    std::vector<Ref<ISoundGroup>> toggledGroups() const override {
        // Game ambience is left out, so it gets no toggle button; it is reached through
        // gameAmbient().
        return {music(), ambient(), fx()};
    }

private:
    Ref<ISoundGroup> group(SoundGroups* kind) const override { return groups_.at(kind); }

    const Ref<FxGroup> fx_;
    std::map<SoundGroups*, Ref<ISoundGroup>> groups_;
};

class LoadSoundsStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        // The lists are of two classes so that a group can ask the injector for each;
        // AbstractGroup::addSounds goes through both.
        appendXMLStorage<SoundAssetsList>(assets().xmlDataFile("sounds.xml"));
        appendXMLStorage<SoundCharacterAssetsList>(assets().xmlDataFile("characterSounds.xml"));
    }
};

/// Music plays without anybody asking for it.
class Autoplay final : public virtual Object {
public:
    explicit Autoplay(Inject in) : sounds_(in), start_(in) {}
    void init() override { start_->setTriggerValue(true); }

private:
    const Ref<ISoundSystem> sounds_;
    const Ref<AutoplayStart> start_;
};

class RunSoundSystem final : public Command {
public:
    explicit RunSoundSystem(Inject in) : services_(in) {}
    // Not done in mapSounds, because rules of music and ambience may look at the profile.
    void execute() override { services_->mapSingleton<Autoplay>(true); }

private:
    const Ref<profile::IProfileServicesRequest> services_;
};

/// Lets a button be heard.
class UISoundMediator final : public Mediator {
public:
    explicit UISoundMediator(Inject in) : button_(in), sounds_(in) {}
    void init() override {
        // The name goes along as the path, so that the filter of a sound can choose among buttons.
        button_->clicked.add(this, [this] { sounds_->play("button_clicked", button_->name()); });
    }

private:
    const Ref<assets::IBindingButton> button_;
    const Ref<ISoundSystem> sounds_;
};

// The name leads to the mapping of the class and makes no singleton of its own. Otherwise the
// switch that a panel flips would belong to another object than the one that plays.
template <class Group>
void mapGroup(Injector& injector, const SoundGroups* kind) {
    injector.map<Group>().toSingleton();
    injector.map<ISoundGroup>(kind->name()).toMapping<Group>();
}

void mapSounds(Context& context) {
    Injector& injector = context.injector();
    context.commands().map<NtfRequestStaticData, LoadSoundsStaticData>();
    context.commands().map<profile::NtfRequestProfileServices, RunSoundSystem>();
    injector.map<AutoplayStart>().toSingleton();
    injector.map<ISoundSystem>().toSingleton<SoundSystem>();
    mapGroup<MusicGroup>(injector, SoundGroups::MUSIC);
    mapGroup<FxGroup>(injector, SoundGroups::FX);
    mapGroup<AmbientGroup>(injector, SoundGroups::AMBIENT);
    mapGroup<GameAmbientGroup>(injector, SoundGroups::GAME_AMBIENT);
    context.mediators().map<assets::IBindingButton, UISoundMediator>();
    context.mediators().map<view::ISoundControlsView, view::SoundControlsMediator>();
}

// Whoever asks for a group by name still gets one, with volume 0. No command is mapped here, so
// the sound files aren't added to the static data.
void mapSilence(Injector& injector) {
    injector.map<ISoundSystem>().toSingleton<NoSoundSystem>();
    for (SoundGroups* kind : SoundGroups::getList()) {
        injector.map<ISoundGroup>(kind->name()).toValue(make<NoSoundGroup>(kind));
    }
}

}  // namespace

void SoundConfig::configure() {
    context().addConfigHandler<config::ConfigEnvironment>(
        [&context = context()](config::ConfigEnvironment& env) {
            // The lambda holds the context and not this config, so only the context has to live
            // until the environment arrives.
            env.enableSound() ? mapSounds(context) : mapSilence(context.injector());
        });
}

void SoundDesktopConfig::configure() {
    Config::configure<SoundConfig>();
    map<Sounds>().toSingleton();
    map<ISoundUnitFactory>().toSingleton<DesktopSoundUnitFactory>();
}

void SoundAndroidConfig::configure() {
    Config::configure<SoundConfig>();
    map<Sounds>().toSingleton();
    // This pool plays through the Sounds mapped above.
    map<ISoundPool>().toSingleton<MixerSoundPool>();
    map<ISoundUnitFactory>().toSingleton<AndroidSoundUnitFactory>();
}

}  // namespace model::sound
