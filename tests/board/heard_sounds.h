#pragma once

#include "platform/core/injector.h"
#include "screens/model/sound/sound_system.h"

namespace view::games {

/// Takes the place of the sound system for all that is made from now on.
class HeardSounds final : public model::sound::ISoundSystem {
public:
    explicit HeardSounds(Injector& game) : game_(game) {}
    void init() override {
        game_.unmap<ISoundSystem>();
        game_.map<ISoundSystem>().toValue(this);
    }

    /// The triggers since the last call, with a blank between them.
    std::string take() { return std::exchange(heard_, {}); }

    void play(const std::string& trigger, const std::string&) override {
        heard_ += (heard_.empty() ? "" : " ") + trigger;
    }
    Ref<ISuspended> playDirection(const std::string&, const std::string&) override {
        return NoSuspended::INSTANCE;
    }

private:
    Injector& game_;
    std::string heard_;
};

}  // namespace view::games
