/*
 * Turns XML text into a tree of elements and back. Reading lets pugixml parse, then copies its
 * nodes and replaces prefixes by the addresses they stand for; printing looks for prefixes again
 * and declares those that are missing. Both directions walk down recursively with a chain of
 * `Scope` objects on the stack, one or two for each level, through which inner elements see the
 * declarations of outer ones. The methods of `XmlElement` work on plain lists in document order
 * and compare names in their "{address}name" form.
 */
#include "platform/core/encoding/xml.h"

#include <algorithm>
#include <pugixml.hpp>

#include "platform/core/error.h"

namespace {

using Attribute = XmlElement::Attribute;

// Limits the recursion of reading and printing. The root has depth 0, so 257 levels pass. Since
// elements can be shared, one could be put inside itself; printing it ends here with an error.
constexpr int maxXmlDepth = 256;
constexpr std::string_view declaration = "xmlns:";

/// The attributes of an element and of those around it: they declare what prefixes stand for.
struct Scope {
    // A reference, not a copy: declarations that are added to the list later are found as well.
    // The list and the outer scope must outlive this one.
    const std::vector<Attribute>& attributes;
    const Scope* outer;

    template <class Test>
    const Attribute* find(Test test) const {
        // Goes from the inside out, so a prefix that is declared again hides the outer
        // declaration.
        for (const Scope* scope = this; scope; scope = scope->outer) {
            const auto found = std::ranges::find_if(scope->attributes, test);
            if (found != scope->attributes.end()) return &*found;
        }
        return nullptr;
    }
};

/// "data:name" as "{address}name".
std::string readName(std::string_view name, const Scope& scope, bool isAttribute) {
    // Without a prefix, an element belongs to the default namespace, but an attribute to none.
    // Declarations keep their names: "xmlns:data" would need a declaration of the prefix "xmlns",
    // and the printer relies on finding them unchanged.
    const size_t colon = name.find(':');
    std::string declared = "xmlns";
    if (colon != name.npos) {
        declared = std::string(declaration) + std::string(name.substr(0, colon));
    } else if (isAttribute) {
        return std::string(name);
    }
    const Attribute* found = scope.find([&](const auto& each) { return each.first == declared; });
    // An unknown prefix stays as it is written, and an empty address takes the default namespace
    // back.
    if (!found || found->second.empty()) return std::string(name);
    // Without a colon, `npos + 1` wraps around to 0, which takes the whole name.
    return "{" + found->second + "}" + std::string(name.substr(colon + 1));
}

Ref<XmlElement> read(const pugi::xml_node& node, const Scope* outer, int depth) {
    if (depth > maxXmlDepth) throw DataError("XML: nested too deeply");
    auto element = make<XmlElement>(node.name());
    for (const pugi::xml_attribute& attribute : node.attributes()) {
        element->attributes.emplace_back(attribute.name(), attribute.value());
    }
    // All attributes must be copied before any name is resolved: an element's declarations hold
    // for its own name and for attributes in front of them, too.
    const Scope scope{element->attributes, outer};
    element->name = readName(element->name, scope, false);
    for (Attribute& attribute : element->attributes) {
        attribute.first = readName(attribute.first, scope, true);
    }
    for (const pugi::xml_node& child : node.children()) {
        if (child.type() == pugi::node_element) {
            element->children.push_back(read(child, &scope, depth + 1));
        } else {
            // Pieces of text between children are joined, and their places are lost: "a<b/>c"
            // gives the text "ac".
            element->text += child.value();
        }
    }
    return element;
}

// Writes one document: the output and the count of invented prefixes grow through the whole
// recursion, and `take` moves the result out.
class Printer {
public:
    void print(const XmlElement& element, const Scope* outer, size_t depth) {
        if (depth > maxXmlDepth) throw Error("XML: nested too deeply");
        std::vector<Attribute> missing;
        const Scope own{element.attributes, outer};
        // The innermost scope starts empty and is filled by `writtenName`. What one name of this
        // element had to declare is thus found by its other names and by its children.
        const Scope scope{missing, &own};
        const std::string name = writtenName(element.name, scope, missing);

        indent(depth);
        out_ += '<' + name;
        for (const auto& [key, value] : element.attributes) {
            printAttribute(writtenName(key, scope, missing), value);
        }
        // Must follow the attributes, because writing their names may have added declarations.
        for (const auto& [key, value] : missing) printAttribute(key, value);
        if (element.text.empty() && element.children.empty()) {
            out_ += "/>";
            return;
        }
        out_ += '>';
        // Text next to children gets a line of its own; parsing trims the added blanks off again.
        // Text alone stays between its tags.
        if (!element.children.empty() && !element.text.empty()) indent(depth + 1);
        printText(element.text, "&<>\r");
        for (const auto& child : element.children) print(*child, &scope, depth + 1);
        if (!element.children.empty()) indent(depth);
        out_ += "</" + name + '>';
    }

    std::string take() { return std::move(out_); }

private:
    void indent(size_t depth) {
        if (!out_.empty()) out_ += '\n';
        out_.append(depth * 2, ' ');
    }

