#pragma once

#include <string>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/config_assets.h"
#include "datafiles/model/text/text_item.h"
#include "screens/model/displayImage/image.h"
#include "services/model/journal/event_context.h"
#include "services/model/price/price.h"
#include "utils/async/async_result.h"

namespace model::inventory {
class InventoryItemAsset;
}

namespace model::offers {

/// What a card shows beneath its picture.
class OfferState final : public Enum<OfferState> {
public:
    static Constant SIMPLE, CAN_BUY, CAN_USE, USED, LOCKED;
    using Enum::Enum;
};
/// Its description, and no price.
inline OfferState::Constant OfferState::SIMPLE = define("simple");
inline OfferState::Constant OfferState::CAN_BUY = define("can_buy");
inline OfferState::Constant OfferState::CAN_USE = define("can_use");
inline OfferState::Constant OfferState::USED = define("used");
inline OfferState::Constant OfferState::LOCKED = define("locked");

/// One card of an offer. It tells of changes of "enabled" and "state".
class IOfferItem : public virtual INotifyPropertyChanged {
public:
    /// Whether it is offered at all.
    virtual bool enabled() const = 0;
    virtual Ref<text::ITextItem> title() const = 0;
    virtual Ref<text::ITextItem> description() const = 0;
    virtual Ref<displayImage::IImage> image() const = 0;
    virtual OfferState* state() const = 0;
    virtual Ref<price::IPrice> price() const = 0;

    /// The card was pressed, in whatever state.
    virtual Ref<IAsyncResult> apply() = 0;
    /// Whether the player sees the waiting line until `apply` is through.
    virtual bool waitForApply() const = 0;
    /// It has done its job, and its window can close.
    Signal<> onSuccess;
};

/// A way to make up for lacking lives that is offered even while they are full: the potion, and
/// its recipe.
class IHealthFormulaOfferItem : public virtual IOfferItem {};
/// The recipe: its card has only a title and a picture, and leaves the window open.
class IHealthRecipeOfferItem : public virtual IHealthFormulaOfferItem {};

/// An `OfferItem` of offer.xml. One that names no provider is its own card, which sells one of its
/// `purchaseItem`.
class OfferItemAsset : public assets::AssetItem, public IOfferItem, public ObservableObject {
public:
    OfferItemAsset(assets::IAssetsContainer& container, XmlElement& element);

    const assets::ConfigAssets& config() const { return config_; }
    /// Whose title, description and picture the card has.
    Ref<inventory::InventoryItemAsset> displayItem() const;
    /// Null when it sells nothing.
    Ref<inventory::InventoryItemAsset> purchaseItem() const;
    /// Empty when there is none.
    const std::string& provider() const { return provider_; }

    bool enabled() const override { return true; }
    Ref<text::ITextItem> title() const override;
    Ref<text::ITextItem> description() const override;
    Ref<displayImage::IImage> image() const override;
    OfferState* state() const override { return OfferState::CAN_BUY; }
    Ref<price::IPrice> price() const override;
    /// Starts the purchase, and doesn't wait for it.
    Ref<IAsyncResult> apply() override;
    bool waitForApply() const override { return true; }

private:
    const assets::ConfigAssets config_;
    const std::string displayItem_;
    const std::string purchaseItem_;
    const std::string provider_;
};

/// Holds the place of an item that is never offered.
class DisabledOfferItem final : public IOfferItem, public ObservableObject {
public:
    bool enabled() const override { return false; }
    Ref<text::ITextItem> title() const override;
    Ref<text::ITextItem> description() const override { return title(); }
    Ref<displayImage::IImage> image() const override;
    OfferState* state() const override { return OfferState::LOCKED; }
    Ref<price::IPrice> price() const override { return price::NoSell::INSTANCE; }
    Ref<IAsyncResult> apply() override { return make<PromiseResult>(); }
    bool waitForApply() const override { return false; }
};

// ---- Items of other modules. The container has both providers by the name that an item gives.

class OfferType final : public Enum<OfferType> {
public:
    static Constant ADS, OTHER;
    using Enum::Enum;
};
inline OfferType::Constant OfferType::ADS = define("ads");
inline OfferType::Constant OfferType::OTHER = define("other");

/// Why the player got something: he has watched an advertisement.
class AdsContext final : public journal::IEventContext {
public:
    AdsContext() : IEventContext("ads_viewed") {}
};

/// Hears from an item that it has given something.
class IOffersJournal : public virtual Object {
public:
    /// `offerId` is the item's name; `offerProductId` what it gave: an item, or "health".
    virtual void log(OfferType* type, const std::string& offerId,
                     const std::string& offerProductId) = 0;
};

/// Reads an item that has more to say than the plain record.
class IOfferItemAssetProvider : public virtual Object {
public:
    virtual Ref<OfferItemAsset> createOfferAsset(assets::IAssetsContainer& container,
                                                 XmlElement& element) = 0;
};

/// Makes the card of a record. The journal owns the card: keep it as a plain reference.
class IOfferItemProvider : public virtual Object {
public:
    virtual Ref<IOfferItem> createOfferItem(const Ref<OfferItemAsset>& asset,
                                            IOffersJournal& journal) = 0;
};

}  // namespace model::offers
