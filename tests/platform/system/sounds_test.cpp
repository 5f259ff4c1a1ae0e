/*
 * Checks the sound player by reading back the raw samples that SDL's disk driver writes to the
 * file "heard". Waves are made in code, some are turned into MP3 by the lame program, and Sounds
 * plays them; then listen measures the peaks of a fresh stretch, or heard returns everything since
 * the first sound. The driver works on in real time, apart from the virtual clock, so the tests
 * wait for the file to grow. Errors in sound data arrive in reported_.
 */
#include "platform/system/sounds.h"

#include <unistd.h>

#include <cmath>
#include <cstdlib>
#include <cstring>
#include <numbers>

#include "fixture.h"

namespace {

/// Listens to what the game plays: SDL writes it to a file instead of a loudspeaker.
class SoundsTest : public SystemTest {
protected:
    struct Peak {
        int left = 0;
        int right = 0;
    };

    void SetUp() override {
        SystemTest::SetUp();
        // SDL reads these variables when it opens the device, so they must be set before Sounds is
        // made.
        setenv("SDL_AUDIODRIVER", "disk", 1);
        setenv("SDL_DISKAUDIOFILE", (folder_.path() + "/heard").c_str(), 1);
        sounds_ = make<Sounds>();
    }
    void TearDown() override {
        // The player goes first, since the base class removes the folder its output is written to.
        sounds_ = nullptr;
        SystemTest::TearDown();
    }

    /// A tone of even loudness.
    File makeTone(double seconds) const {
        return makeWave(static_cast<uint32_t>(seconds * 44100), [](uint32_t) { return 10000; });
    }
    /// `sampleAt` gives both sides of each frame.
    File makeWave(uint32_t frames, const std::function<int(uint32_t)>& sampleAt) const {
        // Two sides of 16 bits make 4 bytes a frame.
        const uint32_t bytes = frames * 4;
        const auto number = [](uint32_t value, size_t size) {
            return std::string(reinterpret_cast<const char*>(&value), size);
        };
        // The size after "RIFF" leaves out the first 8 bytes: 36 bytes of header remain, then the
        // samples.
        std::string wave = "RIFF" + number(36 + bytes, 4) + "WAVEfmt " + number(16, 4) +
                           number(1, 2) + number(2, 2) + number(44100, 4) + number(44100 * 4, 4) +
                           number(4, 2) + number(16, 2) + "data" + number(bytes, 4);
        for (uint32_t i = 0; i < frames * 2; ++i) {
            // Only the low 16 bits are kept, which also gives negative samples their right form.
            wave += number(static_cast<uint32_t>(sampleAt(i / 2)), 2);
        }
        const File file = folder_.at("tone.wav");
        file.write(wave);
        return file;
    }
    /// A tone whose end joins its beginning.
    static int loopAt(size_t frame) {
        // One wave lasts 100 frames, so neighbouring samples differ by at most 10000 * 2π / 100,
        // about 628.
        return static_cast<int>(10000 * std::sin(2 * std::numbers::pi / 100 * (frame % 100)));
    }
    std::shared_ptr<const Bytes> makeLoop() const {
        const std::string wave = makeWave(loopFrames, loopAt).path();
        const std::string mp3 = folder_.path() + "/loop.mp3";
        EXPECT_EQ(std::system(("lame --quiet -V4 " + wave + " " + mp3).c_str()), 0);
        return std::make_shared<Bytes>(folder_.at("loop.mp3").read());
    }
    int load(const std::string& path) {
        const int sound = sounds_->load(path);
        pass(0);
        pass(1);
        return sound;
    }
    /// The loudest moment of what is heard from now on for a while.
    Peak listen() const {
        const File heard = folder_.at("heard");
        // Only what is written after this point counts. Of the 60000 new bytes the first 20000 are
        // skipped, which leaves at least 10000 frames, or 100 waves of the loop, to find a peak
        // in.
        const size_t start = heard.read().size();
        Bytes bytes;
        while ((bytes = heard.read()).size() < start + 60000) usleep(5000);
        Peak peak;
        // What was mixed before the call is still on its way.
        for (size_t i = (start + 20000) / 4 * 4; i + 3 < bytes.size(); i += 4) {
            const auto sample = [&](size_t at) {
                return static_cast<int16_t>(bytes[at] | bytes[at + 1] << 8);
            };
            peak.left = std::max<int>(peak.left, sample(i));
            peak.right = std::max<int>(peak.right, sample(i + 2));
        }
        return peak;
    }

