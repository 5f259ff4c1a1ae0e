/*
 * Lets board objects enter with the refill and settles whose request comes next. The manager
 * collects the requests of the active requirers in turn, and the helper in a request can then
 * build its component on a cell. A request holds a plain pointer to its requirer, which must stay
 * alive as long as the request is used.
 */
#include "match3/refill/components_creation_by_magic.h"

#include <algorithm>

#include "match3/field/match3_game_field.h"
#include "match3/level/level_scope.h"

namespace match3 {

bool canComeWithRefill(GameComponentType type) {
    const GameComponentSpecification& rules = specificationOf(type);
    return !rules.isCellTied && !rules.hidingGameItem;
}

// Without an id the first one of the type is taken, so the type must have at least one.
GameComponentByMAGicCreationHelper::GameComponentByMAGicCreationHelper(GameComponentType type,
                                                                       std::string id)
    : type_(type), id_(id.empty() ? allInnerTypeIDs(type).front() : std::move(id)) {}

Ref<GameComponent> GameComponentByMAGicCreationHelper::createComponent(GameCell& cell,
                                                                       LevelScope& scope) const {
    GameComponentParams params = paramsOf(id_);
    // The colour has to be read before the item type is cleared below. A cell without a real item
    // leaves the params as they are.
    if (specificationOf(type_).isAssociatingWithGameItem && isRealItem(cell.itemType())) {
        params.itemType = cell.itemType();
    }
    Ref<GameComponent> component = createComponentInstance(&scope, params);
    cell.addComponent(component);
    // The component stands in the item's place, so the cell must not keep the item as well.
    cell.setItemType(GameItemType::NONE);
    return component;
}

bool ComponentsCreationByMAGicRequiringManager::hasGeneratorPoints() {
    // The answer is kept from the first call on, so generator points that appear later go
    // unnoticed.
    if (!hasGeneratorPoints_) {
        const std::span<GameCell> cells = scope_.field().gameCells();
        hasGeneratorPoints_ = std::any_of(cells.begin(), cells.end(), [](const GameCell& each) {
            return each.isGameComponentGeneratorPoint();
        });
    }
    return *hasGeneratorPoints_;
}

std::vector<ComponentsCreationByMAGicRequiringManager::Request>
ComponentsCreationByMAGicRequiringManager::getComponentsToCreateList() {
    std::vector<std::vector<Request>> all;
    size_t longest = 0;
    // The loop runs over a copy, so a requirer that registers or unregisters while it is asked
    // doesn't disturb it.
    for (const Ref<IComponentsCreationByMAGicRequiring>& requirer : requirers_.copy()) {
        if (!requirer->active()) continue;
        std::vector<Request>& wanted = all.emplace_back();
        for (Ref<GameComponentByMAGicCreationHelper>& each :
             requirer->getComponentsToCreateList()) {
            wanted.push_back({std::move(each), requirer.get()});
        }
        longest = std::max(longest, wanted.size());
    }
    std::vector<Request> result;
    // Going by rounds keeps a long list from holding back the others: if A wants three and B one,
    // the order is A1, B1, A2, A3.
    for (size_t k = 0; k < longest; ++k) {
        for (std::vector<Request>& each : all) {
            if (k < each.size()) result.push_back(std::move(each[k]));
        }
    }
    return result;
}

}  // namespace match3
