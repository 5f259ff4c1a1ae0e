#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/core/object.h"

/// An element of an XML document, open to changes. It doesn't know its parent, so one element may
/// stand in several places.
///
/// A name that belongs to a namespace carries it in front: "{address}name". Whoever asks for plain
/// names doesn't see it.
class XmlElement final : public virtual Object {
public:
    using Attribute = std::pair<std::string, std::string>;
    using List = std::vector<Ref<XmlElement>>;

    explicit XmlElement(std::string elementName, std::string content = {})
        : name(std::move(elementName)), text(std::move(content)) {}

    /// The root of a document; none for an empty text. Comments, instructions and the blanks around
    /// texts are dropped. A malformed document is a `DataError` that names the line.
    static Ref<XmlElement> parse(std::string_view document);

    /// Null when the element has no such attribute.
    const std::string* attribute(std::string_view attributeName) const;
    void setAttribute(std::string_view attributeName, std::string value);

    /// The first child of that name, or null.
    XmlElement* first(std::string_view childName) const;
    List all(std::string_view childName) const;
    XmlElement& append(Ref<XmlElement> child);
    XmlElement& append(std::string childName, std::string content = {});
    void remove(const XmlElement* child);
    void removeAll(std::string_view childName);

    /// A copy that shares nothing with this element.
    Ref<XmlElement> copy() const;

    /// The document: a line for each element, indented by two blanks for each level.
    std::string toString() const override;

    std::string name;
    /// All characters directly inside the element.
    std::string text;
    std::vector<Attribute> attributes;
    List children;
};
