/*
 * Turns the sound data into units that play, and keeps the player's settings for each group. When
 * the static data is ready, a group takes the sounds of its kind and hands them to addSound. Music
 * and ambience then follow their rules and loop by themselves, while effects wait in a dictionary
 * by trigger until playSFX or playDirectionSFX looks them up. In both cases a unit exists only
 * while it is wanted, and it gets its volume from soundTransform of the group.
 */
#include "screens/model/sound/sound_groups.h"

#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_handler.h"
#include "utils/trigger/viewed_trigger.h"

namespace model::sound {

AbstractGroup::AbstractGroup(Inject in, SoundGroups* group)
    : ISoundGroup(group),
      injector_(in.injector()),
      settings_(in),
      active_(in),
      data_(in),
      factory_(in) {}

const PropertyTable* AbstractGroup::properties() const {
    // One table serves all groups. The name has to match the one that init passes to notify.
    static const PropertyTable table =
        PropertyTable().add<&AbstractGroup::soundTransform>("soundTransform");
    return &table;
}

void AbstractGroup::init() {
    // Without saved settings a group is on and at full level. Both values are set before the
    // handlers below are attached, so setting them here doesn't write them back.
    level()->setValue(settings_->readFloatDef("level", 1));
    enabled()->setTriggerValue(settings_->readBoolDef("enabled", true));

    const auto tell = [this] { notify("soundTransform", soundTransform()); };
    level()->connect(this, [this, tell] {
        settings_->writeFloat("level", level()->value());
        tell();
    });
    enabled()->triggerSignal().add(this, [this, tell] {
        settings_->writeBool("enabled", enabled()->triggerValue());
        tell();
    });
    // Being out of sight changes the volume but isn't a choice of the player, so nothing is
    // written.
    active_->triggerSignal().add(this, tell);
    onTriggered(this, data_->readyStatus(), [this] { addSounds(); });
}

// Music at level 0.5 gives 0.5 * 0.45 = 0.225. Switching off gives 0 and leaves the level as it
// was, so it comes back unchanged.
double AbstractGroup::soundTransform() const {
    const bool heard = enabled()->triggerValue() && active_->triggerValue();
    return heard ? level()->value() * group()->defaultLevel : 0;
}

void AbstractGroup::addSounds() {
    const Ref<SoundAssetsList> files[] = {injector_.get<SoundAssetsList>(),
                                          injector_.get<SoundCharacterAssetsList>()};
    for (const Ref<SoundAssetsList>& file : files) {
        for (const Ref<SoundAsset>& sound : file->list()) {
            if (sound->group == group()) addSound(sound);
        }
    }
}

void AutoplayGroup::addSound(const Ref<SoundAsset>& sound) {
    // A button of the preloader's windows may have made the group long before.
    onTriggered(this, injector_.get<AutoplayStart>(), [this, sound] { followRules(sound); });
}

// The loop runs while the switch is on and the rules hold. Whether the game is in sight isn't
// asked here; that only brings the volume to 0.
void AutoplayGroup::followRules(const Ref<SoundAsset>& sound) {
    const rules::IRules* rules = hold(sound->rules->createInstance());
    const auto loop =
        make<SuspendableFunction>([this, sound](Object*) { return startLoop(*sound); });
    hold(make<SuspendableOnTriggered>(loop, this, allTrue(enabled(), rules->active())));
}

// The handle covers the wait for the file, the playing and the unit. The wait belongs in it
// because a file that loads after the release would otherwise still start to play.
Ref<ISuspended> AutoplayGroup::startLoop(const SoundAsset& sound) {
    const Ref<ISoundUnit> unit = produce(sound);
    const auto playing = make<Suspender>([unit](Object*) { return unit->playDirectional(true); });
    const auto waiting =
        onTriggered(this, unit->loaded(), [playing] { playing->setSuspend(true); });
    return make<SuspendedCollection>(waiting, playing, unit);
}

void FxGroup::addSound(const Ref<SoundAsset>& sound) {
    if (sound->trigger.empty()) return;
    // Several sounds may share a trigger. A multimap never moves its entries, so the reference in
    // the handler below and the pointers in found_ stay good as more are added.
    Effect& effect = effects_.emplace(sound->trigger, Effect{sound})->second;
    // Earlier answers lack the new effect.
    found_.clear();
    hold(make<TriggerHandler>(latchOf(sound->belongsToBoard() ? "game" : "home"),
                              [this, &effect](bool wanted) {
                                  if (effect.unit) effect.unit->release();
                                  effect.unit = wanted ? produce(*effect.sound) : nullptr;
                              }));
}

// Made at the first request and then shared by all effects of that screen.
const Ref<ITrigger>& FxGroup::latchOf(const std::string& screen) {
    Ref<ITrigger>& latch = latches_[screen];
    if (!latch) {
        const auto screens = injector_.get<view::IActiveScreenTriggerFabric>();
        latch = make<ValveTrigger>(screens->getTrigger(screen), enabled());
    }
    return latch;
}

// Gives effects without a unit, too. The answer is cached while units come and go, so the callers
// check for the unit each time they play.
FxGroup::Effects FxGroup::find(const std::string& trigger, const std::string& path) {
    Effects found;
    for (auto [each, end] = effects_.equal_range(trigger); each != end; ++each) {
        if (each->second.sound->filter(path)) found.push_back(&each->second);
    }
    return found;
}

void FxGroup::playSFX(const std::string& trigger, const std::string& path) {
    for (const Effect* effect : found_.recieve(trigger, path)) {
        if (effect->unit) effect->unit->play();
    }
}

Ref<ISuspended> FxGroup::playDirectionSFX(const std::string& trigger, const std::string& path) {
    std::vector<Ref<ISuspended>> playing;
    for (const Effect* effect : found_.recieve(trigger, path)) {
        if (effect->unit) playing.push_back(effect->unit->playDirectional(effect->sound->loop));
    }
    // If nothing answers, the collection is empty, but the caller still gets a handle to release.
    return make<SuspendedCollection>(std::move(playing));
}

}  // namespace model::sound
