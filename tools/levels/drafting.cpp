/*
 * Turns sketches into level files, and finds new move limits for files that exist. A draft first
 * sorts out the sketches with a flaw that shows without playing, then takes what the notebook
 * knows, and has only the rest played in other processes. A result travels as one line of text,
 * which Finding writes and reads, whether it comes from a process or from the notebook. Flawless
 * levels are saved and then told. Retuning takes the same way through the processes, but changes
 * only the limit in the file.
 */
#include "levels/drafting.h"

#include <algorithm>
#include <fstream>
#include <iostream>
#include <sstream>

#include "bot/processes.h"
#include "levels/sketch.h"
#include "levels/tuning.h"

namespace match3::design {
namespace {

/// What playing found, as it comes from another process or from an earlier run.
struct Finding {
    Tuning tuning;
    double stretch = 1;

    // The flaw stands last because it contains spaces: of() reads three words and takes the rest
    // of the line as the flaw. The two must change together.
    std::string line() const {
        return format("%s %s %s %s", tuning.moves, tuning.winPercent, stretch, tuning.flaw);
    }
    static Finding of(const std::optional<std::string>& line) {
        if (!line) return {{.flaw = "the process that played it died"}};
        Finding found;
        std::istringstream words(*line);
        words >> found.tuning.moves >> found.tuning.winPercent >> found.stretch;
        // A finding without a flaw ends after the stretch. Then nothing is read here and the flaw
        // stays empty.
        std::getline(words >> std::ws, found.tuning.flaw);
        return found;
    }
};

/// Findings by the boards that they are about.
class Notebook {
public:
    explicit Notebook(std::filesystem::path file) : file_(std::move(file)) {
        std::ifstream in(file_);
        size_t key = 0;
        // A missing file gives an empty notebook. A later line for the same key replaces an
        // earlier one, so note() can simply append.
        for (std::string line; in >> key && std::getline(in, line);) lines_[key] = line;
    }

    const std::string* find(const Sketch& sketch) const {
        const auto found = lines_.find(keyOf(sketch));
        return found == lines_.end() ? nullptr : &found->second;
    }
    void note(const Sketch& sketch, const std::string& line) {
        lines_[keyOf(sketch)] = line;
        // The stream closes at the end of the statement, so what was played is kept even if the
        // run is broken off later.
        std::ofstream(file_, std::ios::app) << keyOf(sketch) << " " << line << "\n";
    }

private:
    /// The key of a finding. Another number or other words don't change how a board plays.
    static size_t keyOf(Sketch sketch) {
        // Must come before the sentence is replaced, as the band depends on it. The middle stands
        // in for the moves, so a board has one key as an ordinary level, with 60, and another as a
        // hard one, with 30.
        const int aim = winBandOf(sketch.name, sketch.sentence).middle();
        sketch.sentence = "any";
        return std::hash<std::string>()(sketch.levelFile(aim) + sketch.levelFile(aim, 2));
    }

