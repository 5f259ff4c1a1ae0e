/*
 * Keeps the run of daily bonuses and shows the player the ones that wait for him. When the tasks
 * for entering a screen are requested, a command claims today's bonus if the server's status has
 * expired, and registers itself for the home screen, where it opens the window. The days that wait
 * are one saved text: `giveDaily()` appends to it, `take()` removes the first after handing out
 * its goods, and `containsBonus()` follows it. `init()` has to load the items before that text can
 * be read, because their number limits which days count.
 */
#include "rewards/model/offersDaily/daily.h"

#include "data/ui.h"
#include "datafiles/model/text/text_storage.h"
#include "home/view/home/home_view.h"
#include "player/model/inventory/inventory_item_asset.h"
#include "rewards/view/offersDaily/daily_window.h"
#include "screens/model/display/waiting_window.h"
#include "screens/model/displayScreen/screen_enter_tasks.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/settings/typed_settings.h"
#include "services/model/variables/variables.h"
#include "social/model/gifts/gifts.h"
#include "utils/async/async_flow.h"
#include "utils/async/async_results.h"
#include "utils/functional/converters.h"
#include "utils/trigger/on_triggered.h"
#include "utils/workflow/finally.h"

namespace model::offersDaily {
namespace {

/// "3", or "3,4" when more than one day waits. The key has this spelling in players' tables.
constexpr const char* CURRENT_DAY = "cyrrent_day";
/// So long the player's way home waits for the server.
constexpr int CLAIM_TIMEOUT_MS = 3000;

class DailyContext final : public journal::IEventContext {
public:
    // The `day` field gets the name of the item, not its number in the run.
    explicit DailyContext(const std::string& item)
        : IEventContext("daily_bonus", {{"day", item}}) {}
};

/// When the server's last word has run out, asks it for today's bonus. At home the bonus is shown.
class ShowDailyBonus final : public Command, public IAsyncQueueTask {
public:
    explicit ShowDailyBonus(Inject in)
        : injector_(in.injector()), request_(in), daily_(in), gifts_(in), clock_(in) {}

    void execute() override {
        // While the status still has time left nothing is asked, and `claimed_` keeps its initial
        // success. A claim is set up before the task is registered, so `start()` finds the right
        // result to wait for.
        if (daily_->resource().timer()->timeLeft(clock_->ms()) <= 0) claim();
        request_->register_<view::HomeView>(this);
    }

    int priority() const override { return 10; }
    void start(const Ref<ISuspended>& done) override {
        // Success and failure reach the same handler, which ignores its arguments: `show()`
        // decides by the state of `Daily` alone. So a day left from an earlier visit is shown even
        // if today's claim has failed.
        make<AsyncResultWithTimeout>(claimed_, CLAIM_TIMEOUT_MS)
            ->handle(nullptr, [self = Ref(this), done](auto&&...) {
                // He may have left his home meanwhile. The bonus waits for his return.
                self->isAtHome() ? self->show(done) : done->release();
            });
    }

private:
    void claim() {
        const auto idle = [](const Ref<ITrigger>& working) {
            return AsyncResult::onTriggered(true, notTrue(working));
        };
        service::IResourceWithExpire& status = daily_->resource();
        status.update();
        // The steps run one after another: wait until the status is no longer being fetched, ask
        // for the bonus if one is enabled, then fetch the gifts. A step that can't go on returns a
        // faulted result, so the handler below gets an error.
        claimed_ = make<AsyncFlow>(idle(status.working()))
                       ->then(this,
                              [this](const Value&) -> Value {
                                  if (!daily_->resource().enabled()->triggerValue()) {
                                      return Ref<IAsyncResult>(FaultedAsyncResult::ERROR);
                                  }
                                  return daily_->recieveDaily();
                              })
                       ->then(this, [this, idle](const Value& agreed) -> Value {
                           if (!agreed.toBool()) {
                               return Ref<IAsyncResult>(FaultedAsyncResult::ERROR);
                           }
                           // The day arrives with the gifts, so the claim isn't over until they
                           // have been fetched. Otherwise `show()` could look before the day is in
                           // the list.
                           gifts_->update();
                           return idle(gifts_->busy());
                       });
        // After a successful claim the status fetched above is out of date, so it is asked for
        // again. The captured `self` keeps the command alive until then.
        claimed_->handle(this, [this, self = Ref(this)](const Value& error, const Value&) {
            if (error.isNone()) daily_->resource().update();
        });
    }

    bool isAtHome() const {
        return dynamic_cast<view::HomeView*>(
            injector_.get<view::IApplicationView>()->activeScreen());
    }

    // Each way out has to release `done`, or the queue of tasks would stay blocked.
    void show(const Ref<ISuspended>& done) {
        if (!daily_->ready()->triggerValue() || !daily_->containsBonus()->triggerValue()) {
            return done->release();
        }
        auto& queue = injector_.get<view::IApplicationView>()->windowsQueue();
        view::offer(queue, injector_.create<view::offersDaily::OfferDailyView>())
            ->result()
            ->handle(nullptr, [self = Ref(this), &queue, done](const Value&, const Value& result) {
                // A bonus that he left behind on another day comes first; once it is taken, the
                // next one has its turn.
                const bool taken = result == view::WindowResult::SUCCESS;
                // Waits for the other windows, such as the one with the goods, to close. With
                // "3,4" waiting, taking 3 leaves "4" and `show()` opens again; taking 4 empties
                // the list, and the next `show()` releases `done`. A bonus that isn't taken stays
                // in the list and ends the round.
                onTriggered(nullptr, notTrue(queue.hasWindows()),
                            [self, taken, done] { taken ? self->show(done) : done->release(); });
            });
    }

