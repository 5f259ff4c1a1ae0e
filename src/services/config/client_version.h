#pragma once

#include <string>

#include "platform/core/object.h"

namespace config {

/// Which program this is, for everybody who has to tell: servers, journals, the update prompt.
class ClientVersion final : public virtual Object {
public:
    ClientVersion(std::string id, double shortVersion, int build, bool developer)
        : applicationId(std::move(id)),
          number(shortVersion),
          buildNumber(build),
          developerMode(developer) {}

    const std::string applicationId;
    /// 1.2 for the version 1.2.345, whose build is 345.
    const double number;
    const int buildNumber;
    /// Modules show their developer controls, and journals stay quiet.
    const bool developerMode;
};
using IClientVersion = ClientVersion;

}  // namespace config
