/*
 * Offers the player lives at no price, either by drinking a potion he has or by brewing one in the
 * cauldron. Both kinds of card share succeed(), which writes to the journal, dispatches onSuccess
 * and hands back a finished result. They differ in apply(): one uses its item on the spot, the
 * other opens the cauldron's window and may use the brew once that has a result.
 */
#include "cauldron/model/inventoryRecipes/formula_health_offers.h"

#include "cauldron/model/inventoryRecipes/cauldron_window.h"
#include "cauldron/model/inventoryRecipes/recipe_items.h"
#include "data/dialogs.h"
#include "datafiles/model/text/live_texts.h"
#include "player/model/profile/game_results.h"
#include "player/model/profile/property_scale.h"
#include "screens/model/tutorialTip/advice.h"
#include "utils/async/async_results.h"

namespace model::inventoryRecipes {

FormulaHealthOffer::FormulaHealthOffer(Inject in, Ref<offers::OfferItemAsset> asset,
                                       offers::IOffersJournal& journal)
    : injector_(in.injector()),
      asset_(std::move(asset)),
      item_(asset_->displayItem()->itemInstance()),
      journal_(journal) {}

Ref<text::ITextItem> FormulaHealthOffer::description() const {
    return text::PropertyText(item_, "amount", "%d");
}

Ref<IAsyncResult> FormulaHealthOffer::succeed() {
    journal_.log(offers::OfferType::OTHER, asset_->name(), "health");
    onSuccess.dispatch();
    return make<SuccessedAsyncResult>(true);
}

Ref<IAsyncResult> FormulaHealthProductOffer::apply() {
    const auto health = injector_.get<profile::IProfilePropertyScale>("health");
    // At full health, say 5 of 5, or while entering a game costs nothing, the player gets a tip
    // and the item stays unused.
    if (health->value() >= health->max() ||
        injector_.get<profile::IStatGameEnterPrice>()->value() <= 0) {
        injector_.get<tutorialTip::IAdvice>()->advise(data::Dialogs::Enough_health_tip);
        return make<FaultedAsyncResult>(true);
    }
    item_->useItem();
    return succeed();
}

Ref<IAsyncResult> FormulaHealthRecipeOffer::apply() {
    const bool hasLives = injector_.get<profile::IProfilePropertyScale>("health")->value() >= 1;
    const Ref<inventory::IInventoryItem> potion = asset_->purchaseItem()->itemInstance();
    const auto window = injector_.get<ICauldronWindow>()->display(
        cast<FormulaHealthRecipe>(item_)->recipe(), hasLives);
    if (!hasLives) {
        // The window may end without a brew, so the amount is checked before use. succeed() below
        // doesn't wait for this.
        window->result()->handle(potion.get(), [potion = potion.get()](const Value&, const Value&) {
            if (potion->amount() > 0) potion->useItem();
        });
    }
    return succeed();
}

}  // namespace model::inventoryRecipes
