#include "match3/assets/xml/games/game_task_file.h"

#include "match3/tasks/game_task_specification.h"

namespace match3 {

using enum GameTaskType;

GameTaskFile::GameTaskFile(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element) {
    task_.type = parse<GameTaskType>(getAttrubute("type", ""));
    const GameTaskSpecification& kind = specificationOf(task_.type);
    task_.id = kind.idTag.empty() ? kind.getID(element) : getFirst(kind.idTag);
    task_.count = task_.type == COMPLETE_FROG_TRAIL ? 1 : getFirstInt("count", -1);
    if (task_.type == COLLECT_ITEMS) task_.id = nameOf(parse<GameItemType>(task_.id));
    if (task_.type == CLEAR_CELLS) {
        task_.id = nameOf(parse<GameComponentType>(task_.id));
        task_.byLevel = getFirstBool("byLevel", false);
    }
}

}  // namespace match3
