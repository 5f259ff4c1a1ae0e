#pragma once

#include <cmath>
#include <string>
#include <string_view>

#include "datafiles/model/text/text_item.h"
#include "rewards/model/rewards/display_rewards.h"
#include "screens/model/displayImage/image.h"

namespace model::bank {

/// What the game does with a product of the bank. One may have several.
class BankItemCategory final : public Enum<BankItemCategory> {
public:
    static Constant HIDDEN, BANK, DISCOUNT, SET, SUBSCRIPTION, SUBSCRIPTION_VK;
    using Enum::Enum;
};
/// Never listed; some code asks for it by its id.
inline BankItemCategory::Constant BankItemCategory::HIDDEN = define("hidden");
/// Listed in the bank's window.
inline BankItemCategory::Constant BankItemCategory::BANK = define("bank");
inline BankItemCategory::Constant BankItemCategory::DISCOUNT = define("discount");
/// Several things at once, on a tall card.
inline BankItemCategory::Constant BankItemCategory::SET = define("set");
/// Told to the server as a subscription, and never listed.
inline BankItemCategory::Constant BankItemCategory::SUBSCRIPTION = define("subscription");
/// Listed, on the card of subscriptions.
inline BankItemCategory::Constant BankItemCategory::SUBSCRIPTION_VK = define("subscription_vk");

/// The badge on its card.
class BankTag final : public Enum<BankTag> {
public:
    static Constant BASIC, BEST_PRICE, BEST_CHOICE;
    using Enum::Enum;
};
inline BankTag::Constant BankTag::BASIC = define("basic");
inline BankTag::Constant BankTag::BEST_PRICE = define("best_price");
inline BankTag::Constant BankTag::BEST_CHOICE = define("best_choice");

/// What a product costs in a currency of reference, for the statistics: "6.99 USD".
struct VirtualPrice {
    VirtualPrice() = default;
    explicit VirtualPrice(std::string_view text);

    /// Not-a-number when there is none.
    double price = NAN;
    std::string currency;
};

/// Something that the platform's store sells for real money, as cards and offers show it.
class IBankProductView : public virtual Object {
public:
    /// The store: "gps", "itunes".
    virtual std::string bankId() const = 0;
    virtual std::string productId() const = 0;
    virtual BankTag* tag() const = 0;
    virtual bool inCategory(const BankItemCategory* category) const = 0;

    // The store's texts, in its own currency.
    virtual Ref<text::ITextItem> title() const = 0;
    virtual Ref<text::ITextItem> description() const = 0;
    virtual Ref<text::ITextItem> price() const = 0;
    virtual Ref<text::ITextItem> currency() const = 0;

    virtual Ref<displayImage::IImage> image() const = 0;
    virtual VirtualPrice virtualPrice() const = 0;
    virtual Ref<rewards::IDisplayRewards> displayRewards() const = 0;

    /// True while it can be bought.
    virtual Ref<ITrigger> available() const = 0;
    /// In days; 0 when it is no subscription.
    virtual int subscriptionDuration() const = 0;
    /// Crystals that come once, with the purchase.
    virtual int subscriptionBonus() const = 0;
    /// A tag of the data file that the bank itself doesn't read.
    virtual std::string filter() const = 0;
};

class IBankProduct : public virtual IBankProductView {
public:
    /// Held by somebody, it shall become and stay available: an advertisement is loaded ahead.
    virtual Ref<ISuspendable> forceToAvailable() const = 0;
    /// Succeeds when the goods are the player's. `waiting` is held while the player has to wait.
    virtual Ref<IAsyncResult> requestPurchase(const Ref<ISuspendable>& waiting) = 0;
};

}  // namespace model::bank
