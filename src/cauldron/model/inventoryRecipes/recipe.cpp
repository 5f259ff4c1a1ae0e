/*
 * Links recipes and their ingredients to the inventory: the list of recipes is gathered once on
 * construction and then searched by id, while an ingredient passes on the changes of its item.
 */
#include "cauldron/model/inventoryRecipes/recipe.h"

#include "cauldron/model/inventoryRecipes/inventory_recipes_config.h"
#include "player/model/inventory/inventory.h"

namespace model::inventoryRecipes {

void RecipeIngredient::init() {
    item_->propertyChangedSignal().add(
        this, [this](INotifyPropertyChanged&, std::string_view property, const Value& value) {
            // The ingredient's own table knows just the amount, so other changes of the item
            // aren't passed on.
            if (property == "amount") notify(property, value);
        });
}

const PropertyTable* RecipeIngredient::properties() const {
    static const PropertyTable table = PropertyTable().add<&RecipeIngredient::amount>("amount");
    return &table;
}

Recipes::Recipes(Inject in) {
    const auto inventory = in.get<inventory::IInventory>();
    for (const auto& each :
         inventory->listByProvider(InventoryRecipesConfig::RECIPE_ITEM_PROVIDER)) {
        recipes_.push_back(cast<IRecipe>(each));
    }
}

Ref<IRecipe> Recipes::getRecipe(std::string_view id) const {
    for (const Ref<IRecipe>& each : recipes_) {
        if (each->recipeId() == id) return each;
    }
    return nullptr;
}

}  // namespace model::inventoryRecipes
