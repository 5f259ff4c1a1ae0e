#pragma once

#include <string>
#include <vector>

#include "platform/core/context.h"
#include "platform/system/store_billing.h"
#include "services/config/client_version.h"
#include "shop/model/bank/bank.h"
#include "shop/model/bank/bank_assets.h"

namespace model::socialMobileBilling {

/// The applications of this game in the phone's store, each with the key that the store signs with.
class ApplicationAsset final : public assets::AssetItem {
public:
    using AssetItem::AssetItem;
    const std::string id = getFirst("id");
    const std::string openRSA = getFirst("openRSA");
};
class ApplicationAssetsList final : public assets::AssetStorage<ApplicationAsset> {
public:
    ApplicationAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Application") {}
};

/// Joins what the phone's store sells with what the game gives for it. Without a store it has no
/// products.
class MobileBilling final : public virtual Object {
public:
    explicit MobileBilling(Inject in);
    void init() override;

    /// Of all products that the data files know, in their order.
    std::vector<std::string> bankItemsIds() const;
    /// Succeeds with a `ValueList` of them as soon as the store has listed its products.
    Ref<IAsyncResult> getBankItems();

private:
    Ref<bank::BankProductAsset> getBankItemAsset(const std::string& productId) const;
    void load();
    void take();

    Injector& injector_;
    Ref<ILogger> logger_;
    Ref<config::IClientVersion> client_;
    Ref<StoreBilling> store_;
    Ref<ApplicationAssetsList> applications_;
    Ref<bank::GooglePlayBankProductAssetsList> android_;
    Ref<bank::ITunesBankProductAssetsList> ios_;
    bool loading_ = false;
    std::vector<Ref<bank::IBankProduct>> items_;
    const Ref<Trigger> loaded_ = make<Trigger>();
};
using IMobileBilling = MobileBilling;

/// The data files of the bank.
class SocialBillingConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

class SocialMobileBillingConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

/// The bank over a store that takes no money, for a game that has neither a store nor a server.
class StandInBillingConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::socialMobileBilling
