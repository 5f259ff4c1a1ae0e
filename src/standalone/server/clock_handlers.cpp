/*
 * Reads the device's clock in UTC milliseconds, with the zone offset turned into milliseconds: 120
 * minutes become 7,200,000. One GET route tells it.
 */
#include "platform/core/time.h"
#include "standalone/server/handlers.h"

namespace standalone {

Value serverTime() {
    const TimeSource& device = TimeSource::current();
    const double utc = device.utcMs();
    return Value::makeRecord({{"utc", utc}, {"offset", device.zoneOffsetMinutes(utc) * 60'000}});
}

void addClockHandlers(LocalServer& server) {
    server.get("client/time", [](const ServerRequest&) { return serverTime(); });
}

}  // namespace standalone
