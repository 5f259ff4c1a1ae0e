/*
 * Collects the names of all pictures, skeletons, sounds and other things made for the game, then
 * finds names in code, layouts and data that match none of them. `Content::made()` reads the
 * folders once, and the `missingIn...` methods only compare with those sets. C++ code is not
 * parsed but scanned by `literalsOf`, which gives each text a pattern and the function that takes
 * it. Some paths are relative, so the working directory has to be the one that holds "asseets".
 */
#include "content.h"

#include <fnmatch.h>

#include <algorithm>
#include <cctype>
#include <fstream>
#include <nlohmann/json.hpp>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

namespace fs = std::filesystem;

namespace art {
namespace {

using Names = Content::Names;

// The pattern is the asked name and may hold "*". With flags 0 a "*" also matches "/", so it
// reaches into subfolders.
bool has(const Names& names, const std::string& pattern) {
    return std::ranges::any_of(names, [&](const std::string& name) {
        return fnmatch(pattern.c_str(), name.c_str(), 0) == 0;
    });
}

bool isOfWord(char c) {
    // Without the cast, bytes of non-English letters could be negative, for which `isalnum` is
    // undefined.
    return std::isalnum(static_cast<unsigned char>(c)) || c == '_';
}

/// "ui_game_" of "ui_game_pause"; empty for names of fewer than three words.
std::string familyOf(const std::string& name) {
    const auto first = name.find('_');
    // In "ui_game_pause" the second "_" is at 7, so 8 characters are kept. In "ui_60" there is no
    // second one: `npos + 1` wraps to 0 and the result is empty.
    return first == name.npos ? "" : name.substr(0, name.find('_', first + 1) + 1);
}

/// A text in the code, with "*" where the code fills something in.
struct Literal {
    std::string pattern;
    std::string function;  ///< in whose first argument it stands
};

// Knows just these two directives. A text with another, such as "%02d", keeps its "%", and
// `looksMissing` then doesn't take it for a name.
std::string withWildcards(std::string text) {
    for (const char* directive : {"%s", "%d"}) {
        for (size_t at; (at = text.find(directive)) != text.npos;) text.replace(at, 2, "*");
    }
    return text;
}

// Goes through the code once, from left to right. `word` holds the letters right before the
// current place, `before` the last character that isn't a space or line break, and `calls` has one
// entry for each open bracket. Raw strings and comments are passed over and give no texts.
std::vector<Literal> literalsOf(std::string_view code) {
    std::vector<Literal> literals;
    // For each open bracket the function whose first argument is being read, if any.
    std::vector<std::string> calls{""};
    std::string word;
    char before = ' ';
    // Gives the place behind the next `end`. If there is none, it gives the end of the code, so an
    // unclosed comment stops the scan.
    const auto after = [&](std::string_view end, size_t from) {
        return std::min(code.find(end, from), code.size() - end.size()) + end.size();
    };
    for (size_t at = 0; at < code.size();) {
        const std::string_view rest = code.substr(at);
        const char c = rest[0];
        size_t next = at + 1;
        if (rest.starts_with("//") || rest.starts_with("#include")) {
            // `word` and `before` stay as they are, so a comment between "+" and a text doesn't
            // hide the "+".
            at = after("\n", at);
            continue;
        }
        if (rest.starts_with("/*")) {
            next = after("*/", at);
        } else if (c == '"' && word == "R") {
            // A raw string ends with its own delimiter: R"x( runs up to )x". Quotes inside it mean
            // nothing.
            next = after(")" + std::string(rest.substr(1, rest.find('(') - 1)) + "\"", at);
        } else if (c == '"' || (c == '\'' && word.empty())) {
            while (next < code.size() && code[next] != c) next += code[next] == '\\' ? 2 : 1;
            // `next` stands on the closing quote here and is moved behind it. Single quotes are
            // read the same way, so that '"' opens no text, but not right after a word character,
            // as in 1'000.
            const std::string text(code.substr(at + 1, next++ - at - 1));
            const auto following = code.find_first_not_of(" \n", next);
            const bool goesOn = following != code.npos && code[following] == '+';
            // A text after "==" is only compared with, and not given to the function.
            if (c == '"') {
                // `"ui_lang_" + code + ".png"` gives "ui_lang_*" and "*.png". An assignment ends
                // in "=" just like a comparison, so its text has no function either.
                literals.push_back(
                    {(before == '+' ? "*" : "") + withWildcards(text) + (goesOn ? "*" : ""),
                     before == '=' ? "" : calls.back()});
            }
        } else if (c == '(' || c == '{') {
            // `format` and `string` pass on the function around them: in `getImage(format("a_%s",
            // n))` the text belongs to `getImage`. A bracket after a space gets an empty name.
            calls.push_back(word == "format" || word == "string" ? calls.back() : word);
        } else if ((c == ')' || c == '}') && calls.size() > 1) {
            // The lowest entry is never removed, so `calls.back()` stays valid even with a bracket
            // too many.
            calls.pop_back();
        } else if (c == ',' || c == ';') {
            // After a comma the first argument is over. In `play("owl_seen", "tree")` only
            // "owl_seen" belongs to `play`.
            calls.back().clear();
        }
        word = isOfWord(c) ? word + c : "";
        if (c != ' ' && c != '\n') before = c;
        at = next;
    }
    return literals;
}

/// Calls `visit(key, text)` for every text in a layout.
void walk(const nlohmann::json& json, const auto& visit) {
    // In an array the key is the index, so only texts directly in an object come with a name of
    // their own.
    for (const auto& [key, value] : json.items()) {
        if (value.is_string()) visit(key, value.template get<std::string>());
        if (value.is_structured()) walk(value, visit);
    }
}

pugi::xml_document parse(const std::string& xml) {
    pugi::xml_document document;
    const auto result = document.load_string(xml.c_str());
    if (!result) throw std::runtime_error(result.description());
    return document;
}

}  // namespace

std::string readFile(const fs::path& file) {
    std::ostringstream text;
    // A file that can't be opened gives an empty text, on which both the XML and the JSON parser
    // then fail.
    text << std::ifstream(file).rdbuf();
    return text.str();
}

std::vector<fs::path> filesIn(const fs::path& folder, std::string_view ending) {
    std::vector<fs::path> files;
    for (const auto& file : fs::recursive_directory_iterator(folder)) {
        if (file.path().string().ends_with(ending)) files.push_back(file.path());
    }
    return files;
}

const Content& Content::made() {
    // Built at the first call and shared from then on. If reading throws, the next call tries
    // again.
    static const Content content;
    return content;
}

Content::Content() {
    readAtlases();
    readSkeletons();
    readLayouts();
    readSounds();
    for (const auto& file : filesIn(folder / "images/1x", ".png")) {
        pictures.insert(file.lexically_relative(folder / "images/1x"));
    }
    const auto levels = parse(readFile("asseets/data/games/Match3Game/levels.xml"));
    for (const auto& each : levels.select_nodes("//counter")) {
        others.insert(each.node().child_value());
    }
    // Needs the textures and skeletons, so it follows their reading.
    for (const Names* names : {&textures, &skeletons}) {
        for (const auto& name : *names) families_.insert(familyOf(name));
    }
    // Names of fewer than three words have an empty family. If it stayed in the set, any such word
    // in the code would be taken for a name.
    families_.erase("");
}

void Content::readAtlases() {
    for (const auto& file : filesIn(folder / "images_rgba", "_x1.xml")) {
        const std::string stem = file.stem();
        // The stem "system_x1" becomes "system", the name by which an atlas is asked for.
        others.insert(stem.substr(0, stem.rfind('_')));
        const auto atlas = parse(readFile(file));
        for (const auto& region : atlas.document_element()) {
            const std::string name = region.attribute("name").value();
            // Each place has a sky of its own; only one of them is ever loaded.
            const bool ofPlace = stem.starts_with("location_");
            // The name is inserted in any case; a repeated one is an error unless the atlas
            // belongs to a place.
            if (!textures.insert(name).second && !ofPlace) {
                throw std::runtime_error(name + " is there twice");
            }
            if (region.attribute("width").as_int() == 1) blankTextures.insert(name);
        }
    }
}

void Content::readSkeletons() {
    for (const auto& file : filesIn(folder / "character", ".atlas")) others.insert(file.stem());
    for (const auto& file : filesIn(folder / "character", ".json")) {
        skeletons.insert(file.stem());
        const auto skeleton = nlohmann::json::parse(readFile(file));
        for (const auto& skin : skeleton["skins"].items()) skins.insert(skin.key());
        for (const auto& [name, animation] : skeleton["animations"].items()) {
            animations.insert(name);
            // An animation without events has no such key, hence the empty default.
            for (const auto& event : animation.value("events", nlohmann::json::array())) {
                events.insert(event["name"].get<std::string>());
            }
        }
    }
}

void Content::readLayouts() {
    for (const auto& file : filesIn("asseets/workspace", ".json")) {
        others.insert(file.stem());
        walk(nlohmann::json::parse(readFile(file)), [&](const auto& key, const auto& text) {
            if (key == "name" || key == "fontName") others.insert(text);
        });
    }
}

void Content::readSounds() {
    for (const auto& file : filesIn(folder / "sounds", ".mp3")) {
        sounds.insert(file.lexically_relative(folder / "sounds").replace_extension());
    }
    // The ending leaves out the first letter to match both "sounds.xml" and names with
    // "Sounds.xml" at their end.
    for (const auto& file : filesIn("asseets/data", "ounds.xml")) {
        const auto data = parse(readFile(file));
        for (const auto& trigger : data.select_nodes("//Sound/trigger")) {
            soundTriggers.insert(trigger.node().child_value());
        }
        for (const auto& filter : data.select_nodes("//Sound/filter")) {
            std::istringstream choices(filter.node().child_value());
            for (std::string each; std::getline(choices, each, '|');) others.insert(each);
        }
    }
}

int Content::frames(const std::string& prefix) const {
    int count = 0;
    // The set is sorted, so all names with the same beginning are neighbours and the first one
    // beyond them ends the count.
    for (auto i = textures.lower_bound(prefix); i != textures.end() && i->starts_with(prefix);
         ++i) {
        ++count;
    }
    return count;
}

// Goes from cheap to costly tests and says false in doubt, so that ordinary words aren't reported.
bool Content::looksMissing(const std::string& pattern) const {
    const auto isOfName = [](char c) { return isOfWord(c) || c == '*' || c == '/' || c == '.'; };
    if (!std::ranges::all_of(pattern, isOfName)) return false;
    if (pattern.ends_with(".png")) {
        // With a wildcard, or nothing but the ending, there is no full name to look for.
        if (pattern == ".png" || pattern.find('*') != pattern.npos) return false;
        // Names are normally relative to the folder of pictures; one that starts with "asseets/"
        // is looked up on the disk.
        if (!pattern.starts_with("asseets/")) return !pictures.contains(pattern);
        return !fs::exists(folder.parent_path() / pattern);
    }
    if (!pattern.starts_with("ui_") && !families_.contains(familyOf(pattern))) return false;
    if (others.contains(pattern) || has(pictures, pattern) || has(pictures, pattern + ".png")) {
        return false;
    }
    // "_" at the end marks the beginning of a longer name. Without it a pattern may still name a
    // clip, but only if at least two textures begin so.
    const std::string names = pattern.ends_with('_') ? pattern + "*" : pattern;
    return !has(skeletons, names) && !has(textures, names) && frames(pattern) < 2;
}

Names Content::missingInCode(std::string_view code) const {
    const auto isMissing = [this](const std::string& pattern, const std::string& function) {
        if (function == "getTexture" || function == "getImage") return !has(textures, pattern);
        if (function == "getTextures" || function == "getAnimation" || function == "getVariant") {
            // These functions take the beginning of a clip's name, with or without "game_m3anim_"
            // in front.
            return !has(textures, pattern + "*") && !has(textures, "game_m3anim_" + pattern + "*");
        }
        if (function.starts_with("getCharacter") || function == "preloadCharacter") {
            return !has(skeletons, pattern);
        }
        if (function == "getDisplayAnimation") return !has(skeletons, "match3_" + pattern);
        if (function == "onEvent") return !has(events, pattern);
        if (function == "setSkin") return !has(skins, pattern);
        // "play" may start an animation, a sound or a clip, so a name found among any of the three
        // will do.
        if (function.starts_with("play") || function == "pushAnimationToStack") {
            return !has(animations, pattern) && !has(soundTriggers, pattern) &&
                   !has(textures, pattern + "*");
        }
        return looksMissing(pattern);
    };
    Names missing;
    for (const auto& [pattern, function] : literalsOf(code)) {
        if (isMissing(pattern, function)) missing.insert(pattern);
    }
    return missing;
}

Names Content::missingInLayout(const std::string& json) const {
    Names missing;
    walk(nlohmann::json::parse(json), [&](const auto& key, const auto& text) {
        if (key == "textureName" && !textures.contains(text)) missing.insert(text);
        if (key == "texturePrefix" && frames(text) == 0) missing.insert(text);
    });
    return missing;
}

Names Content::missingInData(const std::string& xml) const {
    Names missing;
    const auto data = parse(xml);
    for (const auto& found : data.select_nodes("//text() | //@*")) {
        // The query finds both texts and attributes; `node()` is empty for an attribute.
        const std::string text = found.node() ? found.node().value() : found.attribute().value();
        if (looksMissing(text)) missing.insert(text);
    }
    // Of a sound's resources only the first is ever played.
    for (const auto& found : data.select_nodes("//Sound")) {
        const auto sound = found.node();
        const auto name =
            sound.attribute("group").value() + std::string("/") + sound.child_value("resource");
        if (!sounds.contains(name)) missing.insert(name);
    }
    return missing;
}

}  // namespace art
