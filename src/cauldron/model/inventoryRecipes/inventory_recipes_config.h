#pragma once

#include "platform/core/context.h"

namespace model::inventoryRecipes {

/// The cauldron: its items, its window, and the life potion among the offers.
class InventoryRecipesConfig final : public Config {
public:
    static constexpr const char* RECIPE_INGREDIENT_ITEM_PROVIDER = "recipe_ingredient";
    static constexpr const char* RECIPE_ITEM_PROVIDER = "recipe";
    static constexpr const char* CAULDRON_ITEM_PROVIDER = "cauldron_item";
    static constexpr const char* FORMULA_HEALTH_RECIPE_PROVIDER = "formula_health_recipe";

    using Config::Config;
    void configure() override;
};

}  // namespace model::inventoryRecipes
