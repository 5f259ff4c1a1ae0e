/*
 * Turns the JSON text of a layout into a tree of LayoutNode. The constructor of LayoutDescription
 * parses the text and hands its "layout" entry to a Reader. There readNode goes down through the
 * children, while readObject and readValue go down through params and constructor arguments. One
 * Reader serves one document, because it counts the objects it has met. A DataError on the way
 * ends the reading and leaves the constructor with the source put in front.
 */
#include "platform/controls/layout_description.h"

#include <algorithm>

#include "platform/core/encoding/json.h"
#include "platform/core/error.h"

namespace {

/// A layout with more objects is refused. None that is made by hand comes near.
constexpr int MOST_NODES = 20000;

/// Sizes are set before what stretches them.
int orderOf(std::string_view param) {
    // Params that aren't listed rank 0 and go first: rotation, x, name, width are set as name, x,
    // width, rotation. LayoutGroup shows why size precedes scale: its setWidth divides by the
    // scale, so a width set after a scale of 2 would be halved.
    constexpr std::pair<std::string_view, int> LATE[] = {
        {"x", 1},      {"y", 1},      {"width", 2}, {"height", 2},
        {"scaleX", 3}, {"scaleY", 3}, {"scale", 3}, {"rotation", 4}};
    const auto found = std::ranges::find(LATE, param, &std::pair<std::string_view, int>::first);
    return found == std::end(LATE) ? 0 : found->second;
}

class Reader {
public:
    LayoutNode readNode(const Value& value) {
        const ValueRecord* record = value.record();
        if (!record) throw DataError("an object of a layout is missing");
        LayoutNode node = readObject(*record);
        if (node.cls.empty()) throw DataError("an object has no \"cls\"");
        for (const Value& each : list(*record, "children")) {
            if (!isForEditor(each)) node.children.push_back(readNode(each));
        }
        return node;
    }

private:
    static std::string text(const ValueRecord& record, const char* name) {
        return record.get(name).text();
    }
    static std::vector<Value> list(const ValueRecord& record, const char* name) {
        const Value value = record.get(name);
        if (value.isNone()) return {};
        if (!value.list()) throw DataError("\"" + std::string(name) + "\" is no list");
        return value.list()->items;
    }
    static bool isForEditor(const Value& node) {
        const ValueRecord* record = node.record();
        // A child that is no record doesn't count as one for the editor, so readNode gets it and
        // refuses it instead of dropping it silently.
        const ValueRecord* custom = record ? record->get("customParams").record() : nullptr;
        return custom && custom->get("forEditor").toBool();
    }

    LayoutNode readObject(const ValueRecord& record) {
        // Children, params and arguments that are objects all count towards one limit. Plain
        // values don't come through here.
        if (++count_ > MOST_NODES) throw DataError("it is too large");
        LayoutNode node;
        node.cls = text(record, "cls");
        node.textureName = text(record, "textureName");
        node.texturePrefix = text(record, "texturePrefix");
        node.scaleRatio = list(record, "scaleRatio");
        for (const Value& each : list(record, "constructorParams")) {
            const ValueRecord* argument = each.record();
            // {"value": 5} is a mere wrapper and gives 5, but a record that also has a "cls" is
            // itself the argument.
            const bool plain = argument && argument->find("value") && !argument->find("cls");
            node.constructorParams.push_back(readValue(plain ? argument->get("value") : each));
        }
        const Value params = record.get("params");
        if (params.record()) {
            for (const auto& [name, value] : params.record()->fields()) {
                node.params.emplace_back(name, readValue(value));
            }
        }
        // Stable, so that params of equal rank keep the order of the fields.
        std::ranges::stable_sort(node.params, {},
                                 [](const auto& each) { return orderOf(each.first); });
        if (const ValueRecord* custom = record.get("customParams").record()) {
            node.tag = text(*custom, "tag");
            node.source = text(*custom, "source");
            node.customClass = text(*custom, "customComponentClass");
        }
        return node;
    }

    /// What a property or a constructor gets: an object to be made, a picture, or what is written.
    LayoutNode readValue(const Value& value) {
        const ValueRecord* record = value.record();
        const auto has = [record](const char* name) { return record && record->find(name); };
        // A picture needs no "cls" here; only readNode insists on one. A record with none of the
        // three keys stays a plain value.
        if (has("cls") || has("textureName") || has("texturePrefix")) return readObject(*record);
        LayoutNode node;
        node.value = value;
        return node;
    }

    int count_ = 0;
};

}  // namespace

const LayoutNode* LayoutNode::param(std::string_view wanted) const {
    const auto found = std::ranges::find(params, wanted, &Param::first);
    return found == params.end() ? nullptr : &found->second;
}

std::string LayoutNode::name() const {
    const LayoutNode* name = param("name");
    return name ? name->value.text() : std::string();
}

LayoutDescription::LayoutDescription(std::string_view json, const std::string& source) {
    try {
        const Value document = parseJson(json);
        const ValueRecord* record = document.record();
        root_ = Reader().readNode(record ? record->get("layout") : Value());
    } catch (const DataError& error) {
        throw DataError(source + ": " + error.message());
    }
}
