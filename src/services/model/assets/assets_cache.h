#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "services/model/assets/game_assets.h"

namespace model {

/// Keeps a set of resources loaded that changes as a whole: the skeletons and pictures of the pet's
/// present form. What stays wanted isn't loaded again.
class AssetsCache final : public virtual Object {
public:
    /// Makes of a loaded resource what is kept of it.
    using Mapping = std::function<Value(const ResourceParam& param, const Ref<IResourceItem>&)>;

    AssetsCache(Ref<IGameAssets> loader, Mapping mapping)
        : loader_(std::move(loader)), mapping_(std::move(mapping)) {}

    /// From now on these are wanted, and no others.
    void cache(const std::vector<ResourceParam>& requests);
    /// False while something is on its way.
    Ref<ITrigger> ready() const { return ready_; }

    /// What is kept under a url or an alias. An unknown one is an error, and so is one that failed.
    const Value& getValue(const std::string& key) const;

protected:
    void onDestroy() override { cache({}); }

private:
    struct Held {
        ResourceParam param;
        Ref<IResourceItem> handle;
    };

    void request(const ResourceParam& param);
    void drop(const Held& held);

    Ref<IGameAssets> loader_;
    Mapping mapping_;
    Ref<SuspendedTrigger> ready_ = make<SuspendedTrigger>();
    std::vector<Held> held_;
    std::map<std::string, Value> values_;
};

}  // namespace model
