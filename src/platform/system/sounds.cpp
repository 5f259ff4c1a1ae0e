#include "platform/system/sounds.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <mutex>
#include <span>

#include "platform/core/error.h"
#include "platform/core/time.h"
#include "platform/system/jobs.h"
#include "platform/system/mp3_loop.h"

namespace {

/// Music and ambience have channels of their own, after those of the effects.
constexpr int mostLoops = 8;
constexpr int allChannels = Sounds::mostEffects + mostLoops;
/// Sounds begin in steps of so many frames: 12 ms.
constexpr int bufferFrames = 512;
constexpr int framesPerSecond = 44100;

/// What changes or replaces the samples that a channel plays. The mixer's thread calls it.
using Effect = std::function<void(std::span<uint8_t> samples)>;

/// The effect lasts until the channel ends.
bool addEffect(int channel, Effect effect) {
    const auto run = [](int, void* samples, int size, void* running) {
        (*static_cast<Effect*>(running))(
            {static_cast<uint8_t*>(samples), static_cast<size_t>(size)});
    };
    const auto end = [](int, void* ended) { delete static_cast<Effect*>(ended); };
    auto kept = std::make_unique<Effect>(std::move(effect));
    if (Mix_RegisterEffect(channel, run, end, kept.get()) == 0) return false;
    (void)kept.release();
    return true;
}

DataError unplayable(const std::string& path, const std::string& reason) {
    return DataError("Can't play " + path + ": " + reason);
}

}  // namespace

/// How loud a channel is. It moves to another level sample by sample, since every jump would click.
class Sounds::Volume {
public:
    /// Begins with silence if it fades in.
    Volume(SoundLevel level, double fadeInMs) {
        moveTo(level, fadeInMs);
        if (fadeInMs > 0) return;
        for (Side& each : sides_) each.now = each.wanted;
    }

    void moveTo(SoundLevel level, double ms = 20) {
        if (ending_) return;
        step_ = 1 / (std::max(ms, 1.0) * framesPerSecond / 1000);
        sides_[0].wanted = std::clamp(level.left, 0.0, 1.0);
        sides_[1].wanted = std::clamp(level.right, 0.0, 1.0);
    }
    /// Nothing makes it louder again.
    void fadeOut(double ms) {
        moveTo({0, 0}, ms);
        ending_ = true;
    }

    /// For the mixer's thread.
    void apply(std::span<uint8_t> bytes) {
        const double step = step_;
        auto* samples = reinterpret_cast<Sint16*>(bytes.data());
        for (size_t i = 0; i < bytes.size() / sizeof(Sint16); ++i) {
            Side& side = sides_[i % 2];
            side.now += std::clamp(side.wanted - side.now, -step, step);
            samples[i] = static_cast<Sint16>(samples[i] * side.now);
        }
    }

private:
    struct Side {
        std::atomic<double> wanted = 0;
        double now = 0;
    };
    std::array<Side, 2> sides_;
    std::atomic<double> step_ = 1;
    bool ending_ = false;
};

class Sounds::Samples {
public:
    /// `file` is the content of the file; without it the file is read.
    static std::shared_ptr<Samples> decode(const std::string& path, const Bytes* file) {
        // The library prepares its decoders on first use, which two threads mustn't do at once.
        static std::mutex decoding;
        const std::lock_guard lock(decoding);
        auto samples = std::make_shared<Samples>();
        samples->chunk_ =
            file ? Mix_LoadWAV_RW(SDL_RWFromConstMem(file->data(), static_cast<int>(file->size())),
                                  1)
                 : Mix_LoadWAV(path.c_str());
        const std::string error = samples->chunk_ ? "" : Mix_GetError();
        SDL_TLSCleanup();  // the error text is kept for each thread
        if (!samples->chunk_) throw unplayable(path, error);
        return samples;
    }

    Samples() = default;
    /// Silence.
    explicit Samples(size_t frames)
        : frames_(frames),
          chunk_(Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(frames_.data()),
                                   static_cast<Uint32>(frames * sizeof(Frame)))) {}
    ~Samples() { Mix_FreeChunk(chunk_); }
    Samples(const Samples&) = delete;
    Samples& operator=(const Samples&) = delete;

    /// The same sound, faster and higher.
    std::shared_ptr<Samples> atRate(double rate) const {
        const auto* frames = reinterpret_cast<const Frame*>(chunk_->abuf);
        auto result =
            std::make_shared<Samples>(static_cast<size_t>(chunk_->alen / sizeof(Frame) / rate));
        for (size_t i = 0; i < result->frames_.size(); ++i) {
            result->frames_[i] = frames[static_cast<size_t>(static_cast<double>(i) * rate)];
        }
        return result;
    }

    Mix_Chunk* chunk() const { return chunk_; }

private:
    struct Frame {
        Sint16 left;
        Sint16 right;
    };

    std::vector<Frame> frames_;  // only of a sound that the library didn't decode
    Mix_Chunk* chunk_ = nullptr;
};

void Sounds::init() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return;
    hasDevice_ =
        Mix_OpenAudioDevice(framesPerSecond, AUDIO_S16SYS, 2, bufferFrames, nullptr, 0) == 0;
    if (!hasDevice_) {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return;
    }
    Mix_AllocateChannels(allChannels);
    streams_.resize(allChannels);
}

