#pragma once

#include "platform/core/context.h"

namespace model::journal {

/// Tells the server's journal of errors, of all that the player gains and spends, and of the levels
/// that he has played. The platform maps the journal itself.
class JournalConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::journal
