#pragma once

#include "match3/components/game_component.h"
#include "match3/core/fixed_list.h"
#include "match3/creators/prestep_complete_game_object_creator.h"

namespace match3 {

inline constexpr GameComponentTypes growingUp = {GameComponentType::IVY, GameComponentType::MOSS,
                                                 GameComponentType::HONEY};

struct DestroyWave;
struct GameComponentCreationWave;

/// A piece of ivy, moss or honey. Each of these kinds grows after every move that left it alone.
class GrowingUpComponent final : public GameComponent {
public:
    using GameComponent::GameComponent;
    void init() override;

    /// The neighbours that it can spread to, and its own cell while it can grow thicker there.
    FixedList<GameCell*, 5> getCellsCanGrowUpIn() const;

private:
    bool canGrowUnder(const GameCell& target) const;
    bool canGrowOver(const GameCell& target) const;
};

/// Lets ivy, moss and honey grow by one piece each at the first stable board of a move.
class GrowingUpComponentsManager final : public IPrestepCompleteGameObjectCreator {
public:
    explicit GrowingUpComponentsManager(LevelScope& scope) : scope_(scope) {}
    void init() override;

    GameObjectCreatorType creatorType() const override {
        return GameObjectCreatorType::GROWING_UP_COMPONENTS_COUNTER;
    }
    bool multipleCheck() const override { return false; }
    void checkGameObjectsToCreate() override;

private:
    /// A kind on the board and how much there is of it: its layers in all cells.
    struct Growth {
        GameComponentType type;
        int layers;
        bool operator==(const Growth&) const = default;
    };
    using Census = FixedList<Growth, 3>;

    Census count() const;
    void grow(GameComponentType type, GameComponentCreationWave& grown, DestroyWave& eaten) const;

    LevelScope& scope_;
    /// The amounts that the next ones are compared with; none before the first stable board of the
    /// level.
    std::optional<Census> before_;
};

}  // namespace match3
