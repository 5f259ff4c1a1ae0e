#pragma once

#include "match3/components/game_component.h"
#include "match3/core/registry.h"

namespace match3 {

/// Whether objects of the kind can fall onto the board in the place of new items.
bool canComeWithRefill(GameComponentType type);

class LevelScope;

/// A board object that somebody wants to come in with the refill, in place of a new item.
class GameComponentByMAGicCreationHelper final : public virtual Object {
public:
    /// One of the kind's ids, or its usual one.
    explicit GameComponentByMAGicCreationHelper(GameComponentType type, std::string id = {});

    GameComponentType componentType() const { return type_; }
    const std::string& componentId() const { return id_; }

    /// Makes it on the cell. What stands for an item takes the colour of the one that it replaces.
    Ref<GameComponent> createComponent(GameCell& cell, LevelScope& scope) const;

private:
    GameComponentType type_;
    std::string id_;
};

using IGameComponentByMAGicCreationHelper = GameComponentByMAGicCreationHelper;

/// Wants board objects to come in with the refill: a goal that needs more thorns, the counter of
/// snails, the frog that eats.
class IComponentsCreationByMAGicRequiring : public virtual Object {
public:
    /// Whether it wants anything at present.
    virtual bool active() const = 0;
    virtual void setActive(bool active) = 0;
    /// What is to come. A request stays until it is fulfilled.
    virtual std::vector<Ref<GameComponentByMAGicCreationHelper>> getComponentsToCreateList() = 0;
    virtual void setComponentCreated(const GameComponentByMAGicCreationHelper& request) = 0;
};

/// Gathers the requests for the refill and tells each requirer what has come.
class ComponentsCreationByMAGicRequiringManager final : public virtual Object {
public:
    explicit ComponentsCreationByMAGicRequiringManager(LevelScope& scope) : scope_(scope) {}

    void register_(IComponentsCreationByMAGicRequiring& requirer) { requirers_.add(requirer); }
    void unregister(IComponentsCreationByMAGicRequiring& requirer) { requirers_.remove(requirer); }
    void reset() { requirers_.clear(); }
    bool active() const { return !requirers_.empty(); }

    /// A level may say where such objects come in.
    bool hasGeneratorPoints();

    struct Request {
        Ref<GameComponentByMAGicCreationHelper> helper;
        IComponentsCreationByMAGicRequiring* requirer;
    };
    /// The first request of each requirer, then the second of each, and so on.
    std::vector<Request> getComponentsToCreateList();

private:
    LevelScope& scope_;
    Registry<IComponentsCreationByMAGicRequiring> requirers_;
    std::optional<bool> hasGeneratorPoints_;
};

using IComponentsCreationByMAGicRequiringManager = ComponentsCreationByMAGicRequiringManager;

}  // namespace match3
