// Plays the recipes under art/sounds into MP3 files:
//   sounds RECIPES OUT     every sound of a recipe file, one MP3 each (art/README.md tells how to
//   write)

#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <numbers>
#include <random>
#include <sstream>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

// Handed on to lame with posix_spawnp; POSIX leaves its declaration to the program.
extern char** environ;

namespace fs = std::filesystem;

namespace {

constexpr int kRate = 44100;
constexpr double kTurn = 2 * std::numbers::pi;

/// One of the tones that a struck thing rings with.
struct Mode {
    // The ratio multiplies the note's pitch. The ring is in seconds, after which 37 percent is
    // left; 0 does not fade.
    double ratio, loudness, ring;
};

/// Struck and plucked things are a few ringing modes and a touch of noise; blown and bowed ones
/// swell and last; wind is noise in a narrow band.
struct Instrument {
    // Empty for instruments that are noise alone.
    std::vector<Mode> modes;
    // Seconds until a struck tone is at its full height; held ones use swell.
    double attack = 0.002;
    double knock = 0;  ///< noise at the very beginning
    double knockRing = 0.01;
    // Seconds to rise; after the note's length it takes 1.5 times as long to fall.
    double swell = 0;  ///< above 0 the tone lasts as long as it is held
    // As a share of the pitch: 0.004 moves 440 Hz by up to 1.76 Hz.
    double vibrato = 0;
    double breath = 0;  ///< noise around the pitch
};

// Built at first use and never changed, so the threads can read it together. Values follow the
// order of the fields. The modes of "pad" at 1.003 and 0.998 beat slowly against the one at 1.
const std::map<std::string, Instrument>& instruments() {
    static const std::map<std::string, Instrument> table{
        {"wood", {{{1, 1, 0.16}, {3.93, 0.28, 0.05}, {9.4, 0.1, 0.02}}, 0.001, 0.22, 0.004}},
        {"marimba", {{{1, 1, 0.42}, {3.98, 0.16, 0.1}, {9.9, 0.05, 0.03}}, 0.002, 0.08, 0.005}},
        {"kalimba", {{{1, 1, 0.75}, {2.01, 0.12, 0.4}, {5.4, 0.14, 0.08}}, 0.002, 0.07, 0.005}},
        {"glass",
         {{{1, 1, 0.5}, {2.32, 0.4, 0.3}, {4.25, 0.22, 0.18}, {6.6, 0.1, 0.08}},
          0.001,
          0.05,
          0.003}},
        {"bell",
         {{{1, 1, 1}, {2.76, 0.3, 0.5}, {5.4, 0.14, 0.22}, {8.9, 0.05, 0.1}}, 0.001, 0.02, 0.003}},
        {"harp",
         {{{1, 1, 0.6}, {2, 0.4, 0.36}, {3, 0.2, 0.22}, {4, 0.1, 0.12}}, 0.003, 0.03, 0.004}},
        {"bass", {{{1, 1, 0.5}, {2, 0.25, 0.24}, {3, 0.06, 0.1}}, 0.008}},
        {"drop", {{{1, 1, 0.06}}, 0.002}},
        {"pop", {{{1, 1, 0.05}, {2, 0.15, 0.03}}, 0.001, 0.12, 0.003}},
        {"thump", {{{1, 1, 0.16}, {1.6, 0.4, 0.07}}, 0.002, 0.25, 0.008}},
        {"tick", {{{1, 0.5, 0.012}}, 0.0005, 0.6, 0.006}},
        {"pad",
         {{{1, 1, 0}, {2, 0.22, 0}, {3, 0.08, 0}, {1.003, 0.7, 0}, {0.998, 0.7, 0}}, 0, 0, 0, 0.5}},
        {"flute", {{{1, 1, 0}, {2, 0.16, 0}, {3, 0.05, 0}}, 0, 0, 0, 0.07, 0.004, 0.05}},
        {"wind", {{}, 0, 0, 0, 0.3, 0, 1}},
        {"hush", {{}, 0.004, 0, 0, 0, 0, 1}},
    };
    return table;
}

struct Note {
    double time = 0;
    std::string instrument;
    double from = 440, to = 440;  ///< Hz; the pitch may glide
    double loudness = 0.5;
    // Seconds; with 0 play takes 0.3 for the glide and for holding.
    double length = 0;
    double pan = 0;  ///< -1 is left
};

struct Sound {
    std::string name;
    double room = 0.12;  ///< how much the room answers
    double ring = 1;     ///< below 1 everything that is struck dies away sooner
    double loud = 0;     ///< height of the loudest moment; 0: that of the loudest note
    std::vector<Note> notes;
};

/// "A4" or "440" as Hz.
double pitch(const std::string& text) {
    // The place of a letter is its semitone above C: D is 2, F is 5, B is 11. The spaces stand for
    // the black keys.
    static const std::string kNames = "C D EF G A B";
    const auto step = kNames.find(text[0]);
    // A space would be found in the names, so it is ruled out here. Empty text reaches the
    // exception too, as atof gives 0.
    if (step == std::string::npos || text[0] == ' ') {
        const double hertz = std::atof(text.c_str());
        if (hertz > 0) return hertz;
        throw std::runtime_error("no pitch: " + text);
    }
    std::size_t at = 1;
    int semitone = static_cast<int>(step);
    if (at < text.size() && text[at] == '#') ++semitone, ++at;
    if (at < text.size() && text[at] == 'b') --semitone, ++at;
    const int octave = std::atoi(text.c_str() + at);
    // A4 has semitone 9 and gives 440 Hz exactly; C5 lies 3 semitones higher, at about 523 Hz.
    return 440 * std::pow(2, (semitone - 9 + 12 * (octave - 4)) / 12.0);
}

// "C5>E5" glides from one to the other; without the arrow both ends are the same.
void setPitch(Note& note, const std::string& text) {
    const auto arrow = text.find('>');
    note.from = pitch(text.substr(0, arrow));
    note.to = arrow == std::string::npos ? note.from : pitch(text.substr(arrow + 1));
}

// Reads a file line by line. Tempo, section name and settings hold for the lines that follow, so
// their order matters.
class Recipe {
public:
    explicit Recipe(const fs::path& file) {
        std::ifstream in(file);
        if (!in) throw std::runtime_error("cannot read " + file.string());
        int number = 0;
        for (std::string line; std::getline(in, line);) {
            ++number;
            std::istringstream words(line);
            std::string first;
            if (!(words >> first) || first[0] == '#') continue;
            try {
                read(first, words);
            } catch (const std::exception& error) {
                // Adds file and line to whatever went wrong in that line.
                throw std::runtime_error(file.string() + ":" + std::to_string(number) + ": " +
                                         error.what());
            }
        }
    }