    /// All that was heard so far, from the first sound on: both sides of each frame.
    std::vector<int16_t> heard() const {
        const Bytes bytes = folder_.at("heard").read();
        std::vector<int16_t> samples(bytes.size() / 2);
        std::memcpy(samples.data(), bytes.data(), samples.size() * 2);
        const auto start = std::ranges::find_if(samples, [](int each) { return each != 0; });
        samples.erase(samples.begin(), start);
        return samples;
    }

    // Exactly 90 waves of 100 frames, so the loop can go round without a jump.
    static constexpr uint32_t loopFrames = 9000;
    Ref<Sounds> sounds_;
};

TEST_F(SoundsTest, PlayAsLoudAsAsked) {
    // The loop peaks at 10000, so levels of 1 and 0.5 should give 10000 and 5000; the 200 allows
    // for what MP3 loses.
    const int stream = sounds_->playLoop("loop", makeLoop(), {1, 0.5});
    ASSERT_NE(stream, 0);
    Peak peak = listen();
    EXPECT_NEAR(peak.left, 10000, 200);
    EXPECT_NEAR(peak.right, 5000, 200);
    sounds_->setLevel(stream, {0, 0.2});
    peak = listen();
    EXPECT_EQ(peak.left, 0);
    EXPECT_NEAR(peak.right, 2000, 200);
    // A second wish to fade it out doesn't cut it off.
    for (int i = 0; i < 2; ++i) sounds_->stop(stream, 60000);
    EXPECT_TRUE(sounds_->isPlaying(stream));
    sounds_->stop(stream);
    EXPECT_FALSE(sounds_->isPlaying(stream));
    EXPECT_EQ(listen().right, 0);
}

TEST_F(SoundsTest, EndOrRepeat) {
    // Long enough to be heard still when the machine is busy.
    const int tone = load(makeTone(1).path());
    const auto music = makeLoop();
    const int once = sounds_->play(tone);
    const int endless = sounds_->play(tone, {}, Sounds::endless);
    const int fast = sounds_->play(tone, {}, 0, 2);
    const int fading = sounds_->playLoop("loop", music, {}, 100);
    // Unloading takes the sound from future calls only: what plays already goes on, and the
    // endless one still does at the end.
    sounds_->unload(tone);
    for (const int stream : {once, endless, fast, fading}) EXPECT_TRUE(sounds_->isPlaying(stream));
    EXPECT_EQ(sounds_->play(tone), 0) << "it is unloaded";
    sounds_->stop(fading, 50);
    // Each listen takes at least 15000 frames, about a third of a second, so six rounds are enough
    // for the tone of one second.
    for (int i = 0; i < 6 && sounds_->isPlaying(once); ++i) listen();
    EXPECT_FALSE(sounds_->isPlaying(once));
    EXPECT_FALSE(sounds_->isPlaying(fast));
    EXPECT_FALSE(sounds_->isPlaying(fading));
    EXPECT_TRUE(sounds_->isPlaying(endless));
}

TEST_F(SoundsTest, PlayTwentyEffectsAtMostAndMusicStill) {
    const int tone = load(makeTone(5).path());
    // The tone lasts 5 seconds so that the first is still playing when the twenty-first is
    // refused. Music isn't counted among the twenty.
    for (int i = 0; i < 20; ++i) EXPECT_NE(sounds_->play(tone), 0);
    EXPECT_EQ(sounds_->play(tone), 0);
    EXPECT_NE(sounds_->playLoop("loop", makeLoop()), 0);
}

TEST_F(SoundsTest, LoopsGoRoundWithoutAGap) {
    ASSERT_NE(sounds_->playLoop("loop", makeLoop()), 0);
    for (int i = 0; i < 3; ++i) listen();
    const std::vector<int16_t> samples = heard();
    // Four rounds with two samples a frame make 72000 samples, so the ends were passed several
    // times.
    ASSERT_GT(samples.size(), 4 * 2 * loopFrames);
    int worst = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        // loopAt repeats without end, so a gap at a joint would shift all that follows against it;
        // half a wave of shift would give differences near 20000.
        worst = std::max(worst, std::abs(samples[i] - loopAt(i / 2)));
    }
    EXPECT_LT(worst, 1000);
}

