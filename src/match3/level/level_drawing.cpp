/*
 * Turns a text into a level, and a short phrase into a goal. Lines are taken from top to bottom: a
 * row of words appends cells to the level, while a line that begins with `frog` or `ants` is first
 * expanded into stretches of neighbouring cells, then laid as objects into cells that are already
 * there. A road must therefore come after the rows it crosses. Objects that cover several cells
 * are joined last, when the whole board is known. Whichever helper meets bad input throws `Error`,
 * so a level that is half read is never returned.
 */
#include "match3/level/level_drawing.h"

#include <algorithm>
#include <charconv>
#include <sstream>

#include "match3/components/multicell/multicell_game_component.h"
#include "match3/components/trails/game_object_trail.h"
#include "match3/tasks/game_task_specification.h"

namespace match3 {
namespace {

// Keys are matched whole: `B3` is a key of its own, not `B` with a number. `drawnCell` takes `.`,
// `#`, `?` and the digits 1 to 6 before it looks here, and words are split at `+` and `:`, so none
// of these can serve as a key.
constexpr std::pair<std::string_view, std::string_view> shortIds[] = {{"g", "typed_cell_gold"},
                                                                      {"G", "typed_cell_silver"},
                                                                      {"d", "ground1"},
                                                                      {"D", "ground2"},
                                                                      {"s", "ground1_seed"},
                                                                      {"S", "ground2_seed"},
                                                                      {"b", "boards1"},
                                                                      {"B", "boards2"},
                                                                      {"B3", "boards3"},
                                                                      {"w", "chain1"},
                                                                      {"W", "chain2"},
                                                                      {"i", "ice1"},
                                                                      {"I", "ice2"},
                                                                      {"n", "stone1"},
                                                                      {"N", "stone2"},
                                                                      {"N3", "stone3"},
                                                                      {"v", "ivy1"},
                                                                      {"V", "ivy2"},
                                                                      {"u", "rabbit_in_bushes1"},
                                                                      {"U", "rabbit_in_bushes2"},
                                                                      {"U3", "rabbit_in_bushes3"},
                                                                      {"o", "bomb1"},
                                                                      {"O", "bomb2"},
                                                                      {"O3", "bomb3"},
                                                                      {"*", "blender"},
                                                                      {"j", "bottle1_ice1"},
                                                                      {"J", "bottle2_ice1"},
                                                                      {"t", "thorn"},
                                                                      {"m", "moss"},
                                                                      {"h", "honey"},
                                                                      {"l", "ladybug"},
                                                                      {"~", "water"},
                                                                      {"k", "duck"},
                                                                      {"f", "rainbow_flower"},
                                                                      {"c", "chameleon"},
                                                                      {"@", "snail"},
                                                                      {"&", "caterpillar"},
                                                                      {"x", "exit"},
                                                                      {"e", "generator_point"},
                                                                      {"p", "portal_disappear"},
                                                                      {"q", "portal_appear"},
                                                                      {"X", "spider1_chain1"},
                                                                      {"C", "chest"},
                                                                      {"R", "radish"},
                                                                      {"Y", "barbaris"}};

// The text must be one decimal int from end to end: `12` passes, while an empty text, `+3` or a
// number too large throws. `-1` is read as it stands, so the range is left to the caller.
int drawnNumber(std::string_view text) {
    int number = 0;
    const char* end = text.data() + text.size();
    const auto read = std::from_chars(text.data(), end, number);
    // Both checks are needed: `ec` tells of missing digits and overflow, but `3x` is read as 3
    // without an error and shows only in `ptr` stopping early.
    if (read.ec != std::errc() || read.ptr != end) {
        throw Error(format("\"%s\" is no number", text));
    }
    return number;
}

// ---- Cells ----

GameComponentParams drawnObject(std::string_view word) {
    // With no colon this is `npos`, and `substr` below then takes the whole word as the id.
    const size_t colon = word.find(':');
    const std::string_view id = word.substr(0, colon);
    const auto known = std::ranges::find(shortIds, id, [](const auto& each) { return each.first; });
    // An id without a short form goes on as written, so `N` and `stone2` give the same object.
    GameComponentParams object = paramsOf(known == std::end(shortIds) ? id : known->second);
    if (colon == word.npos) return object;

    // One notation serves two fields: the number is the first stage for a kind that has stages,
    // and the portal's number for any other.
    const int number = drawnNumber(word.substr(colon + 1));
    const GameComponentSpecification& rules = specificationOf(object.componentType);
    (rules.hasDestroyStagesCount ? object.destroyStageInitialValue : object.portalID) = number;
    // Where the count of stages may vary, it is raised so that the object never begins beyond it:
    // a count of 3 becomes 5 for `:5`, but stays 3 for `:2`.
    if (rules.isDestroyStagesCountVarious) {
        object.destroyStagesCount = std::max(object.destroyStagesCount, number);
    }
    return object;
}

// The word is taken by value because the leading `^` is cut off it. Parts between `+` are handled
// from left to right: objects pile up in the order written, and of several item parts the last one
// wins.
GameCellAsset drawnCell(std::string word) {
    GameCellAsset cell{.type = GameCellType::ITEM};
    if (word.starts_with('^')) {
        cell.type = GameCellType::PORTAL_IN;
        word.erase(0, 1);
    }
    std::istringstream parts(word);
    for (std::string part; std::getline(parts, part, '+');) {
        // `#` closes the cell and, through the next condition, also takes its item away. It
        // overrides `^`, since it is read later.
        if (part == "#") cell.type = GameCellType::NONE;
        // An empty part, as in `g++i`, counts as `.`.
        if (part == "#" || part == "." || part.empty()) {
            cell.itemType = GameItemType::NONE;
        } else if (part == "?") {
            cell.itemType = GameItemType::SOME;
        } else if (part.size() == 1 && part >= "1" && part <= "6") {
            // Relies on the six item types being numbered from 0 in the order of the digits: `1`
            // becomes value 0 and `6` becomes value 5.
            cell.itemType = static_cast<GameItemType>(part[0] - '1');
        } else {
            // An object leaves `itemType` alone, so `.+stone2` says that there is no item, while
            // `stone2` by itself keeps the default of the cell.
            cell.gameComponents.push_back(drawnObject(part));
        }
    }
    return cell;
}

// Cells are stored row by row: with 5 columns, 1,2 is at index 7. A position off the board gives
// null, and so does every position before the first row is read. The pointer lasts only until
// `cells` grows.
GameCellAsset* drawnCellAt(LevelAsset& level, CellPosition at) {
    const auto [row, column] = at;
    if (row < 0 || row >= level.rowCount || column < 0 || column >= level.columnCount) return {};
    return &level.cells[static_cast<size_t>(row * level.columnCount + column)];
}

/// Tells each unit of an object that covers several cells which those are, and the stages of the
/// first one, the object's base.
void joinUnits(LevelAsset& level) {
    // Cells are visited in the order they are stored, so the unit met first, in the topmost row
    // and then leftmost, becomes the base.
    for (int i = 0; i < std::ssize(level.cells); ++i) {
        const CellPosition at{i / level.columnCount, i % level.columnCount};
        for (GameComponentParams& base : drawnCellAt(level, at)->gameComponents) {
            // Units with `cells` filled in were joined to an earlier base and must not start an
            // object of their own.
            if (!specificationOf(base.componentType).isMulticell || !base.cells.empty()) continue;
            base.cells = getAllCellsForBaseComponentCell(at, base);
            for (const CellPosition& each : base.cells) {
                GameCellAsset* cell = drawnCellAt(level, each);
                // The shape may reach over the edge of the board; those positions stay in the list
                // but have no unit to tell.
                if (!cell) continue;
                for (GameComponentParams& unit : cell->gameComponents) {
                    // The whole of the base is copied, stages included. The base itself is passed
                    // over because its `cells` are no longer empty, and a neighbouring object that
                    // is already joined is kept apart the same way.
                    if (unit.componentType == base.componentType && unit.cells.empty()) unit = base;
                }
            }
        }
    }
}

// ---- Roads ----

/// Cells of a road, each beside the one before.
using Stretch = std::vector<CellPosition>;

// The offset is passed as column first, then row, the reverse of how positions are written.
// Callers give cells that are side by side.
DirectionType headingBetween(CellPosition from, CellPosition to) {
    return getDirectionByMoveOffset(to.columnIndex - from.columnIndex, to.rowIndex - from.rowIndex);
}

// Adds all cells after the last one up to and including `to`: from 1,1 to 1,4 it adds 1,2, 1,3 and
// 1,4. A point given twice adds nothing.
void extendStretch(Stretch& stretch, CellPosition to) {
    if (stretch.empty()) return stretch.push_back(to);
    CellPosition at = stretch.back();
    if (at.rowIndex != to.rowIndex && at.columnIndex != to.columnIndex) {
        throw Error(format("No straight road leads from %s to %s", at.id(), to.id()));
    }
    // Only one of the two coordinates differs here, so each turn moves one cell along it and the
    // loop must arrive at `to`.
    while (at != to) {
        at.rowIndex += std::clamp(to.rowIndex - at.rowIndex, -1, 1);
        at.columnIndex += std::clamp(to.columnIndex - at.columnIndex, -1, 1);
        stretch.push_back(at);
    }
}

/// "1,1 1,5 3,5 / 6,5 6,1": where each begins, turns and ends.
std::vector<Stretch> drawnStretches(LevelAsset& level, std::istream& words) {
    // There is a stretch from the start, so that points before the first `/` have somewhere to go.
    std::vector<Stretch> stretches(1);
    for (std::string word; words >> word;) {
        if (word == "/") {
            stretches.emplace_back();
            continue;
        }
        const size_t comma = word.find(',');
        if (comma == word.npos) throw Error(format("\"%s\" is no ROW,COLUMN", word));
        const CellPosition at{drawnNumber(word.substr(0, comma)),
                              drawnNumber(word.substr(comma + 1))};
        // Checking the points given is enough: the cells between two of them lie on a straight
        // line within the same rectangle. The road layers rely on this and use `drawnCellAt`
        // without a null check.
        if (!drawnCellAt(level, at)) throw Error(format("%s is beside the board", word));
        extendStretch(stretches.back(), at);
    }
    // Catches a line with no points, a `/` with nothing after it, and a lone point. With a single
    // cell there would be no neighbour to take a heading from.
    if (std::ranges::any_of(stretches, [](const Stretch& each) { return each.size() < 2; })) {
        throw Error("A road needs two cells at least");
    }
    return stretches;
}

// Finds the shape that is open towards just these sides, in whatever order they come. One side
// gives an end piece, two give a straight or a corner. Going 1,1 1,3 1,1 asks at 1,3 for the same
// side twice, which no shape has.
GameComponentParams roadPartBetween(GameComponentType kind, std::vector<DirectionType> sides) {
    for (const Named<RoadPartType>& shape : Names<RoadPartType>::all) {
        if (!std::ranges::is_permutation(availableDockingDirections(shape.value), sides)) continue;
        GameComponentParams part(kind);
        part.roadPartType = shape.value;
        return part;
    }
    throw Error("A road can't turn back on itself");
}

GameComponentParams facingObject(GameComponentType kind, DirectionType side, int portalID = 0) {
    GameComponentParams object(kind);
    object.directionType = side;
    object.portalID = portalID;
    return object;
}

/// A road lies on portals and exits, and under all else.
void layOnFloor(GameCellAsset& cell, const std::vector<GameComponentParams>& objects) {
    // The new objects go in before the first one that isn't functional and keep their own order.
    // If there is none, this is the end of the list and they are appended.
    const auto above = std::ranges::find_if(cell.gameComponents, [](const auto& each) {
        return !specificationOf(each.componentType).functional;
    });
    cell.gameComponents.insert(above, objects.begin(), objects.end());
}

void layFrogRoad(LevelAsset& level, const std::vector<Stretch>& stretches) {
    using enum GameComponentType;
    if (stretches.size() > 1) throw Error("The frog takes no portals");
    const Stretch& road = stretches.front();
    for (size_t i = 0; i < road.size(); ++i) {
        std::vector<DirectionType> sides;
        // The side towards the previous cell comes first and the one towards the next second. At
        // the first cell only the latter exists, so `sides.front()` is where the frog will leap.
        if (i > 0) sides.push_back(headingBetween(road[i], road[i - 1]));
        if (i + 1 < road.size()) sides.push_back(headingBetween(road[i], road[i + 1]));
        GameCellAsset& cell = *drawnCellAt(level, road[i]);
        layOnFloor(cell, {roadPartBetween(FROG_ROAD_PART, sides)});
        // Only the two ends have a single side. They lose their item and get the frog or its
        // finish on top of everything; for `frog 1,0 1,4` the frog sits on 1,0 facing 1,1, and the
        // finish is on 1,4.
        if (sides.size() == 2) continue;
        cell.itemType.reset();
        cell.gameComponents.push_back(i == 0 ? facingObject(FROG, sides.front())
                                             : GameComponentParams(FROG_FINISH));
    }
}

/// One stretch that ends where it begins is a ring. Otherwise a portal leads from the end of each
/// to the beginning of the next.
void layAntRoad(LevelAsset& level, std::vector<Stretch> stretches) {
    using enum GameComponentType;
    // The closing cell of a ring is listed twice, so one copy is dropped, or that cell would get
    // two road parts and two ants. The square 1,1 1,3 3,3 3,1 1,1 has 9 entries and 8 cells.
    const bool ring = stretches.size() == 1 && stretches[0].front() == stretches[0].back();
    if (ring) stretches[0].pop_back();
    // The numbers of these portals lie beyond those of item portals, and of the roads before.
    const int firstPortal = 100 + level.countCellsWith(ANT_PORTAL);
    const int count = static_cast<int>(stretches.size());
    for (int s = 0; s < count; ++s) {
        const Stretch& road = stretches[static_cast<size_t>(s)];
        for (size_t i = 0, size = road.size(); i < size; ++i) {
            const bool entry = !ring && i == 0;
            const bool exit = !ring && i + 1 == size;
            // The index wraps for the sake of rings: with 8 cells, the first has the last, 7,
            // before it. On an open stretch the wrapped neighbours at the ends are not used.
            const CellPosition before = road[(i + size - 1) % size];
            const CellPosition after = road[(i + 1) % size];
            // An open end has no neighbour on one side, so the road is carried straight on into
            // the portal: when 1,1 leads to 1,2, `back` at 1,1 points left, away from 1,2.
            const DirectionType back =
                entry ? headingBetween(after, road[i]) : headingBetween(road[i], before);
            const DirectionType on =
                exit ? headingBetween(before, road[i]) : headingBetween(road[i], after);

            std::vector objects{roadPartBetween(ANT_ROAD_PART, {back, on})};
            if (entry) objects.push_back(facingObject(ANT_PORTAL, back, firstPortal + s));
            // Two stretches on a board without ant portals get entries 100 and 101 and exits 101
            // and 100, so the last leads back to the first. A lone open stretch has 100 at both
            // ends and leads to its own beginning.
            if (exit)
                objects.push_back(facingObject(ANT_PORTAL, on, firstPortal + (s + 1) % count));
            objects.push_back(facingObject(ANT, on));
            layOnFloor(*drawnCellAt(level, road[i]), objects);
        }
    }
}

}  // namespace

// Blank lines are skipped wherever they stand. The size of the board isn't declared but grows with
// the rows.
Ref<LevelAsset> readDrawing(const std::string& drawing) {
    Ref<LevelAsset> level = make<LevelAsset>();
    std::istringstream lines(drawing);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string word;
        if (!(words >> word)) continue;
        if (word == "frog") {
            layFrogRoad(*level, drawnStretches(*level, words));
        } else if (word == "ants") {
            layAntRoad(*level, drawnStretches(*level, words));
        } else {
            // The first word has already been taken from the stream to tell what the line is,
            // hence a loop that uses it before reading another.
            int width = 0;
            do {
                level->cells.push_back(drawnCell(word));
                ++width;
            } while (words >> word);
            // The first row sets the width and the others must match it, as the index of a cell is
            // worked out from one `columnCount`. `rowCount` isn't raised yet, so the error names
            // the faulty row counted from 0.
            if (level->rowCount > 0 && width != level->columnCount) {
                throw Error(format("Row %s has %s cells, those above have %s", level->rowCount,
                                   width, level->columnCount));
            }
            level->columnCount = width;
            ++level->rowCount;
        }
    }
    // Must wait for the last line, because an object may cover cells in rows below its base.
    joinUnits(*level);
    return level;
}

