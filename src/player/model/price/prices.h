#pragma once

#include "datafiles/assets/xml/asset_item.h"
#include "services/model/price/price.h"

namespace model::price {

/// A price in a data file: <price currency="common">40</price>.
class PriceAsset final : public assets::AssetItem, public IPrice, public ObservableObject {
public:
    PriceAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element),
          currency_(Currency::parse(getAttrubute("currency"))),
          amount_(toInt32(textToNumber(getValue()))) {}

    bool sellable() const override { return true; }
    Currency* currency() const override { return currency_; }
    int amount() const override { return amount_; }

private:
    Currency* const currency_;
    const int amount_;
};

/// So many times another price, rounded up: that of several things, or the share that is paid back.
class MultiplePrice final : public IPrice {
public:
    MultiplePrice(Ref<IPrice> base, double factor) : base_(std::move(base)), factor_(factor) {}

    bool sellable() const override { return base_->sellable(); }
    Currency* currency() const override { return base_->currency(); }
    int amount() const override;

    NotifyPropertyChangedSignal& propertyChangedSignal() override { return changed_; }

private:
    void followBase(bool follow);

    const Ref<IPrice> base_;
    const double factor_;
    Slot following_;
    ViewedNotifyPropertyChangedSignal changed_{[this](bool viewed) { followBase(viewed); }};
};

}  // namespace model::price
