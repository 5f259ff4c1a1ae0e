/*
 * Maps the loader and its helpers as singletons, and adds the values that depend on the
 * environment once that is known.
 */
#pragma once

#include "datafiles/assets/xml/asset_environment.h"
#include "platform/core/context.h"
#include "services/config/config_environment.h"
#include "services/model/assets/game_assets.h"
#include "services/model/assets/invalidate_resources.h"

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
        // The resource root and the embedded files come from ConfigEnvironment, so they are mapped
        // in its handler. Whatever needs them must be created after it has run.
        context().addConfigHandler<config::ConfigEnvironment>(
            [&injector = injector()](config::ConfigEnvironment& env) {
                injector.map<std::string>("resourceRoot").toValue(env.resourceRoot());
                injector.map<config::IEmbededStorage>().toValue(
                    make<config::EmbededStorageList>(env.embededList()));
            });
    }
};

}  // namespace model
