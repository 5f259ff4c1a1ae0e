#pragma once

#include "utils/enum.h"

namespace utils {

/// How much a message to the player matters.
class Priority final : public Enum<Priority> {
public:
    static Constant CRITICAL, HIGH, MEDIUM, LOW;
    using Enum::Enum;
};
inline Priority::Constant Priority::CRITICAL = define("critical", 0);
inline Priority::Constant Priority::HIGH = define("high", 1);
inline Priority::Constant Priority::MEDIUM = define("medium", 2);
inline Priority::Constant Priority::LOW = define("low", 2);

}  // namespace utils
