// Shows many boards side by side, in the game's own pictures, as they begin.

#include <iostream>
#include <map>

#include "levels/level_shelf.h"
#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"
#include "surface.h"
#include "usage.h"
#include "utils/workflow/finally.h"

namespace {

using namespace match3;
using namespace match3::design;
namespace fs = std::filesystem;

// Pixels. A tile is the screen's room for a board, with a line of text above it.
constexpr double cellSide = 32;
// A tile is 400 by 336 pixels. Both must stay whole numbers, because the sheet's size comes from
// int casts while the tiles are placed with the doubles.
constexpr double tileWidth = 12.5 * cellSide;
constexpr double tileHeight = 10.5 * cellSide;
constexpr int tilesInRow = 5;

struct Place {
    double x = 0, y = 0, width = cellSide, height = cellSide;
};

/// The pictures of the board, by their names without "game_match3_".
class BoardPictures {
public:
    // All regions go into one map under their full names, each with the surface it is cut from.
    // When two atlases share a name, the later one in the list wins.
    explicit BoardPictures(const fs::path& folder) {
        for (const std::string atlas : {"game_atlas_1", "game_atlas_3", "game_atlas_items"}) {
            const art::Surface surface = art::Surface::load(folder / (atlas + "_x1.png"));
            const auto list = XmlElement::parse(LevelFiles::textOf(folder / (atlas + "_x1.xml")));
            for (const Ref<XmlElement>& each : list->children) {
                regions_[*each->attribute("name")] = {surface, each};
            }
        }
    }

    // The frame is the whole picture, and the region is the part of it that the atlas stores. The
    // scale fits the frame to the place, so a frame 64 wide is halved for a cell of 32. The shift
    // by frameX and frameY comes after it, as it is in the picture's own pixels.
    void draw(cairo_t* pen, const std::string& name, Place place) const {
        const auto found = regions_.find("game_match3_" + name);
        if (found == regions_.end()) throw Error("There is no picture of " + name);
        const auto& [atlas, region] = found->second;
        const auto number = [&](const char* key) { return std::stod(*region->attribute(key)); };
        cairo_save(pen);
        cairo_translate(pen, place.x, place.y);
        cairo_scale(pen, place.width / number("frameWidth"), place.height / number("frameHeight"));
        cairo_translate(pen, -number("frameX"), -number("frameY"));
        cairo_rectangle(pen, 0, 0, number("width"), number("height"));
        // Other pictures lie around the region in the atlas, and the clip keeps them from showing.
        cairo_clip(pen);
        cairo_set_source_surface(pen, atlas.cairo(), -number("x"), -number("y"));
        cairo_paint(pen);
        cairo_restore(pen);
    }

private:
    std::map<std::string, std::pair<art::Surface, Ref<XmlElement>>> regions_;
};

void writeText(cairo_t* pen, double x, double y, const std::string& text) {
    cairo_set_source_rgb(pen, 0.1, 0.1, 0.2);
    cairo_move_to(pen, x, y);
    cairo_show_text(pen, text.c_str());
    // Showing text leaves a current point behind the last letter. This drops it, so the next shape
    // starts from an empty path.
    cairo_new_path(pen);
}

void fillPlace(cairo_t* pen, Place place, double red, double green, double blue) {
    cairo_set_source_rgb(pen, red, green, blue);
    cairo_rectangle(pen, place.x, place.y, place.width, place.height);
    cairo_fill(pen);
}

void drawObject(cairo_t* pen, const BoardPictures& pictures, const GameComponent& object,
                Place place) {
    const std::vector<CellPosition>& cells = object.params().cells;
    if (cells.empty()) return pictures.draw(pen, idOf(object.params()), place);
    // Each unit shows its own share, so what covers it stays on top.
    cairo_save(pen);
    cairo_rectangle(pen, place.x, place.y, place.width, place.height);
    cairo_clip(pen);
    const CellPosition at = object.cell()->position();
    // The first and last cells are taken as the top left and bottom right corners, so the list
    // must run in that order.
    const int rows = cells.back().rowIndex - cells.front().rowIndex + 1;
    const int columns = cells.back().columnIndex - cells.front().columnIndex + 1;
    // The picture is a square over the longer side, centred on the object. For 2 rows and 3
    // columns the side is 96, and the top shifts by (64 - 96) / 2 = -16.
    const double side = std::max(rows, columns) * cellSide;
    // Goes back from this unit to the object's first column: the unit in the second column starts
    // the picture 32 pixels left of its own place.
    const double left = place.x - (at.columnIndex - cells.front().columnIndex) * cellSide;
    const double top = place.y - (at.rowIndex - cells.front().rowIndex) * cellSide;
    pictures.draw(
        pen, idOf(object.params()),
        {left + (columns * cellSide - side) / 2, top + (rows * cellSide - side) / 2, side, side});
    cairo_restore(pen);
}

// Paints from the bottom up: the bare cell, what lies under the item, the item, what lies over it,
// and the mark of a generator portal. Within a pass, later components cover earlier ones.
void drawCell(cairo_t* pen, const BoardPictures& pictures, const GameCell& cell, Place place) {
    fillPlace(pen, place, 0.53, 0.58, 0.72);
    pictures.draw(pen, "cell", place);
    const auto drawObjects = [&](bool floors) {
        for (const Ref<GameComponent>& each : cell.components()) {
            if (each->specification().isUnderGameItem == floors)
                drawObject(pen, pictures, *each, place);
        }
    };
    drawObjects(true);
    if (isRealItem(cell.itemType())) {
        // Smaller than in the game, so that the design of the board stands out.
        constexpr double rim = cellSide / 5;
        pictures.draw(pen, std::string(nameOf(cell.itemType())),
                      {place.x + rim, place.y + rim, cellSide - 2 * rim, cellSide - 2 * rim});
    }
    drawObjects(false);
    if (cell.isGeneratorPortal())
        fillPlace(pen, {place.x + 8, place.y - 2, cellSide - 16, 3}, 0.1, 0.55, 0.2);
}

// Draws relative to the pen's origin, which must already be the tile's corner.
void drawTile(cairo_t* pen, const BoardPictures& pictures, const std::string& title,
              const Ref<LevelAsset>& level) {
    fillPlace(pen, {2, 2, tileWidth - 4, tileHeight - 4}, 0.85, 0.93, 0.84);
    writeText(pen, 8, 21, format("%s · %s moves", title, level->movesLimit));
    double x = 6.5 * cellSide;
    for (const GameTaskAsset& goal : level->tasks) {
        const bool items = goal.type == GameTaskType::COLLECT_ITEMS;
        pictures.draw(pen, items ? goal.id : "task_" + goal.id, {x, 3, 26, 26});
        writeText(pen, x + 28, 21, std::to_string(goal.getCountFromLevelAsset(*level)));
        x += 2.1 * cellSide;
    }

    // The seed is fixed, so that a level looks the same on every sheet.
    const auto scope = make<LevelScope>(level, make<Match3Signals>(), make<Random>(uint64_t{1}));
    const Finally close([&] { scope->destroy(); });
    scope->field().start();
    const double left = (tileWidth - level->columnCount * cellSide) / 2;
    // The middle of a board is 5.7 cells down. Nine rows reach from 38.4 to 326.4, below the goal
    // pictures, which end at 29, and inside the tile's 336.
    const double top = (5.7 - level->rowCount / 2.0) * cellSide;
    for (const GameCell& cell : scope->field().gameCells()) {
        if (!cell.isGameCell()) continue;
        drawCell(pen, pictures, cell,
                 {left + cell.columnIndex() * cellSide, top + cell.rowIndex() * cellSide});
    }
    // The pause button, where a screen of 4:3 has it.
    const Place pause{11.55 * cellSide, 0.55 * cellSide, 0.8 * cellSide, 0.8 * cellSide};
    // Drawn last, to show what it covers. It spans 369.6 to 395.2 across and 17.6 to 43.2 down, so
    // it meets a board of 9 rows and 11 columns, whose top is at 38.4 and whose right edge is at
    // 376.
    fillPlace(pen, pause, 0.98, 0.72, 0.2);
    writeText(pen, pause.x + 7, pause.y + 18, "II");
}

}  // namespace

