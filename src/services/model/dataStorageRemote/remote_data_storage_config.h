#pragma once

#include "platform/core/context.h"

namespace model::dataStorageRemote {

/// Logs the device in at the start. With a real server it also keeps the player's tables there;
/// alone there is one copy of them, and never a conflict.
class RemoteDataStorageConfigDevice final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::dataStorageRemote
