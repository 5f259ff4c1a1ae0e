#pragma once

#include <set>
#include <string>

#include "platform/core/signal.h"

/// Tells when the machine's connections changed: one came, went or got another address.
class Network final : public virtual Object {
public:
    void init() override;

    Signal<> changed;

private:
    void look();

    std::set<std::string> addresses_;
};
