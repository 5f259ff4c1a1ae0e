#pragma once

#include <string>
#include <utility>

#include "platform/core/observable.h"
#include "utils/enum.h"
#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model::sound {

/// The kinds of sounds, by the names that data files and folders use.
class SoundGroups final : public Enum<SoundGroups> {
public:
    static Constant MUSIC, FX, AMBIENT, GAME_AMBIENT;

    SoundGroups(std::string name, double level) : Enum(std::move(name)), defaultLevel(level) {}

    /// How loud it is beside the others.
    const double defaultLevel;
};
inline SoundGroups::Constant SoundGroups::MUSIC = define("music", 0.45);
inline SoundGroups::Constant SoundGroups::FX = define("fx", 1);
inline SoundGroups::Constant SoundGroups::AMBIENT = define("ambient", 0.6);
inline SoundGroups::Constant SoundGroups::GAME_AMBIENT = define("game_ambient", 0.6);

/// All sounds of one kind, with the player's switch for them. The container gives each by the name
/// of its kind, too.
class ISoundGroup : public ObservableObject {
public:
    SoundGroups* group() const { return group_; }

    /// The player's choice, which the device remembers: whether it is heard, and how loud, 0 to 1.
    const Ref<Trigger>& enabled() const { return enabled_; }
    const Ref<ObservableValue<double>>& level() const { return level_; }

    /// The volume that comes of it all, 0 to 1. A change is told as the property of this name.
    virtual double soundTransform() const = 0;

protected:
    explicit ISoundGroup(SoundGroups* group) : group_(group) {}

private:
    SoundGroups* const group_;
    const Ref<Trigger> enabled_ = make<Trigger>();
    const Ref<ObservableValue<double>> level_ = make<ObservableValue<double>>();
};

/// A group of a game without sound.
class NoSoundGroup final : public ISoundGroup {
public:
    explicit NoSoundGroup(SoundGroups* group) : ISoundGroup(group) {}
    double soundTransform() const override { return 0; }
};

}  // namespace model::sound
