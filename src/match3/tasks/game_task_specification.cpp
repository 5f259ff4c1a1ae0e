/*
 * Describes each kind of goal in one row of a table and uses that row to write and read level XML.
 * getDefaultXML() puts the id under the tag that the row names, and getID() looks for it under the
 * same tag.
 */
#include "match3/tasks/game_task_specification.h"

#include <algorithm>

namespace match3 {

using enum GameTaskType;

const GameTaskSpecification& specificationOf(GameTaskType type) {
    static const GameTaskSpecification table[] = {
        {CLEAR_CELLS,
         {"typed_cell", "stone", "honey", "moss", "ice", "boards", "chain", "totem", "ivy",
          "radish", "duck"},
         "component"},
        {COLLECT_ALL_SEEDS, {"seed"}},
        {MOVE_DOWN_COMPONENTS, {"snail", "caterpillar"}, "component", true},
        {COLLECT_ITEMS, {"item1", "item2", "item3", "item4", "item5", "item6"}, "item", true},
        {COLLECT_ALL_LADYBUGS, {"ladybug"}},
        {OPEN_ALL_CHESTS, {"chest"}},
        {COMPLETE_FROG_TRAIL, {"frog"}},
        {COLLECT_COMPONENTS_BY_COUNT,
         {"thorn", "blender", "bomb1", "bomb2", "bomb3"},
         "component",
         true},
        {COLLECT_TRANSFORMING_BY_GAME_ITEM_COMPONENTS,
         {"rainbow_flower", "chameleon"},
         "component",
         true},
        {COLLECT_ALL_RABBIT_IN_BUSHES, {"rabbit_in_bushes"}, {}, true},
        {FILL_GAME_FIELD_WITH_WATER, {"water"}},
    };
    // The result of find is used without a check for the end, so each GameTaskType must have a
    // row; add one together with a new kind. The table is static, which keeps the returned
    // reference valid after the call.
    return *std::ranges::find(table, type, &GameTaskSpecification::type);
}

Ref<XmlElement> GameTaskSpecification::getDefaultXML(const std::string& id) const {
    const Ref<XmlElement> task = make<XmlElement>("Task");
    task->setAttribute("type", std::string(nameOf(type)));
    if (!idTag.empty()) task->append(std::string(idTag), id);
    if (needsCount) task->append("count", "0");
    if (type == CLEAR_CELLS) {
        using enum GameComponentType;
        // Only these kinds start out counting layers: an id that parses to ICE gets "true", one
        // outside the set "false".
        constexpr GameComponentTypes layered = {TYPED_CELL, IVY, ICE, BOARDS, CHAIN, RADISH};
        task->append("byLevel", layered.has(parse<GameComponentType>(id)) ? "true" : "false");
    }
    return task;
}

std::string GameTaskSpecification::getID(const XmlElement& element) const {
    // Rows without a tag list exactly one id, so the element need not be read.
    if (idTag.empty()) return ids.front();
    const XmlElement* child = element.first(idTag);
    return child ? child->text : "";
}

}  // namespace match3
