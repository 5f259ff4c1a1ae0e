#pragma once

#include "platform/core/context.h"

namespace model::inventory {

/// Runs the scripts of items that are given, used or bought.
class InventoryScriptsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::inventory
