#pragma once

#include <string>
#include <vector>

#include "screens/model/sound/sound_group.h"
#include "utils/workflow/suspended.h"

namespace model::sound {

/// All that is heard. Nobody plays files: who makes something happen says what it is and to whom,
/// and the data of the sounds says what that sounds like.
class ISoundSystem : public virtual Object {
public:
    /// "button_clicked" and the name of the button, "window_opened" and that of the window.
    virtual void play(const std::string& trigger, const std::string& path = {}) = 0;
    /// The same for what goes on for a while. It falls silent when the handle is released.
    virtual Ref<ISuspended> playDirection(const std::string& trigger, const std::string& path) = 0;

    /// Events and things that have constants of their own are known by the names of these.
    void play(const NamedConstant* trigger, const NamedConstant* path) {
        play(trigger->name(), path->name());
    }

    Ref<ISoundGroup> music() const { return group(SoundGroups::MUSIC); }
    Ref<ISoundGroup> fx() const { return group(SoundGroups::FX); }
    Ref<ISoundGroup> ambient() const { return group(SoundGroups::AMBIENT); }
    Ref<ISoundGroup> gameAmbient() const { return group(SoundGroups::GAME_AMBIENT); }
    /// The groups that have a toggle button, in the order of the buttons: music, ambient, fx. A
    /// game without sound has none.
    virtual std::vector<Ref<ISoundGroup>> toggledGroups() const { return {}; }

protected:
    virtual Ref<ISoundGroup> group(SoundGroups* kind) const { return make<NoSoundGroup>(kind); }
};

/// A game without sound.
class NoSoundSystem final : public ISoundSystem {
public:
    void play(const std::string&, const std::string&) override {}
    Ref<ISuspended> playDirection(const std::string&, const std::string&) override {
        return NoSuspended::INSTANCE;
    }
};

}  // namespace model::sound
