/*
 * Ties the amulet to the pet's colours in two ways: using the item opens a window to choose one,
 * and brewing it unlocks one drawn from those still locked. Both the recipe's availability and its
 * draw rest on the same list of locked colours, so each brewing shortens what is left until the
 * recipe is done.
 */
#include "pet/model/characterColor/amulet_color.h"

#include "pet/view/characterColor/amulet_color_view.h"
#include "platform/core/random.h"
#include "player/model/inventory/inventory.h"
#include "rewards/model/drop/drop_source_info.h"
#include "screens/view/application/application_view.h"

namespace model::characterColor {

Ref<view::IOfferHandle> AmuletColorOffer::request() {
    return view::offer(injector_.get<view::IApplicationView>()->windowsQueue(),
                       injector_.create<view::characterColor::AmuletColorView>());
}

void AmuletColor::useItem() {
    injector().get<IAmuletColorOffer>()->request()->result()->handle(
        this, [this](const Value&, const Value& result) {
            // The item's own use waits for the window's result; with any other result than success
            // it doesn't happen at all.
            if (result == view::WindowResult::SUCCESS) InventoryItem::useItem();
        });
}

std::vector<Ref<character::ISkin>> AmuletColorRecipeProduct::locked() const {
    // A copy, so that erasing the unlocked colours leaves the shared list whole.
    std::vector<Ref<character::ISkin>> skins = skins_->list();
    std::erase_if(skins, [](const Ref<character::ISkin>& each) { return each->enabled(); });
    return skins;
}

std::vector<Ref<drop::IDropSourceInfo>> AmuletColorRecipeProduct::produce(
    const inventoryRecipes::EventContext& context) {
    const std::vector<Ref<character::ISkin>> skins = locked();
    // Nothing is left to draw from, so no amulet is given either.
    if (skins.empty()) return {};
    const Ref<character::ISkin>& drawn = skins[Random::shared().below(skins.size())];
    // The first colour comes with the amulet itself.
    const auto inventory = injector_.get<inventory::IInventory>();
    // Only an amulet that the player has none of is given, so brewing a second colour doesn't add
    // a second amulet.
    for (const auto& each : inventory->listByProvider(AmuletColor::PROVIDER)) {
        if (each->amount() == 0) each->give(1, context);
    }
    drawn->unlock();
    // The drop shows the amulet's picture in the drawn colour; a colour "blue" is told of as
    // "skin_blue".
    return {make<drop::DropSourceInfo>(drawn->amuletImage(), "skin_" + drawn->name(), true,
                                       "inventory")};
}

void CharacterColorConfig::configure() {
    map<inventory::IInventoryItemFactory>(AmuletColor::PROVIDER)
        .toType<inventory::InventoryItemFactory<AmuletColor>>();
    map<inventoryRecipes::IRecipeProduct>("amulet_color").toType<AmuletColorRecipeProduct>();
    map<IAmuletColorOffer>().toSingleton();
}

}  // namespace model::characterColor
