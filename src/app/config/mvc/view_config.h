#pragma once

#include "platform/core/context.h"

namespace config {

/// The root of all views, and the screen that each mode of the program begins with.
class ViewConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace config