    std::vector<Sound> sounds;

private:
    /// A line of a tune: what an instrument plays, step by step.
    struct Voice {
        std::string instrument;
        double loudness, pan;
        // Kept as text until the section is played, so the tempo at that moment counts.
        std::string steps;
    };

    // The order of the tests carries rules: room, ring and loud may stand before the first sound,
    // while whatever is tested after the check for an empty list needs one.
    void read(const std::string& first, std::istringstream& words) {
        if (first[0] == '[') {
            sounds.push_back(usual_);
            // "[tap]" has its bracket at 4, so 3 letters are taken from 1 on.
            sounds.back().name = first.substr(1, first.find(']') - 1);
            // Sections belong to one sound, and its tune begins at 0 again. The tempo carries over
            // to the next sound.
            sections_.clear();
            time_ = 0;
        } else if (first == "room") {
            words >> current().room;
        } else if (first == "ring") {
            words >> current().ring;
        } else if (first == "loud") {
            words >> current().loud;
        } else if (sounds.empty()) {
            throw std::runtime_error("a [name] comes first");
        } else if (first == "tempo") {
            double beats = 100;
            words >> beats;
            // A step is half a beat: 120 beats a minute give 0.25 s.
            step_ = 30 / beats;
        } else if (first == "section") {
            words >> section_;
        } else if (first == "play") {
            // "play A A B" puts the sections one after another, as playSection moves time_ on.
            for (std::string name; words >> name;) playSection(name);
        } else if (instruments().contains(first)) {
            Voice voice{first, 0.5, 0, {}};
            // Both numbers have to be there, since after a failed read no steps are taken from the
            // line.
            words >> voice.loudness >> voice.pan;
            std::getline(words, voice.steps);
            // Voices under the same name sound together.
            sections_[section_].push_back(std::move(voice));
        } else {
            readNote(first, words);
        }
    }

    /// What stands before the first sound holds for all.
    Sound& current() { return sounds.empty() ? usual_ : sounds.back(); }

