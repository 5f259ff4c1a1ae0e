/*
 * Turns a report of missing content into an exception in strict mode, otherwise into one warning
 * per distinct message.
 */
#include "platform/core/missing.h"

#include <iostream>
#include <set>

namespace {

bool isStrict = false;
std::function<void(const std::string&)> warn;

}  // namespace

void MissingContent::report(const std::string& kind, const std::string& name) {
    const std::string message = "Missing " + kind + " " + name;
    // Throws before the message is remembered, so strict mode throws for repeats too.
    if (isStrict) throw MissingContent(message);

    static std::set<std::string> told;
    if (!told.insert(message).second) return;
    if (warn) {
        warn(message);
    } else {
        std::cerr << message << std::endl;
    }
}

void MissingContent::setWarning(std::function<void(const std::string&)> warning) {
    warn = std::move(warning);
}

void MissingContent::setStrict(bool strict) {
    isStrict = strict;
}
