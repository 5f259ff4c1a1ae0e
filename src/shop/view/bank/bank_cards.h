#pragma once

#include <functional>
#include <string>
#include <utility>

#include "platform/controls/list.h"
#include "platform/core/context.h"
#include "platform/display/frame_clip.h"
#include "rewards/model/offersDiscount/discounts.h"
#include "screens/model/display/error_message.h"
#include "screens/model/display/waiting_window.h"
#include "screens/view/effects/track_effects.h"
#include "services/model/time/time.h"
#include "services/model/timers/timer.h"
#include "shop/model/bank/bank.h"
#include "shop/model/subscriptions/subscriptions.h"
#include "ui/bank_item.h"
#include "ui/bank_item_discount.h"
#include "ui/bank_item_set.h"
#include "ui/bank_item_subscription.h"

namespace view::bank {

using model::bank::IBankProduct;
using model::offersDiscount::IDiscount;

/// Pops up and shrinks away with the window of the bank.
class IBankAnimatedItem : public virtual Object {
public:
    virtual DisplayObject* itemView() = 0;
};

/// Draws the rewards of a product, crystals apart from all others.
class BankDisplayRewardsContainer final : public model::rewards::IDisplayRewardsContainer {
public:
    /// `alwaysBig` draws the large form, whatever is asked for.
    BankDisplayRewardsContainer(Injector& injector, LayoutGroup* rewards, LayoutGroup* special,
                                bool alwaysBig = false)
        : injector_(injector), rewards_(rewards), special_(special), alwaysBig_(alwaysBig) {}

    void clearDisplayRewards() override;
    void appendDisplayReward(const Ref<model::rewards::IDisplayReward>& reward, bool big) override;

private:
    Injector& injector_;
    const Weak<LayoutGroup> rewards_;
    const Weak<LayoutGroup> special_;
    const bool alwaysBig_;
};

/// A card of the bank. The whole of it is a button; now and then a gloss runs over its price.
/// `done` is called when what a tap began has ended, however it did.
class BankCard : public ListRow, public IBankAnimatedItem {
public:
    using Done = std::function<void()>;

    void init() override;
    void setData(const Value& data) final;

    DisplayObject* itemView() override { return &button_; }
    /// Lets one gloss run from card to card: so many columns are on either side of this one.
    void setGlossDelay(int before, int after);

protected:
    BankCard(Inject in, const Ref<ClipBinding>& clip, ContainerButton& button, FrameClip& gloss,
             Done done);

    /// Fills the blank card. What it holds with `keep` is released with the item.
    virtual void show(const Value& item) = 0;
    virtual void clear() = 0;
    virtual void press() = 0;

    void keep(Ref<ISuspended> handle) { shown_.push_back(std::move(handle)); }
    void showPicture(const model::displayImage::IImage& image, Container* place,
                     IRectangleAlignStrategy* align = RectangleAlignStrategy::BOTTOM);
    /// Tells of a failure, and then that it is over.
    void finishWith(const Ref<IAsyncResult>& result);
    void buy(IBankProduct& product, const Ref<model::text::ITextItem>& patience);

    Injector& injector() const { return injector_; }
    Clock& clock() const { return *clock_; }
    model::text::ITextStorage& texts() const { return *texts_; }
    const Done& done() const { return done_; }

private:
    Injector& injector_;
    const Ref<ClipBinding> clip_;
    ContainerButton& button_;
    FrameClip& gloss_;
    Ref<Clock> clock_;
    Ref<model::text::ITextStorage> texts_;
    const Done done_;
    std::vector<Ref<ISuspended>> shown_;
};

/// A pack of crystals.
class BankItemView final : public BankCard {
public:
    BankItemView(Inject in, Done done)
        : BankItemView(in, ui::bank_item::create(in.injector()), std::move(done)) {}
    void init() override;

protected:
    void show(const Value& item) override;
    void clear() override;
    void press() override;

private:
    BankItemView(Inject in, const Ref<ui::bank_item>& clip, Done done);

    ui::bank_item& clip_;
    const Ref<CycleZoomAnimation> pulse_;
};

/// Several things at once.
class BankSetItemView final : public BankCard {
public:
    /// Its badges say the same as those of the small card.
    BankSetItemView(Inject in, Done done)
        : BankSetItemView(in, ui::bank_item_set::create(in.injector(), ui::bank_item::NAME),
                          std::move(done)) {}
    void init() override;

protected:
    void show(const Value& item) override;
    void clear() override;
    void press() override;

private:
    BankSetItemView(Inject in, const Ref<ui::bank_item_set>& clip, Done done);

    ui::bank_item_set& clip_;
    const Ref<CycleZoomAnimation> pulse_;
    const Ref<BankDisplayRewardsContainer> rewards_;
};

/// A discount that runs.
class BankDiscountItemView final : public BankCard {
public:
    BankDiscountItemView(Inject in, Done done)
        : BankDiscountItemView(in, ui::bank_item_discount::create(in.injector()), std::move(done)) {
    }

protected:
    void show(const Value& item) override;
    void clear() override;
    void press() override;

private:
    BankDiscountItemView(Inject in, const Ref<ui::bank_item_discount>& clip, Done done);

    ui::bank_item_discount& clip_;
    Ref<model::time::ITime> time_;
    const Ref<BankDisplayRewardsContainer> rewards_;
};

/// Goods for each of several days. It is bought, and then asked for once a day.
class BankSubscriptionItemView final : public BankCard {
public:
    static constexpr const char* TIMER_PROVIDER_GROUP = "subscriptions";

    BankSubscriptionItemView(Inject in, Done done)
        : BankSubscriptionItemView(in, ui::bank_item_subscription::create(in.injector()),
                                   std::move(done)) {}

protected:
    void show(const Value& item) override;
    void clear() override;
    void press() override;

private:
    BankSubscriptionItemView(Inject in, const Ref<ui::bank_item_subscription>& clip, Done done);

    /// "buy", "wait" or "get"; with anything else it is still loading.
    void setState(const std::string& state);

    ui::bank_item_subscription& clip_;
    Ref<model::time::ITime> time_;
    Ref<model::timers::ITimers> timers_;
    Ref<model::subscriptions::IBankSubscriptions> subscriptions_;
    const Ref<BankDisplayRewardsContainer> rewards_;
    std::string state_;
};

}  // namespace view::bank
