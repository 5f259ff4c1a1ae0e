/*
 * Turns the text of sketches into Sketch records, and a record into the XML of a level file.
 * Reading replaces the `let` shorthands in the rows at once, but leaves drawing and goals as text.
 * They are parsed in levelFile, so mistakes in them show up there and not while reading. levelFile
 * may be called again with other moves or another stretch, since it builds a new level from the
 * drawing and leaves the sketch as it is.
 */
#include "levels/sketch.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <sstream>

#include "match3/assets/xml/games/level_elements.h"
#include "match3/level/level_drawing.h"
#include "match3/tasks/game_task_specification.h"

namespace match3::design {
namespace {

using Legend = std::map<std::string, std::string>;

// Gives an empty string when no words are left. A level without a sentence is thus read without
// complaint and refused later by levelFile.
std::string restOf(std::istream& words) {
    std::string rest;
    std::getline(words >> std::ws, rest);
    return rest;
}

/// The row with what its `let`s stand for, wherever they are a whole part of a cell.
std::string spelledOut(const std::string& row, const Legend& legend) {
    std::string result;
    for (size_t from = 0; from < row.size();) {
        const size_t end = std::min(row.find_first_of(" +^:", from), row.size());
        const std::string part = row.substr(from, end - from);
        // With `let x ice`, the row "x+x:2 ax" becomes "ice+ice:2 ax". What was put in isn't
        // looked up again, so one `let` can't build on another. After the last part substr gives
        // an empty separator, and `from` passes the end of the row.
        result += (legend.contains(part) ? legend.at(part) : part) + row.substr(end, 1);
        from = end + 1;
    }
    return result;
}

// Makes the topmost cell that isn't NONE the inlet of its column. The cells lie row by row, so a
// step of one width goes down one row. A column whose topmost cell already has an APPEAR portal is
// left alone.
void openColumns(LevelAsset& level) {
    const auto width = static_cast<size_t>(level.columnCount);
    for (size_t column = 0; column < width; ++column) {
        size_t top = column;
        while (top < level.cells.size() && level.cells[top].type == GameCellType::NONE)
            top += width;
        // The column has nothing but NONE cells, so there is no place for an inlet.
        if (top >= level.cells.size()) continue;
        const GameComponentParams* portal = level.cells[top].find(GameComponentType::PORTAL);
        if (portal && portal->portalType == PortalType::APPEAR) continue;
        level.cells[top].type = GameCellType::PORTAL_IN;
    }
}

// Joins the lines without their indentation, so that the caller can set its own and a goal or cell
// takes up one line of the level file.
std::string oneLineOf(const XmlElement& element) {
    std::istringstream lines(element.toString());
    std::string text;
    for (std::string line; std::getline(lines >> std::ws, line);) text += line;
    return text;
}

// The "~" has to go before readGoal sees the words. At stretch 1 a count stays as it was written,
// even when it isn't round.
std::string goalLineOf(std::string words, double stretch) {
    const bool elastic = std::erase(words, '~') > 0;
    GameTaskAsset goal = readGoal(words);
    if (elastic && stretch != 1) {
        // Large counts look better round.
        const int step = goal.count * stretch >= 20 ? 5 : 1;
        // Rounds to whole steps: 30 stretched by 1.25 is 37.5, which is 7.5 steps of 5, rounded to
        // 8 and so 40. At least one step remains, so a small count never shrinks to 0.
        goal.count = step * std::max(1, static_cast<int>(std::lround(goal.count * stretch / step)));
    }
    const Ref<XmlElement> task = specificationOf(goal.type).getDefaultXML(goal.id);
    // The default XML may bring a count of its own, which would otherwise stand beside the new
    // one. A negative count writes none at all.
    task->removeAll("count");
    if (goal.count >= 0) task->append("count", std::to_string(goal.count));
    if (XmlElement* byLevel = task->first("byLevel"))
        byLevel->text = goal.byLevel ? "true" : "false";
    return oneLineOf(*task);
}

// Leaves out what goes without saying: the type of an ITEM cell and the item type SOME. A NONE
// cell gets no item type either.
std::string cellLineOf(const GameCellAsset& cell) {
    const auto element = make<XmlElement>("Cell");
    if (cell.type != GameCellType::ITEM)
        element->setAttribute("type", std::string(nameOf(*cell.type)));
    const GameItemType item = cell.itemType.value_or(GameItemType::SOME);
    if (cell.type != GameCellType::NONE && item != GameItemType::SOME) {
        element->setAttribute("itemType", std::string(nameOf(item)));
    }
    for (const GameComponentParams& each : cell.gameComponents) element->append(getXMLData(each));
    return oneLineOf(*element);
}

/// The first of the four patterns, one for each rank, that draw so many colours.
int firstPatternOf(int colours) {
    if (colours < 4 || colours > 6) throw Error("There are patterns of 4, 5 and 6 colours");
    // The patterns of 6 colours start at 1, those of 5 at 11 and those of 4 at 21.
    return 1 + 10 * (6 - colours);
}

}  // namespace

bool Sketch::isElastic() const {
    return std::ranges::any_of(goals, [](const auto& each) { return each.find('~') != each.npos; });
}

std::string Sketch::levelFile(int moves, double stretch) const {
    // The sentence becomes an XML comment, in which "--" isn't allowed.
    if (sentence.empty() || sentence.find("--") != sentence.npos) {
        throw Error("It needs a sentence, and one without \"--\"");
    }
    const Ref<LevelAsset> level = readDrawing(drawing);
    if (!inletsDrawn) openColumns(*level);

    std::string text = format("<!-- %s -->\n<Level movesLimit=\"%s\">\n", sentence, moves);
    for (const std::string& each : goals) text += "  " + goalLineOf(each, stretch) + "\n";
    int pattern = firstPatternOf(colours);
    // Four patterns with successive ids: 5 colours give 11, 12 and 13 with two attempts each, then
    // 14 with one.
    for (int attempts : {2, 2, 2, 1}) {
        text +=
            format("  <GeneratorPattern id=\"%s\" attemptCount=\"%s\"/>\n", pattern++, attempts);
    }
    for (int row = 0; row < level->rowCount; ++row) {
        text += "  <Row>\n";
        for (int column = 0; column < level->columnCount; ++column) {
            text += "    " + cellLineOf(level->cell(row, column)) + "\n";
        }
        text += "  </Row>\n";
    }
    return text + "</Level>\n";
}

std::vector<Sketch> readSketches(const std::string& text) {
    std::vector<Sketch> sketches;
    Legend ofAll;
    Legend legend;
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string word;
        // Blank lines are skipped inside a drawing, too, so an empty row can't be drawn that way.
        if (!(words >> word) || word.starts_with("//")) continue;
        if (word == "level") {
            words >> word;
            const LevelName name = LevelName::parse(word);
            if (std::ranges::count(sketches, name, &Sketch::name) > 0) {
                throw Error(format("Level %s is there twice", word));
            }
            sketches.push_back({name, restOf(words)});
            // Starts from a copy of the shorthands that stood before the first level. What this
            // level adds or redefines ends with it.
            legend = ofAll;
        } else if (word == "let") {
            // Takes pairs, so one line can define several shorthands. They hold for the rows
            // below, as rows above are already spelled out.
            for (std::string cell; words >> word >> cell;) {
                (sketches.empty() ? ofAll : legend)[word] = cell;
            }
        } else if (sketches.empty()) {
            throw Error(format("\"%s\" belongs to no level", line));
        } else if (word == "goals") {
            while (std::getline(words, word, ',')) sketches.back().goals.push_back(word);
        } else if (word == "colours") {
            words >> sketches.back().colours;
        } else if (line == "inlets drawn") {
            sketches.back().inletsDrawn = true;
        } else {
            // Whatever matches no keyword counts as a row of the drawing.
            sketches.back().drawing += spelledOut(line, legend) + "\n";
        }
    }
    return sketches;
}

}  // namespace match3::design
