/*
 * Keeps what the game knows about its surroundings: settings from the server, the player's rough
 * place and the address of the hosting page. The first two are stored in the local settings, so a
 * later start can use them before a new answer comes. The page's address is taken apart once, in
 * the constructor. Malformed input is caught here and leaves empty or earlier values behind.
 */
#include "services/model/platform/client.h"

#include <algorithm>

#include "platform/core/encoding/json.h"
#include "services/config/build_settings.h"
#include "services/model/platform/fetch.h"
#include "services/model/time/pause.h"
#include "utils/date/interval_units.h"
#include "utils/text/format.h"

namespace model::platform {
namespace {

constexpr const char* ENVIRONMENT = "env";
constexpr const char* LAST_UPDATE = "lastupdate";
constexpr const char* PLACES[] = {"country", "regionName", "city"};

// Never gives null: broken JSON, and JSON that isn't a record, such as "[1]", both become an empty
// record.
Ref<ValueRecord> recordOf(const std::string& json) {
    try {
        const Value value = parseJson(json);
        if (value.record()) return value.record();
    } catch (const DataError&) {
    }
    return make<ValueRecord>();
}

}  // namespace

// `values_` is read through `settings_`, which therefore has to be declared before it.
ClientEnvironment::ClientEnvironment(Inject in)
    : settings_(in), logger_(in), values_(recordOf(settings_->readStringDef(ENVIRONMENT, "{}"))) {}

void ClientEnvironment::updateFromServer(const Value& environment) {
    logger_->debug("update {0} ", {make<JsonObject>(environment)});
    const std::string json = toJson(environment);
    settings_->writeString(ENVIRONMENT, json);
    // The values are read back from the text that was stored, so this run sees the same as the
    // next start will. They are replaced before `changed` is sent, so listeners already read the
    // new ones.
    values_ = recordOf(json);
    changed.dispatch();
}

ClientLocation::ClientLocation(Inject in)
    : settings_(in),
      logger_(in),
      time_(in),
      service_(in.optional().value<config::BuildSettings>().geolocation) {}

void ClientLocation::init() {
    // All three keys have to be there. With a country and a city but no region, the place is asked
    // for again.
    const bool known =
        std::ranges::all_of(PLACES, [this](const char* key) { return settings_->hasKey(key); });
    const bool outdated = time::isPauseOver(*time_, settings_->readFloatDef(LAST_UPDATE, 0),
                                            IntervalUnits::DAY->toMS(7));
    // A stored place is good enough to go on with, even an outdated one, which is then renewed in
    // the background. Without a service nothing will come, so nobody should wait. Only an unknown
    // place with a service keeps `ready` waiting for the answer.
    if (known || service_.empty()) ready_->release();
    if (!service_.empty() && (!known || outdated)) {
        ask(service_ + "/json?fields=country,regionName,city");
    }
}

std::string ClientLocation::stored(const std::string& key) const {
    const std::string value = settings_->readStringDef(key, "");
    return value.empty() ? "unknown" : value;
}

void ClientLocation::ask(const std::string& address) {
    constexpr double limitMs = 15'000;
    fetch(address, {}, limitMs)->handle(this, [this](const Value& error, const Value& reply) {
        if (error.isNone()) {
            take(reply.text());
        } else {
            logger_->warn("Geodata not found {0}", {error});
        }
        // Released after a failure too, or those who wait for the place would wait for good.
        // `take` catches its own decoding errors, so a broken reply also gets here.
        ready_->release();
    });
}

void ClientLocation::take(const std::string& reply) {
    try {
        const Value places = parseJson(reply);
        if (!places.record()) throw DataError("Not a record");
        for (const char* key : PLACES) settings_->write(key, places.record()->get(key));
        // The time is written only after a reply that could be read, so a failed attempt doesn't
        // put off the next one by a week.
        settings_->writeFloat(LAST_UPDATE, time_->ms());
    } catch (const DataError&) {
        logger_->warn("Decode error: {0}", {reply});
    }
}

ApplicationLocation::ApplicationLocation(Ref<ILogger> logger, HostingPage page)
    : page_(std::move(page)) {
    try {
        // The first character is the question mark: "?level=3" is decoded as "level=3". A query
        // that can't be decoded leaves the variables empty.
        if (!page_.query.empty()) variables_ = decodeUrlVariables(page_.query.substr(1));
    } catch (const DataError&) {
        logger->warn("URL information not resolved");
    }
    const auto orNull = [](const std::string& text) {
        return text.empty() ? Value(nullptr) : Value(text);
    };
    logger->info("Внешнее имя: {0}", {orNull(page_.id)});
    logger->info("Домен: {0}", {orNull(page_.domain)});
    logger->info("Путь: {0}", {orNull(page_.path)});
    std::string list = "URL параметры:";
    // Pages hand over sessions and keys as parameters, so only the names are logged.
    for (const auto& [name, value] : variables_) list += format("\n> %s = ***", name);
    logger->info("{0}", {variables_.empty() ? "URL параметры отсутствуют" : list});
}

std::optional<std::string> ApplicationLocation::getQueryVariable(const std::string& name) const {
    const auto found = std::ranges::find(variables_, name, &UrlVariables::value_type::first);
    // An absent name gives an empty optional, which differs from a parameter that is there with an
    // empty value.
    if (found == variables_.end()) return {};
    return found->second;
}

}  // namespace model::platform
