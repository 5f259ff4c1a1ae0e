#pragma once

#include "platform/core/context.h"
#include "services/config/build_settings.h"
#include "services/model/platform/application_active_status.h"

namespace config {

/// What all platforms need, each with an answer of its own: where resources are, what the device
/// can do.
class BasePlatformConfig : public Config {
public:
    using Config::Config;
    void configure() override;

protected:
    /// Maps `IAssets` and `IAssetTasksFabric`.
    virtual void mapAssets() const = 0;
    /// Maps `IDeviceClass`.
    virtual void mapDevice() const = 0;

    /// Names a configuration that works with addresses or keys, unless one of them is empty: its
    /// service is off then.
    template <class Service, class... Settings>
    void configureWith(const Settings&... settings) const {
        if ((settings.empty() || ...)) return;
        context().configure(make<Service>(settings...));
    }
    BuildSettings settings() const { return injector().value<BuildSettings>(); }
};

/// The program in a window.
class DesktopConfig final : public BasePlatformConfig {
public:
    using BasePlatformConfig::BasePlatformConfig;
    void configure() override;

protected:
    void mapAssets() const override;
    void mapDevice() const override;
};

/// What the program has from the system that it runs on: whether anybody sees it, its connections.
class DeviceRuntimeConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

/// Modules of the whole game, beside those that every program has.
class GameConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace config
