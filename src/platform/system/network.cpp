/*
 * Looks at the machine's network addresses every three seconds and dispatches `changed` when the
 * set differs from the last one.
 */
#include "platform/system/network.h"

#include <ifaddrs.h>
#include <netdb.h>
#include <netinet/in.h>

#include <memory>

#include "platform/core/time.h"

namespace {

/// "wlan0 192.168.1.17"
std::set<std::string> currentAddresses() {
    std::set<std::string> addresses;
    ifaddrs* list = nullptr;
    if (getifaddrs(&list) != 0) return addresses;
    const std::unique_ptr<ifaddrs, void (*)(ifaddrs*)> owner(list, &freeifaddrs);
    for (const ifaddrs* each = list; each; each = each->ifa_next) {
        // An interface may come without an address, and other families than IPv4 and IPv6 are left
        // out.
        const int family = each->ifa_addr ? each->ifa_addr->sa_family : AF_UNSPEC;
        if (family != AF_INET && family != AF_INET6) continue;
        const socklen_t size = family == AF_INET ? sizeof(sockaddr_in) : sizeof(sockaddr_in6);
        char text[NI_MAXHOST];
        // Asks for the digits alone, so no name server is involved.
        if (getnameinfo(each->ifa_addr, size, text, sizeof text, nullptr, 0, NI_NUMERICHOST) == 0) {
            addresses.insert(std::string(each->ifa_name) + " " + text);
        }
    }
    return addresses;
}

}  // namespace

void Network::init() {
    constexpr double periodMs = 3000;
    // The first set is only the measure for later ones; `changed` isn't sent for it.
    addresses_ = currentAddresses();
    Timers::every(this, periodMs, [this] { look(); });
}

void Network::look() {
    std::set<std::string> addresses = currentAddresses();
    if (addresses == addresses_) return;
    addresses_ = std::move(addresses);
    changed.dispatch();
}
