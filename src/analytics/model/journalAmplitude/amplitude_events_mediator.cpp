#include "analytics/model/journalAmplitude/amplitude_events_mediator.h"

#include <charconv>

#include "level/model/gameStatistic/journal_statistics.h"
#include "level/model/gameStatistic/player_class.h"
#include "platform/core/encoding/json.h"
#include "platform/system/http.h"
#include "platform/system/machine.h"
#include "player/model/profile/profile.h"
#include "services/model/service/transport.h"
#include "shop/model/billing/billing_statistic.h"
#include "utils/date/date.h"
#include "utils/text/format.h"
#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_handler.h"

namespace model::journalAmplitude {
namespace {

/// The service will never take these events.
constexpr int BAD_REQUEST = 400;
constexpr int TOO_LARGE = 413;
constexpr const char* PENDING = "global_data";

/// "6.99 EUR" is 6.99; not-a-number when the text doesn't begin with one.
double numberIn(const std::string& text) {
    double number = NAN;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

/// "2026-07-31 08:05", as the player's clock has it.
std::string wallClock(double utcMs) {
    return format("%0$4:0Y-%0$2:0m-%0$2:0D %0$2:0H:%0$2:0M", Value(Date(utcMs)));
}

}  // namespace

AmplitudeEventsMediator::AmplitudeEventsMediator(Inject in)
    : JournalMediator(in),
      platform_(in),
      connection_(in),
      stream_(in),
      abStatus_(in.optional()),
      clock_(in),
      source_(in.optional()),
      statistics_(in),
      build_(in.value<config::BuildSettings>()) {}

void AmplitudeEventsMediator::onInit() {
    if (source_) {
        onTriggered(this, source_->ready(), [this] {
            const auto orNull = [](const std::string& text) {
                return text.empty() ? Value(nullptr) : Value(text);
            };
            update({{"af_status", orNull(source_->afStatus())},
                    {"media_source", orNull(source_->mediaSource())}});
        });
    }
    injector().get<gameStatistic::IPlayerClass>()->className().connectNow(
        this, [this](const std::string& name, const std::string&) {
            update({{"player_class", name}});
        });
    injector().get<billing::IBillingStatistic>()->ordersAmount().connectNow(
        this, [this](int count, int) {
            update({{"n_purchases", count}});
        });
    onTriggered(this, connection_->ready(), [this] { startJournal(); });
}

void AmplitudeEventsMediator::startJournal() {
    if (connection_->isNewUser()) {
        update({{"First session date", wallClock(clock_->ms())}});
        trace("New User");
    }
    update({{"user_id", connection_->userLogin()},
            {"is first session", connection_->isNewUser()},
            {"ab_status", abStatus_ ? Value(abStatus_->asQueryString()) : Value(nullptr)},
            {"days_after_install", statistics_->daysAfterInstall()},
            {"daily_bonus_days", statistics_->dailyBonusDays()},
            {"total_times_win", statistics_->totalTimesWin()},
            {"total_times_lose", statistics_->totalTimesLose()}});
    update(statistics_->itemsData()->fields());
    statistics_->totalTimesWinChanged.add(this, [this](int count) {
        update({{"total_times_win", count}});
    });
    statistics_->totalTimesLoseChanged.add(this, [this](int count) {
        update({{"total_times_lose", count}});
    });
    statistics_->itemsDataChanged.add(
        this, [this](const Ref<ValueRecord>& items) { update(items->fields()); });
    trace("New session");
    hold(make<TriggerHandler>(connection_->ready(), [this](bool) { send(); }));
}

// ---- What is told.

void AmplitudeEventsMediator::onCoinsChanged(const CoinsChange& coins) {
    update({{"coins " + coins.currency->name(), coins.current}});
}

void AmplitudeEventsMediator::onLevelup(int, int current) {
    update({{"level", current}});
}

void AmplitudeEventsMediator::onHealthChanged(int, int current) {
    update({{"health", current}});
}

void AmplitudeEventsMediator::onUnlimitedHealthChanged(bool unlimited) {
    update({{"unlimited_health", unlimited}});
}

void AmplitudeEventsMediator::onBankItemProduced(const bank::IBankTransaction& transaction,
                                                 const ValueRecord*) {
    const bank::IBankProductView& product = *transaction.bankItem;
    const bank::VirtualPrice virtualPrice = product.virtualPrice();
    const auto args = make<ValueRecord>(transaction.additionalArgs->fields());
    // Whoever has the token could claim the purchase.
    args->remove("purchaseToken");
    trace("Bank purchase", {{"productId", product.productId()},
                            {"price ", numberIn(priceOf(product))},
                            {"quantity", 1},
                            {"currency", product.currency()->render()},
                            {"virtualPrice", virtualPrice.price},
                            {"virtualCurrency", virtualPrice.currency},
                            {"args", toJson(args)}});
}

void AmplitudeEventsMediator::onGameCompleted(const CompletedGame& game) {
    if (!game.level->levelInfo().amplitudeSendEvent()) return;
    Fields fields = {{"level", game.level->index()},
                     {"seq", game.level->sequenceId()},
                     {"succes", game.result->success()},
                     {"rank", game.rank},
                     {"times_played_before", game.timesPlayedBefore},
                     {"result", game.result->name()},
                     {"progress", game.progress},
                     {"moves_left", game.movesLeft},
                     {"additional_moves_bought", game.additionalMovesBought},
                     {"coins_gained", game.coinsGained},
                     {"special_coins_gained", game.specialCoinsGained}};
    for (const auto& [type, name] : match3::Names<match3::BonusType>::all) {
        fields.emplace_back(std::string(name) + "_used", game.statistic->powerupsUsed(type));
    }
    trace("Game completed", std::move(fields));
}

// ---- How it gets there.

void AmplitudeEventsMediator::update(const Fields& properties) {
    const Value stored = parseJson(settings().readStringDef(PENDING, "{}"));
    const auto pending = stored.record() ? Ref(stored.record()) : make<ValueRecord>();
    for (const auto& [name, value] : properties) pending->set(name, value);
    settings().writeString(PENDING, toJson(pending));
}

void AmplitudeEventsMediator::trace(const std::string& event, Fields properties) {
    const Value pending = parseJson(settings().readStringDef(PENDING, "{}"));
    stream_->applyEvent(event, make<ValueRecord>(std::move(properties)), pending.record());
    settings().writeString(PENDING, "{}");
    send();
}

void AmplitudeEventsMediator::send() {
    const auto batch = stream_->events().recieve();
    if (!connection_->ready()->triggerValue() || sending_ || batch.empty()) return;
    sending_ = true;
    Http::send(HttpRequest::postForm(build_.analyticsServer + "/httpapi",
                                     {{"api_key", build_.analyticsKey}, {"event", batchOf(batch)}}),
               this, [this, batch](const HttpReply& reply) {
                   sending_ = false;
                   if (reply.succeeded()) {
                       stream_->events().remove(batch);
                       send();
                   } else if (reply.status == BAD_REQUEST || reply.status == TOO_LARGE) {
                       stream_->events().refuse(batch);
                   }
                   // What is left goes along with the next event.
               });
}

std::string AmplitudeEventsMediator::batchOf(const journalMobile::JournalItems& events) const {
    const std::vector<std::string> languages = machine::preferredLanguages();
    std::vector<Value> list;
    for (const Ref<journalMobile::IJournalItem>& each : events) {
        const auto event = make<ValueRecord>(each->body->fields());
        event->set("user_id", connection_->userLogin());
        event->set("language", languages.empty() ? "" : languages.front());
        event->set("ip", "$remote");
        event->set("platform", platform_->name());
        event->set("os_name", machine::operatingSystem());
        list.push_back(event);
    }
    return toJson(Value::makeList(std::move(list)));
}

void JournalAmplitudeDevice::configure() {
    const std::string server = injector().value<config::BuildSettings>().analyticsServer;
    if (!service::keepsSecrets(server)) {
        throw Error("The analytics service's address must begin with https://");
    }
    map<IAmplitudeEventsStream>().toSingleton();
    mediator<profile::IProfileView, AmplitudeEventsMediator>();
}

}  // namespace model::journalAmplitude