    Injector& injector_;
    Ref<displayScreen::IScreenEnterTasksRequest> request_;
    Ref<IDaily> daily_;
    Ref<gifts::IGifts> gifts_;
    Ref<time::ITime> clock_;
    Ref<IAsyncResult> claimed_ = SuccessedAsyncResult::TRUE;
};

}  // namespace

Daily::Daily(Inject in)
    : injector_(in.injector()),
      service_(in),
      settings_(in),
      variables_(in.named(VARIABLES_GROUP)),
      storage_(in),
      clock_(in),
      drop_(in) {}

void Daily::init() {
    const auto offers = injector_.get<offers::OfferAssetsList>();
    // Without such an offer the run has no days, and `waitingDays()` then drops whatever is saved.
    if (offers->hasAsset("daily")) items_ = offers->getOfferAsset("daily")->items->list();

    counter_ = make<daily::DailyCounter>(
        make<settings::SettingsWithPrefix>(settings_, "daily_"), *clock_, IntervalUnits::DAY,
        static_cast<int>(items_.size()));
    counter_->applyBonus();

    // Must follow the loading of the items: with none loaded, a saved day would be out of range
    // and the trigger would stay off.
    containsBonus_->setTriggerValue(dayOrder() > 0);
    resource_ = make<service::ResourceWithExpire>(
        service_->resource("client/daily/status"), "canGive", "expireTime",
        make<settings::SettingsFromSettingsKey>(settings_, "resource"), clock_);
    ready_ = make<AndTrigger>(resource_->ready(), display_);
}

// Days outside the run are skipped on reading: with five items, "3,9,4" gives 3 and 4. The saved
// text keeps the 9 until `setWaitingDays()` next writes the filtered list.
std::vector<int> Daily::waitingDays() const {
    std::vector<int> days;
    for (const std::string& each :
         split(variables_->readStringDef(CURRENT_DAY, ""), ",", SIZE_MAX)) {
        const int day = Value(each).toInt();
        if (day > 0 && day <= static_cast<int>(items_.size())) days.push_back(day);
    }
    return days;
}

void Daily::setWaitingDays(const std::vector<int>& days) {
    std::string text;
    for (const int each : days) text += (text.empty() ? "" : ",") + std::to_string(each);
    variables_->write(CURRENT_DAY, text.empty() ? Value() : text);
    // Read back from what was just written, so that a day out of range doesn't turn the trigger
    // on.
    containsBonus_->setTriggerValue(dayOrder() > 0);
}

int Daily::dayOrder() const {
    const std::vector<int> days = waitingDays();
    return days.empty() ? 0 : days.front();
}

Ref<IAsyncResult> Daily::recieveDaily() {
    const auto reply = make<service::ServiceAsyncResult>(
        service_->resource("client/daily/recieve")->post());
    // An answer without a result counts as a refusal, not as an error. The list of waiting days
    // isn't touched here.
    return make<MappedAsyncResult>(reply, [](const Value& answer) {
        const ValueRecord* result = service::resultOf(answer);
        return Value(result && result->get("success").toBool());
    });
}

// The same day may stand in the list twice; each entry is then taken on its own.
void Daily::giveDaily(int order) {
    std::vector<int> days = waitingDays();
    days.push_back(order);
    setWaitingDays(days);
}

std::vector<DailyBonus> Daily::list() const {
    std::vector<DailyBonus> days;
    for (const Ref<offers::OfferItemAsset>& each : items_) {
        const int day = static_cast<int>(days.size()) + 1;
        // With day 3 next, days 1 and 2 are completed, 3 is active and the later ones are not
        // active. With none waiting the order is 0, which is below each day, so the whole run is
        // not active.
        days.push_back({each, day, DailyBonusState::byDay(day, dayOrder())});
    }
    return days;
}

void Daily::take(const DailyBonus& day) {
    std::vector<int> days = waitingDays();
    // Only the first waiting day can be taken. A second call for a day already taken finds another
    // one in front, or none, and gives nothing.
    if (days.empty() || days.front() != day.dayIndex) return;
    {
        // The goods, and that they are given, are saved as one step.
        const auto together = storage_->beginTransaction(this);
        // Releases the transaction on leaving the block, also when something in it throws.
        const Finally save([&] { together->release(); });
        const auto goods = day.item->purchaseItem();
        drop_->displayDropWindow(make<DailyContext>(day.item->name()),
                                 {make<drop::DropSourceInfoFromInventoryItem>(goods)});
        injector_.get<offers::IOffers>()->log(offers::OfferType::OTHER, day.item->name(),
                                              goods->name());
        days.erase(days.begin());
        setWaitingDays(days);
    }
    // Outside the block above, so the bonus is given and its transaction released before any
    // purchase begins.
    if (!subscriptionBonus) return;
    const auto patience =
        data::Ui::waiting_notification_line_description_text(*injector_.get<text::ITextStorage>());
    subscriptionBonus->requestPurchase(
        injector_.get<display::IWaitingWindow>()->toSuspendable(patience));
}

void OffersDailyConfig::configure() {
    Config::configure<gifts::GiftsConfig>();
    map<IDaily>().toSingleton();
    // The constructor of `Daily` asks for its variables by this same name, so both have to use the
    // constant.
    variables::VariablesProvider::mapToInjector(injector(), Daily::VARIABLES_GROUP);
    command<displayScreen::NtfRequestScreenEnterTasks, ShowDailyBonus>();
}

}  // namespace model::offersDaily