int main(int count, char** arguments) {
    const char* const usage =
        "usage: pomki-sheet [--folder DIR] FILE.png LEVELS…   (41-60, 77, trip_1)\n";
    if (answersHelp(count, arguments, usage)) return 0;
    std::vector<std::string> words(arguments + 1, arguments + count);
    const bool elsewhere = words.size() > 1 && words[0] == "--folder";
    const std::string folder = elsewhere ? words[1] : LevelShelf::gamesOwn;
    if (elsewhere) words.erase(words.begin(), words.begin() + 2);
    if (words.size() < 2) {
        std::cerr << usage;
        return 2;
    }
    try {
        const LevelShelf shelf(folder);
        // Throws when a range finds no level, so there is at least one tile from here on.
        const std::vector<LevelName> names = shelf.names(std::span(words).subspan(1));
        const BoardPictures pictures(fs::read_symlink("/proc/self/exe").parent_path() /
                                     "asseets/images_rgba");
        const int tiles = static_cast<int>(names.size());
        // Seven tiles make 5 across and (7 - 1) / 5 + 1 = 2 down, which is 2000 by 672 pixels.
        const art::Surface sheet(static_cast<int>(tileWidth) * std::min(tiles, tilesInRow),
                                 static_cast<int>(tileHeight) * ((tiles - 1) / tilesInRow + 1));
        const art::Pen pen(sheet);
        cairo_set_source_rgb(pen, 1, 1, 1);
        cairo_paint(pen);
        cairo_set_font_size(pen, 16);
        for (int i = 0; i < tiles; ++i) {
            const LevelName& name = names[static_cast<size_t>(i)];
            // Forgets the shift of the tile before; otherwise the shifts would add up.
            cairo_identity_matrix(pen);
            cairo_translate(pen, i % tilesInRow * tileWidth, i / tilesInRow * tileHeight);
            drawTile(pen, pictures, name.text(), shelf.load(name));
        }
        // Comes after all the tiles, so a level that fails to load or lacks a picture leaves no
        // new sheet.
        sheet.save(words[0]);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
