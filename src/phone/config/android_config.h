#pragma once

#include "app/config/mvc/platform_config.h"

namespace config {

/// The program on phones and tablets.
class AndroidConfig final : public BasePlatformConfig {
public:
    using BasePlatformConfig::BasePlatformConfig;
    void configure() override;

protected:
    void mapAssets() const override;
    void mapDevice() const override;
};

}  // namespace config
