#pragma once

#include <string>
#include <vector>

#include "platform/core/context.h"
#include "utils/functional/next_frame.h"
#include "utils/package.h"

namespace model::profile {

/// Takes the services that need the player's profile. Those that are to be created exist before the
/// profile is ready: they are made one after another, in the order in which they were named.
class ProfileServicesRequest final : public virtual Object {
public:
    explicit ProfileServicesRequest(Inject in) : injector_(in.injector()) {}

    /// Creates what is mapped already.
    template <class Service>
    void map(const std::string& name = {}) {
        toCreate_.emplace_back(classOf<Service>(), name);
    }
    /// Without `create`, it is made when somebody first asks for it.
    template <class Made, class Service = Made>
    void mapSingleton(bool create, const std::string& name = {}) {
        injector_.map<Service>(name).template toSingleton<Made>();
        if (create) map<Service>(name);
    }
    template <class Service>
    void mapProvider(bool create, Ref<IProvider> provider, const std::string& name = {}) {
        injector_.map<Service>(name).toProvider(std::move(provider));
        if (create) map<Service>(name);
    }

    /// Everybody has answered: puts the creations into the queue of deferred calls.
    void createServices() {
        for (const Key& key : std::exchange(toCreate_, {})) {
            callInNextFrame(this, [this, key] { injector_.get(key.first, key.second); });
        }
    }

private:
    using Key = std::pair<Class, std::string>;

    Injector& injector_;
    std::vector<Key> toCreate_;
};
using IProfileServicesRequest = ProfileServicesRequest;

/// Sent once: the data files and the player's tables are there, and the profile, its flags and its
/// scales can be asked for.
class NtfRequestProfileServices final : public Notice<IProfileServicesRequest&> {};

}  // namespace model::profile
