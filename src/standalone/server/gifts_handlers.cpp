/*
 * Keeps the gifts that wait for the player, hands them over, and notes what he sends to neighbours
 * within the limits of gifts.xml. A life that is sent leaves a note on the "grateful" shelf, and
 * returnLives turns notes of earlier days into waiting gifts, so it runs before the gifts are
 * listed. Gifts that are received move from "gifts" to "taken", where a repeated request finds
 * them. Sent changes the records of the server's memory in place, so its work is kept or dropped
 * together with the request.
 */
#include <algorithm>
#include <sstream>

#include "platform/core/encoding/json.h"
#include "standalone/neighbours.h"
#include "standalone/server/handlers.h"
#include "standalone/server/local_day.h"
#include "utils/date/interval_units.h"

namespace standalone {
namespace {

// Three shelves of the memory: "gifts" wait for the player by their ids; "taken" are those that he
// has got, in case the reply was lost; "sent" has his own, by their types.

constexpr const char* HEALTH = "health";

/// How many gifts of a type may be sent within which time.
struct Limits {
    // Takes the first GiftType of that name. A type that the file doesn't have throws, and the
    // client gets an error.
    explicit Limits(const std::string& type) {
        const Ref<XmlElement> file = dataFile("gifts.xml");
        for (const Ref<XmlElement>& each : file->children) {
            if (each->name != "GiftType" || *each->attribute("name") != type) continue;
            // A missing tag gives 0, which canSend takes as no limit.
            const auto count = [&](const char* tag) {
                const XmlElement* child = each->first(tag);
                return child ? toInt32(textToNumber(child->text)) : 0;
            };
            total = count("limit");
            toOne = count("friendLimit");
            const XmlElement& interval = *each->first("interval");
            ms = utils::IntervalUnits::parse(*interval.attribute("units"))
                     ->toMS(textToNumber(interval.text));
            return;
        }
        throw Error("no such gift");
    }

    int total = 0;
    int toOne = 0;
    double ms = 0;
};

/// What the player has sent to a friend lately: a list of times.
class Sent {
public:
    // The limits are read first, so an unknown type throws before the shelf gets a record for it.
    // Then the times that no longer count are dropped, on which the counting methods rely.
    Sent(LocalServer& server, const std::string& type) : limits_(type) {
        ValueRecord& shelf = server.shelf("sent");
        if (!shelf.hasProperty(type)) shelf.set(type, Value::makeRecord());
        const Value kept = shelf.get(type);
        byFriend_ = kept.record();
        const double now = TimeSource::current().utcMs();
        // This walks a copy of the fields, because remove changes the record during the loop.
        for (const auto& [person, times] : std::vector(byFriend_->fields())) {
            // With an interval of 1000 ms, a gift sent at 5000 counts until 5999 and is dropped at
            // 6000.
            std::erase_if(times.list()->items, [&](const Value& time) {
                // A gift with a time in the future was sent before the clock was set back.
                return time.toNumber() + limits_.ms <= now || time.toNumber() > now;
            });
            // No empty list may stay, since tell reads the first time of each.
            if (times.list()->items.empty()) byFriend_->remove(person);
        }
    }

    // Both limits must leave room: with a total of 5, a fifth gift passes and a sixth doesn't.
    bool canSend(const std::string& person) const {
        return (limits_.total == 0 || count() < limits_.total) &&
               (limits_.toOne == 0 || countTo(person) < limits_.toOne);
    }
    // New times go to the end, which keeps the oldest at the front for tell.
    void add(const std::string& person) {
        if (!byFriend_->hasProperty(person)) byFriend_->set(person, Value::makeList());
        byFriend_->get(person).list()->items.emplace_back(TimeSource::current().utcMs());
    }
    Value tell() const {
        const Value friends = Value::makeRecord();
        for (const auto& [person, times] : byFriend_->fields()) {
            const std::vector<Value>& all = times.list()->items;
            // The wait lasts until the oldest gift to this friend expires. It is told in seconds,
            // rounded up: 1500 ms become 2.
            const double leftMs =
                all.front().toNumber() + limits_.ms - TimeSource::current().utcMs();
            friends.record()->set(
                person,
                Value::makeRecord({{"gived", all.size()}, {"timeLess", std::ceil(leftMs / 1000)}}));
        }
        return Value::makeRecord({{"limit", limits_.total},
                                  {"gived", count()},
                                  {"friendLimit", limits_.toOne},
                                  {"friends", friends}});
    }

private:
    // A friend without a list counts as 0.
    int countTo(const std::string& person) const {
        const Value times = byFriend_->get(person);
        return times.list() ? static_cast<int>(times.list()->items.size()) : 0;
    }
    int count() const {
        int all = 0;
        for (const auto& [person, times] : byFriend_->fields()) all += countTo(person);
        return all;
    }

