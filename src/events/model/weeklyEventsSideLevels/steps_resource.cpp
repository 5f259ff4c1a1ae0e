/*
 * Turns an empty counter of tries into a timed wait that ends with a refill. Changes of the
 * counter, of the timer and of the timers' readiness all lead to update(), which compares them
 * with a flag in the settings and starts or ends the wait. A level doesn't take its tries at once:
 * takeCredit() notes them as reserved, and the counter pays when the credit is closed. What an
 * earlier run left reserved is settled by init() before anything listens.
 */
#include "events/model/weeklyEventsSideLevels/steps_resource.h"

#include <algorithm>

#include "datafiles/model/text/live_texts.h"
#include "events/view/weeklyEventsSideLevels/steps_views.h"
#include "services/model/localNotify/local_notify.h"
#include "services/model/timers/timer_views.h"
#include "shop/model/store/buy_wait.h"
#include "social/model/social/shared.h"
#include "utils/text/format.h"
#include "utils/workflow/finally.h"

namespace model::weeklyEventsSideLevels {
namespace {

using inventoryExchange::IPurchaseResult;

// Players' tables have these keys.
constexpr const char* waitingKey = "restoreStarted";
// The sum of the tries in credits that are still open; the counter still holds them too.
constexpr const char* reservedKey = "suspended";

}  // namespace

StepsResourceAsset::StepsResourceAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      limit(getFirstInt("limit")),
      counterName(getFirst("counter")),
      resetTimeout(IntervalUnits::msFromString(getFirst("resetTimeout"))),
      resetTimeoutItem(assetFromStorage<inventory::InventoryItemAssetsList>("resetTimeoutItem")) {}

Ref<Object> StepsResourceFactory::produceAsset(assets::IAssetsContainer& container,
                                               XmlElement& element) {
    const Ref<XmlElement> steps = element.first("Steps");
    if (!steps) throw NoMatchError(format("Steps not found in %s", element.toString()));
    return make<StepsResourceAsset>(container, *steps);
}

// The wait is looked up by the name of the item that ends it, not by the counter's name. The
// initializers read asset_ because the parameter has been moved from by then.
StepsResource::StepsResource(Inject in, Ref<StepsResourceAsset> asset,
                             Ref<settings::ISettingsIO> settings)
    : injector_(in.injector()),
      asset_(std::move(asset)),
      settings_(std::move(settings)),
      storage_(in),
      texts_(in),
      counter_(in.get<profile::IProfile>()->customCoins(asset_->counterName, asset_->limit)),
      timers_(in),
      wait_(timers_->getTimer(asset_->resetTimeoutItem->name())) {}

void StepsResource::init() {
    settleReserved();
    hold(make<ValueHandle>(counter_, "amount", [this](int tries) { amount_->setValue(tries); }));
    amount_->connect(this, [this] { update(); });
    hold(make<ValueHandle>(wait_, "isRunning", [this] { update(); }));
    // update() does nothing before the timers are ready, so it has to be called again at that
    // moment.
    onTriggered(this, timers_->ready(), [this] { update(); });
}

// A level that was under way when the game ended costs its try.
void StepsResource::settleReserved() {
    const int reserved = settings_->readIntDef(reservedKey, 0);
    if (reserved == 0) return;
    const Finally save([step = storage_->beginTransaction(this)] { step->release(); });
    // Takes no more than there is: with 2 reserved and 1 left, 1 is taken, and the reservation
    // still goes to 0.
    counter_->take(std::clamp(reserved, 0, counter_->amount()), make<ResetStepsContext>());
    settings_->writeInt(reservedKey, 0);
}

// A noted wait whose timer has stopped refills the counter; an empty counter with no noted wait
// starts one. In the other cases nothing has to change.
void StepsResource::update() {
    if (!timers_->ready()->triggerValue()) return;
    const bool waiting = settings_->readBoolDef(waitingKey, false);
    if (waiting && !wait_->isRunning()) {
        const Finally save([step = storage_->beginTransaction(this)] { step->release(); });
        // The flag goes first, because setting the amount can lead back here through amount_, and
        // a flag still set would ask for the refill again.
        settings_->deleteKey(waitingKey);
        // This only fills up: with a limit of 5, 3 becomes 5 and 7 stays 7.
        if (counter_->amount() < asset_->limit)
            counter_->setAmount(asset_->limit, make<ResetStepsContext>());
    } else if (!waiting && counter_->amount() == 0) {
        const Finally save([step = storage_->beginTransaction(this)] { step->release(); });
        // A timer that already runs is joined, not started anew. The flag is written after it,
        // since a flag without a running timer means that the wait is over.
        if (!wait_->isRunning()) wait_->restart(asset_->resetTimeout, IntervalUnits::MS);
        settings_->writeBool(waitingKey, true);
    }
}

// With 5 tries and an amount of 1, the reservation becomes 1 and the counter stays at 5. Closing
// the credit brings the reservation back to 0, and the counter goes to 4 only if it is charged.
Ref<profile::ICredit> StepsResource::takeCredit(int amount,
                                                const Ref<journal::IEventContext>& context) {
    if (!counter_->canTake(amount)) return make<profile::NoCredit>();
    settings_->writeInt(reservedKey, settings_->readIntDef(reservedKey, 0) + amount);
    return make<profile::CreditFromFunction>(
        amount, [self = Ref(this), amount, context](bool charged) {
            const Finally save(
                [step = self->storage_->beginTransaction(self.get())] { step->release(); });
            // Subtracts its own share instead of deleting the key, as other credits may be open.
            self->settings_->writeInt(
                reservedKey, std::max(self->settings_->readIntDef(reservedKey, 0) - amount, 0));
            if (charged) self->counter_->take(std::min(amount, self->counter_->amount()), context);
        });
}

Ref<ISuspended> StepsResource::displayToPanel(Button&, Container& container,
                                              ::assets::LocalizableTextField& textField) {
    return injector_.create<view::weeklyEventsSideLevels::StepsResourceDisplay>(
        counter_, wait_, container, textField);
}

// ---- More tries.

bool StepsResource::canRestoreAll(bool fromGameScreen) const {
    return !fromGameScreen && counter_->amount() == 0;
}

Ref<IAsyncResult> StepsResource::restoreAll(bool) {
    return wait_->isRunning() ? sellWait() : tellFull();
}

// Buying only completes the timer. The refill comes from update(), which then finds the flag set
// and no timer running.
Ref<IAsyncResult> StepsResource::sellWait() {
    const auto timeLeft =
        make<timers::TimerText>(injector_.get<time::ITime>(), wait_, toHHMMorMMSS);
    const auto question = make<text::SuperTextItem>(
                              texts_->getText("text", {"spinoff_steps_buy_timer", "description"}))
                              ->envValue("timer", timeLeft);
    const auto bought = make<PromiseResult>();
    store::buyWait(
        injector_, asset_->resetTimeoutItem->itemInstance(), wait_,
        [self = Ref(this)] { self->wait_->complete(); }, question)
        ->handle(nullptr, [bought](IPurchaseResult& purchase) {
            purchase.success() ? bought->complete(&purchase) : bought->error(&purchase);
        });
    return bought;
}

Ref<IAsyncResult> StepsResource::tellFull() {
    const auto text = [this](const char* key) {
        return texts_->getText("text", {"spinoff_steps_full", key});
    };
    const auto title =
        make<text::SuperTextItem>(text("title"))->envConst("amount", counter_->amount());
    return offer(injector_.get<view::IApplicationView>()->windowsQueue(),
                 make<view::weeklyEventsSideLevels::ResetTimeoutItemWindow>(
                     ui::game_powerup_buy_confirm::create(injector_),
                     asset_->resetTimeoutItem->qualityImage(), title, text("description")))
        ->result();
}

void StepsResource::registerNotify(time::ITime& time, localNotify::ILocalNotifyRequest& request) {
    if (!wait_->isRunning()) return;
    request.register_(Priority::MEDIUM, social::sharedText(*texts_, "spinoffResetSteps"),
                      IntervalUnits::MS, wait_->timeLeft(time.ms()));
}

}  // namespace model::weeklyEventsSideLevels
