#pragma once

#include "cauldron/model/inventoryRecipes/recipe.h"
#include "player/model/inventory/abstract_inventory_item.h"
#include "story/model/questsGoals/goal_assets.h"

namespace model::inventoryRecipes {

using inventory::IBuyRequest;
using inventory::InventoryItem;
using inventory::InventoryItemAsset;
using questsGoals::QuestsGoalsAsset;
using questsGoals::QuestsGoalsAssetsList;

// ---- Ingredients.

class RecipeIngredientItemAsset final : public InventoryItemAsset {
public:
    using InventoryItemAsset::InventoryItemAsset;
    std::string markerIcon() const override { return "ui_product_icon_couldron"; }
};

/// It is found, not sold: whoever tries to buy one is told where to look.
class RecipeIngredientInventoryItem final : public InventoryItem {
public:
    using InventoryItem::InventoryItem;

protected:
    Ref<IBuyRequest> showBuyConfirm(const Purchase& purchase) override;
};

// ---- Recipes.

/// An `Ingredient` or a `Product`: so many of an item. The item may stand later in the file.
class RecipeIngredientAsset final : public assets::AssetItem {
public:
    RecipeIngredientAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element),
          inventoryItem(getFirst("inventoryItem")),
          amount(getFirstInt("amount")) {}

    const Ref<InventoryItemAsset>& item() const;

    const std::string inventoryItem;
    const int amount;
};

class RecipeInventoryItemAsset final : public InventoryItemAsset {
public:
    RecipeInventoryItemAsset(assets::IAssetsContainer& container, XmlElement& element)
        : InventoryItemAsset(container, element),
          goal(assetFromStorage<QuestsGoalsAssetsList>("goal")),
          ingredients(getAssetsList<RecipeIngredientAsset>("Ingredient")),
          products(getAssetsList<RecipeIngredientAsset>("Product")),
          resultFactories(getPropertyList("RecipeResultFactory")) {}

    /// The player knows the recipe while this goal is reached.
    const Ref<QuestsGoalsAsset> goal;
    const std::vector<Ref<RecipeIngredientAsset>> ingredients, products;
    /// The names of products that other modules make.
    const std::vector<std::string> resultFactories;
};

/// A recipe. The story teaches it; it is neither given nor bought.
class RecipeInventoryItem final : public InventoryItem, public IRecipe {
public:
    RecipeInventoryItem(Inject in, const Ref<RecipeInventoryItemAsset>& asset)
        : InventoryItem(in, asset), record_(*asset) {}

    bool give(int, const EventContext&) override { return false; }
    bool take(int, const EventContext&) override { return false; }
    bool exists() const override { return InventoryItem::exists(); }

    const std::string& recipeId() const override { return record_.name(); }
    Ref<text::ITextItem> title() const override { return record_.title(); }
    Ref<text::ITextItem> description() const override { return record_.description(); }
    bool allDone() const override;
    const std::vector<Ref<IRecipeIngredient>>& ingredients() override;
    bool produce(drop::IDrop& drop) override;
    Signal<>& onProduced() override { return produced_; }

protected:
    void initBindings() override { ownWhile(record_.goal->getInstance()->completed()); }

private:
    std::vector<Ref<IRecipeProduct>> products() const;
    bool hasAllIngredients();

    const RecipeInventoryItemAsset& record_;
    std::vector<Ref<IRecipeIngredient>> ingredients_;
    Signal<> produced_;
};

// ---- What leads to the cauldron. To give or take one of these is an error of the data.

class CauldronInventoryItemAsset final : public InventoryItemAsset {
public:
    CauldronInventoryItemAsset(assets::IAssetsContainer& container, XmlElement& element)
        : InventoryItemAsset(container, element),
          requestedQuest(getFirst("RequestedQuest")),
          goal(assetFromStorage<QuestsGoalsAssetsList>("RequestedGoal")) {}

    /// The bunch of quests that leads to `goal`.
    const std::string requestedQuest;
    /// The player can brew while this goal is reached.
    const Ref<QuestsGoalsAsset> goal;
};

/// The player has it from the day on which he finds it.
class CauldronInventoryItem final : public InventoryItem {
public:
    CauldronInventoryItem(Inject in, const Ref<CauldronInventoryItemAsset>& asset)
        : InventoryItem(in, asset), record_(*asset) {}

    bool give(int, const EventContext&) override;
    bool take(int, const EventContext&) override;
    bool canUsed() const override { return true; }
    /// Opens its window once he can brew, and until then the quest that leads there.
    void useItem() override;

protected:
    void initBindings() override;

private:
    const CauldronInventoryItemAsset& record_;
};

class FormulaHealthRecipeAsset final : public InventoryItemAsset {
public:
    FormulaHealthRecipeAsset(assets::IAssetsContainer& container, XmlElement& element)
        : InventoryItemAsset(container, element),
          goal(assetFromStorage<QuestsGoalsAssetsList>("RequestedGoal")),
          linkedRecipe(getFirst("LinkedRecipe", "")) {}

    const Ref<QuestsGoalsAsset> goal;
    const std::string linkedRecipe;
};

/// Stands for the recipe of the life potion among the offers of lives.
class FormulaHealthRecipe final : public InventoryItem {
public:
    FormulaHealthRecipe(Inject in, const Ref<FormulaHealthRecipeAsset>& asset)
        : InventoryItem(in, asset), record_(*asset) {}

    bool give(int, const EventContext&) override;
    bool take(int, const EventContext&) override;
    bool canBuy() const override { return false; }
    bool canUsed() const override;
    void useItem() override;

    /// Null when it names none.
    Ref<IRecipe> recipe() const;

private:
    const FormulaHealthRecipeAsset& record_;
};

}  // namespace model::inventoryRecipes
