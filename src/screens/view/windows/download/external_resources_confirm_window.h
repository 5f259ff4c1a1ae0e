#pragma once

#include "platform/core/context.h"
#include "services/model/assets/bundles/external_resource_map.h"

namespace view {

/// Asks the player to download the bundles, and shows how far that is. Nothing closes the window
/// but the last of them arriving, and the screen stays until then.
class ExternalResourcesConfirmWindow final : public model::IExternalResourcesConfirmWindow {
public:
    explicit ExternalResourcesConfirmWindow(Inject in) : injector_(in.injector()) {}

    /// The window opens as soon as the pictures of windows are there.
    void display(const Ref<model::IExternalResourceMap>& map) override;

private:
    void open(const Ref<model::IExternalResourceMap>& map);

    Injector& injector_;
};

/// For builds that download bundles.
class AssetsFromServerConfig final : public Config {
public:
    using Config::Config;
    void configure() override {
        map<model::IExternalResourcesConfirmWindow>().toSingleton<ExternalResourcesConfirmWindow>();
    }
};

}  // namespace view
