/*
 * Gives scenarios commands for the level editor: click a cell, pick an entry from a list, select
 * all, type the folder's path, and play the level that was made. Cells and lists are found by
 * walking the tree of what is shown, with the topmost first. The commands that need the designer's
 * folder share it, which lets a level saved in the editor be opened later in a normal game.
 */
#include "editor.h"

#include <memory>

#include "editor/view/match3Editor/fieldView/editor_game_field_view.h"
#include "game.h"
#include "platform/controls/list.h"
#include "platform/system/application.h"
#include "platform/system/file.h"

namespace {

/// Empty at first, and gone at the end of the scenario, however many programs that starts.
struct DesignersFolder {
    // Runs when the last command that holds the folder is gone, not when a program ends.
    ~DesignersFolder() { folder.remove(); }
    const File folder = File::makeTemporary();
};

template <class T>
void collectShown(DisplayObject& object, std::vector<T*>& found) {
    // A hidden container ends the walk here, so what lies inside it isn't found either.
    if (!object.shown()) return;
    if (auto* wanted = dynamic_cast<T*>(&object)) found.push_back(wanted);
    if (auto* container = dynamic_cast<Container*>(&object)) {
        for (const Ref<DisplayObject>& each : container->children()) collectShown(*each, found);
    }
}

/// The topmost first.
template <class T>
std::vector<T*> allShown(Scenario& scenario) {
    std::vector<T*> found;
    collectShown(scenario.display().stage(), found);
    // The walk meets parents before children and lower children before higher ones, so the reverse
    // order begins with what is drawn last.
    return {found.rbegin(), found.rend()};
}

void clickEditorCell(Scenario& scenario, std::istream& arguments) {
    const auto boards = allShown<view::match3Editor::EditorGameFieldView>(scenario);
    int row = 0, column = 0;
    char comma = 0;
    if (!(arguments >> row >> comma >> column)) throw Error("a cell is ROW,COLUMN");
    if (boards.empty()) throw Error("no level is open");
    const auto& board = *boards.front();
    // A point off the middle, at 30 percent of the cell's width and 60 percent of its height.
    const Point inCell{board.cellWidth() * 0.3, board.cellHeight() * 0.6};
    const Point place = board.localToGlobal(board.getCellPos(row, column) + inCell);
    scenario.drag(place, place + Point{2, -1});
}

// Turns the wheel one notch at a time until the middle of the wanted row lies in the list's
// window, then taps it. It looks again after each notch and gives up after 100.
void wheelToAndClick(Scenario& scenario, List& list, int index) {
    Stage& stage = scenario.display().stage();
    for (int notches = 0; notches < 100; ++notches) {
        // Brings the layout up to date before rows and bounds are read from it.
        stage.validate();
        const Rectangle window = list.bounds(&stage);
        // A guess for an entry that has no row at present: if the first row comes before it, it
        // must be further down. Once the entry has a row, its real place decides instead.
        bool below = list.rows().front()->index() < index;
        if (const ListRow* row = list.rowOf(list.items()->getItemAt(index))) {
            const Point place = row->bounds(&stage).centre();
            // A row can exist and still lie outside the window, where a tap would miss it.
            if (window.contains(place)) return scenario.tap(place);
            below = place.y > window.bottom() || place.x > window.right();
        }
        const Point middle = window.centre();
        scenario.display().application().turnWheel({middle.x, middle.y, 0, below ? -1.0 : 1.0});
        scenario.wait(0.5);
    }
    throw Error("the list doesn't scroll there");
}

void pickFromList(Scenario& scenario, std::istream& arguments) {
    const std::string text = Scenario::readRest(arguments);
    for (List* list : allShown<List>(scenario)) {
        // Of a heading and an entry that read the same, the entry is meant.
        for (int i = list->items() ? list->items()->length() : 0; i-- > 0;) {
            // A list without items counts as length 0 and is passed over. The first match ends the
            // search, so the topmost list wins when several offer the same text.
            if (list->items()->getItemAt(i).toText() != text) continue;
            return wheelToAndClick(scenario, *list, i);
        }
    }
    throw Error("no list offers " + text);
}

}  // namespace

void addEditorCommands(Scenario& scenario, LevelPlayer& player) {
    const auto own = std::make_shared<DesignersFolder>();
    scenario.add("click cell", clickEditorCell);
    scenario.add("pick", pickFromList);
    scenario.add("key all", [](Scenario& shown, std::istream&) {
        shown.display().application().pressKey({.character = 'a', .control = true});
    });
    scenario.add("type folder", [own](Scenario& shown, std::istream&) {
        shown.display().application().enterText({own->folder.path()});
    });
    scenario.add("level made", [own, &player](Scenario& shown, std::istream& arguments) {
        // The editor must end before the normal game takes its place. The game then gets ten
        // seconds before the player opens the level from the folder.
        shown.endProgram();
        shown.setProgram(playGame("normal"));
        shown.wait(10);
        player.open(player.read(own->folder.at(Scenario::readWord(arguments)).path()));
    });
}
