#include "match3/assets/xml/games/game_component_asset.h"

namespace match3 {

using enum GameComponentType;

GameComponentAsset::GameComponentAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element), params_(parse<GameComponentType>(name())) {
    readStages();
    readKind();
}

void GameComponentAsset::readStages() {
    const GameComponentSpecification& rules = specificationOf(params_.componentType);
    params_.level = getFirstInt("level", 1);
    params_.destroyStagesCount = getFirstInt(
        "destroyStagesCount",
        rules.hasDestroyStagesCount ? rules.destroyStagesDefaultCount() : params_.level);
    params_.destroyStageInitialValue =
        getFirstInt("destroyStageInitialValue",
                    rules.hasDestroyStagesCount && !rules.isDestroyStagesCountVarious
                        ? rules.destroyStageInitialDefaultValue()
                        : params_.destroyStagesCount);
}

void GameComponentAsset::readKind() {
    switch (params_.componentType) {
        case TYPED_CELL:
            params_.level = static_cast<int>(first<TypedCellType>("type"));
            break;
        case GROUND:
            readHiddenObject();
            break;
        case CLOVER:
            params_.cloverType = first<CloverType>("type");
            break;
        case PORTAL:
            params_.portalType = first<PortalType>("type");
            params_.portalID = getFirstInt("portalID");
            break;
        case ANT_ROAD_PART:
        case FROG_ROAD_PART:
            params_.roadPartType = first<RoadPartType>("type");
            break;
        case ANT:
        case FROG:
            params_.directionType = first<DirectionType>("direction");
            break;
        case ANT_PORTAL:
            params_.directionType = first<DirectionType>("direction");
            params_.portalID = getFirstInt("portalID");
            break;
        case THUNDERBOLT:
            params_.itemType = first<GameItemType>("item");
            params_.thunderboltType = first<ThunderboltType>("type");
            break;
        case FROG_FOOD:
            params_.itemType = first<GameItemType>("item");
            break;
        case RAINBOW_FLOWER:
        case CHAMELEON:
            params_.itemType = parse<GameItemType>(getFirst("item", "none"));
            break;
        case BOTTLE_ICE:
            readCreatingComponent();
            break;
        case SPIDER:
            readCreatingComponent();
            params_.spiderState = parse<SpiderState>(getFirst("state", "default"));
            break;
        case RABBIT_IN_BUSHES:
            params_.hasHiddenRabbit = getFirstBool("hasHiddenRabbit", false);
            break;
        case BARBARIS:
        case CHEST:
        case RADISH:
            readCells();
            break;
        case TOTEM:
            readCells();
            params_.layoutType = first<LayoutType>("layoutType");
            break;
        default:
            break;
    }
}

void GameComponentAsset::readHiddenObject() {
    const std::string name = getFirstAssetItemAttr("HiddenObject", "name", "none");
    params_.hiddenObjectType = parse<HiddenObjectType>(name);
    switch (params_.hiddenObjectType) {
        case HiddenObjectType::NONE:
        case HiddenObjectType::SEED:
            return;
        case HiddenObjectType::BLENDER:
        case HiddenObjectType::BOMB:
            break;
        default:
            throw DataError(format("%s:: Компонент не может хранить предмет типа '%s'.",
                                   "match3::GameComponentAsset", name));
    }
    // Nothing is hidden on a platform that the element isn't meant for.
    struct Hidden final : AssetItem {
        Hidden(assets::IAssetsContainer& container, XmlElement& element)
            : AssetItem(container, element), level(getFirstInt("level", 1)) {}
        int level;
    };
    const Ref<Hidden> hidden = getFirstAssetItem<Hidden>("HiddenObject", nullptr);
    if (!hidden) params_.hiddenObjectType = HiddenObjectType::NONE;
    if (hidden && params_.hiddenObjectType == HiddenObjectType::BOMB) {
        params_.innerLevel = hidden->level;
    }
}

void GameComponentAsset::readCreatingComponent() {
    parse<GameComponentType>(getAttrubuteFrom("CreatingComponent", "name"));
    const GameComponentParams created =
        getFirstAssetItem<GameComponentAsset>("CreatingComponent")->params();
    if (created.componentType != specificationOf(params_.componentType).creatingComponentType) {
        throw DataError(format("A %s can't create %s", name(), nameOf(created.componentType)));
    }
    params_.innerLevel = created.level;
}

void GameComponentAsset::readCells() {
    struct Cell final : AssetItem {
        Cell(assets::IAssetsContainer& container, XmlElement& element)
            : AssetItem(container, element),
              position{toInt32(textToNumber(getAttrubute("row"))),
                       toInt32(textToNumber(getAttrubute("column")))} {}
        CellPosition position;
    };
    for (const Ref<Cell>& each : getAssetsList<Cell>("Cell")) {
        params_.cells.push_back(each->position);
    }
}

}  // namespace match3
