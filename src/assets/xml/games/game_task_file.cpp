/*
 * Reads one task of a level from an XML element into task_: its type, its count, and the id of
 * what is to be cleared, moved or collected.
 */
#include "assets/xml/games/game_task_file.h"

namespace match3 {

using enum GameTaskType;

GameTaskFile::GameTaskFile(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element) {
    task_.type = parse<GameTaskType>(getAttrubute("type", ""));
    // A count that the file doesn't give becomes -1.
    task_.count = getFirstInt("count", -1);
    switch (task_.type) {
        case CLEAR_CELLS:
            // Parsed and named again, so that the id is the name of a known type and not the raw
            // text. The component tasks below keep the text as it stands.
            task_.id = nameOf(parse<GameComponentType>(getFirst("component")));
            task_.byLevel = getFirstBool("byLevel", false);
            break;
        case MOVE_DOWN_COMPONENTS:
        case COLLECT_COMPONENTS_BY_COUNT:
        case COLLECT_TRANSFORMING_BY_GAME_ITEM_COMPONENTS:
            task_.id = getFirst("component");
            break;
        case COLLECT_ITEMS:
            task_.id = nameOf(parse<GameItemType>(getFirst("item")));
            break;
        case COLLECT_ALL_SEEDS:
            task_.id = "seed";
            break;
        case COLLECT_ALL_LADYBUGS:
            task_.id = "ladybug";
            break;
        case OPEN_ALL_CHESTS:
            task_.id = "chest";
            break;
        case COMPLETE_FROG_TRAIL:
            task_.id = "frog";
            // One trail, whatever count was read: a 5 in the file becomes 1.
            task_.count = 1;
            break;
        case COLLECT_ALL_RABBIT_IN_BUSHES:
            task_.id = "rabbit_in_bushes";
            break;
        case FILL_GAME_FIELD_WITH_WATER:
            task_.id = "water";
            break;
    }
}

}  // namespace match3
