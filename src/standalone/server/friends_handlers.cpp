/*
 * Answers the social login routes with empty records and tells one statistic about the neighbours
 * that a request names. The friends/stat handler walks the whole list of neighbours, passes over
 * those whose prefixed id isn't asked for, and lets statOf turn the XML of the others into values
 * keyed by that id.
 */
#include "standalone/neighbours.h"
#include "standalone/server/handlers.h"

namespace standalone {
namespace {

/// What the server says about one of the neighbours: "level", "decor" or "interior".
Value statOf(const XmlElement& neighbour, const std::string& stat) {
    if (stat == "level") {
        return Value::makeRecord({{"level", textToNumber(neighbour.first("level")->text)}});
    }
    // Whatever isn't "level" gives a list in the order of the XML children; it is empty for an
    // unknown stat.
    std::vector<Value> things;
    for (const Ref<XmlElement>& each : neighbour.children) {
        if (stat == "interior" && each->name == "interiorItem") {
            things.push_back(Value::makeRecord({{"itemId", each->text}}));
        }
        if (stat == "decor" && each->name == "DecorItem") {
            things.push_back(Value::makeRecord({{"locationId", each->first("location")->text},
                                                {"decorClass", each->first("inventoryItem")->text},
                                                {"x", textToNumber(each->first("x")->text)},
                                                {"y", textToNumber(each->first("y")->text)}}));
        }
    }
    return Value::makeList(things);
}

}  // namespace

/// Who the player is to others, and the homes of his friends.
void addFriendsHandlers(LocalServer& server) {
    for (const char* path : {"social/login", "social/auth", "social/firebase"}) {
        server.get(path, [](const ServerRequest&) { return Value::makeRecord(); });
    }
    server.get("friends/stat", [](const ServerRequest& request) {
        // With commas at both ends the first and last ids are found like the others, and "ann"
        // doesn't match within "anna".
        const std::string ids = "," + request.param("ids") + ",";
        const Value result = Value::makeRecord();
        for (const Ref<XmlElement>& each : neighbours()) {
            const std::string id = std::string(NEIGHBOURS_NETWORK) + ":" + *each->attribute("name");
            if (ids.find("," + id + ",") == std::string::npos) continue;
            result.record()->set(id, statOf(*each, request.param("stat")));
        }
        return result;
    });
}

}  // namespace standalone
