#include "standalone/server/handlers.h"

namespace standalone {

/// What a client tells about itself. Alone there is one player, whatever the login, and nobody who
/// would read the rest.
void addClientHandlers(LocalServer& server) {
    const auto acknowledge = [](const ServerRequest&) { return Value::makeRecord(); };
    for (const char* path : {"login", "log"}) server.post(path, acknowledge);
    for (const char* path : {"client/setLang", "client/setMediaSource", "server/status"}) {
        server.get(path, acknowledge);
    }
}

}  // namespace standalone
