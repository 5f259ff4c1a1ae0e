/*
 * Tells the injector which classes serve the cauldron. Item factories and offer providers are
 * mapped by name, so that one interface can stand for several classes, while the list of recipes
 * and the window are mapped by type as shared singletons. The views get their mediators here too.
 */
#include "cauldron/model/inventoryRecipes/inventory_recipes_config.h"

#include "cauldron/model/inventoryRecipes/cauldron_decor.h"
#include "cauldron/model/inventoryRecipes/cauldron_window.h"
#include "cauldron/model/inventoryRecipes/formula_health_offers.h"
#include "cauldron/model/inventoryRecipes/recipe_items.h"
#include "cauldron/view/inventoryRecipes/recipe_ingredient_view.h"
#include "cauldron/view/inventoryRecipes/recipes_window.h"

namespace model::inventoryRecipes {

void InventoryRecipesConfig::configure() {
    using inventory::IInventoryItemFactory;
    using inventory::InventoryItemFactory;
    map<IInventoryItemFactory>(RECIPE_INGREDIENT_ITEM_PROVIDER)
        .toSingleton<
            InventoryItemFactory<RecipeIngredientInventoryItem, RecipeIngredientItemAsset>>();
    map<IInventoryItemFactory>(RECIPE_ITEM_PROVIDER)
        .toSingleton<InventoryItemFactory<RecipeInventoryItem, RecipeInventoryItemAsset>>();
    map<IInventoryItemFactory>(CAULDRON_ITEM_PROVIDER)
        .toSingleton<InventoryItemFactory<CauldronInventoryItem, CauldronInventoryItemAsset>>();
    map<IInventoryItemFactory>(FORMULA_HEALTH_RECIPE_PROVIDER)
        .toSingleton<InventoryItemFactory<FormulaHealthRecipe, FormulaHealthRecipeAsset>>();

    // Both names lead to the same provider template; the offer class given to it decides whether
    // apply() drinks or opens the cauldron.
    map<offers::IOfferItemProvider>("formula_health_product")
        .toSingleton<FormulaHealthOfferProvider<FormulaHealthProductOffer>>();
    map<offers::IOfferItemProvider>("formula_health_recipe_offer")
        .toSingleton<FormulaHealthOfferProvider<FormulaHealthRecipeOffer>>();

    Config::configure<CauldronDecorConfig>();
    // Recipes reads the inventory once, in its constructor, so the list holds what the inventory
    // lists at that moment.
    map<IRecipes>().toSingleton();
    map<ICauldronWindow>().toSingleton();
    using namespace view::inventoryRecipes;
    mediator<RecipesWindowView, RecipesWindowMediator>();
    mediator<RecipeIngredientView, RecipeIngredientMediator>();
}

}  // namespace model::inventoryRecipes
