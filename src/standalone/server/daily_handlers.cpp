#include "platform/core/encoding/json.h"
#include "standalone/server/handlers.h"
#include "standalone/server/local_day.h"

namespace standalone {
namespace {

constexpr int RUN_LENGTH = 7;

/// Whether there is a bonus today: once for each day that is later than the last one.
bool isDue(LocalServer& server) {
    const Value last = notedDay(server.shelf("daily"), "day");
    return last.isUndefined() || LocalDay().number > last.toNumber();
}

/// Tells whether there is a bonus now and, if not, how long the player has to wait.
Value tellStatus(LocalServer& server) {
    const bool due = isDue(server);
    return Value::makeRecord({{"canGive", due}, {"expireTime", due ? 0 : LocalDay().leftMs}});
}

/// Puts today's bonus among the gifts, with its day in the run. After a missed day the run begins
/// anew.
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

}  // namespace

/// The bonus of each day. It comes as a gift.
void addDailyHandlers(LocalServer& server) {
    server.get("client/daily/status",
               [&server](const ServerRequest&) { return tellStatus(server); });
    server.post("client/daily/recieve", [&server](const ServerRequest&) { return claim(server); });
}

}  // namespace standalone