    /// "0.05 wood C5>E5 .6 .2 -.3": when, what, pitch, loudness, length, where.
    void readNote(const std::string& time, std::istringstream& words) {
        Note note;
        note.time = std::atof(time.c_str());
        std::string tone;
        words >> note.instrument >> tone;
        // Checked here so that the error names the line; play can then rely on finding the
        // instrument.
        if (!instruments().contains(note.instrument)) {
            throw std::runtime_error("no instrument " + note.instrument);
        }
        setPitch(note, tone);
        // Numbers left out at the end keep the values that Note starts with.
        words >> note.loudness;
        if (words >> note.length) words >> note.pan;
        sounds.back().notes.push_back(note);
    }

    /// Steps are eighths: a pitch, several joined by '+', '-' to hold the last one, '.' for a rest.
    void playSection(const std::string& name) {
        double end = 0;
        // An unknown section throws from at. All voices begin at time_, which moves on after the
        // last of them.
        for (const auto& voice : sections_.at(name)) {
            std::istringstream steps(voice.steps);
            double time = time_;
            // How many notes the latest step added, which are the ones that "-" lengthens.
            std::size_t chord = 0;
            for (std::string step; steps >> step;) {
                // Bar lines are for the reader and take no time.
                if (step == "|") continue;
                if (step == "-") {
                    auto& notes = sounds.back().notes;
                    // A voice adds its notes at the end, so its last chord is at the back of the
                    // list. With steps of 0.3 s, "C4+E4 -" makes both notes 0.6 s long.
                    for (auto i = notes.size() - chord; i < notes.size(); ++i) {
                        notes[i].length += step_;
                    }
                } else if (step != ".") {
                    chord = 0;
                    std::istringstream tones(step);
                    for (std::string tone; std::getline(tones, tone, '+'); ++chord) {
                        Note note{time, voice.instrument, 0, 0, voice.loudness, step_, voice.pan};
                        setPitch(note, tone);
                        sounds.back().notes.push_back(note);
                    }
                }
                time += step_;
            }
            // Half a step leaves room for rounding but catches a missing step. The first voice has
            // nothing to be compared with.
            if (end > 0 && std::abs(end - time) > step_ / 2) {
                throw std::runtime_error("the voices of section " + name +
                                         " differ in length: " + voice.instrument);
            }
            end = time;
        }
        time_ = end;
    }

