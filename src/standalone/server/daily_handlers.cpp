#include "platform/core/encoding/json.h"
#include "standalone/server/handlers.h"
#include "standalone/server/local_day.h"

namespace standalone {
namespace {

constexpr int RUN_LENGTH = 7;

/// Once for each day that is later than the last one.
bool isDue(LocalServer& server) {
    const Value last = server.shelf("daily").get("day");
    return last.isUndefined() || LocalDay().number > last.toNumber();
}

/// Its result holds as long as nothing can change it.
Value tellStatus(LocalServer& server) {
    const bool due = isDue(server);
    return Value::makeRecord({{"canGive", due}, {"expireTime", due ? 0 : LocalDay().leftMs}});
}

/// The day of the run goes to the gifts. After a missed day the run begins anew.
Value claim(LocalServer& server) {
    if (!isDue(server)) return Value::makeRecord({{"success", false}});
    ValueRecord& daily = server.shelf("daily");
    const double today = LocalDay().number;
    const bool goesOn = daily.get("day").toNumber() == today - 1;
    const int order = goesOn ? daily.get("order").toInt() % RUN_LENGTH + 1 : 1;
    daily.set("day", today);
    daily.set("order", order);
    const std::string id = "daily-" + Value(today).toText();
    server.shelf("gifts").set(
        id, Value::makeRecord({{"meta_id", id},
                               {"source_type", "friend"},
                               {"source", R"({"key": "offline", "name": "friend_baker"})"},
                               {"type", "daily_bonus"},
                               {"data", toJson(Value::makeRecord({{"order", order}}))}}));
    return Value::makeRecord({{"success", true}});
}

Value listGifts(LocalServer& server) {
    std::vector<Value> list;
    for (const auto& [id, gift] : server.shelf("gifts").fields()) list.push_back(gift);
    return Value::makeRecord({{"list", Value::makeList(list)}});
}

/// "id,id,id"
Value giveGifts(LocalServer& server, std::string ids) {
    ValueRecord& gifts = server.shelf("gifts");
    std::vector<Value> given;
    for (ids += ','; !ids.empty(); ids.erase(0, ids.find(',') + 1)) {
        const std::string id = ids.substr(0, ids.find(','));
        if (!gifts.hasProperty(id)) continue;
        given.push_back(gifts.get(id));
        gifts.remove(id);
    }
    return Value::makeRecord({{"list", Value::makeList(given)}});
}

}  // namespace

/// The bonus of each day, and the gifts as which it comes.
void addDailyHandlers(LocalServer& server) {
    server.get("client/daily/status",
               [&server](const ServerRequest&) { return tellStatus(server); });
    server.post("client/daily/recieve", [&server](const ServerRequest&) { return claim(server); });
    server.get("gifts", [&server](const ServerRequest&) { return listGifts(server); });
    server.get("gifts/receive", [&server](const ServerRequest& request) {
        return giveGifts(server, request.param("gifts"));
    });
}

}  // namespace standalone
