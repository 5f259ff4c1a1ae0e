#pragma once

#include <functional>
#include <utility>

#include "platform/controls/list.h"
#include "platform/core/context.h"
#include "rewards/model/offers/offer_item.h"
#include "screens/model/display/waiting_window.h"
#include "screens/model/tutorial/tutorial.h"
#include "ui/offer_item.h"
#include "utils/subscribe/subscribe_value.h"
#include "utils/trigger/trigger_listener.h"

namespace view::offers {

using model::offers::IOfferItem;

/// A card of a list that mediators fill, and that the tutorial can lock by what it shows.
class IOfferDIsplayItem : public virtual Object {
public:
    virtual const Value& data() const = 0;
    /// The card takes touches while all that is connected here is true.
    virtual ITriggerSlot& enabledTriggerSlot() = 0;
    /// The subscriber hears of each item that the card gets and loses.
    virtual void registerDataSubscribtional(ISubscriptional* subscriber) = 0;
    virtual void unregisterDataSubscribtional(ISubscriptional* subscriber) = 0;
};

/// The base of cards that mediators fill, whatever they look like. Each new item finds them blank.
class MediatedCard : public ListRow, public IOfferDIsplayItem {
public:
    const Value& data() const override { return ListRow::data(); }
    void setData(const Value& data) override;
    ITriggerSlot& enabledTriggerSlot() override { return *enabled_; }
    void registerDataSubscribtional(ISubscriptional* subscriber) override {
        current_->register_(subscriber);
    }
    void unregisterDataSubscribtional(ISubscriptional* subscriber) override {
        current_->unregister(subscriber);
    }

protected:
    virtual void blank() {}
    const Ref<AndTrigger>& enabled() const { return enabled_; }

private:
    const Ref<SubscribeValue> current_ = make<SubscribeValue>();
    const Ref<AndTrigger> enabled_ = make<AndTrigger>(StaticTrigger::TRUE);
};

/// A mediated card that looks like an offer.
class OfferItemView : public MediatedCard {
public:
    explicit OfferItemView(Inject in) : clip_(ui::offer_item::create(in.injector())) {}
    void init() override;

    ui::offer_item& clipBinding() const { return *clip_; }
    void setData(const Value& data) override;

protected:
    void blank() override;

private:
    const Ref<ui::offer_item> clip_;
};
using IOfferItemView = OfferItemView;

/// Locks a card while the running lesson is about something else.
class OfferItemMediator final : public Mediator, public ISubscriptional {
public:
    explicit OfferItemMediator(Inject in) : card_(in), tutorial_(in) {}
    void init() override;

    void subscribe(const Value& data) override { test(data); }
    void unsubscribe(const Value&) override { test({}); }

protected:
    void onDestroy() override;

private:
    void test(const Value& data);

    Ref<IOfferDIsplayItem> card_;
    Ref<model::tutorial::ITutorial> tutorial_;
    const Ref<Trigger> enabled_ = make<Trigger>(true);
};

/// A card with the title and the picture of an offer item, which a press applies.
class OfferItemCard : public ListRow {
public:
    explicit OfferItemCard(Inject in) : clip_(ui::offer_item::create(in.injector())) {}
    void init() override;

    void setData(const Value& data) override;

protected:
    /// Shows the item. What listens on behalf of `following` ends when the card leaves it.
    virtual void follow(IOfferItem& item, Object* following);
    virtual void press(IOfferItem& item) { item.apply(); }

    const Ref<ui::offer_item> clip_;

private:
    Ref<Object> following_;
    Ref<ISuspended> picture_;
};

/// The card of any offer item: it also shows its price or its state.
class JustOfferItemView final : public OfferItemCard {
public:
    JustOfferItemView(Inject in, std::function<void()> onSuccess)
        : OfferItemCard(in), waiting_(in), onSuccess_(std::move(onSuccess)) {}

protected:
    void follow(IOfferItem& item, Object* following) override;
    void press(IOfferItem& item) override;

private:
    void showState(const model::offers::OfferState* state);

    Ref<model::display::IWaitingWindow> waiting_;
    const std::function<void()> onSuccess_;
};

}  // namespace view::offers
