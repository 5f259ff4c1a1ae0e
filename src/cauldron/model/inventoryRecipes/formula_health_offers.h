#pragma once

#include "player/model/inventory/inventory_item.h"
#include "rewards/model/offers/offer_item.h"

namespace model::inventoryRecipes {

/// A card among the offers of lives that costs nothing. It is there while its item can be used.
class FormulaHealthOffer : public virtual offers::IHealthFormulaOfferItem, public ObservableObject {
public:
    FormulaHealthOffer(Inject in, Ref<offers::OfferItemAsset> asset,
                       offers::IOffersJournal& journal);

    bool enabled() const final { return item_->canUsed(); }
    Ref<text::ITextItem> title() const final { return item_->asset()->title(); }
    /// How many the player has.
    Ref<text::ITextItem> description() const final;
    Ref<displayImage::IImage> image() const final { return item_->asset()->image(); }
    offers::OfferState* state() const final { return offers::OfferState::SIMPLE; }
    Ref<price::IPrice> price() const final { return price::NoSell::INSTANCE; }

protected:
    Ref<IAsyncResult> succeed();

    Injector& injector_;
    const Ref<offers::OfferItemAsset> asset_;
    const Ref<inventory::IInventoryItem> item_;

private:
    offers::IOffersJournal& journal_;
};

/// Drinks a potion, unless that would waste it.
class FormulaHealthProductOffer final : public FormulaHealthOffer {
public:
    using FormulaHealthOffer::FormulaHealthOffer;
    Ref<IAsyncResult> apply() override;
    bool waitForApply() const override { return true; }
};

/// Opens the cauldron. A player without lives drinks what he brews at once.
class FormulaHealthRecipeOffer final : public FormulaHealthOffer,
                                       public offers::IHealthRecipeOfferItem {
public:
    using FormulaHealthOffer::FormulaHealthOffer;
    Ref<IAsyncResult> apply() override;
    bool waitForApply() const override { return false; }
};

template <class Offer>
class FormulaHealthOfferProvider final : public offers::IOfferItemProvider {
public:
    explicit FormulaHealthOfferProvider(Inject in) : injector_(in.injector()) {}

    Ref<offers::IOfferItem> createOfferItem(const Ref<offers::OfferItemAsset>& asset,
                                            offers::IOffersJournal& journal) override {
        return injector_.create<Offer>(asset, journal);
    }

private:
    Injector& injector_;
};

}  // namespace model::inventoryRecipes
