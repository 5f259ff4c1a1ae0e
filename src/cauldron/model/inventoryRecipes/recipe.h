#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "player/model/inventory/inventory_item.h"

namespace model::drop {
class IDrop;
class IDropSourceInfo;
}  // namespace model::drop

namespace model::inventoryRecipes {

using inventory::EventContext;

/// So many of an item go into one brew. Tells of "amount".
class RecipeIngredient final : public ObservableObject {
public:
    RecipeIngredient(Ref<inventory::IInventoryItem> item, int requiredAmount)
        : item_(std::move(item)), requiredAmount_(requiredAmount) {}
    void init() override;

    const Ref<inventory::IInventoryItem>& item() const { return item_; }
    Ref<displayImage::IImage> image() const { return item_->asset()->image(); }
    /// How many the player has.
    int amount() const { return item_->amount(); }
    int requiredAmount() const { return requiredAmount_; }
    bool enough() const { return amount() >= requiredAmount_; }

    void take(const EventContext& context) { item_->take(requiredAmount_, context); }

    const PropertyTable* properties() const override;

private:
    const Ref<inventory::IInventoryItem> item_;
    const int requiredAmount_;
};
using IRecipeIngredient = RecipeIngredient;

/// What comes out of the cauldron. A module maps its own by the name that a recipe gives as its
/// `RecipeResultFactory`.
class IRecipeProduct : public virtual Object {
public:
    virtual bool avaliable() const = 0;
    /// There is nothing more to get from it.
    virtual bool allDone() const = 0;
    /// What shall be dropped.
    virtual std::vector<Ref<drop::IDropSourceInfo>> produce(const EventContext& context) = 0;
};

/// Something that the cauldron can brew.
class IRecipe : public virtual Object {
public:
    virtual const std::string& recipeId() const = 0;
    virtual Ref<text::ITextItem> title() const = 0;
    virtual Ref<text::ITextItem> description() const = 0;

    /// The story has taught it to the player.
    virtual bool exists() const = 0;
    virtual bool allDone() const = 0;
    virtual const std::vector<Ref<IRecipeIngredient>>& ingredients() = 0;

    /// Takes the ingredients and drops the products, as one step. When one of them is lacking,
    /// nothing happens and it says false.
    virtual bool produce(drop::IDrop& drop) = 0;
    virtual Signal<>& onProduced() = 0;
};

/// All recipes, in the order of inventory.xml.
class Recipes final : public virtual Object {
public:
    explicit Recipes(Inject in);

    const std::vector<Ref<IRecipe>>& recipes() const { return recipes_; }
    /// Null when there is none of that name.
    Ref<IRecipe> getRecipe(std::string_view id) const;

private:
    std::vector<Ref<IRecipe>> recipes_;
};
using IRecipes = Recipes;

}  // namespace model::inventoryRecipes
