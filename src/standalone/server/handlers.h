#pragma once

#include "standalone/server/local_server.h"

namespace standalone {

// Each subject has one file of handlers, and its place in this list.

void addBillingHandlers(LocalServer& server);
void addClientHandlers(LocalServer& server);
void addClockHandlers(LocalServer& server);
void addDailyHandlers(LocalServer& server);
void addFriendsHandlers(LocalServer& server);
void addGiftsHandlers(LocalServer& server);

inline constexpr void (*SUBJECTS[])(LocalServer&) = {
    addBillingHandlers, addClientHandlers,  addClockHandlers,
    addDailyHandlers,   addFriendsHandlers, addGiftsHandlers,
};

/// {"utc": …, "offset": …}, as it goes along with every result.
Value serverTime();

}  // namespace standalone
