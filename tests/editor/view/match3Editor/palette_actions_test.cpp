#include "editor/view/match3Editor/panels/palette_actions.h"

#include <gtest/gtest.h>

#include "editor/view/match3Editor/panels/cell_editing.h"
#include "match3/field/game_field.h"
#include "match3/level/level_drawing.h"
#include "optimized.h"
#include "platform/core/random.h"

namespace view::match3Editor {
namespace {

Ref<ListPanelItem> paletteEntry(const std::string& id) {
    const auto entry = [&](auto target) { return make<ListPanelItem>(id, nullptr, target); };
    if (const auto type = match3::find<GameCellType>(id)) return entry(*type);
    if (const auto item = match3::find<GameItemType>(id)) return entry(*item);
    return entry(PaletteId{*getComponentTypeByID(id), id});
}

/// "item some ice1": its type, its item, its objects from the bottom.
std::string contentOf(const GameCell& cell) {
    std::string content = format("%s %s", nameOf(cell.type()), nameOf(cell.itemType()));
    for (const Ref<GameComponent>& each : cell.components()) content += " " + each->id();
    return content;
}

TEST(PaletteActions, PutThingsOnlyWhereTheyBelong) {
    const std::string three = "? ? ?\n? ? ?\n? ? ?";
    const struct {
        std::string board, entry;
        int row, column;
        std::string after;
    } cases[] = {
        {"3 ? 3", "item3", 0, 1, "refused"},
        {"3 ? 2", "item3", 0, 1, "item item3"},
        {"3 ?+boards1 3", "item3", 0, 1, "item item3 boards1"},
        {".+stone1", "some", 0, 0, "refused"},
        {"#", "ice1", 0, 0, "refused"},
        {"#", "portal_in", 0, 0, "portal_in some"},
        {"?\n?", "portal_in", 1, 0, "refused"},
        {"#\n^?", "portal_in", 0, 0, "refused"},
        {"^?+generator_point", "item", 0, 0, "item some"},
        {"2+ice1", "none", 0, 0, "none none"},
        {"2+ice1", "ice1", 0, 0, "refused"},
        {"2+ice1", "ice2", 0, 0, "item item2 ice2"},
        {"2", "stone2", 0, 0, "item none stone2"},
        {"?\n?", "exit", 0, 0, "refused"},
        {"?\n?", "exit", 1, 0, "item some exit"},
        {"?+exit", "portal_disappear", 0, 0, "refused"},
        {"^?", "portal_appear", 0, 0, "item some portal_appear"},
        {"?", "generator_point", 0, 0, "refused"},
        {"?", "ant_left", 0, 0, "refused"},
        {"3 ? 3", "thunderbolt_item3_h", 0, 1, "refused"},
        {three, "chest", 0, 0, "item none chest"},
        {three, "chest", 0, 1, "refused"},
        {three, "clover1_clockwise", 1, 1, "item none clover1_clockwise"},
        {three, "clover2_clockwise", 1, 1, "refused"},
        {"? ? ? ? ?\n? .+clover1_clockwise ? ? ?\n? ? ? ? ?", "clover1_clockwise", 1, 3, "refused"},
        {"2", "ground1_bomb2", 0, 0, "item none bomb2 ground1_bomb2"},
        {".+ground1_blender", "ground2", 0, 0, "item none ground2"},
        // The file couldn't tell another bomb than that of the grass.
        {".+ground1_bomb1", "bomb3", 0, 0, "refused"},
    };
    for (const auto& [board, id, row, column, after] : cases) {
        const auto field = make<GameField>();
        field->generateCells(*readDrawing(board));
        GameCell& cell = field->getCell(row, column);
        const Ref<ListPanelItem> entry = paletteEntry(id);
        const PaletteCellAction* action = findPaletteAction(*entry, cell);
        if (action) action->apply(*entry, cell);
        EXPECT_EQ(action ? contentOf(cell) : "refused", after) << id << " on " << board;
    }
}

/// On a small board things soon lie on each other in every way that the palette allows.
TEST(PaletteActions, MakeOnlyStacksThatAFileCanTell) {
    std::vector<Ref<ListPanelItem>> entries = {paletteEntry("some"), paletteEntry("item")};
    for (const auto& kind : Names<GameComponentType>::all) {
        for (const auto& id : allInnerTypeIDs(kind.value)) entries.push_back(paletteEntry(id));
    }
    Random random(1);
    for (int round = 0; round < (optimized ? 3000 : 30); ++round) {
        const Turn turn;
        const auto field = make<GameField>();
        field->generateCells(*readDrawing("^? ^?\n? ?"));
        for (int i = 0; i < 200; ++i) {
            GameCell& cell = field->getCell(random.below(2), random.below(2));
            const ListPanelItem& entry = *entries[size_t(random.below(int(entries.size())))];
            const PaletteCellAction* action = findPaletteAction(entry, cell);
            if (!action) continue;
            const std::string before = contentOf(cell);
            action->apply(entry, cell);
            const std::string after = contentOf(cell);
            ASSERT_NO_THROW(field->updateCellsFromLevelAsset(field->save()))
                << entry.text() << " on " << before;
            ASSERT_EQ(contentOf(cell), after) << entry.text() << " on " << before;
        }
    }
}

TEST(CellEditing, LeavesACellThatMakesSense) {
    constexpr int item = -1;
    const struct {
        std::string cell;
        int index;
        std::string after;
    } cases[] = {
        {"2", item, "item empty"},
        {"2+ice1", 0, "item item2"},
        {".+stone1", 0, "item some"},
        {".+typed_cell_gold+stone1", 1, "item some typed_cell_gold"},
        {".+ground1_bomb2", 1, "item some"},
        {"2+ant_road_part_line_h+ant_left", 1, "refused"},
        {".+ant_road_part_line_h+ant_left", 0, "refused"},
    };
    for (const auto& [drawing, index, after] : cases) {
        const auto field = make<GameField>();
        field->generateCells(*readDrawing(drawing));
        GameCell& cell = field->getCell(0, 0);
        const auto entry = index == item
                               ? make<ListPanelItem>("", nullptr, cell.itemType())
                               : make<ListPanelItem>("", nullptr, cell.components()[size_t(index)]);
        const bool allowed = canDeleteFromCell(cell, *entry);
        if (allowed) deleteFromCell(cell, *entry);
        EXPECT_EQ(allowed ? contentOf(cell) : "refused", after) << drawing;
    }
}

}  // namespace
}  // namespace view::match3Editor
