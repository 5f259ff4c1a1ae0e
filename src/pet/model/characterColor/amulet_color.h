#pragma once

#include <vector>

#include "cauldron/model/inventoryRecipes/recipe.h"
#include "pet/model/character/character_skins.h"
#include "player/model/inventory/abstract_inventory_item.h"
#include "screens/view/windows/offer_handle.h"

// The amulet whose colour is the pet's.

namespace model::characterColor {

/// Lets the player choose a colour for the pet.
class AmuletColorOffer final : public virtual Object {
public:
    explicit AmuletColorOffer(Inject in) : injector_(in.injector()) {}
    /// The result is "success" when the pet has a new colour.
    Ref<view::IOfferHandle> request();

private:
    Injector& injector_;
};
using IAmuletColorOffer = AmuletColorOffer;

/// The amulet as an item: it can't be bought, and is never used up.
class AmuletColor final : public inventory::InventoryItem {
public:
    static constexpr const char* PROVIDER = "amulet_color";
    using InventoryItem::InventoryItem;

    void useItem() override;

protected:
    void initBindings() override { setCanUsed(true); }
};

/// What the cauldron brews of it: a colour that the player hasn't got yet.
class AmuletColorRecipeProduct final : public inventoryRecipes::IRecipeProduct {
public:
    explicit AmuletColorRecipeProduct(Inject in) : injector_(in.injector()), skins_(in) {}

    bool avaliable() const override { return !allDone(); }
    bool allDone() const override { return locked().empty(); }
    std::vector<Ref<drop::IDropSourceInfo>> produce(
        const inventoryRecipes::EventContext& context) override;

private:
    std::vector<Ref<character::ISkin>> locked() const;

    Injector& injector_;
    Ref<character::ICharacterSkins> skins_;
};

class CharacterColorConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::characterColor
