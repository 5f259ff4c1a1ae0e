/*
 * Judges levels, and tells the first flaw as a sentence or gives an empty string. The rules on
 * place and board read the level's data alone, the rule on the start sets up real fields with a
 * series of seeds, and the rule on likeness needs other levels to compare with. For that,
 * Likenesses keeps a reduced look of each level by name, so levels must be added before flawOf is
 * asked. The band of wins that tuning aims for also comes from here, out of a level's name and
 * sentence.
 */
#include "levels/design_rules.h"

#include <algorithm>

#include "match3/field/match3_game_field.h"
#include "match3/level/level_check.h"
#include "match3/level/level_scope.h"
#include "utils/workflow/finally.h"

namespace match3::design {
namespace {

using enum GameComponentType;

constexpr int mostRows = 9;
constexpr int mostColumns = 11;
constexpr size_t mostGoals = 2;
/// Up to here levels only teach.
constexpr int lastEasyLevel = 10;
/// Who plays a side sequence has come so far.
constexpr int sideLevelsKnow = 30;
/// Up to here the lessons dictate much of the boards.
constexpr int lastDictatedLevel = 40;
/// Boards that differ in no more cells are the same to a player.
constexpr int unnoticedCells = 4;

/// The level that shows each kind first. Powerups are there from the beginning.
constexpr std::pair<GameComponentType, int> arrivals[] = {
    {CHEST, 5},        {TYPED_CELL, 6}, {BLENDER, 7},      {GROUND, 9},
    {LADYBUG, 12},     {CHAIN, 15},     {PORTAL, 17},      {RADISH, 18},
    {SNAIL, 21},       {CLOVER, 23},    {SPIDER, 24},      {RAINBOW_FLOWER, 25},
    {WATER, 26},       {DUCK, 27},      {BOARDS, 29},      {IVY, 33},
    {BARBARIS, 35},    {FROG, 36},      {ICE, 41},         {THORN, 45},
    {STONE, 60},       {MOSS, 80},      {ANT, 113},        {RABBIT_IN_BUSHES, 123},
    {ANT_PORTAL, 113}, {HONEY, 150},    {BOTTLE_ICE, 200}, {CATERPILLAR, 282},
    {CHAMELEON, 328},  {TOTEM, 486}};

bool canLieOn(const GameComponentSpecification& upper, const GameComponentSpecification& lower) {
    if (upper.canHideComponent(lower.componentType)) return true;
    // A functional object or water gets its answer here and doesn't reach the last rule, even when
    // it can hide an item.
    if (upper.functional || upper.componentType == WATER) {
        return lower.functional || lower.componentType == WATER;
    }
    // The upper one may hide an item, and the lower one lies under that.
    return lower.isUnderGameItem && upper.canHideObject(GameObjectType::ITEM);
}

// Follows the order of the field's cells, so two of these lists can be compared place by place. It
// counts the components of a cell and doesn't tell their kinds.
std::vector<std::pair<GameItemType, size_t>> contentsOf(GameField& field) {
    std::vector<std::pair<GameItemType, size_t>> contents;
    for (const GameCell& each : field.gameCells()) {
        contents.emplace_back(each.itemType(), each.components().size());
    }
    return contents;
}

}  // namespace

bool isHard(const std::string& sentence) {
    return sentence.starts_with("Hard");
}

// The order of the cases matters: main level 8 gets 90 to 100 even if its sentence begins with
// "Hard", while level 12 with such a sentence gets 20 to 40.
WinBand winBandOf(const LevelName& name, const std::string& sentence) {
    if (name.isMain() && name.index <= lastEasyLevel) return {90, 100};
    if (isHard(sentence)) return {20, 40};
    return sentence.starts_with("A rest") ? WinBand{60, 80} : WinBand{40, 80};
}

std::string flawOfPlace(const LevelName& name, const LevelAsset& level) {
    if (level.rowCount > mostRows || level.columnCount > mostColumns) {
        return format("the screen has room for %s rows of %s cells", mostRows, mostColumns);
    }
    // Only a board of the full size reaches the button, and only with its top right cell, so a
    // hole there is enough.
    if (level.rowCount == mostRows && level.columnCount == mostColumns &&
        level.cell(0, mostColumns - 1).type != GameCellType::NONE) {
        return format("0,%s lies under the pause button", mostColumns - 1);
    }
    if (level.tasks.size() > mostGoals) return "a level has two goals at most";
    for (const GameTaskAsset& each : level.tasks) {
        if (each.getCountFromLevelAsset(level) == 0) return "the goal " + each.id + " begins at 0";
    }
    // A side level may use BOARDS, which arrive at 29, but not IVY, which arrives at 33.
    const int known = name.isMain() ? name.index : sideLevelsKnow;
    for (const auto& [kind, first] : arrivals) {
        // The goals are searched as well as the cells, so a kind can't come too early as a mere
        // goal either.
        const bool wanted = std::ranges::count(level.tasks, nameOf(kind), &GameTaskAsset::id) > 0;
        if (known < first && (wanted || level.countCellsWith(kind) > 0)) {
            return format("no %s before level %s", nameOf(kind), first);
        }
    }
    return {};
}

std::string flawOfBoard(const LevelAsset& level) {
    const int width = level.columnCount;
    for (int i = 0; i < std::ssize(level.cells); ++i) {
        const GameCellAsset& cell = level.cell(i / width, i % width);
        const GameComponentSpecification* top = nullptr;
        for (const GameComponentParams& each : cell.gameComponents) {
            // The previous top becomes the lower one, and is null for the first object. So an
            // object is checked only against the one directly below it.
            const auto* lower = std::exchange(top, &specificationOf(each.componentType));
            // Two objects of one kind in a row share a specification, so the pointers are equal
            // and layers of the same kind pass.
            if (lower && lower != top && !canLieOn(*top, *lower)) {
                return format("%s,%s: %s can't lie on %s", i / width, i % width, top->name(),
                              lower->name());
            }
        }
    }
    const std::vector<CellPosition> empty = cellsThatStayEmpty(level);
    if (empty.empty()) return {};
    return format("%s,%s never gets new items", empty[0].rowIndex, empty[0].columnIndex);
}

std::string flawOfStart(LevelAsset& level, int seeds) {
    // The seeds run from 0 to one less than the given number and are the same in every run, so a
    // verdict can be repeated.
    for (int seed = 0; seed < seeds; ++seed) {
        const auto scope = make<LevelScope>(Ref<LevelAsset>(&level), make<Match3Signals>(),
                                            make<Random>(static_cast<uint64_t>(seed)));
        const Finally close([&] { scope->destroy(); });
        Match3GameField& field = scope->field();
        field.start();
        if (!field.moveVariantExists()) return "it may begin without a move";
        const auto before = contentsOf(field);
        field.createMAGic();
        const auto after = contentsOf(field);
        // Both lists come from the same field and are equally long, so the place of the first
        // difference is the number of a cell, counted row by row. With 9 columns, 20 is the cell
        // 2,2.
        const auto changed = std::ranges::mismatch(before, after).in1;
        if (changed != before.end()) {
            const auto i = static_cast<int>(changed - before.begin());
            return format("%s,%s falls, matches or leaves before the first move",
                          i / level.columnCount, i % level.columnCount);
        }
    }
    return {};
}

void Likenesses::add(const LevelName& name, const LevelAsset& level) {
    Look look{level.rowCount, level.columnCount, {}, {}};
    for (const GameCellAsset& cell : level.cells) {
        // A hole gets an entry too, so that a cell keeps its place at row * columns + column. An
        // optional without a value is a hole; an empty set is an open cell with nothing on it.
        std::optional<GameComponentTypes>& kinds = look.cells.emplace_back();
        if (cell.type == GameCellType::NONE) continue;
        kinds.emplace();
        for (const GameComponentParams& each : cell.gameComponents) {
            kinds = *kinds | GameComponentTypes{each.componentType};
        }
    }
    for (const GameTaskAsset& each : level.tasks) {
        // Which item is collected isn't kept, so a change of colour doesn't make a different goal.
        look.goals.push_back(each.type == GameTaskType::COLLECT_ITEMS ? "item" : each.id);
    }
    looks_[name] = std::move(look);
}

// Compares the other board as it is, mirrored, upside down, and both at once. Counting stops at
// the fifth difference, which already rules an orientation out.
bool Likenesses::Look::resembles(const Look& other) const {
    if (rows != other.rows || columns != other.columns) return false;
    for (const bool upsideDown : {false, true}) {
        for (const bool mirrored : {false, true}) {
            int different = 0;
            for (int i = 0; i < rows * columns && different <= unnoticedCells; ++i) {
                const int row = upsideDown ? rows - 1 - i / columns : i / columns;
                const int column = mirrored ? columns - 1 - i % columns : i % columns;
                different += cells[static_cast<size_t>(i)] !=
                             other.cells[static_cast<size_t>(row * columns + column)];
            }
            if (different <= unnoticedCells) return true;
        }
    }
    return false;
}

// Only the places of the holes count, and only in one orientation. Equal columns and equally many
// cells make the rows equal too.
bool Likenesses::Look::hasOutlineOf(const Look& other) const {
    const auto isCell = [](const auto& each) { return each.has_value(); };
    return columns == other.columns && std::ranges::equal(cells, other.cells, {}, isCell, isCell);
}

std::string Likenesses::flawOf(const LevelName& name) const {
    const Look& look = looks_.at(name);
    for (const auto& [otherName, other] : looks_) {
        if (otherName == name) continue;
        if (look.resembles(other)) return "it is nearly the board of " + otherName.text();
        const bool beside =
            otherName.sequence == name.sequence && std::abs(otherName.index - name.index) == 1;
        // Outline and goals matter only between neighbours in one sequence. Main levels up to 40
        // are excused, but 41 is still compared with 40.
        if (!beside || (name.isMain() && name.index <= lastDictatedLevel)) continue;
        if (look.hasOutlineOf(other)) return "it has the outline of " + otherName.text();
        if (std::ranges::is_permutation(look.goals, other.goals)) {
            return "it has the goals of " + otherName.text();
        }
    }
    return {};
}

}  // namespace match3::design
