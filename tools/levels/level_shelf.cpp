/*
 * Finds, reads and writes the level files of a folder by the names of levels. The folder itself is
 * the source of what exists: it is listed afresh for each question, and ranges are picked from
 * that list. A name leads to its file through fileOf, which reading, saving and the search for the
 * sentence share. New main levels are entered in levels.xml by looking for the files that follow
 * its last entry. Both ways of writing end in replaceFile.
 */
#include "levels/level_shelf.h"

#include <algorithm>
#include <fstream>

#include "levels/design_rules.h"

namespace match3::design {

namespace fs = std::filesystem;

namespace {

/// What a hard level asks of each class of players: those who buy get less help from their rank.
/// How it goes is told to the analytics service.
std::string hardEntryOf(int index) {
    std::string entry = format("    <Level name=\"%s\">\n      <enabled>TRUE</enabled>\n", index);
    entry += "      <amplitudeSendEvent>TRUE</amplitudeSendEvent>\n";
    const auto add = [&](const char* tag, const char* option, const char* value) {
        entry += format("      <%s option=\"%s\">%s</%s>\n", tag, option, value, tag);
    };
    for (const char* each : {"AA", "SM", "SX", "XX"}) add("rankModf", each, "set 1");
    for (const char* each : {"AA", "SM", "SX", "XX"}) add("displayHard", each, "TRUE");
    // Only SX and XX get entries for powerups and the highest rank; AA and SM have none.
    add("powerupsModf", "SX", "1");
    add("powerupsModf", "XX", "0");
    for (const char* each : {"SX", "XX"}) add("maxRank", each, "2");
    return entry + "    </Level>\n";
}

}  // namespace

LevelName LevelName::parse(const std::string& text) {
    const size_t slash = text.find('/');
    const bool side = slash != text.npos;
    const LevelName name{side ? text.substr(0, slash) : "",
                         std::atoi(text.c_str() + (side ? slash + 1 : 0))};
    const bool plain = name.sequence.find('.') == text.npos;
    // Written out again, the name must give the same text, which refuses "041", "41x" and "/41".
    // Text without a number gives index 0. A dot is refused in a sequence, as fileOf uses it as a
    // folder.
    if (name.index < 1 || name.text() != text || !plain) {
        throw Error(format("\"%s\" names no level", text));
    }
    return name;
}

std::string LevelName::text() const {
    return (isMain() ? "" : sequence + "/") + std::to_string(index);
}

std::vector<LevelName> LevelShelf::namesIn(const fs::path& folder) {
    std::vector<LevelName> names;
    std::error_code missing;
    // With the error code, a missing folder gives an empty list instead of an exception.
    for (const fs::path& file : fs::recursive_directory_iterator(folder, missing)) {
        const std::string stem = file.stem();
        constexpr std::string_view prefix = "level_";
        if (file.extension() != ".xml" || !stem.starts_with(prefix)) continue;
        const std::string sequence = file.parent_path().filename();
        names.push_back(
            {sequence == "levels_10" ? "" : sequence, std::atoi(stem.c_str() + prefix.size())});
    }
    // An empty sequence sorts before the others, which puts the main levels first.
    std::ranges::sort(names);
    return names;
}

std::vector<LevelName> LevelShelf::names(std::span<const std::string> ranges) const {
    const std::vector<LevelName> all = names();
    std::vector<LevelName> found;
    for (const std::string& range : ranges) {
        const size_t dash = range.find('-');
        // "41-60" gives 41 and 60, "77" gives 77 for both, and "trip_1" gives 0, so that only the
        // comparison with side levels can find it. A level that two ranges cover is listed twice.
        const int first = std::atoi(range.c_str());
        const int last = dash == range.npos ? first : std::atoi(range.c_str() + dash + 1);
        const size_t before = found.size();
        std::ranges::copy_if(all, std::back_inserter(found), [&](const LevelName& each) {
            return each.isMain() ? each.index >= first && each.index <= last
                                 : each.sequence == range || each.text() == range;
        });
        if (found.size() == before) throw Error("There is no level " + range);
    }
    return found;
}

fs::path LevelShelf::fileOf(const LevelName& name) const {
    const fs::path main = files_.fileOf(name.index);
    return name.isMain() ? main : folder_ / name.sequence / main.filename();
}

std::string LevelShelf::sentenceOf(const LevelName& name) const {
    const std::string text = LevelFiles::textOf(fileOf(name));
    constexpr std::string_view opening = "<!-- ";
    // Only a comment at the very start counts. Without one the sentence is empty, so the level
    // isn't a hard one.
    if (!text.starts_with(opening)) return {};
    return text.substr(opening.size(), text.find(" -->") - opening.size());
}

void LevelShelf::save(const LevelName& name, const std::string& text) const {
    fs::create_directories(fileOf(name).parent_path());
    replaceFile(fileOf(name), text);
}

int LevelShelf::enterNewLevels() const {
    const fs::path list = folder_ / "levels.xml";
    std::string text = LevelFiles::textOf(list);
    // If the main sequence isn't found, the outer search starts past the end and fails too, so one
    // check covers both.
    const size_t end = text.find("  </Sequence>", text.find("<Sequence name=\"main\">"));
    if (end == text.npos) throw DataError("levels.xml has no main sequence");
    constexpr std::string_view entry = "<Level name=\"";
    int last = std::atoi(text.c_str() + text.rfind(entry, end) + entry.size());

    std::string entries;
    // Stops at the first gap: after 60, with files for 61, 62 and 64, it enters 61 and 62.
    while (fs::exists(files_.fileOf(last + 1))) {
        ++last;
        entries += isHard(sentenceOf({"", last}))
                       ? hardEntryOf(last)
                       : format("    <Level name=\"%s\"><enabled>TRUE</enabled></Level>\n", last);
    }
    replaceFile(list, text.insert(end, entries));
    return last;
}

void replaceFile(const fs::path& file, const std::string& text) {
    const fs::path draft = file.string() + ".new";
    // The flush belongs to the check, so a failed write is noticed before the rename and the old
    // file stays as it was. The ending ".new" also keeps namesIn from listing a draft.
    if (!(std::ofstream(draft) << text << std::flush)) throw Error("Can't write " + file.string());
    fs::rename(draft, file);
}

}  // namespace match3::design
