#pragma once

#include <string>

#include "platform/core/object.h"

namespace model::dataStorageRemote {

/// The player's account on the game server.
class IDataConnection : public virtual Object {
public:
    /// Empty before the first login.
    virtual std::string userLogin() const = 0;
};

}  // namespace model::dataStorageRemote
