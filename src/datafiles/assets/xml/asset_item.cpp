/*
 * Turns the attributes and child elements of one XML element into values for a record. The readers
 * share one pattern: look up, convert what is there, else take the default, else throw a
 * DataError. They all go through element_, which init() clears, so they work only until then. Most
 * errors name the record through toString().
 */
#include "datafiles/assets/xml/asset_item.h"

#include "platform/core/names.h"
#include "utils/text/format.h"

namespace assets {
namespace {

/// Numbers all records, so that messages tell them apart.
int made = 0;

}  // namespace

AssetItem::AssetItem(IAssetsContainer& container, XmlElement& element)
    : IAssetsContainer(&container), env_(container.env()), element_(&element), number_(++made) {
    const std::string* name = element.attribute("name");
    // True for an empty name too, so name() alone can't tell name="" from no name at all.
    // AssetStorage relies on this when it indexes records.
    hasName_ = name;
    if (name) name_ = *name;
}

std::string AssetItem::toString() const {
    // While a constructor runs, typeid gives the class being constructed, so an error in a base
    // class's reader call names that base. The number still tells which record it was.
    return "[asset #" + std::to_string(number_) + " " + readableName(typeid(*this)) + "]";
}

const XmlElement& AssetItem::required(std::string_view tag) const {
    const XmlElement* child = element_->first(tag);
    // missing() never returns, so child isn't null below.
    if (!child) missing(tag);
    return *child;
}

void AssetItem::missing(std::string_view tag) const {
    throw DataError(format("Tag %s not found in %s", tag, toString()));
}

std::string AssetItem::getAttrubute(std::string_view attribute,
                                    Default<std::string_view> byDefault) const {
    if (const std::string* value = element_->attribute(attribute)) return *value;
    if (byDefault) return std::string(*byDefault);
    throw DataError(format("Attribute %s not found is %s", attribute, toString()));
}

std::optional<std::string> AssetItem::findAttrubute(std::string_view attribute) const {
    const std::string* value = element_->attribute(attribute);
    return value ? std::optional(*value) : std::nullopt;
}

std::string AssetItem::getAttrubuteFrom(std::string_view tag, std::string_view attribute,
                                        Default<std::string_view> byDefault) const {
    std::string joined;
    // Kept apart from the text, because attributes that are there but empty must give "" and not
    // the default. Children with "a" and "b" give "ab", without a separator; those lacking the
    // attribute are skipped.
    bool found = false;
    for (const Ref<XmlElement>& child : element_->children) {
        const std::string* value = child->name == tag ? child->attribute(attribute) : nullptr;
        if (!value) continue;
        joined += *value;
        found = true;
    }
    if (found) return joined;
    if (byDefault) return std::string(*byDefault);
    throw DataError(format("Attribute %s not found in %s", attribute, tag));
}

std::string AssetItem::getFirstAssetItemAttr(std::string_view tag, std::string_view attribute,
                                             Default<std::string_view> byDefault) const {
    const XmlElement* child = element_->first(tag);
    const std::string* value = child ? child->attribute(attribute) : nullptr;
    // Past this line there is a value or a default, so the dereference below holds. Only the first
    // child counts: if it lacks the attribute, a later child that has it isn't looked at.
    if (!value && !byDefault) missing(tag);
    return value ? *value : std::string(*byDefault);
}

std::string AssetItem::getFirst(std::string_view tag, Default<std::string_view> byDefault) const {
    // Without a default an absent child falls through to required(), which throws. The number and
    // flag readers do the same.
    if (byDefault && !element_->first(tag)) return std::string(*byDefault);
    return required(tag).text;
}

std::optional<std::string> AssetItem::findFirst(std::string_view tag) const {
    const XmlElement* child = element_->first(tag);
    return child ? std::optional(child->text) : std::nullopt;
}

double AssetItem::getFirstNumber(std::string_view tag, Default<double> byDefault) const {
    if (byDefault && !element_->first(tag)) return *byDefault;
    return textToNumber(required(tag).text);
}

int AssetItem::getFirstInt(std::string_view tag, Default<int> byDefault) const {
    // An int default passes through double unchanged, as a double holds every 32-bit integer
    // exactly. No default stays no default.
    return toInt32(getFirstNumber(tag, byDefault));
}

bool AssetItem::getFirstBool(std::string_view tag, Default<bool> byDefault) const {
    if (byDefault && !element_->first(tag)) return *byDefault;
    return isTrue(required(tag).text);
}

std::vector<std::string> AssetItem::getPropertyList(std::string_view tag) const {
    return getPropertyList(tag, [](const std::string& text) { return text; });
}

std::map<std::string, std::string> AssetItem::getDictionary(std::string_view tag,
                                                            std::string_view keyAttribute) const {
    std::map<std::string, std::string> texts;
    for (const Ref<XmlElement>& child : element_->children) {
        if (child->name != tag) continue;
        const std::string* key = child->attribute(keyAttribute);
        // A child without the key attribute is filed under "". When a key repeats, the last child
        // wins: "a" with 1 and then "a" with 2 leaves 2.
        texts[key ? *key : ""] = child->text;
    }
    return texts;
}

}  // namespace assets
