#pragma once

#include <string>

#include "platform/core/injector.h"
#include "platform/system/http.h"

namespace config {
class ConfigEnvironment;
}

namespace model::service {

/// The way to the game server: the one place where playing alone differs from playing with one.
class ITransport : public virtual Object {
public:
    /// The address begins below the server's root: "/login?…". `done` is called on a later turn,
    /// once, unless the owner ends before.
    virtual void send(HttpRequest request, Object* owner, Http::Done done) = 0;
};

/// Maps the transport that the environment asks for, and the `ErrorReports` that go by it, unless
/// they are mapped. An address over which the password would travel in the clear is an error.
void mapTransport(Injector& injector, const config::ConfigEnvironment& env);

/// Whether a secret may travel to that address: nobody on the way can read it.
bool keepsSecrets(const std::string& address);

/// Of every request, GET included.
inline constexpr const char* CONTENT_TYPE = "text/plain;charset=utf-8";

/// For logs and reports: the text without the password, the session and the tokens of any address
/// in it.
std::string withoutSecrets(std::string text);

}  // namespace model::service