TEST_F(SoundsTest, GetLouderAndSofterWithoutAClick) {
    const int music = sounds_->playLoop("loop", makeLoop());
    for (const double level : {1, 0, 1, 0, 1}) {
        sounds_->setLevel(music, {level, level});
        listen();
    }
    const std::vector<int16_t> samples = heard();
    int highestStep = 0;
    for (size_t i = 2; i < samples.size(); ++i) {
        // Two samples back is the same side one frame earlier. The tone itself moves by 628 at
        // most, while a sudden change of level could jump by up to 10000.
        highestStep = std::max(highestStep, std::abs(samples[i] - samples[i - 2]));
    }
    EXPECT_LT(highestStep, 1000);
}

TEST_F(SoundsTest, LoadMp3AndReportWhatIsNoSound) {
    std::vector<int> loaded;
    sounds_->loaded.add(nullptr, [&](int sound) { loaded.push_back(sound); });
    std::string silence;
    for (int i = 0; i < 20; ++i)
        silence += std::string("\xFF\xFB\x90\x00", 4) + std::string(413, '\0');
    folder_.at("silence.mp3").write(silence);
    folder_.at("damaged.mp3").write("no sound at all");
    const int first = load(folder_.at("silence.mp3").path());
    // Loading the same path again is reported again, with what this call returned.
    const int second = load(folder_.at("silence.mp3").path());
    const auto content = std::make_shared<Bytes>(folder_.at("silence.mp3").read());
    const int third = sounds_->load("from memory", content);
    pass(0);
    EXPECT_EQ(loaded, (std::vector{first, second, third}));
    EXPECT_TRUE(reported_.empty()) << reported_;
    // A damaged file still gets a number from load, but it can't be played, its error names the
    // file and the loaded event stays away.
    EXPECT_EQ(sounds_->play(load(folder_.at("damaged.mp3").path())), 0);
    EXPECT_NE(reported_.find("damaged.mp3"), reported_.npos);
    EXPECT_EQ(loaded.size(), 3u);
    reported_.clear();
    EXPECT_EQ(sounds_->playLoop("noise", std::make_shared<Bytes>(5000, 'x')), 0);
    EXPECT_NE(reported_.find("noise"), reported_.npos);
}

TEST_F(SoundsTest, NeedNoDevice) {
    sounds_ = nullptr;
    // No driver has this name, so the player must do without a device. It still reports sounds as
    // loaded, even one whose file doesn't exist, so those who wait for them can go on.
    setenv("SDL_AUDIODRIVER", "none such", 1);
    sounds_ = make<Sounds>();
    int loaded = 0;
    sounds_->loaded.add(nullptr, [&] { ++loaded; });
    const int sound = load("/anywhere.mp3");
    EXPECT_EQ(loaded, 1);
    EXPECT_EQ(sounds_->play(sound), 0);
    EXPECT_EQ(sounds_->playLoop("loop", std::make_shared<Bytes>()), 0);
    // Nothing plays under this number, so these calls must pass without effect or error.
    sounds_->setLevel(1, {});
    sounds_->stop(1, 100);
    sounds_->unload(sound);
    EXPECT_TRUE(reported_.empty());
}

}  // namespace
