#pragma once

#include <string>

#include "platform/core/context.h"
#include "rewards/model/offersDiscount/discount_assets.h"
#include "shop/model/bank/bank_assets.h"

namespace model::returnRewards {

/// A `ReturnDiscount` of returnDiscounts.xml: what a class of players finds who were away for long.
class ReturnDiscountAsset final : public bank::WebBankProductAsset {
public:
    ReturnDiscountAsset(assets::IAssetsContainer& container, XmlElement& element)
        : WebBankProductAsset(container, element) {}

    /// Null when the platform has none of that name.
    Ref<offersDiscount::DiscountAsset> discount() const {
        return env().injector().get<offersDiscount::DiscountAssetsList>()->find(discount_);
    }
    Ref<displayImage::IImage> bgImage() const;

    const std::string playerClass = getFirst("playerClass");

private:
    const std::string discount_ = getFirst("discount");
    const std::string bgImage_ = getFirst("bgImage");
};

class ReturnDiscountAssetsList final : public assets::AssetStorage<ReturnDiscountAsset> {
public:
    ReturnDiscountAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "ReturnDiscount") {}
    /// The first for that class, else the last of all; null when the file has none.
    Ref<ReturnDiscountAsset> getReturnRewardDiscount(const std::string& playerClass) const;
};

/// Greets a player who was away for two weeks, by the server's clock, with things and a discount.
class ReturnRewardConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::returnRewards
