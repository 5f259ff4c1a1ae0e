/*
 * Resolves a goal id to a texture name, going from the most specific icon to a plain board
 * picture.
 */
#include "board/field/goal_icon.h"

#include "board/field/game_gui_resource_manager.h"
#include "match3/components/game_component_params.h"

namespace view::games {

std::string goalIconName(ILayoutAssets& assets, const std::string& icons,
                         const std::string& goalId) {
    if (assets.textureExists(icons + goalId)) return icons + goalId;
    const std::string pictures = GameGuiResourceManager::gameTexturesPrefix;
    // The id may name a whole kind or a single object; both lead to the kind.
    std::optional<GameComponentType> kind = find<GameComponentType>(goalId);
    if (!kind) kind = getComponentTypeByID(goalId);
    if (!kind) return pictures + goalId;
    // Such a goal takes any object of the kind, whichever its id names.
    const std::string icon = icons + std::string(nameOf(*kind));
    // Without an icon, the kind's first object stands for it.
    return assets.textureExists(icon) ? icon : pictures + allInnerTypeIDs(*kind).front();
}

}  // namespace view::games
