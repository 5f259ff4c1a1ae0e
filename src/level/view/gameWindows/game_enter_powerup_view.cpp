#include "level/view/gameWindows/game_enter_powerup_view.h"

#include <algorithm>
#include <vector>

#include "data/dialogs.h"
#include "player/model/inventoryExchange/inventory_exchange.h"
#include "screens/model/tutorialTip/advice.h"
#include "screens/utils/tween/act.h"
#include "screens/utils/tween/track.h"
#include "ui/game_enter_window_powerup.h"

namespace view::gameWindows {

/// Several motions of a slot's parts that play together, once.
class SlotAnimation final : public IAnimatable {
public:
    struct Motion {
        Weak<DisplayObject> target;
        void (DisplayObject::*set)(double);
        Ref<const ITrackAnimation> track;
    };

    explicit SlotAnimation(std::vector<Motion> motions) : motions_(std::move(motions)) {
        for (const Motion& each : motions_)
            duration_ = std::max(duration_, each.track->overallDuration());
        time_ = duration_;
    }

    void enableOnce() { show(0); }
    void jumpToEnd() { show(duration_); }
    void advanceTime(double seconds) override {
        if (time_ < duration_) show(time_ + seconds);
    }

private:
    void show(double time) {
        time_ = time;
        for (const Motion& each : motions_) {
            if (each.target) (each.target.get()->*each.set)(each.track->getRatio(time));
        }
    }

    const std::vector<Motion> motions_;
    double duration_ = 0;
    double time_ = 0;
};

namespace {

/// The tile pops up and rocks, and then its badge follows.
Ref<SlotAnimation> GameEnterPowerupAnimation(const ui::game_enter_window_powerup& slot,
                                             int position) {
    using namespace easing;
    const auto scale = &DisplayObject::setScale, turn = &DisplayObject::setRotation;
    const double d = 0.1 * position;
    return make<SlotAnimation>(std::vector<SlotAnimation::Motion>{
        {slot.bg(), scale,
         track(0, {{0.3 + d, 0}, {0.3, 1.1, easeOutBack}, {0.5, 1, easeOutBack}})},
        {slot.bg(), turn, track(0, {{0.6 + d, 0}, {0.3, -0.35, easeOut}, {0.3, 0.1}, {0.1, 0}})},
        {slot.iconContainer(), scale,
         track(0, {{0.3 + d, 0}, {0.3, 1.1, easeOutBack}, {0.4, 1, easeOutBack}})},
        {slot.iconContainer(), turn,
         track(0, {{0.5 + d, 0}, {0.25, 0.075, easeOut}, {0.25, -0.05}, {0.1, 0, easeOut}})},
        {slot.additionalButton(), scale,
         track(0, {{0.8 + d, 0}, {0.3, 1.2, easeOutBack}, {0.5, 1, easeOutBack}})},
    });
}

/// The tick swings in.
Ref<SlotAnimation> GameEnterPowerupActivateAnimation(DisplayObject* mark) {
    using namespace easing;
    return make<SlotAnimation>(std::vector<SlotAnimation::Motion>{
        {mark, &DisplayObject::setScale, track(1.6, {{0.4, 0.85, easeIn}, {0.1, 1, easeIn}})},
        {mark, &DisplayObject::setRotation, track(3, {{0.5, 0, easeOut}})},
        {mark, &DisplayObject::setAlpha, track(0, {{0.5, 1, easeIn}})},
    });
}

}  // namespace

GameEnterPowerupView::GameEnterPowerupView(Inject in, Ref<model::offers::OfferItemAsset> offered,
                                           int position)
    : clip_(ui::game_enter_window_powerup::create(in.injector())),
      asset_(std::move(offered)),
      item_(asset_->displayItem()->itemInstance()),
      position_(position) {}

void GameEnterPowerupView::init() {
    setName("#slot_" + item_->asset()->name());
    addChild(clip_->clip());
    clip_->icon()->showChild(item_->asset()->name());
    // All of the slot is one button.
    clip_->additionalButton()->setTouchable(false);
}

DisplayObject* GameEnterPowerupView::hitTest(const Point& point) {
    return isLockedByTutorial()->triggerValue() ? nullptr : LayoutGroup::hitTest(point);
}

// ---- Its mediator.

GameEnterPowerupMediator::GameEnterPowerupMediator(Inject in)
    : injector_(in.injector()),
      view_(in),
      state_(in),
      settings_(in),
      clock_(in.named(APPLICATION_CLOCK)) {}
GameEnterPowerupMediator::~GameEnterPowerupMediator() = default;

void GameEnterPowerupMediator::init() {
    using namespace model::inventoryExchange;
    const ui::game_enter_window_powerup& clip = view_->clip();
    const Ref<SlotAnimation> entry = GameEnterPowerupAnimation(clip, view_->animationDelay());
    hold(make<SuspendedAnimatable>(clock_, entry));
    entry->enableOnce();
    marking_ = GameEnterPowerupActivateAnimation(clip.selectedButton());
    hold(make<SuspendedAnimatable>(clock_, marking_));

    view_->item().propertyChangedSignal().add(this, [this] { update(); });
    state_->propertyChangedSignal().add(this, [this] { update(); });
    update();

    clip.itemButton()->clicked.add(this, [this] { tapped(); });
    // What is bought here is meant for this level.
    injector_.get<NtfInventoryItemBuySuccess>()->add(
        this, [this](IInventoryItemBuySuccess& bought) {
            if (bought.inventoryItem() == view_->asset().purchaseItem())
                state_->setAsActive(*view_->item().asset());
        });
}

void GameEnterPowerupMediator::update() {
    const ui::game_enter_window_powerup& clip = view_->clip();
    const model::inventory::IInventoryItem& item = view_->item();
    const bool open = !item.locked();
    const bool owned = item.amount() > 0;
    const bool marked = state_->isActive(*item.asset());
    clip.icon()->setVisible(open);
    clip.lockIcon()->setVisible(!open);
    clip.buyButton()->setVisible(open && !owned);
    clip.selectedButton()->setVisible(open && owned);
    clip.selectedButton()->setSelected(marked);
    clip.amountText()->setVisible(open && owned && !marked);
    clip.amountText()->setText(std::to_string(item.amount()));

    // A mark swings in once, not again in each window that shows it.
    const std::string seen = "powerupSelected_" + item.asset()->name();
    if (!marked) {
        marking_->jumpToEnd();
        settings_->deleteKey(seen);
    } else if (!settings_->readBoolDef(seen, false)) {
        marking_->enableOnce();
        settings_->writeBool(seen, true);
    }
}

void GameEnterPowerupMediator::tapped() {
    const model::inventory::InventoryItemAsset& booster = *view_->item().asset();
    if (view_->item().locked()) {
        injector_.get<model::tutorialTip::IAdvice>()->advise(data::Dialogs::ItemLevelLockedFault);
    } else if (view_->item().amount() > 0) {
        state_->isActive(booster) ? state_->removeFroActive(booster) : state_->setAsActive(booster);
    } else if (const auto sold = view_->asset().purchaseItem()) {
        sold->itemInstance()->buy(*injector_.get<model::inventory::IInventoryExchange>(), 1);
    }
}

}  // namespace view::gameWindows
