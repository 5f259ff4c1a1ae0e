/*
 * Carries out the brewing and governs the items around it. RecipeInventoryItem turns its record
 * into ingredients and products; its produce() checks everything first, then takes the ingredients
 * and drops the products within one storage transaction, and at last tells its listeners. The
 * cauldron and the health recipe can't be counted, so giving or taking them throws. They depend on
 * quest goals instead, and using the cauldron leads either to its window or to the quest that is
 * still to be done.
 */
#include "cauldron/model/inventoryRecipes/recipe_items.h"

#include <algorithm>
#include <map>

#include "cauldron/model/inventoryRecipes/cauldron_window.h"
#include "rewards/model/drop/drop.h"
#include "screens/model/diary/dialog.h"
#include "services/model/dataStorage/data_storage.h"
#include "story/model/quests/quest_assets.h"
#include "story/model/quests/quests_list.h"
#include "story/model/questsEvents/events_window.h"
#include "utils/errors.h"
#include "utils/workflow/finally.h"

namespace model::inventoryRecipes {
namespace {

// The same context goes with the taking and the dropping, so both carry the id of the recipe that
// caused them.
class RecipeApplyEventContext final : public journal::IEventContext {
public:
    explicit RecipeApplyEventContext(const IRecipe& recipe)
        : IEventContext("recipe_apply", {{"recipe", recipe.recipeId()}}) {}
};

/// A `Product` of a recipe's own. A wrong name shows when it is made, before anything is taken.
class RecipeItemProduct final : public IRecipeProduct {
public:
    explicit RecipeItemProduct(const RecipeIngredientAsset& record)
        : item_(record.item()), amount_(record.amount) {}