    /// "{address}name" as "data:name". An element that came from another document may need a
    /// declaration that this one lacks.
    std::string writtenName(const std::string& name, const Scope& scope,
                            std::vector<Attribute>& missing) {
        // With xmlns:data="urn:a" in scope, "{urn:a}item" becomes "data:item"; without it, the
        // first such name becomes "ns1:item" and xmlns:ns1="urn:a" is added to `missing`. A
        // default declaration doesn't count, since attributes can't use it.
        const size_t end = name.find('}');
        if (!name.starts_with('{') || end == name.npos) return name;
        const std::string address = name.substr(1, end - 1);
        const Attribute* found = scope.find([&](const auto& each) {
            return each.second == address && each.first.starts_with(declaration);
        });
        if (!found) {
            const std::string prefix = "ns" + std::to_string(++declared_);
            // The pointer leads into the vector and holds only until the next entry is added, so
            // it is used up right below.
            found = &missing.emplace_back(std::string(declaration) + prefix, address);
        }
        return found->first.substr(declaration.size()) + ':' + name.substr(end + 1);
    }

    void printAttribute(const std::string& name, const std::string& value) {
        out_ += ' ' + name + "=\"";
        printText(value, "&<\"\r\n\t");
        out_ += '"';
    }

    void printText(std::string_view text, std::string_view special) {
        for (const char c : text) {
            if (special.find(c) == special.npos) {
                out_ += c;
            } else if (c == '&') {
                out_ += "&amp;";
            } else if (c == '<') {
                out_ += "&lt;";
            } else if (c == '>') {
                out_ += "&gt;";
            } else if (c == '"') {
                out_ += "&quot;";
            } else {
                // Line breaks and tabs go out as numbers, such as "&#10;": a parser would turn raw
                // ones in attributes into blanks, and a raw carriage return into a line feed.
                out_ += "&#" + std::to_string(c) + ';';
            }
        }
    }

    std::string out_;
    int declared_ = 0;
};

}  // namespace

Ref<XmlElement> XmlElement::parse(std::string_view document) {
    if (document.find_first_not_of(" \t\r\n") == document.npos) return nullptr;
    pugi::xml_document parsed;
    const pugi::xml_parse_result result = parsed.load_buffer(
        document.data(), document.size(), pugi::parse_default | pugi::parse_trim_pcdata);
    if (!result) {
        const auto start = document.begin();
        // Keeps the count of line breaks inside the document, whatever offset the parser gives.
        const auto offset = std::clamp<ptrdiff_t>(result.offset, 0, std::ssize(document));
        throw DataError("XML: " + std::string(result.description()) + " in line " +
                        std::to_string(1 + std::count(start, start + offset, '\n')));
    }
    const pugi::xml_node root = parsed.document_element();
    // The parser itself accepts several roots.
    if (root.next_sibling()) throw DataError("XML: more than one root element");
    return read(root, nullptr, 0);
}

// The pointer holds until the list of attributes changes.
const std::string* XmlElement::attribute(std::string_view attributeName) const {
    const auto found = std::ranges::find(attributes, attributeName, &Attribute::first);
    return found == attributes.end() ? nullptr : &found->second;
}

// An existing attribute keeps its place in the order.
void XmlElement::setAttribute(std::string_view attributeName, std::string value) {
    const auto found = std::ranges::find(attributes, attributeName, &Attribute::first);
    if (found == attributes.end()) {
        attributes.emplace_back(attributeName, std::move(value));
    } else {
        found->second = std::move(value);
    }
}

XmlElement* XmlElement::first(std::string_view childName) const {
    for (const auto& child : children) {
        if (child->name == childName) return child.get();
    }
    return nullptr;
}

XmlElement::List XmlElement::all(std::string_view childName) const {
    List found;
    for (const auto& child : children) {
        if (child->name == childName) found.push_back(child);
    }
    return found;
}

// Refers to the element, not to its slot in the list, so it stays valid when more children are
// appended.
XmlElement& XmlElement::append(Ref<XmlElement> child) {
    children.push_back(std::move(child));
    return *children.back();
}

XmlElement& XmlElement::append(std::string childName, std::string content) {
    return append(make<XmlElement>(std::move(childName), std::move(content)));
}

// Compares identity, not names. Of an element that stands here twice, only the first occurrence
// goes.
void XmlElement::remove(const XmlElement* child) {
    const auto found = std::ranges::find(children, child, &Ref<XmlElement>::get);
    if (found != children.end()) children.erase(found);
}

void XmlElement::removeAll(std::string_view childName) {
    std::erase_if(children, [&](const auto& child) { return child->name == childName; });
}

// Goes down recursively; a child that stands in two places becomes two separate copies.
Ref<XmlElement> XmlElement::copy() const {
    auto result = make<XmlElement>(name, text);
    result->attributes = attributes;
    for (const auto& child : children) result->children.push_back(child->copy());
    return result;
}

std::string XmlElement::toString() const {
    Printer printer;
    printer.print(*this, nullptr, 0);
    return printer.take();
}
