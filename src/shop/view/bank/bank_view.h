#pragma once

#include <vector>

#include "rewards/model/offersDiscount/discounts.h"
#include "rewards/view/offers/offer_view.h"
#include "shop/view/bank/bank_cards.h"
#include "ui/bank_item_more.h"

namespace view::bank {

/// Shows the cards that don't fit into the folded window.
class BankUnfoldButton final : public Container, public IBankAnimatedItem {
public:
    explicit BankUnfoldButton(Ref<ui::bank_item_more> clip) : clip_(std::move(clip)) {
        addChild(clip_->clip());
    }

    Signal<Button&>& clicked() const { return clip_->offer_button()->clicked; }
    DisplayObject* itemView() override { return clip_->offer_button(); }

private:
    const Ref<ui::bank_item_more> clip_;
};

/// Stands the cards in columns: one tall card, or two small ones. Folded, the window has three
/// columns, and in the fourth one small card above the button that unfolds it. The cards pop up one
/// after another, and shrink away the same way.
class BankWindowLayout final : public Layout {
public:
    BankWindowLayout(Ref<BankUnfoldButton> more, Ref<Clock> clock)
        : more_(std::move(more)), clock_(std::move(clock)) {}

    void unfold();
    /// Lets the cards go, and releases the handle when they are gone.
    void release(const Ref<ISuspended>& handle);

    Result layout(const Items& items, const ViewPort& port) override;

private:
    void popUp(const Items& items);

    const Ref<BankUnfoldButton> more_;
    const Ref<Clock> clock_;
    bool folded_ = true;
    std::vector<Weak<IBankAnimatedItem>> shown_;
};

/// Where crystals are bought: the discounts that run, and all that the store sells.
class BankView final : public offers::OfferView, public IWindowWithTouchOut {
public:
    explicit BankView(Inject in) : OfferView(in) {}
    void init() override;

    /// The window shall close with that result, but the cards first.
    Signal<const Value&> exitSignal;

    void touchOutOfWindow() override { exitSignal.dispatch(WindowResult::CLOSE); }
    bool backButtonClicked() override {
        exitSignal.dispatch(WindowResult::CLOSE);
        return true;
    }

protected:
    std::string factoryIDFunction(const Value& item) const override;
};

/// Fills the window, and closes it when there is nothing to sell or something was bought.
class BankMediator final : public Mediator {
public:
    explicit BankMediator(Inject in);
    void init() override;

private:
    void fill(const Value& products);
    void leave(const Value& result);

    Injector& injector_;
    Ref<BankView> view_;
    Ref<model::bank::IBank> bank_;
    Ref<model::offersDiscount::IDiscounts> discounts_;
    Ref<model::display::IWaitingWindow> waiting_;
    Ref<model::display::IErrorMessage> errors_;
    Ref<model::text::ITextStorage> texts_;
    const Ref<ViewedArrayList> products_ = make<ViewedArrayList>();
    Ref<BankUnfoldButton> more_;
    Ref<BankWindowLayout> layout_;
    bool leaving_ = false;
};

}  // namespace view::bank