    const Limits limits_;
    Ref<ValueRecord> byFriend_;
};

/// Who has got a life sends one back on a later day.
void returnLives(LocalServer& server) {
    ValueRecord& grateful = server.shelf("grateful");
    const double today = LocalDay().number;
    // A copy here too, as notes are removed on the way.
    for (const auto& [person, noted] : std::vector(grateful.fields())) {
        const Value day = notedDay(grateful, person);
        // A note of today stays for a later call; one of yesterday or before becomes a gift.
        if (day.toNumber() >= today) continue;
        // A life sent to "ann" on day 20000 comes back under the id "ann-20000".
        const std::string id = person + "-" + day.toText();
        const Value source = Value::makeRecord({{"key", NEIGHBOURS_NETWORK}, {"name", person}});
        server.shelf("gifts").set(id, Value::makeRecord({{"meta_id", id},
                                                         {"source_type", "friend"},
                                                         {"source", toJson(source)},
                                                         {"type", HEALTH}}));
        grateful.remove(person);
    }
}

Value list(LocalServer& server) {
    returnLives(server);
    std::vector<Value> gifts;
    for (const auto& [id, gift] : server.shelf("gifts").fields()) gifts.push_back(gift);
    return Value::makeRecord({{"list", Value::makeList(gifts)}});
}

/// Whoever asks again for what he has got hears the same: he may have missed the reply.
Value give(LocalServer& server, const std::string& ids) {
    // The shelf is cut to this size after the answer is gathered, so a request for more than 20
    // gifts still gets them all.
    constexpr size_t remembered = 20;
    ValueRecord& waiting = server.shelf("gifts");
    ValueRecord& taken = server.shelf("taken");
    std::vector<Value> given;
    std::istringstream all(ids);
    for (std::string id; std::getline(all, id, ',');) {
        // Moving the gift first lets one lookup in "taken" serve new and repeated ids alike. An id
        // that is on neither shelf is passed over.
        if (waiting.hasProperty(id)) {
            taken.set(id, waiting.get(id));
            waiting.remove(id);
        }
        if (taken.hasProperty(id)) given.push_back(taken.get(id));
    }
    while (taken.fields().size() > remembered) taken.remove(std::string(taken.fields()[0].first));
    return Value::makeRecord({{"list", Value::makeList(given)}});
}

// Refuses with a plain "success": false when the friend isn't a known neighbour, the type isn't a
// life or a limit is reached.
Value send(LocalServer& server, const ServerRequest& request) {
    const std::string type = request.param("type");
    const std::string person = request.param("friend_name");
    const auto lives = neighbours();
    const bool known = request.param("friend_key") == NEIGHBOURS_NETWORK &&
                       std::ranges::any_of(lives, [&](const Ref<XmlElement>& each) {
                           return *each->attribute("name") == person;
                       });
    // The times are counted under the prefixed id, while the "grateful" shelf has the bare name,
    // which returnLives writes into the gift's source.
    const std::string id = std::string(NEIGHBOURS_NETWORK) + ":" + person;
    Sent sent(server, type);
    const bool success = known && type == HEALTH && sent.canSend(id);
    if (success) {
        // Older notes must become gifts before the new one is set, or it would overwrite a note of
        // an earlier day and that life would never come back.
        returnLives(server);
        sent.add(id);
        // There is one note for each person, so several lives sent to him on one day bring back a
        // single one.
        server.shelf("grateful").set(person, LocalDay().number);
    }
    return Value::makeRecord({{"success", success}});
}

}  // namespace

/// What waits for the player, and what he sends to his neighbours.
void addGiftsHandlers(LocalServer& server) {
    server.get("gifts", [&server](const ServerRequest&) { return list(server); });
    server.get("gifts/receive", [&server](const ServerRequest& request) {
        return give(server, request.param("gifts"));
    });
    server.get("gifts/send",
               [&server](const ServerRequest& request) { return send(server, request); });
    // Even this request may change the memory, since making a Sent drops expired times.
    server.get("gifts/limit", [&server](const ServerRequest& request) {
        const std::string type = request.param("type");
        return Value::makeRecord({{type, Sent(server, type).tell()}});
    });
}

}  // namespace standalone