// The first word is tried as a type of task, with `clear` as a short name for one. Otherwise it is
// what the goal is about, and the type is looked up from it.
GameTaskAsset readGoal(const std::string& text) {
    std::istringstream words(text);
    GameTaskAsset goal;
    words >> goal.id;
    const std::optional<GameTaskType> named =
        goal.id == "clear" ? GameTaskType::CLEAR_CELLS : find<GameTaskType>(goal.id);
    if (named) {
        goal.type = *named;
        words >> goal.id;
    } else {
        const auto& kinds = Names<GameTaskType>::all;
        // The first type in the order of `Names` that lists the id wins, should several do so.
        const auto kind = std::ranges::find_if(kinds, [&](const Named<GameTaskType>& each) {
            return std::ranges::count(specificationOf(each.value).ids, goal.id) > 0;
        });
        if (kind == std::end(kinds)) throw Error(format("No goal is about \"%s\"", goal.id));
        goal.type = kind->value;
        // In the short form the type's default XML decides on `byLevel`, so `ice` alone behaves as
        // that default says. The full form keeps the default of `GameTaskAsset`.
        const Ref<XmlElement> usual = specificationOf(goal.type).getDefaultXML(goal.id);
        goal.byLevel = usual->first("byLevel") && usual->first("byLevel")->text == "true";
    }
    if (std::string more; words >> more) {
        // A last word overrides that default either way: `snail 3` turns `byLevel` off and sets
        // the count to 3, while `byLevel` turns it on and leaves the count alone. Anything else
        // fails as a number.
        goal.byLevel = more == "byLevel";
        if (!goal.byLevel) goal.count = drawnNumber(more);
    }
    return goal;
}

}  // namespace match3
