#pragma once

#include "match3/components/game_component_specification.h"
#include "match3/core/cell_position.h"
#include "platform/core/object.h"

namespace match3 {

class GameCell;
class GameComponent;

/// The line that a thunderbolt clears: its row or its column.
enum class ThunderboltType : uint8_t { HORIZONTAL, VERTICAL };

template <>
struct Names<ThunderboltType> {
    using enum ThunderboltType;
    static constexpr std::string_view title = "ThunderboltType";
    static constexpr Named<ThunderboltType> all[] = {{HORIZONTAL, "h"}, {VERTICAL, "v"}};
};

/// The two ends of an item portal.
enum class PortalType : uint8_t {
    APPEAR,     // things come out here
    DISAPPEAR,  // things go in here
};

template <>
struct Names<PortalType> {
    using enum PortalType;
    static constexpr std::string_view title = "PortalType";
    static constexpr Named<PortalType> all[] = {{APPEAR, "appear"}, {DISAPPEAR, "disappear"}};
};

/// The way a clover turns.
enum class CloverType : uint8_t { CLOCKWISE, ANTICLOCKWISE };

template <>
struct Names<CloverType> {
    using enum CloverType;
    static constexpr std::string_view title = "CloverType";
    static constexpr Named<CloverType> all[] = {{CLOCKWISE, "clockwise"},
                                                {ANTICLOCKWISE, "anticlockwise"}};
};

/// The shapes of road that ants and frogs follow: lines, corners named by where they would stand in
/// a square, and ends.
enum class RoadPartType : uint8_t {
    BOTTOM_LEFT_CORNER,
    BOTTOM_RIGHT_CORNER,
    TOP_LEFT_CORNER,
    TOP_RIGHT_CORNER,
    HORIZONTAL_LINE,
    VERTICAL_LINE,
    BOTTOM_START,
    LEFT_START,
    RIGHT_START,
    TOP_START,
};

template <>
struct Names<RoadPartType> {
    using enum RoadPartType;
    static constexpr std::string_view title = "RoadPartType";
    static constexpr Named<RoadPartType> all[] = {
        {BOTTOM_LEFT_CORNER, "corner_bl"}, {BOTTOM_RIGHT_CORNER, "corner_br"},
        {TOP_LEFT_CORNER, "corner_tl"},    {TOP_RIGHT_CORNER, "corner_tr"},
        {HORIZONTAL_LINE, "line_h"},       {VERTICAL_LINE, "line_v"},
        {BOTTOM_START, "start_b"},         {LEFT_START, "start_l"},
        {RIGHT_START, "start_r"},          {TOP_START, "start_t"},
    };
};

/// Gold goes with one hit, silver turns gold first. The level is the metal.
enum class TypedCellType : uint8_t { GOLD = 1, SILVER = 2 };

template <>
struct Names<TypedCellType> {
    using enum TypedCellType;
    static constexpr std::string_view title = "TypedCellType";
    static constexpr Named<TypedCellType> all[] = {{GOLD, "gold"}, {SILVER, "silver"}};
};

/// What may be under the grass.
enum class HiddenObjectType : uint8_t { NONE, BLENDER, BOMB, SEED, THUNDERBOLT, ITEM };

template <>
struct Names<HiddenObjectType> {
    using enum HiddenObjectType;
    static constexpr std::string_view title = "HiddenObjectType";
    static constexpr Named<HiddenObjectType> all[] = {
        {NONE, "none"}, {BLENDER, "blender"},         {BOMB, "bomb"},
        {SEED, "seed"}, {THUNDERBOLT, "thunderbolt"}, {ITEM, "item"},
    };
};

/// What a spider is doing.
enum class SpiderState : uint8_t {
    DEFAULT,        // waits for its turn
    ACTIVATED,      // spins a web
    THUNDERSTRUCK,  // stunned by a hit
};

template <>
struct Names<SpiderState> {
    using enum SpiderState;
    static constexpr std::string_view title = "SpiderState";
    static constexpr Named<SpiderState> all[] = {
        {DEFAULT, "default"}, {ACTIVATED, "activated"}, {THUNDERSTRUCK, "thunderstruck"}};
};

/// All that a board object is made from. The level file gives it, a creator chooses it, and a
/// running object tells it again, so that it can be saved, copied and made anew as it stands.
///
/// A kind uses the fields that mean something to it and leaves the others alone.
struct GameComponentParams {
    GameComponentParams() = default;
    /// As the kind stands when nothing else is said: level 1, whole stages.
    explicit GameComponentParams(GameComponentType type);

    GameComponentType componentType = GameComponentType::BOMB;
    int level = 1;
    int destroyStagesCount = 1;
    int destroyStageInitialValue = 1;

    /// The colour of a thunderbolt or of frog food; the colour that a chameleon or a flower waits
    /// for, if it has taken one.
    GameItemType itemType = GameItemType::NONE;
    /// Where an ant or a frog looks, and the side on which an ant portal opens.
    DirectionType directionType = DirectionType::LEFT;
    ThunderboltType thunderboltType = ThunderboltType::HORIZONTAL;
    PortalType portalType = PortalType::APPEAR;
    CloverType cloverType = CloverType::CLOCKWISE;
    RoadPartType roadPartType = RoadPartType::HORIZONTAL_LINE;
    LayoutType layoutType = LayoutType::HORIZONTAL;
    HiddenObjectType hiddenObjectType = HiddenObjectType::NONE;
    bool hasHiddenRabbit = false;
    /// Both ends of a pair of portals have the same.
    int portalID = 0;
    /// The level of a hidden bomb, of a bottle's ice, of a spider's web.
    int innerLevel = 0;
    SpiderState spiderState = SpiderState::DEFAULT;
    /// The cells that a multicell object covers; the first is its base.
    std::vector<CellPosition> cells;
};

/// The same for an object that is to appear on a cell during play.
struct GameComponentCreationParams : GameComponentParams {
    GameComponentCreationParams() = default;
    GameComponentCreationParams(GameCell& on, GameComponentParams params)
        : GameComponentParams(std::move(params)), cell(&on) {}

    GameCell* cell = nullptr;
    /// The piece of ivy, moss or honey from which it grows.
    Ref<GameComponent> procreator;
};

/// The board object that another one hides under itself, if any.
std::optional<GameComponentParams> hiddenComponentOf(const GameComponentParams& params);

/// Names kind and variant, and with them pictures and goals: "bomb2", "thunderbolt_item3_v",
/// "ground1_bomb2".
std::string idOf(const GameComponentParams& params);

/// The object that an id names. An id that no kind has is an error.
GameComponentParams paramsOf(std::string_view id);
/// The object that an id names, on a cell.
GameComponentCreationParams getCreationParams(GameCell& cell, std::string_view id);

}  // namespace match3
