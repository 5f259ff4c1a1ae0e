/*
 * Registers the singletons and the mediator that loading needs, then leaves the resource root and
 * the embedded storages to a handler for the ConfigEnvironment.
 */
#pragma once

#include "assets/ui/atlas_image_loader.h"
#include "assets/xml/asset_environment.h"
#include "config/config_environment.h"
#include "model/assets/game_assets.h"
#include "model/assets/invalidate_resources.h"
#include "platform/core/context.h"

namespace model {

/// The loading of resources. The build says where they come from: it
/// maps `IAssets` and `IAssetTasksFabric`.
class AssetsConfig final : public Config {
public:
    using Config::Config;

    void configure() override {
        map<assets::AssetEnvironmentRoot>().toSingleton();
        map<IGameAssets>().toSingleton();
        map<IInvalidateResources>().toSingleton();
        mediator<assets::AtlasImageLoader, assets::AtlasImageLoaderMediator>();
        // These values come from the environment, so their mappings exist only after the handler
        // has run; "resourceRoot" can't be resolved from here earlier. The injector is captured by
        // reference and must outlive the handler.
        context().addConfigHandler<config::ConfigEnvironment>(
            [&injector = injector()](config::ConfigEnvironment& env) {
                injector.map<std::string>("resourceRoot").toValue(env.resourceRoot());
                injector.map<config::IEmbededStorage>().toValue(
                    make<config::EmbededStorageList>(env.embededList()));
            });
    }
};

}  // namespace model
