#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/core/encoding/bytes.h"
#include "platform/core/object.h"
#include "platform/core/signal.h"

class Mp3Loop;

/// How loud a sound is on each side, from 0 to 1.
struct SoundLevel {
    double left = 1;
    double right = 1;
};

/// Plays sounds: effects from memory, where they are decoded beforehand, and long loops out of
/// their files. Without an audio device everything works the same, and nothing sounds.
class Sounds final : public virtual Object {
public:
    static constexpr int mostEffects = 20;
    static constexpr int endless = -1;

    void init() override;

    /// Gives the sound's number at once and decodes the file while the game goes on; `loaded` tells
    /// when it can play. A file that can't be played is reported and stays silent.
    int load(const std::string& path);
    /// The same for a file that was read already; `name` is how errors call it.
    int load(const std::string& name, std::shared_ptr<const Bytes> file);
    Signal<int> loaded;
    bool isLoaded(int sound) const;
    /// Streams of the sound that still play go on.
    void unload(int sound);

    /// Plays an effect and returns the number of its stream. 0 means that it doesn't play: it isn't
    /// loaded, or as many as can be heard play already. The sound repeats `loops` times more.
    int play(int sound, SoundLevel level = {}, int loops = 0, double rate = 1);
    /// Music and ambience: an MP3 file, which is decoded while it plays, repeats without end, apart
    /// from the effects. One that can't be played is reported by this name and stays silent.
    int playLoop(const std::string& name, std::shared_ptr<const Bytes> file, SoundLevel level = {},
                 double fadeInMs = 0);

    bool isPlaying(int stream) const;
    void setLevel(int stream, SoundLevel level);
    void stop(int stream, double fadeOutMs = 0);

protected:
    void onDestroy() override;

private:
    /// Decoded samples in the device's own format.
    class Samples;
    class Volume;
    struct Sound {
        std::string path;
        std::shared_ptr<Samples> samples;  // none until it is loaded
    };
    struct Stream {
        int number = 0;
        std::shared_ptr<Samples> samples;
        std::shared_ptr<Volume> volume;
    };

    int load(const std::string& path, std::function<std::shared_ptr<Samples>()> decode);
    void takeSamples(const std::string& path, const std::shared_ptr<Samples>& samples);
    std::shared_ptr<Samples> samplesOf(int sound) const;
    int start(int firstChannel, int endChannel, std::shared_ptr<Samples> samples, SoundLevel level,
              int loops, double fadeInMs, std::shared_ptr<Mp3Loop> loop = nullptr);
    /// Frees what only ended streams still held.
    void forgetEnded();
    /// -1 when the stream has ended.
    int channelOf(int stream) const;

    bool hasDevice_ = false;
    int numbers_ = 0;
    std::map<int, Sound> sounds_;
    std::vector<Stream> streams_;  // one for each channel
};
