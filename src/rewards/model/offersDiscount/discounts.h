#pragma once

#include <string>

#include "rewards/model/offersDiscount/discount_assets.h"
#include "rewards/model/rewards/display_rewards.h"
#include "services/model/timers/timer.h"
#include "shop/model/bank/bank.h"
#include "social/model/social/shared.h"
#include "utils/collections/viewed_array_list.h"

namespace model::dataStorage {
class DataStorage;
}
namespace model::variables {
class Variables;
}

namespace model::offersDiscount {

/// What a discount sells. Prices, pictures and rewards fill in when the bank has answered.
class IDiscountDescription : public virtual Object {
public:
    virtual Ref<ITrigger> ready() const = 0;
    virtual Ref<displayImage::IImage> mainItemIcon() const = 0;
    virtual Ref<displayImage::IImage> bankItemIcon() const = 0;
    virtual Ref<displayImage::IImage> discountPercentIcon() const = 0;
    virtual Ref<text::ITextItem> title() const = 0;
    /// Without the discount.
    virtual Ref<text::ITextItem> price() const = 0;
    virtual Ref<text::ITextItem> discountPrice() const = 0;
    virtual Ref<text::ITextItem> currency() const = 0;
    virtual Ref<rewards::IDisplayRewards> displayRewards() const = 0;
    virtual Ref<text::ITextItem> discountPercent() const = 0;
    /// Buys it, which ends the discount.
    virtual Ref<IAsyncResult> apply() = 0;
};

/// A discount that runs.
class IDiscount : public virtual Object {
public:
    virtual const std::string& id() const = 0;
    virtual Ref<text::ITextItem> title() const = 0;
    virtual Ref<text::ITextItem> bonusTitle() const = 0;
    virtual Ref<displayImage::IImage> smallIcon() const = 0;
    virtual Ref<IDiscountDescription> getDescription() = 0;
    /// What reminds the player of its end, and how long before that.
    virtual Ref<social::IShared> notify() const = 0;
    virtual const assets::IntervalAsset& notifyInterval() const = 0;
    virtual Ref<timers::ITimerView> timer() const = 0;
};

/// The discounts that run. They go on while the game is closed.
class Discounts final : public virtual Object {
public:
    static constexpr const char* TIMER_PROVIDER_GROUP = "discounts";
    static constexpr const char* VARIABLES_GROUP = "discount";

    explicit Discounts(Inject in);
    void init() override;

    /// Starts it, as soon as the bank is known to sell it, be it in a later run. Each further time
    /// it lasts longer.
    void activate(const Ref<DiscountAsset>& discount);
    /// Asks the bank again for those that couldn't start yet.
    void startDue();
    bool isActive(const DiscountAsset& discount) const;
    /// In the order in which they were started.
    ListOf<IDiscount> list() const { return running_; }

    /// The player hasn't been shown it yet.
    bool isNew(const IDiscount& discount) const;
    void setShown(const IDiscount& discount);

private:
    void start(const Ref<DiscountAsset>& discount);
    void run(const Ref<DiscountAsset>& discount);
    void end(const std::string& soldProductId);

    Injector& injector_;
    Ref<ILogger> logger_;
    Ref<timers::ITimers> timers_;
    Ref<DiscountAssetsList> assets_;
    Ref<variables::Variables> variables_;
    Ref<dataStorage::DataStorage> storage_;
    Ref<bank::IBank> bank_;
    const Ref<ViewedArrayList> running_ = make<ViewedArrayList>();
};
using IDiscounts = Discounts;

/// The discounts of a platform.
class OffersDiscountConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::offersDiscount
