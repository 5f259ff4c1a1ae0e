#pragma once

#include "platform/core/context.h"
#include "screens/model/display/fatal_action.h"

namespace model::display {

/// All that screens and windows share: pictures, clouds, queues, messages.
class DisplayConfig final : public Config {
public:
    DisplayConfig(Inject in, FatalAction fatalAction)
        : Config(in), fatalAction_(std::move(fatalAction)) {}
    void configure() override;

private:
    FatalAction fatalAction_;
};

/// `DisplayConfig` for a program of its own: a fatal error ends it, and the exit code tells which.
class DisplayDeviceConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::display
