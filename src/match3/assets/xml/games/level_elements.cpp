#include "match3/assets/xml/games/level_elements.h"

namespace match3 {
namespace {

using enum GameComponentType;

void appendNumber(XmlElement& to, const char* tag, int number) {
    to.append(tag, std::to_string(number));
}

template <class Kind>
void appendName(XmlElement& to, const char* tag, Kind kind) {
    to.append(tag, std::string(nameOf(kind)));
}

/// A child that tells of another object: what is hidden, or what will be made.
template <class Kind>
XmlElement& appendInner(XmlElement& to, const char* tag, Kind kind) {
    XmlElement& inner = to.append(tag);
    inner.setAttribute("name", std::string(nameOf(kind)));
    return inner;
}

void writeStages(const GameComponentParams& object, XmlElement& element) {
    const GameComponentSpecification& rules = specificationOf(object.componentType);
    if (!rules.hasDestroyStagesCount) return;
    appendNumber(element, "destroyStagesCount", object.destroyStagesCount);
    // A bush begins at its first stage unless it is told otherwise, also when it is ripe.
    if (object.destroyStageInitialValue != object.destroyStagesCount || rules.initialStage) {
        appendNumber(element, "destroyStageInitialValue", object.destroyStageInitialValue);
    }
}

void writeCells(const GameComponentParams& object, XmlElement& element) {
    for (const auto& [row, column] : object.cells) {
        XmlElement& cell = element.append("Cell");
        cell.setAttribute("row", std::to_string(row));
        cell.setAttribute("column", std::to_string(column));
    }
}

bool tellsItsLevel(const GameComponentParams& object) {
    const GameComponentSpecification& rules = specificationOf(object.componentType);
    if (rules.hasDestroyStagesCount || object.componentType == TYPED_CELL) return false;
    return rules.levelsCount > 1 || object.level != 1;
}

void writeKind(const GameComponentParams& object, XmlElement& element) {
    switch (object.componentType) {
        case TYPED_CELL:
            return appendName(element, "type", static_cast<TypedCellType>(object.level));
        case GROUND:
            if (object.hiddenObjectType != HiddenObjectType::NONE) {
                XmlElement& hidden = appendInner(element, "HiddenObject", object.hiddenObjectType);
                if (object.innerLevel) appendNumber(hidden, "level", object.innerLevel);
            }
            return;
        case CLOVER:
            return appendName(element, "type", object.cloverType);
        case PORTAL:
            appendNumber(element, "portalID", object.portalID);
            return appendName(element, "type", object.portalType);
        case ANT_ROAD_PART:
        case FROG_ROAD_PART:
            return appendName(element, "type", object.roadPartType);
        case ANT:
        case FROG:
            return appendName(element, "direction", object.directionType);
        case ANT_PORTAL:
            appendName(element, "direction", object.directionType);
            return appendNumber(element, "portalID", object.portalID);
        case THUNDERBOLT:
            appendName(element, "item", object.itemType);
            return appendName(element, "type", object.thunderboltType);
        case FROG_FOOD:
        case RAINBOW_FLOWER:
        case CHAMELEON:
            if (object.itemType != GameItemType::NONE) appendName(element, "item", object.itemType);
            return;
        case BOTTLE_ICE:
        case SPIDER:
            appendNumber(appendInner(element, "CreatingComponent",
                                     *specificationOf(object.componentType).creatingComponentType),
                         "level", object.innerLevel);
            if (object.spiderState != SpiderState::DEFAULT) {
                appendName(element, "state", object.spiderState);
            }
            return;
        case RABBIT_IN_BUSHES:
            element.append("hasHiddenRabbit", object.hasHiddenRabbit ? "true" : "false");
            return;
        case TOTEM:
            return appendName(element, "layoutType", object.layoutType);
        default:
            return;
    }
}

}  // namespace

Ref<XmlElement> getXMLData(const GameComponentParams& object) {
    const auto element = make<XmlElement>("GameComponent");
    element->setAttribute("name", std::string(nameOf(object.componentType)));
    writeStages(object, *element);
    writeCells(object, *element);
    if (tellsItsLevel(object)) appendNumber(*element, "level", object.level);
    writeKind(object, *element);
    return element;
}

Ref<XmlElement> getXMLData(const GameCell& cell) {
    const auto element = make<XmlElement>("Cell");
    element->setAttribute("type", std::string(nameOf(cell.type())));
    element->setAttribute("itemType", std::string(nameOf(cell.itemType())));
    for (const GameComponentParams& each : cell.save().gameComponents) {
        element->append(getXMLData(each));
    }
    return element;
}

Ref<XmlElement> getXMLData(const GameField& field) {
    const auto level = make<XmlElement>("Level");
    for (const GameCell& cell : field.gameCells()) {
        if (cell.columnIndex() == 0) level->append("Row");
        level->children.back()->append(getXMLData(cell));
    }
    return level;
}

}  // namespace match3
