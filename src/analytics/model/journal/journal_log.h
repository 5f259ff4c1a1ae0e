#pragma once

#include <string>
#include <vector>

#include "platform/core/value.h"

namespace model::journal {

/// The game server's journal of what players do and what goes wrong.
class IJournalLog : public virtual Object {
public:
    /// Writes down an event of some kind, "coins_changed", with all that is to be known of it.
    virtual void log(const std::string& target, std::vector<ValueRecord::Field> body) = 0;
};

}  // namespace model::journal