    bool avaliable() const override { return true; }
    bool allDone() const override { return false; }
    drop::DropInfos produce(const EventContext& context) override {
        return {make<drop::DropSourceInfoFromInventoryItem>(item_, amount_, context)};
    }

private:
    const Ref<InventoryItemAsset> item_;
    const int amount_;
};

/// The first quest of a bunch that isn't closed, if it runs; else null.
Ref<quests::IQuest> nextQuestOf(const std::string& bunch, Injector& injector) {
    const auto closed = injector.get<quests::IClosedQuestsList>();
    for (const Ref<quests::QuestAsset>& each :
         injector.get<quests::QuestBunchAssetsList>()->getAsset(bunch)->quests->list()) {
        // The search ends at the first quest that isn't closed, even when it doesn't run. If the
        // first is closed, the second waits and the third runs, the result is null and not the
        // third.
        if (!closed->isClosed(each)) return injector.get<quests::IQuestsList>()->getQuest(each);
    }
    return nullptr;
}

[[noreturn]] void refuseCounting(const InventoryItem& item) {
    throw IllegalOperationError(item.asset()->name() + " is neither given nor taken");
}

}  // namespace

Ref<IBuyRequest> RecipeIngredientInventoryItem::showBuyConfirm(const Purchase&) {
    // The dialog is found by the item's name: an item called root asks for root_hint. The request
    // returned is already cancelled.
    injector()
        .get<diary::IDialogs>()
        ->dialog(asset()->name() + "_hint", false)
        ->onScreen("home")
        ->show();
    return make<IBuyRequest>(inventoryExchange::PurchaseResult::CANCEL);
}

// ---- Recipes.

const Ref<InventoryItemAsset>& RecipeIngredientAsset::item() const {
    return enclosing<inventory::InventoryItemAssetsList>()->getInventoryAsset(inventoryItem);
}

const std::vector<Ref<IRecipeIngredient>>& RecipeInventoryItem::ingredients() {
    // Built on first use, because item() looks its asset up by name and that asset may stand later
    // in the file. Later calls hand out the same objects, so listeners stay attached to them.
    if (!ingredients_.empty()) return ingredients_;
    std::vector<Ref<IRecipeIngredient>> all;
    for (const Ref<RecipeIngredientAsset>& each : record_.ingredients) {
        all.push_back(make<RecipeIngredient>(each->item()->itemInstance(), each->amount));
    }
    return ingredients_ = std::move(all);
}

std::vector<Ref<IRecipeProduct>> RecipeInventoryItem::products() const {
    std::vector<Ref<IRecipeProduct>> all;
    for (const std::string& name : record_.resultFactories) {
        all.push_back(injector().get<IRecipeProduct>(name));
    }
    for (const auto& each : record_.products) all.push_back(make<RecipeItemProduct>(*each));
    return all;
}

bool RecipeInventoryItem::allDone() const {
    // True also for a recipe without products, as all_of holds for an empty list.
    return std::ranges::all_of(products(), [](const auto& each) { return each->allDone(); });
}

/// One item may be named twice.
bool RecipeInventoryItem::hasAllIngredients() {
    std::map<const inventory::IInventoryItem*, int> needed;
    // The needs of one item add up along the list. With 4 in stock and entries of 2 and 3, the
    // first passes as 2 <= 4 and the second fails as 5 <= 4, though each alone would pass.
    return std::ranges::all_of(ingredients(), [&](const auto& each) {
        return (needed[each->item().get()] += each->requiredAmount()) <= each->amount();
    });
}

bool RecipeInventoryItem::produce(drop::IDrop& drop) {
    const std::vector<Ref<IRecipeProduct>> brews = products();
    // Both checks come before the first take, so a refusal leaves the stock as it was.
    const bool possible = std::ranges::all_of(brews, [](auto& each) { return each->avaliable(); });
    if (!possible || !hasAllIngredients()) return false;

    // The drop saves what it owes, so saving needn't wait until its window is through.
    const auto together = storage().beginTransaction(this);
    // Releases on every way out, also when a product throws. The listeners of produced_ still run
    // inside the transaction.
    const Finally save([&] { together->release(); });
    const auto context = make<RecipeApplyEventContext>(*this);
    // A listener that throws mustn't stop the brew with half of the ingredients gone.
    for (const auto& each : ingredients()) uncaught::guard([&] { each->take(context); });
    for (const Ref<IRecipeProduct>& each : brews) {
        // A product with nothing left to give is skipped; the others still drop.
        if (!each->allDone()) drop.displayDropWindow(context, each->produce(context));
    }
    produced_.dispatch();
    return true;
}

// ---- The cauldron.

void CauldronInventoryItem::initBindings() {
    ownWhile(injector().get<questsGoals::IQuestGoal>("item_cauldron_found")->completed());
}

bool CauldronInventoryItem::give(int, const EventContext&) {
    refuseCounting(*this);
}

bool CauldronInventoryItem::take(int, const EventContext&) {
    refuseCounting(*this);
}

void CauldronInventoryItem::useItem() {
    // When the goal isn't reached and no quest of the bunch runs, nothing opens.
    if (record_.goal->getInstance()->completed()->triggerValue()) {
        injector().get<ICauldronWindow>()->display();
    } else if (const auto quest = nextQuestOf(record_.requestedQuest, injector())) {
        injector().get<questsEvents::IEventsWindow>()->display(quest);
    }
}

// ---- The recipe among the offers.

bool FormulaHealthRecipe::give(int, const EventContext&) {
    refuseCounting(*this);
}

bool FormulaHealthRecipe::take(int, const EventContext&) {
    refuseCounting(*this);
}

bool FormulaHealthRecipe::canUsed() const {
    return record_.goal->getInstance()->completed()->triggerValue();
}

void FormulaHealthRecipe::useItem() {
    // For a known recipe this does nothing. The brewing starts from FormulaHealthRecipeOffer,
    // which asks for recipe() and opens the window with it.
    if (!canUsed()) throw IllegalOperationError(record_.name() + " isn't known yet");
}

Ref<IRecipe> FormulaHealthRecipe::recipe() const {
    return injector().get<IRecipes>()->getRecipe(record_.linkedRecipe);
}

}  // namespace model::inventoryRecipes
