#pragma once

#include "platform/core/context.h"

namespace model::platformAB {

/// The experiments, and the switches with which developers choose their variants in the settings.
class ABTestConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::platformAB
