#pragma once

#include "utils/enum.h"
#include "utils/package.h"

namespace model::social {

/// Whose a home or a thing in it is: the player's own, or a friend's.
class Owner final : public Enum<Owner> {
public:
    static Constant ANY, MY, FRIEND;
    using Enum::Enum;

    /// "any" on either side fits everybody.
    bool equals(const Owner* other) const { return this == ANY || other == ANY || this == other; }
};
inline Owner::Constant Owner::ANY = define("any");
inline Owner::Constant Owner::MY = define("my");
inline Owner::Constant Owner::FRIEND = define("friend");

}  // namespace model::social
