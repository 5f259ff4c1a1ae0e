/*
 * Holds the lessons as one constant table, with small functions that build the items of a lesson.
 * The items are played in their order: moves to make, and signals between them that
 * StartLevelTutorial hears. A signal other than "complete" turns the tip's page, so it stands
 * before the move that the new page is about. The table only describes; conditions and commands
 * are attached by whoever walks through levelLessons().
 */
#include "data/dialogs.h"
#include "tutorial/model/tutorial/tutorial_locks.h"
#include "tutorial/model/tutorialMatch3/level_lesson.h"

// The boards of these levels are made for these moves: `tests/tutorial` plays them on the levels'
// files. Cells are row and column, from the upper left.

namespace model::tutorial {
namespace {

using data::Dialogs;
using match3::CellPosition;
using match3::DestroyerType;
using match3::GameComponentType;
using Item = view::games::GameFieldTutorialItem;

/// A match; objects of the kind that it hits stay lit.
Item match(CellPosition from, CellPosition to, std::optional<GameComponentType> lit = {}) {
    // `from` and `to` are neighbours in a row or a column, as in {3, 4} and {3, 5}. Without `lit`,
    // no kind of object is named to stay lit.
    return {.from = from, .to = to, .lit = lit};
}

/// A move that needs no match, like a bomb or a booster. `type` chooses the hint's animation.
Item powerup(CellPosition from, CellPosition to, DestroyerType type, bool canMoveBoth = true) {
    // With the same cell twice, the move is a double click in place: "decor_20" swaps {1, 7} with
    // {2, 7} and then clicks on {2, 7}. Pass false for `canMoveBoth` where the hint is to move
    // from one side only.
    return {.from = from,
            .to = to,
            .matches = false,
            .canMoveBoth = canMoveBoth,
            .destroyerType = type};
}

Item blender() {
    // Names no cells, unlike the other moves.
    return {.destroyerType = DestroyerType::BLENDER_ITEM, .blender = true};
}

Item tell(const std::string& signal) {
    // Asks for no move. The text has to differ from "complete" unless the lesson is to end here.
    return {.signal = signal};
}

// StartLevelTutorial::teach() compares with this very word. A lesson with items needs it as the
// last one, or finish() is never reached.
const Item COMPLETE = tell("complete");

template <class Lock>
Ref<ITutorialLock> lock() {
    // The table stores this function and not a lock, so each call makes a new one, at the moment
    // when the dialog reaches its label.
    return make<Lock>();
}

/// The usual lesson: one object, one move.
LevelLesson object(const std::string& name, int level, const std::string& tip, const Item& move,
                   bool tipGoesAfterFirstMove = false) {
    // "match3_snail" becomes two items, the swap of {2, 9} with {3, 9} and COMPLETE. The fields
    // that aren't named keep their defaults: no intro, no step to wait for and nothing at the end.
    return {.name = name,
            .level = level,
            .items = {move, COMPLETE},
            .tip = tip,
            .tipGoesAfterFirstMove = tipGoesAfterFirstMove};
}

}  // namespace

std::span<const LevelLesson> levelLessons() {
    using enum GameComponentType;
    // Built at the first call and never changed, because commands keep references to single
    // lessons. In "feeding_20" the dialog points at the game task at "counter"; then comes the
    // swap of {3, 4} with {3, 5}, "next_match" turns the page, and after the swap of {1, 1} with
    // {2, 1} "complete" ends the lesson. "color_15" has no items and is over with its dialog.
    // "match3_chest" is for the same level and names it in `after`, which must match the other's
    // name exactly.
    static const std::vector<LevelLesson> lessons = {
        {.name = "feeding_20",
         .level = 1,
         .intro = Dialogs::Tutorial_match3_item,
         .label = "counter",
         .lock = lock<GameTaskLock>,
         .items = {match({3, 4}, {3, 5}), tell("next_match"), match({1, 1}, {2, 1}), COMPLETE},
         .tip = Dialogs::Tutorial_match3_item_fitted},
        {.name = "decor_10",
         .level = 2,
         .items = {match({6, 3}, {5, 3}), tell("after_match3_dialog_item_1"), match({5, 3}, {4, 3}),
                   COMPLETE},
         .tip = Dialogs::Tutorial_decor_match_4,
         .finalDialog = Dialogs::Tutorial_decor_match_4_final},
        {.name = "decor_20",
         .level = 3,
         .items = {match({1, 7}, {2, 7}), tell("before_first"),
                   powerup({2, 7}, {2, 7}, DestroyerType::DOUBL_CLICK), match({7, 3}, {7, 2}),
                   tell("before_second"), powerup({7, 2}, {6, 2}, DestroyerType::BOMB), COMPLETE},
         .tip = Dialogs::Tutorial_decor_match_5,
         .finalDialog = Dialogs::Tutorial_decor_match_5_final},
        {.name = "color_10",
         .level = 4,
         .items = {match({3, 5}, {4, 5}), tell("before_switch"),
                   powerup({4, 5}, {3, 5}, DestroyerType::BOMB_THUNDERBOLT, false), COMPLETE},
         .tip = Dialogs::Tutorial_game_level4},
        {.name = "color_15",
         .level = 5,
         .intro = Dialogs::Tutorial_match3_steps,
         .label = "steps",
         .lock = lock<GameStepsLock>},
        {.name = "match3_chest",
         .level = 5,
         .after = "color_15",
         .items = {match({2, 3}, {3, 3}, CHEST), COMPLETE},
         .tip = Dialogs::Tutorial_game_chest_start},
        {.name = "color_20",
         .level = 7,
         .items = {match({4, 4}, {3, 4}), tell("before_bigbang"),
                   powerup({4, 4}, {3, 4}, DestroyerType::BOMB, false), tell("before_blender"),
                   blender(), COMPLETE},
         .tip = Dialogs::Tutorial_game_level6,
         .tipGoesAfterFirstMove = true},
        object("color_30", 9, Dialogs::Tutorial_game_level8_start, match({5, 3}, {4, 3}, GROUND),
               true),
        {.name = "match3_ladybug",
         .level = 12,
         .items = {match({2, 4}, {2, 3}, LADYBUG), match({3, 6}, {3, 7}, LADYBUG), COMPLETE},
         .tip = Dialogs::Tutorial_game_ladybug_start},
        object("match3_chain", 15, Dialogs::Tutorial_game_chain_start, match({7, 6}, {7, 5}), true),
        object("match3_snail", 21, Dialogs::Tutorial_game_snail_start, match({2, 9}, {3, 9})),
        object("match3_boards", 29, Dialogs::Tutorial_game_boards_start,
               match({2, 2}, {2, 1}, BOARDS)),
        object("match3_barbaris", 35, Dialogs::Tutorial_game_barbaris_start,
               match({3, 2}, {3, 3}, BARBARIS)),
        object("match3_ice", 41, Dialogs::Tutorial_game_ice_start, match({2, 2}, {3, 2})),
        object("match3_thorn", 45, Dialogs::Tutorial_game_thorn_start, match({2, 7}, {2, 6}), true),
        object("match3_stone", 60, Dialogs::Tutorial_game_stones_start,
               match({1, 6}, {1, 5}, STONE), true),
        object("match3_moss", 80, Dialogs::Tutorial_game_muss_start, match({3, 3}, {3, 2}, MOSS),
               true),
        object("match3_honey", 150, Dialogs::Tutorial_game_honey_start,
               match({6, 4}, {6, 3}, HONEY)),
        object("match3_bottle_ice_1", 200, Dialogs::Tutorial_game_ice_1,
               match({4, 1}, {5, 1}, BOTTLE_ICE)),
        object("match3_bottle_ice_2", 272, Dialogs::Tutorial_game_ice_2,
               match({6, 5}, {5, 5}, BOTTLE_ICE)),
        {.name = "match3_totem",
         .level = 486,
         .items = {match({5, 5}, {5, 4}), COMPLETE},
         .tip = Dialogs::Tutorial_game_totem,
         .finalTip = Dialogs::Tutorial_game_totem_final},
    };
    // The span owns nothing; it stays valid because the vector is static.
    return lessons;
}

}  // namespace model::tutorial
