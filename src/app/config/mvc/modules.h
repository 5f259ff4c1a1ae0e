#pragma once

#include "platform/core/context.h"

namespace config {

/// The modules that bring nothing into the game yet. Each has its place in the order of the start
/// all the same. Once a module has something to say, its configuration stands in its own folder and
/// no longer here.
class EmptyConfig : public IConfig {
public:
    void configure() override {}
};

// ---- Named by the build.
class AssetsMobileConfig final : public EmptyConfig {};

}  // namespace config
