/*
 * Stores records in a file cache and posts the oldest of them at intervals while the login holds.
 * The reply decides about a batch: it is removed, refused, or left as it is for the next tick.
 * Errors that can't reach the server now bypass the cache and go out as single reports.
 */
#include "analytics/model/journalMobile/mobile_journal_log.h"

#include "platform/core/encoding/json.h"
#include "platform/core/time.h"
#include "utils/trigger/trigger_handler.h"
#include "utils/trigger/trigger_listener.h"

namespace model::journalMobile {
namespace {

constexpr double SEND_PERIOD = 5000;

}  // namespace

MobileJournalLog::MobileJournalLog(Inject in)
    : service_(in), reports_(in), profile_(in), version_(in), platform_(in), logger_(in) {}

void MobileJournalLog::init() {
    // Without records_ log does nothing, and no timer is set that could call sendBatch.
    if (version_->developerMode) return;
    records_ = make<FileCache>("journal.data", *platform_, logger_);
    const auto loggedIn = allTrue(service_->loginSuccess(), notTrue(service_->loginError()));
    hold(make<TriggerHandler>(loggedIn, [this](bool value) {
        if (value) {
            timer_ = Timers::every(this, SEND_PERIOD, [this] { sendBatch(); });
        } else if (timer_) {
            timer_->release();
        }
    }));
}

void MobileJournalLog::log(const std::string& target, std::vector<ValueRecord::Field> body) {
    if (!records_) return;
    const auto record = make<ValueRecord>(std::move(body));
    // Decided before the meta fields are added, so a report that falls back to the whole record as
    // its stack doesn't contain them.
    if (target == "error" && !reachesServer()) return report(record);
    record->set("meta_client_version", version_->buildNumber);
    record->set("meta_local_time", TimeSource::current().utcMs());
    record->set("meta_platform", platform_->name());
    // The item encodes the record as it is made, so the meta fields have to be in it by now.
    records_->push(target, record);
}

bool MobileJournalLog::reachesServer() const {
    return service_->loginSuccess()->triggerValue() && !service_->loginError()->triggerValue() &&
           service_->connectionStatus()->triggerValue() && profile_->readyStatus()->triggerValue();
}

void MobileJournalLog::report(const Ref<ValueRecord>& error) {
    const auto field = [&](const char* name, const std::string& otherwise) {
        const Value* found = error->find(name);
        return found ? found->toText() : otherwise;
    };
    reports_->sendErrorRaw(field("message", ""), field("name", ""), field("stack", toJson(error)));
}

void MobileJournalLog::sendBatch() {
    // The items stay in the cache until the reply, so a second request meanwhile would send the
    // same ones twice.
    if (sending_ || records_->size() == 0) return;
    const JournalItems batch = records_->recieve();
    std::vector<Value> items;
    for (const Ref<IJournalItem>& each : batch) {
        items.push_back(Value::makeRecord({{"event", each->target}, {"body", each->body}}));
    }
    sending_ = true;
    const auto query = service_->resource("log")->post()->bodyJSON(
        Value::makeRecord({{"items", Value::makeList(std::move(items))}}));
    make<service::ServiceAsyncResult>(query)->handle(
        this, [this, batch](const Value& error, const Value& reply) {
            sending_ = false;
            const ValueRecord* envelope = error.isNone() ? reply.record() : nullptr;
            // No usable reply says nothing about the items: they stay and this is not counted as a
            // refusal. Only a reply with an "error" of its own is.
            if (!envelope) return;
            envelope->get("error").isNone() ? records_->remove(batch) : records_->refuse(batch);
        });
}

}  // namespace model::journalMobile