void Sounds::onDestroy() {
    if (!hasDevice_) return;
    Mix_HaltChannel(-1);
    sounds_.clear();
    streams_.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

int Sounds::load(const std::string& path) {
    return load(path, [path] { return Samples::decode(path, nullptr); });
}

int Sounds::load(const std::string& name, std::shared_ptr<const Bytes> file) {
    return load(name, [name, file = std::move(file)] { return Samples::decode(name, file.get()); });
}

int Sounds::load(const std::string& path, std::function<std::shared_ptr<Samples>()> decode) {
    const int number = ++numbers_;
    const auto same =
        std::ranges::find_if(sounds_, [&](const auto& each) { return each.second.path == path; });
    const bool isNew = same == sounds_.end();
    const std::shared_ptr<Samples> samples = isNew ? nullptr : same->second.samples;
    sounds_.emplace(number, Sound{path, samples});
    if (!hasDevice_ || samples) {
        Timers::once(this, 0, [this, number] { loaded.dispatch(number); });
    } else if (isNew) {
        // The pictures of the first screen come first.
        Jobs::start(
            this, std::move(decode),
            [this, path](std::future<std::shared_ptr<Samples>> decoded) {
                takeSamples(path, decoded.get());
            },
            Jobs::Urgency::Background);
    }
    return number;
}

void Sounds::takeSamples(const std::string& path, const std::shared_ptr<Samples>& samples) {
    std::vector<int> numbers;
    for (auto& [number, sound] : sounds_) {
        if (sound.path != path || sound.samples) continue;
        sound.samples = samples;
        numbers.push_back(number);
    }
    for (const int number : numbers) loaded.dispatch(number);
}

bool Sounds::isLoaded(int sound) const {
    return hasDevice_ ? samplesOf(sound) != nullptr : sounds_.contains(sound);
}

void Sounds::unload(int sound) {
    sounds_.erase(sound);
    forgetEnded();
}

void Sounds::forgetEnded() {
    for (size_t i = 0; i < streams_.size(); ++i) {
        if (!Mix_Playing(static_cast<int>(i))) streams_[i] = {};
    }
}

int Sounds::play(int sound, SoundLevel level, int loops, double rate) {
    std::shared_ptr<Samples> samples = samplesOf(sound);
    if (samples && rate != 1) samples = samples->atRate(std::clamp(rate, 0.5, 2.0));
    return samples ? start(0, mostEffects, std::move(samples), level, loops, 0) : 0;
}

int Sounds::playLoop(const std::string& name, std::shared_ptr<const Bytes> file, SoundLevel level,
                     double fadeInMs) {
    if (!hasDevice_) return 0;
    std::shared_ptr<Mp3Loop> loop;
    try {
        loop = std::make_shared<Mp3Loop>(std::move(file));
    } catch (const DataError& error) {
        uncaught::report(std::make_exception_ptr(unplayable(name, error.message())));
        return 0;
    }
    return start(mostEffects, allChannels, std::make_shared<Samples>(bufferFrames), level, endless,
                 fadeInMs, std::move(loop));
}

int Sounds::start(int firstChannel, int endChannel, std::shared_ptr<Samples> samples,
                  SoundLevel level, int loops, double fadeInMs, std::shared_ptr<Mp3Loop> loop) {
    forgetEnded();
    int channel = firstChannel;
    while (channel < endChannel && Mix_Playing(channel)) ++channel;
    if (channel == endChannel) return 0;
    const auto volume = std::make_shared<Volume>(level, fadeInMs);
    // Before it begins, since not even the first moment may be too loud; and first the loop, since
    // the volume changes only what is there by then.
    const bool ready = (!loop || addEffect(channel, [loop](auto each) { loop->read(each); })) &&
                       addEffect(channel, [volume](auto each) { volume->apply(each); });
    if (!ready || Mix_PlayChannel(channel, samples->chunk(), loops) < 0) {
        Mix_UnregisterAllEffects(channel);
        return 0;
    }
    streams_[static_cast<size_t>(channel)] = {++numbers_, std::move(samples), volume};
    return numbers_;
}

std::shared_ptr<Sounds::Samples> Sounds::samplesOf(int sound) const {
    const auto found = sounds_.find(sound);
    return found == sounds_.end() ? nullptr : found->second.samples;
}

int Sounds::channelOf(int stream) const {
    const auto found = std::ranges::find(streams_, stream, &Stream::number);
    const auto channel = static_cast<int>(found - streams_.begin());
    return found != streams_.end() && Mix_Playing(channel) ? channel : -1;
}

bool Sounds::isPlaying(int stream) const {
    return channelOf(stream) >= 0;
}

void Sounds::setLevel(int stream, SoundLevel level) {
    const int channel = channelOf(stream);
    if (channel >= 0) streams_[static_cast<size_t>(channel)].volume->moveTo(level);
}

void Sounds::stop(int stream, double fadeOutMs) {
    const int channel = channelOf(stream);
    if (channel < 0) return;
    if (fadeOutMs <= 0) {
        Mix_HaltChannel(channel);
        return;
    }
    streams_[static_cast<size_t>(channel)].volume->fadeOut(fadeOutMs);
    // A busy machine mixes late, and the rest must not be cut off.
    constexpr double lateMs = 300;
    Mix_ExpireChannel(channel, static_cast<int>(fadeOutMs + lateMs));
}
