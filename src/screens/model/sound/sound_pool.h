#pragma once

#include <limits>
#include <string>

#include "platform/core/error.h"
#include "platform/system/sounds.h"

namespace model::sound {

/// How a phone plays short sounds: each is loaded into memory and known by a number.
class ISoundPool : public virtual Object {
public:
    static constexpr int ENDLESS = std::numeric_limits<int>::max();

    /// Said before anything else.
    virtual void setMaxStreams(int streams) = 0;

    /// Gives the sound's number at once; `loaded` tells later that it can play.
    virtual int load(const std::string& path) = 0;
    Signal<int> loaded;
    virtual void unload(int sound) = 0;

    /// At full volume, and `loops` times more. Gives the number of the stream, or 0.
    virtual int play(int sound, int loops) = 0;
    virtual void stop(int stream) = 0;
};

/// The pool of a system that has none of its own.
class MixerSoundPool final : public ISoundPool {
public:
    explicit MixerSoundPool(Ref<Sounds> mixer) : mixer_(std::move(mixer)) {}
    void init() override {
        mixer_->loaded.add(this, [this](int sound) { loaded.dispatch(sound); });
    }

    void setMaxStreams(int streams) override {
        if (streams > Sounds::mostEffects) throw RangeError("The mixer has fewer streams");
    }
    int load(const std::string& path) override { return mixer_->load(path); }
    void unload(int sound) override { mixer_->unload(sound); }
    int play(int sound, int loops) override {
        return mixer_->play(sound, {}, loops == ENDLESS ? Sounds::endless : loops);
    }
    void stop(int stream) override { mixer_->stop(stream); }

private:
    const Ref<Sounds> mixer_;
};

}  // namespace model::sound
