#pragma once

#include <string>

#include "platform/core/object.h"

namespace model::gameStatistic {

/// Levels may be set up apart for players by what they have bought. "AA" has bought nothing.
class PlayerClass final : public virtual Object {
public:
    std::string className() const { return "AA"; }
};
using IPlayerClass = PlayerClass;

}  // namespace model::gameStatistic
