#pragma once

#include <string>

#include "player/model/flags/flag_assets.h"
#include "player/model/flags/flags.h"
#include "utils/context/list_dependency_provider.h"

namespace model::flags {

/// Gives the flags of the profile by their names, each also as the kind that it is.
class FlagsProvider final : public ListDependencyProvider<IFlag, Ref<FlagAsset>> {
public:
    using ListDependencyProvider::ListDependencyProvider;

private:
    std::string getMappedName(const Ref<FlagAsset>& asset) const override { return asset->name(); }
    Ref<IFlag> getMappedValue(const Ref<FlagAsset>& asset) override;
    void elementMapped(const Ref<FlagAsset>& asset, const std::string& name,
                       const Ref<IProvider>&) override;
};

class FlagsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::flags
