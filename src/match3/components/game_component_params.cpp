/*
 * Turns the parameters of board objects into text ids and ids back into parameters. Ids are not
 * parsed: on first use the variants of each kind are built, idOf names them, and one static
 * catalogue keeps the results for later lookups by kind or by id. So variantsOf and idOf have to
 * agree: a field varied by the one must show in the name written by the other, or ids would clash.
 * Coloured flowers and chameleons are tried separately in paramsOf.
 */
#include "match3/components/game_component_params.h"

#include <algorithm>
#include <unordered_map>

#include "match3/components/barriers/transforming_by_game_item_component.h"
#include "match3/components/multicell/multicell_game_component.h"
#include "match3/field/game_cell.h"

namespace match3 {

using enum GameComponentType;

// Both stage values come from the kind's rules: with levelsCount 3 and neither stages nor
// initialStage set, both are 3; with stages 4 and initialStage 2 they are 4 and 2.
GameComponentParams::GameComponentParams(GameComponentType type)
    : componentType(type),
      destroyStagesCount(specificationOf(type).destroyStagesDefaultCount()),
      destroyStageInitialValue(specificationOf(type).destroyStageInitialDefaultValue()) {}

std::optional<GameComponentParams> hiddenComponentOf(const GameComponentParams& params) {
    // The two enums are matched by their text, not their numbers: "bomb", "blender" and
    // "thunderbolt" are names in both, while "none", "seed" and "item" name no component and so
    // give no hidden object.
    const std::optional<GameComponentType> type =
        find<GameComponentType>(nameOf(params.hiddenObjectType));
    if (!type) return std::nullopt;
    GameComponentParams hidden(*type);
    // innerLevel is 0 when nothing was set, but levels start at 1, so 0 becomes 1 and 2 stays 2.
    hidden.level = std::max(params.innerLevel, 1);
    hidden.itemType = params.itemType;
    hidden.thunderboltType = params.thunderboltType;
    return hidden;
}

std::string idOf(const GameComponentParams& params) {
    const GameComponentSpecification& rules = specificationOf(params.componentType);
    std::string id{rules.name()};
    const auto add = [&id](std::string_view part) { id.append("_").append(part); };
    const auto addLevel = [&id](int level) { id += std::to_string(level); };

    // A typed cell's level has a name of its own.
    if (params.componentType == TYPED_CELL) {
        add(nameOf(params.level > 1 ? TypedCellType::SILVER : TypedCellType::GOLD));
        return id;
    }
    if (rules.levelsCount > 1) addLevel(params.level);

    switch (params.componentType) {
        case THUNDERBOLT:
            add(nameOf(params.itemType));
            add(nameOf(params.thunderboltType));
            break;
        case GROUND:
            if (params.hiddenObjectType == HiddenObjectType::NONE) break;
            add(nameOf(params.hiddenObjectType));
            // Only a hidden bomb has a level to tell; a blender under ground of level 1 gives
            // "ground1_blender", with no number at the end.
            if (params.hiddenObjectType == HiddenObjectType::BOMB) addLevel(params.innerLevel);
            break;
        case PORTAL:
            add(nameOf(params.portalType));
            break;
        case BOTTLE_ICE:
        case SPIDER:
            // What the object makes is read from the rules, so both kinds must have
            // creatingComponentType set there: an empty optional must not be dereferenced.
            add(nameOf(*rules.creatingComponentType));
            addLevel(params.innerLevel);
            break;
        case CLOVER:
            add(nameOf(params.cloverType));
            break;
        case ANT:
        case ANT_PORTAL:
        case FROG:
            add(nameOf(params.directionType));
            break;
        case ANT_ROAD_PART:
        case FROG_ROAD_PART:
            add(nameOf(params.roadPartType));
            break;
        case TOTEM:
            add(nameOf(params.layoutType));
            break;
        case FROG_FOOD:
            add(nameOf(params.itemType));
            break;
        case RABBIT_IN_BUSHES:
            if (params.hasHiddenRabbit) add("rabbit");
            break;
        default:
            break;
    }
    return id;
}

namespace {

/// All variants of a kind, in the order in which its ids are listed.
std::vector<GameComponentParams> variantsOf(GameComponentType type) {
    const GameComponentSpecification& rules = specificationOf(type);
    std::vector<GameComponentParams> variants{GameComponentParams(type)};

    // Takes each variant so far once for every value of one more field.
    const auto vary = [&variants](auto field, const auto& values) {
        // The result is a product in which the field varied last changes fastest: levels 1 and 2
        // followed by false and true give 1 false, 1 true, 2 false, 2 true. An empty list of
        // values would leave no variants.
        std::vector<GameComponentParams> all;
        for (const GameComponentParams& each : variants) {
            for (const auto& value : values) {
                all.push_back(each);
                all.back().*field = value;
            }
        }
        variants = std::move(all);
    };
    const auto everyOf = [](auto member) {
        std::vector<decltype(member)> values;
        for (const auto& each : Names<decltype(member)>::all) values.push_back(each.value);
        return values;
    };
    const auto levels = [](int count) {
        std::vector<int> values;
        for (int level = 1; level <= count; ++level) values.push_back(level);
        return values;
    };

    // With a single level the default of 1 stays, in step with idOf, which then writes no number.
    if (rules.levelsCount > 1) vary(&GameComponentParams::level, levels(rules.levelsCount));
    switch (type) {
        case THUNDERBOLT:
            vary(&GameComponentParams::itemType, realItems);
            vary(&GameComponentParams::thunderboltType, everyOf(ThunderboltType()));
            break;
        case GROUND: {
            // The plain grounds are copied because variants grows inside the loop, which would
            // invalidate iterating over it. They stay at the front of the list: with 2 levels
            // there are 2 plain ones, then 2 with a blender, 6 with a bomb and 2 with a seed, 12
            // in all.
            const std::vector<GameComponentParams> empty = variants;
            for (const auto& [hidden, count] :
                 {std::pair(HiddenObjectType::BLENDER, 1), std::pair(HiddenObjectType::BOMB, 3),
                  std::pair(HiddenObjectType::SEED, 1)}) {
                for (GameComponentParams each : empty) {
                    each.hiddenObjectType = hidden;
                    for (int level = 1; level <= count; ++level) {
                        each.innerLevel = hidden == HiddenObjectType::BOMB ? level : 0;
                        variants.push_back(each);
                    }
                }
            }
            break;
        }
        case PORTAL:
            vary(&GameComponentParams::portalType, everyOf(PortalType()));
            break;
        case BOTTLE_ICE:
        case SPIDER:
            // The inner level runs over the levels of the created object, not of this one, and
            // idOf writes it even when there is only one.
            vary(&GameComponentParams::innerLevel,
                 levels(specificationOf(*rules.creatingComponentType).levelsCount));
            break;
        case CLOVER:
            vary(&GameComponentParams::cloverType, everyOf(CloverType()));
            break;
        case ANT:
        case ANT_PORTAL:
        case FROG:
            vary(&GameComponentParams::directionType, swapDirections);
            break;
        case ANT_ROAD_PART:
        case FROG_ROAD_PART:
            vary(&GameComponentParams::roadPartType, everyOf(RoadPartType()));
            break;
        case TOTEM:
            vary(&GameComponentParams::layoutType, everyOf(LayoutType()));
            break;
        case FROG_FOOD:
            vary(&GameComponentParams::itemType, realItems);
            break;
        case RABBIT_IN_BUSHES:
            vary(&GameComponentParams::hasHiddenRabbit, std::initializer_list<bool>{false, true});
            break;
        default:
            break;
    }
    return variants;
}

/// Every id with the object that it names.
struct Catalogue {
    std::vector<std::string> ids[countOf<GameComponentType>()];
    std::unordered_map<std::string, GameComponentParams> objects;

