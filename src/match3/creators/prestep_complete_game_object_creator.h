#pragma once

#include "match3/core/registry.h"
#include "match3/creators/game_object_creator_type.h"

namespace match3 {

class LevelScope;

/// Puts new objects on the board when it has settled: growing moss, bonuses, blenders from stored
/// energy, the spiders' webs.
class IPrestepCompleteGameObjectCreator : public IGameObjectCreator {
public:
    /// Whether it acts on every stable board of a move, or only on the first.
    virtual bool multipleCheck() const = 0;
    /// Looks at the stable board and creates what is due.
    virtual void checkGameObjectsToCreate() = 0;
};

/// Lets the creators have their turn, in the order of their priorities.
class PrestepCompleteGameObjectCreatorManager final : public virtual Object {
public:
    explicit PrestepCompleteGameObjectCreatorManager(LevelScope&) {}

    void register_(IPrestepCompleteGameObjectCreator& creator);
    void unregister(IPrestepCompleteGameObjectCreator& creator) { creators_.remove(creator); }
    void checkGameObjectsToCreate(bool repeated = false);

private:
    Registry<IPrestepCompleteGameObjectCreator> creators_;
};

using IPrestepCompleteGameObjectCreatorManager = PrestepCompleteGameObjectCreatorManager;

}  // namespace match3
