#pragma once

#include <string>

#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model::dataStorageRemote {

/// The player's account on the game server.
class IDataConnection : public virtual Object {
public:
    /// Logged in, and nothing has failed since.
    virtual Ref<ITrigger> ready() const = 0;
    /// Empty before the first login.
    virtual std::string userLogin() const = 0;
    /// The account was made in this run.
    virtual bool isNewUser() const = 0;
};

}  // namespace model::dataStorageRemote
