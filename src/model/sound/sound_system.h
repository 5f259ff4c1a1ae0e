#pragma once

#include <string>

#include "utils/enum.h"
#include "utils/package.h"
#include "utils/suspended.h"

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