    Sound usual_;
    std::map<std::string, std::vector<Voice>> sections_;
    std::string section_ = "A";
    // The step of 100 beats a minute.
    double step_ = 0.3;
    double time_ = 0;
};

using Channel = std::vector<float>;
using Stereo = std::array<Channel, 2>;

/// Noise through a band around a pitch.
class Band {
public:
    // Takes one sample and gives one back, with a state that lasts between calls, so each note
    // needs a Band of its own. A smaller width lets a narrower band through.
    double next(double noise, double hertz, double width) {
        // The pitch is capped near 6785 Hz, which keeps f below 0.93; this kind of filter runs
        // away when f grows too large.
        const double f = 2 * std::sin(std::numbers::pi * std::min(hertz, kRate / 6.5) / kRate);
        low_ += f * band_;
        band_ += f * (noise - low_ - width * band_);
        return band_;
    }

private:
    double low_ = 0, band_ = 0;
};

double ringing(const Instrument& instrument) {
    double longest = 0.15;
    for (const auto& mode : instrument.modes) longest = std::max(longest, mode.ring * 6);
    return longest;
}

// Adds one note to what is already in out. The number seeds the noise, so notes differ from each
// other but a recipe sounds the same at each run.
void play(const Note& note, std::size_t number, double ring, Stereo& out) {
    const auto& instrument = instruments().at(note.instrument);
    const bool held = instrument.swell > 0;
    const double length = note.length > 0 ? note.length : 0.3;
    // A pad held for 1 s takes 1 + 0.5 * 1.5 = 1.75 s. Struck things ring out, however short the
    // note is.
    const double whole =
        held ? length + instrument.swell * 1.5 : std::max(ring * ringing(instrument), length);
    const auto start = static_cast<std::size_t>(note.time * kRate);
    const auto count = static_cast<std::size_t>(whole * kRate);
    // Grows to the end of the latest note; the new samples are silent.
    for (auto& channel : out) channel.resize(std::max(channel.size(), start + count));
    std::minstd_rand random(static_cast<unsigned>(number + 1));
    std::uniform_real_distribution<double> noise(-1, 1);
    Band band;
    double phase = 0;
    // The squares of both add up to 1, so a sound keeps its power wherever it stands: about 0.71
    // each in the middle. The pan has to stay within -1 and 1 for the roots.
    const double left = std::sqrt(0.5 - note.pan / 2), right = std::sqrt(0.5 + note.pan / 2);
    for (std::size_t i = 0; i < count; ++i) {
        const double t = static_cast<double>(i) / kRate;
        const double way = std::min(1.0, t / length);
        // Glides by equal ratios, as the ear hears pitch: half way from 220 to 880 is 440.
        double hertz = note.from * std::pow(note.to / note.from, way);
        // Five swings a second, which come in over the first third of a second.
        hertz *= 1 + instrument.vibrato * std::sin(kTurn * 5 * t) * std::min(1.0, t * 3);
        // Counted in turns and summed up, so that the wave stays unbroken while the pitch changes.
        phase += hertz / kRate;
        double sample = 0;
        for (const auto& mode : instrument.modes) {
            // Tones above 17640 Hz are left out before they get near half the rate, where they
            // would come back as false lower ones.
            if (hertz * mode.ratio > kRate / 2.5) continue;
            const double fade = mode.ring > 0 ? std::exp(-t / (ring * mode.ring)) : 1;
            sample += mode.loudness * fade * std::sin(kTurn * phase * mode.ratio);
        }
        if (instrument.breath > 0) {
            const double fade = held ? 1 : std::exp(-4 * t / length);
            sample += instrument.breath * fade * 0.9 * band.next(noise(random), hertz, 0.35);
        }
        if (instrument.knock > 0) {
            sample += instrument.knock * std::exp(-t / instrument.knockRing) * noise(random);
        }
        if (held) {
            const double in = std::min(1.0, t / instrument.swell);
            // Stays 0 while the note is held and reaches 1 at the end of its fall.
            const double gone = std::clamp((t - length) / (instrument.swell * 1.5), 0.0, 1.0);
            sample *= in * in * (3 - 2 * in) * (1 - gone) * (1 - gone);
        } else {
            // The lower bound avoids a division by zero when there is no attack.
            sample *= std::min(1.0, t / std::max(instrument.attack, 1e-4));
            // The last 400 samples, about 9 ms, lead to silence without a click.
            sample *= std::min(1.0, static_cast<double>(count - i) / 400);
        }
        out[0][start + i] += static_cast<float>(sample * note.loudness * left);
        out[1][start + i] += static_cast<float>(sample * note.loudness * right);
    }
}

/// A small wooden room: a few echoes that feed each other and lose their brightness.
void addRoom(Stereo& sound, double amount) {
    // An amount of 0.12 adds 0.44 s for the echoes to die away in.
    const auto tail = static_cast<std::size_t>(kRate * (0.2 + amount * 2));
    for (std::size_t side = 0; side < 2; ++side) {
        auto& channel = sound[side];
        channel.resize(channel.size() + tail);
        // The echoes are fed from this copy, since channel changes while they are added.
        const Channel dry = channel;
        // Delays from 38 to 73 ms, of uneven lengths so that the echoes do not fall together.
        for (const int delay : {1687, 1931, 2053, 2251, 2797, 3217}) {
            // The right side is 23 samples longer, which makes the two sides differ and the room
            // wide.
            Channel line(static_cast<std::size_t>(delay) + side * 23);
            float dull = 0;
            for (std::size_t i = 0; i < dry.size(); ++i) {
                // Used in a circle: this place still holds what was written one whole delay ago.
                auto& echo = line[i % line.size()];
                // Follows the echo with a lag, which takes away the high tones a little more at
                // each pass.
                dull += 0.42f * (echo - dull);
                channel[i] += dull * static_cast<float>(amount) * 0.42f;
                // Less than 1 comes back, so the echo dies away.
                echo = dry[i] * 0.5f + dull * 0.78f;
            }
        }
    }
}

/// A sound's loudest moment is as loud as its loudest note says, whatever rings together.
void level(Stereo& sound, double loudest) {
    // Starts above zero so that silence can be divided by it.
    float peak = 1e-6f;
    for (const auto& channel : sound) {
        for (const float sample : channel) peak = std::max(peak, std::abs(sample));
    }
    for (auto& channel : sound) {
        // With a peak of 1.5 and a wanted 0.6 the factor is 0.4; quiet sounds are raised in the
        // same way.
        for (float& sample : channel) sample *= static_cast<float>(loudest) / peak;
    }
    // What can't be heard any more at the end is cut off, softly.
    constexpr float kSilence = 0.004f;
    constexpr std::size_t kFade = 1500;
    auto& [left, right] = sound;
    // Both sides are shortened together, so they stay equally long, and the fade below keeps
    // enough samples to work on.
    while (left.size() > 2 * kFade &&
           std::max(std::abs(left.back()), std::abs(right.back())) < kSilence) {
        left.pop_back();
        right.pop_back();
    }
    for (std::size_t i = 0; i < std::min(kFade, left.size()); ++i) {
        // Counted from the end: the last sample becomes 0, the one 750 before it is halved.
        left[left.size() - 1 - i] *= static_cast<float>(i) / kFade;
        right[right.size() - 1 - i] *= static_cast<float>(i) / kFade;
    }
}

void writeWave(const Stereo& sound, const fs::path& file) {
    std::ofstream out(file, std::ios::binary);
    const auto number = [&](std::uint32_t value, int bytes) {
        // Lowest byte first, as WAVE wants it, whatever the machine's own order is.
        for (int i = 0; i < bytes; ++i) out.put(static_cast<char>(value >> 8 * i));
    };
    // Two channels of two bytes make 4 bytes for each moment.
    const auto bytes = static_cast<std::uint32_t>(sound[0].size() * 4);
    out << "RIFF";
    // Counts what follows this field: the rest of the 44 byte header and the samples.
    number(36 + bytes, 4);
    out << "WAVEfmt ";
    number(16, 4);
    number(1, 2);
    number(2, 2);
    number(kRate, 4);
    number(kRate * 4, 4);
    number(4, 2);
    number(16, 2);
    out << "data";
    number(bytes, 4);
    for (std::size_t i = 0; i < sound[0].size(); ++i) {
        for (const auto& channel : sound) {
            // Clamped first, because a value beyond the range of 16 bits can't be converted.
            const auto sample =
                static_cast<std::int16_t>(std::clamp(channel[i], -1.f, 1.f) * 32000);
            number(static_cast<std::uint16_t>(sample), 2);
        }
    }
}

void encode(const fs::path& wave, const fs::path& mp3) {
    // No shell is involved, so spaces in file names need no quoting. The strings have to live
    // until the process has started, as arguments points into them.
    const std::array<std::string, 6> words{"lame", "--quiet", "-V4", "--noreplaygain", wave, mp3};
    std::vector<char*> arguments;
    for (const auto& word : words) arguments.push_back(const_cast<char*>(word.c_str()));
    arguments.push_back(nullptr);
    pid_t child = 0;
    int status = 0;
    // Waits for lame to end, since make removes the wave afterwards. The status is also not 0 when
    // a signal ended it.
    if (posix_spawnp(&child, "lame", nullptr, nullptr, arguments.data(), environ) != 0 ||
        waitpid(child, &status, 0) != child || status != 0) {
        throw std::runtime_error("lame cannot make " + mp3.string());
    }
}

void make(const Sound& sound, const fs::path& out) {
    Stereo stereo;
    double loudest = 0;
    for (std::size_t i = 0; i < sound.notes.size(); ++i) {
        play(sound.notes[i], i, sound.ring, stereo);
        loudest = std::max(loudest, sound.notes[i].loudness);
    }
    addRoom(stereo, sound.room);
    // Without a height of its own a sound follows its loudest note, up to 0.95.
    level(stereo, sound.loud > 0 ? sound.loud : std::min(0.95, loudest));
    const auto wave = out / (sound.name + ".wav");
    // A name like "ui/tap" puts the sound into a folder, which may not be there yet.
    fs::create_directories(wave.parent_path());
    writeWave(stereo, wave);
    encode(wave, out / (sound.name + ".mp3"));
    fs::remove(wave);
}

}  // namespace

int main(int count, char** arguments) try {
    if (count != 3) {
        std::cerr << "sounds RECIPES OUT\n";
        return 2;
    }
    // Read completely before the threads start, which then share it without changing it.
    const Recipe recipe{fs::path(arguments[1])};
    const fs::path out = arguments[2];
    // Raised in one step with its reading, so no two workers get the same sound.
    std::atomic<std::size_t> next = 0;
    std::atomic<bool> failed = false;
    {
        // The number of cores can be reported as 0. At the end of this block the threads are
        // joined, so failed is final when it is read.
        std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
        for (auto& worker : workers) {
            worker = std::jthread([&] {
                for (std::size_t i; (i = next++) < recipe.sounds.size();) {
                    try {
                        make(recipe.sounds[i], out);
                    } catch (const std::exception& error) {
                        std::cerr << "sounds: " << recipe.sounds[i].name << ": " << error.what()
                                  << "\n";
                        failed = true;
                    }
                }
            });
        }
    }
    return failed ? 1 : 0;
} catch (const std::exception& error) {
    std::cerr << "sounds: " << error.what() << "\n";
    return 1;
}
