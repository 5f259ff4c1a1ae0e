/*
 * Answers the calls of a social network from local data, with no connection. Each reply comes from
 * a timer with no delay and not from within the call, so callers meet the same order of events as
 * with a network that answers later.
 */
#include "standalone/network/neighbourhood.h"

#include "platform/core/encoding/json.h"
#include "platform/core/time.h"
#include "standalone/neighbours.h"

namespace standalone {

void Neighbourhood::init(const std::string&, std::function<void()> ready) {
    Timers::once(this, 0, std::move(ready));
}

// A token is there from the start, so login has nothing to ask and hands out this same one.
std::optional<SocialNetwork::Token> Neighbourhood::currentToken() const {
    return Token{"neighbour", {"public_profile", "user_friends"}};
}

void Neighbourhood::login(const Permissions&, std::function<void(const LoginAnswer&)> done) {
    Timers::once(this, 0, [this, done = std::move(done)] { done({.token = currentToken()}); });
}

void Neighbourhood::graph(const std::string& address, const std::string&, const UrlVariables&,
                          std::function<void(const std::string&)> done) {
    std::vector<Value> people;
    // Other addresses get a reply too, with an empty data list.
    if (address.ends_with("/me/friends")) {
        for (const Ref<XmlElement>& each : neighbours()) {
            // The record's name serves as the id, the key for the displayed name and the photo's
            // file: "ann" gives "ann.png".
            const std::string& id = *each->attribute("name");
            const Value photo = Value::makeRecord({{"url", id + ".png"}});
            people.push_back(
                Value::makeRecord({{"id", id},
                                   {"name", nameOf_(id)},
                                   {"picture", Value::makeRecord({{"data", photo}})}}));
        }
    }
    const std::string reply = toJson(Value::makeRecord({{"data", Value::makeList(people)}}));
    Timers::once(this, 0, [reply, done = std::move(done)] { done(reply); });
}

}  // namespace standalone