    Catalogue() {
        for (const Named<GameComponentType>& type : Names<GameComponentType>::all) {
            for (const GameComponentParams& each : variantsOf(type.value)) {
                const std::string id = idOf(each);
                ids[indexOf(type.value)].push_back(id);
                objects.emplace(id, each);
            }
        }
    }
};

const Catalogue& catalogue() {
    // Built on the first call and not changed afterwards, so the spans that allInnerTypeIDs hands
    // out stay valid until the program ends.
    static const Catalogue all;
    return all;
}

}  // namespace

std::span<const std::string> allInnerTypeIDs(GameComponentType type) {
    return catalogue().ids[indexOf(type)];
}

std::optional<GameComponentType> getComponentTypeByID(std::string_view id) {
    const auto found = catalogue().objects.find(std::string(id));
    if (found == catalogue().objects.end()) return std::nullopt;
    return found->second.componentType;
}

GameComponentParams paramsOf(std::string_view id) {
    const auto found = catalogue().objects.find(std::string(id));
    if (found != catalogue().objects.end()) return found->second;
    // A colour taken in play makes no variant of its own, so the catalogue doesn't list these.
    for (GameComponentType type : {RAINBOW_FLOWER, CHAMELEON}) {
        for (GameItemType item : realItems) {
            if (id != getIdForItem(type, item)) continue;
            GameComponentParams coloured(type);
            coloured.itemType = item;
            return coloured;
        }
    }
    throw Error(format("Value '%s' not exists in %s", id, "[class GameComponentType]"));
}

// An unknown id throws from paramsOf before any cells are worked out. For a kind of one cell the
// list of cells stays empty; a multicell object takes the given cell as its base.
GameComponentCreationParams getCreationParams(GameCell& cell, std::string_view id) {
    GameComponentCreationParams params(cell, paramsOf(id));
    if (specificationOf(params.componentType).isMulticell) {
        params.cells = getAllCellsForBaseComponentCell(cell.position(), params);
    }
    return params;
}

}  // namespace match3
