#pragma once

#include <exception>
#include <functional>

#include "platform/core/context.h"

namespace model::display {

/// What the program does with an error that nothing else handled, once the player has read of it.
/// The container gives it as "fatalAction".
using FatalAction = std::function<void(const std::exception_ptr& error)>;

/// All that screens and windows share: pictures, clouds, queues, messages.
class DisplayConfig final : public Config {
public:
    DisplayConfig(Inject in, FatalAction fatalAction)
        : Config(in), fatalAction_(std::move(fatalAction)) {}
    void configure() override;

private:
    FatalAction fatalAction_;
};

/// The same for a program of its own: a fatal error ends it, and the exit code tells which.
class DisplayDeviceConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::display