    std::filesystem::path file_;
    std::map<size_t, std::string> lines_;
};

Ref<LevelAsset> levelOf(const LevelShelf& shelf, const Sketch& sketch, double stretch = 1) {
    return shelf.files().read(shelf.fileOf(sketch.name),
                              sketch.levelFile(Trial::mostMoves, stretch));
}

/// All that can be told without playing, and without a look at other levels.
std::string flawOfSketch(const Sketch& sketch, LevelAsset& level) {
    const bool rest = sketch.sentence.starts_with("A rest");
    // Main level 45 must be a rest and 46 must not be one. Side levels are free of this rule.
    if (sketch.name.isMain() && rest != (sketch.name.index % 5 == 0)) {
        return "every fifth level and no other is \"A rest: …\"";
    }
    std::string flaw = flawOfPlace(sketch.name, level);
    if (flaw.empty()) flaw = flawOfBoard(level);
    return flaw;
}

Finding play(const LevelShelf& shelf, const Sketch& sketch) {
    const WinBand band = winBandOf(sketch.name, sketch.sentence);
    double stretch = 1;
    Ref<LevelAsset> level = levelOf(shelf, sketch);
    if (std::string flaw = flawOfStart(*level, 60); !flaw.empty()) return {{.flaw = flaw}};

    Trial glance = Trial::glance(*level);
    // Stretches an elastic sketch at most twice, to bring the estimate within 18 to 33 moves. From
    // stretch 1, an estimate of 12 gives 22 / 12 = 1.83, and one of 40 gives 28 / 40 = 0.7.
    // Without an estimate, 50 is assumed, which lowers the stretch.
    for (int round = 0; round < 2 && sketch.isElastic(); ++round) {
        const int moves = glance.movesFor(band).value_or(50);
        if (moves >= 18 && moves <= 33) break;
        const double better = std::clamp(stretch * (moves < 18 ? 22 : 28) / moves, 0.4, 3.0);
        // The stretch already stands at its limit of 0.4 or 3, so another glance would be at the
        // same board.
        if (better == stretch) break;
        stretch = better;
        level = levelOf(shelf, sketch, stretch);
        glance = Trial::glance(*level);
    }
    return {tune(*level, band, glance), stretch};
}

/// The line of a finding, also when the board fails.
template <class Work>
std::string lineOfWork(Work&& work) {
    // An exception becomes a line as well, and so a finding with a flaw. Without a line, the
    // process itself has died.
    try {
        return work().line();
    } catch (const std::exception& error) {
        return Finding{{.flaw = error.what()}}.line();
    }
}

/// True when it has no flaw.
bool tell(const LevelShelf& shelf, const LevelName& name, const Tuning& tuning) {
    std::cout << name.text();
    if (!tuning.flaw.empty()) {
        std::cout << " NO " << tuning.flaw << std::endl;
        return false;
    }
    std::cout << " ok " << tuning.moves << " moves " << tuning.winPercent << "%";
    // Reads the file from the shelf, so a good level must be saved before it is told.
    const Ref<LevelAsset> level = shelf.load(name);
    for (const GameTaskAsset& each : level->tasks) {
        std::cout << ", " << each.id << " " << each.getCountFromLevelAsset(*level);
    }
    std::cout << std::endl;
    return true;
}

}  // namespace

bool draft(const LevelShelf& shelf, const std::filesystem::path& file, int jobs) {
    const std::vector<Sketch> sketches = readSketches(LevelFiles::textOf(file));
    Likenesses likenesses;
    for (const LevelName& each : shelf.names()) {
        // The old files of sketched levels stay out, because the sketches take their places.
        if (std::ranges::count(sketches, each, &Sketch::name) == 0) {
            likenesses.add(each, *shelf.load(each));
        }
    }
    size_t good = 0;
    const auto finish = [&](const Sketch& sketch, const Finding& found) {
        if (found.tuning.flaw.empty()) {
            shelf.save(sketch.name, sketch.levelFile(found.tuning.moves, found.stretch));
        }
        good += tell(shelf, sketch.name, found.tuning);
    };

    Notebook notebook(file.string() + ".played");
    std::vector<const Sketch*> unplayed;
    for (const Sketch& sketch : sketches) {
        std::string flaw;
        try {
            const Ref<LevelAsset> level = levelOf(shelf, sketch);
            // Comes before the checks, because flawOf needs the level to be known. Later sketches
            // are compared with this one even if it fails, so of two that are alike the later one
            // gets the flaw.
            likenesses.add(sketch.name, *level);
            flaw = flawOfSketch(sketch, *level);
            if (flaw.empty()) flaw = likenesses.flawOf(sketch.name);
        } catch (const Error& error) {
            flaw = error.what();
        }
        if (!flaw.empty()) {
            finish(sketch, {{.flaw = flaw}});
        } else if (const std::string* known = notebook.find(sketch)) {
            finish(sketch, Finding::of(*known));
        } else {
            unplayed.push_back(&sketch);
        }
    }
    inProcesses(
        unplayed.size(), jobs,
        [&](size_t i) { return lineOfWork([&] { return play(shelf, *unplayed[i]); }); },
        [&](size_t i, const std::optional<std::string>& line) {
            // The death of a process isn't noted, so the board is played again in the next run.
            if (line) notebook.note(*unplayed[i], *line);
            finish(*unplayed[i], Finding::of(line));
        });
    std::cout << good << " of " << sketches.size() << " are levels\n";
    return good == sketches.size();
}

bool retune(const LevelShelf& shelf, const std::vector<LevelName>& names, int jobs) {
    const auto find = [&](const LevelName& name) {
        const Ref<LevelAsset> level = shelf.load(name);
        return Finding{
            tune(*level, winBandOf(name, shelf.sentenceOf(name)), Trial::glance(*level))};
    };
    bool allGood = true;
    inProcesses(
        names.size(), jobs, [&](size_t i) { return lineOfWork([&] { return find(names[i]); }); },
        [&](size_t i, const std::optional<std::string>& line) {
            const Tuning tuning = Finding::of(line).tuning;
            if (tuning.flaw.empty()) {
                std::string text = LevelFiles::textOf(shelf.fileOf(names[i]));
                constexpr std::string_view limit = "movesLimit=\"";
                if (text.find(limit) == text.npos) throw Error(names[i].text() + " has no limit");
                const size_t at = text.find(limit) + limit.size();
                // Only the number between the quotes changes; the opening sentence and the board
                // stay as they were.
                text.replace(at, text.find('"', at) - at, std::to_string(tuning.moves));
                shelf.save(names[i], text);
            }
            // Unlike &&, this calls tell for every result, also after a level has failed.
            allGood &= tell(shelf, names[i], tuning);
        });
    return allGood;
}

}  // namespace match3::design
