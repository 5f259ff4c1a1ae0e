#pragma once

#include <string>

#include "utils/enum.h"
#include "utils/package.h"

namespace model::profile {

/// What the player earns and pays with.
class Currency final : public Enum<Currency> {
public:
    static Constant COMMON, SPECIAL, SILVER_KEY, GOLDEN_KEY;
    using Enum::Enum;

    /// Where coins fly to that the player was given: "common_coins".
    std::string flyAwayTarget() const { return name() + "_coins"; }
};
inline Currency::Constant Currency::COMMON = define("common", 0);
inline Currency::Constant Currency::SPECIAL = define("special", 1);
inline Currency::Constant Currency::SILVER_KEY = define("silver_key", 2);
inline Currency::Constant Currency::GOLDEN_KEY = define("golden_key", 3);

}  // namespace model::profile
