/*
 * Expands drawing templates into plain SVG documents. readDrawing walks through the combinations
 * of each family and gives every picture its own set of variables and a fresh Expansion. That
 * copies the template element by element, filling in values and resolving repeat, if, let and draw
 * on the way, and finally fetches whatever is still referred to by id from Parts. An Expansion
 * collects its document, ids and copy count as it goes, so it serves for one run only.
 */
#include "drawing.h"

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <cstdlib>
#include <sstream>
#include <stdexcept>
#include <string_view>

namespace art {
namespace {

/// What a <draw> hands to the group around the part; its other attributes are the part's variables.
const std::set<std::string_view> kGroupAttributes{"transform", "opacity", "filter", "clip-path",
                                                  "mask",      "fill",    "stroke", "id"};

/// "01..12" or "red green blue" as the single values.
std::vector<std::string> listed(const std::string& text) {
    std::vector<std::string> values;
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        const auto dots = word.find("..");
        if (dots == word.npos) {
            values.push_back(word);
            continue;
        }
        // The conversion stops at the first dot. A range that runs downwards gives no values.
        const int first = std::atoi(word.c_str());
        const int last = std::atoi(word.c_str() + dots + 2);
        for (int i = first; i <= last; ++i) {
            char number[16];
            // The digits before the dots set the least width, padded with zeros: "01..12" starts
            // with 01, 02, while "8..10" gives 8, 9, 10.
            std::snprintf(number, sizeof number, "%0*d", static_cast<int>(dots), i);
            values.emplace_back(number);
        }
    }
    return values;
}

/// Sets a name to one value of its list, and with it NAME.t, which runs from 0 to 1 over the list.
void choose(Variables& variables, const std::string& name, const std::vector<std::string>& values,
            std::size_t index) {
    variables[name] = values[index];
    variables[name + ".index"] = std::to_string(index);
    variables[name + ".count"] = std::to_string(values.size());
    // The second of three values gets 1 / 2 = 0.5. A single value gets 0, as the division would
    // otherwise be by zero.
    variables[name + ".t"] =
        values.size() < 2
            ? "0"
            : std::to_string(static_cast<double>(index) / static_cast<double>(values.size() - 1));
}

/// Turns a template into a plain document for one set of variables.
class Expansion {
public:
    explicit Expansion(const Parts& parts) : parts_(parts) {}

    std::string run(const pugi::xml_node& root, const Variables& variables) {
        auto svg = document_.append_child("svg");
        svg.append_attribute("xmlns") = "http://www.w3.org/2000/svg";
        svg.append_attribute("xmlns:xlink") = "http://www.w3.org/1999/xlink";
        copyAttributes(root, svg, variables);
        // Without a viewBox, one is made from the size after its variables are filled in: 64 by 32
        // becomes "0 0 64 32".
        if (!svg.attribute("viewBox")) {
            const std::string size =
                std::string(svg.attribute("width").value()) + " " + svg.attribute("height").value();
            svg.append_attribute("viewBox") = ("0 0 " + size).c_str();
        }
        // The definitions stand first in the document but are filled last, when all references are
        // known.
        auto definitions = svg.append_child("defs");
        children(root, svg, variables);
        addMissingParts(definitions, variables);
        std::ostringstream out;
        // Raw output adds no indentation or line breaks that could become part of a text.
        document_.save(out, "", pugi::format_raw | pugi::format_no_declaration);
        return out.str();
    }

private:
    void copyAttributes(const pugi::xml_node& from, pugi::xml_node to, const Variables& variables) {
        for (const auto& attribute : from.attributes()) {
            const std::string_view name = attribute.name();
            if (name == "repeat" || name == "if") continue;
            auto value = own(fillIn(attribute.value(), variables));
            // Outside a copied part the suffix is empty and ids stay as they are.
            if (name == "id") value += suffix_;
            to.append_attribute(attribute.name()) = value.c_str();
        }
    }

    // The variables are taken by value: a let counts for the siblings after it and what they
    // contain, and ends with the parent element.
    void children(const pugi::xml_node& from, pugi::xml_node to, Variables variables) {
        for (const auto& child : from.children()) {
            const std::string_view name = child.name();
            if (child.type() == pugi::node_pcdata) {
                to.append_child(pugi::node_pcdata)
                    .set_value(fillIn(child.value(), variables).c_str());
            } else if (child.type() != pugi::node_element || name == "family") {
                // Comments have no use in the result, and the families were already evaluated by
                // readDrawing.
                continue;
            } else if (name == "let") {
                const auto shared = child.attribute("part");
                // With a part attribute, the variables come from the attributes of that part and
                // not from the let itself. Each one may use those set before it.
                for (const auto& set : (shared ? named(shared.value()) : child).attributes()) {
                    variables[set.name()] = fillIn(set.value(), variables);
                }
            } else {
                repeated(child, to, variables);
            }
        }
    }

    void repeated(const pugi::xml_node& node, pugi::xml_node to, const Variables& variables) {
        const std::string repeat = fillIn(node.attribute("repeat").value(), variables);
        if (repeat.empty()) {
            element(node, to, variables);
            return;
        }
        // The first word is the variable and the rest its values: "i 1..3" makes three elements
        // with i.t at 0, 0.5 and 1. A value without a blank makes substr throw.
        const auto blank = repeat.find(' ');
        const auto values = listed(repeat.substr(blank));
        for (std::size_t i = 0; i < values.size(); ++i) {
            // Each round gets its own copy, so nothing it sets reaches the next round or the
            // siblings.
            auto inner = variables;
            choose(inner, repeat.substr(0, blank), values, i);
            element(node, to, inner);
        }
    }

    void element(const pugi::xml_node& node, pugi::xml_node to, const Variables& variables) {
        const auto condition = node.attribute("if");
        // Tested after repeat has chosen its value, so a condition can leave out single rounds.
        if (condition && !holds(condition.value(), variables)) return;
        if (std::string_view(node.name()) == "draw") {
            draw(node, to, variables);
            return;
        }
        auto copy = to.append_child(node.name());
        copyAttributes(node, copy, variables);
        children(node, copy, variables);
    }

    /// Puts a copy of a part in place. The ids inside it get a suffix, so that two copies in
    /// different colours don't share their gradients.
    void draw(const pugi::xml_node& node, pugi::xml_node to, const Variables& variables) {
        const auto id = fillIn(node.attribute("part").value(), variables);
        const auto part = named(id);
        auto group = to.append_child("g");
        // The part sees all variables of the place where it is drawn, overridden by the attributes
        // of the draw.
        auto inner = variables;
        for (const auto& attribute : node.attributes()) {
            const std::string_view name = attribute.name();
            if (name == "repeat" || name == "if" || name == "part") continue;
            // These values are written in the surrounding part, so their references must be
            // resolved with its ids and suffix, before both are switched below.
            const auto value = own(fillIn(attribute.value(), variables));
            if (kGroupAttributes.contains(name)) {
                group.append_attribute(attribute.name()) = value.c_str();
            } else {
                inner[attribute.name()] = value;
            }
        }
        // Parts can draw other parts, so the state of the outer copy is put back afterwards.
        const auto outerIds = ids_;
        const auto outerSuffix = suffix_;
        // The count never goes back, so each copy in the document has a suffix of its own: "shine"
        // becomes "shine-1" in the first.
        suffix_ = "-" + std::to_string(++copies_);
        ids_.clear();
        // All ids must be known before copying starts, because a reference may come before the
        // element it means.
        collectIds(part);
        element(part, group, inner);
        ids_ = outerIds;
        suffix_ = outerSuffix;
    }

    pugi::xml_node named(const std::string& part) const {
        const auto found = parts_.find(part);
        if (!found) throw std::runtime_error("no part '" + part + "'");
        return found;
    }

    void collectIds(const pugi::xml_node& node) {
        if (const auto id = node.attribute("id")) ids_.insert(id.value());
        for (const auto& child : node.children()) collectIds(child);
    }

    /// References to ids of the part that is being copied follow the copy.
    std::string own(std::string value) const {
        if (suffix_.empty()) return value;
        for (auto at = value.find('#'); at != value.npos; at = value.find('#', at + 1)) {
            const auto end = std::min(value.find(')', at), value.size());
            if (ids_.contains(value.substr(at + 1, end - at - 1))) value.insert(end, suffix_);
        }
        return value;
    }

    /// Everything that is referred to by id and not in the document comes from the parts.
    void addMissingParts(pugi::xml_node definitions, const Variables& variables) {
        std::set<std::string> present, wanted;
        scan(document_, present, wanted);
        while (!wanted.empty()) {
            const auto id = *wanted.begin();
            wanted.erase(wanted.begin());
            // Skipping what is already there also ends the loop for parts that refer to each
            // other.
            if (present.contains(id)) continue;
            const auto part = parts_.find(id);
            if (!part) throw std::runtime_error("nothing has the id '" + id + "'");
            const auto before = definitions.last_child();
            // All copies are finished here and the suffix is empty again, so the part keeps the id
            // it was asked for by.
            element(part, definitions, variables);
            // Only the new element has to be scanned for further references. If its condition left
            // it out, this is an empty node and the scan finds nothing.
            const auto added = before ? before.next_sibling() : definitions.first_child();
            scan(added, present, wanted);
        }
    }

    // Collects both sets in one pass, whichever comes first, the id or its reference. The ending
    // "href" covers "xlink:href" too, and "url(#glow)" yields "glow".
    static void scan(const pugi::xml_node& node, std::set<std::string>& present,
                     std::set<std::string>& wanted) {
        for (const auto& attribute : node.attributes()) {
            const std::string_view name = attribute.name();
            const std::string_view value = attribute.value();
            if (name == "id") {
                present.emplace(value);
            } else if (name.ends_with("href") && value.starts_with('#')) {
                wanted.emplace(value.substr(1));
            } else if (const auto at = value.find("url(#"); at != value.npos) {
                wanted.emplace(value.substr(at + 5, value.find(')', at) - at - 5));
            }
        }
        for (const auto& child : node.children()) scan(child, present, wanted);
    }

    const Parts& parts_;
    pugi::xml_document document_;
    std::set<std::string> ids_;
    std::string suffix_;
    int copies_ = 0;
};

void load(pugi::xml_document& document, const std::filesystem::path& file) {
    // Text of blanks alone is kept where it is the only child of its element, and dropped between
    // elements.
    const auto result =
        document.load_file(file.c_str(), pugi::parse_default | pugi::parse_ws_pcdata_single);
    if (!result) throw std::runtime_error(file.string() + ": " + result.description());
}

}  // namespace

Parts::Parts(const std::filesystem::path& folder) : files_(drawingsIn(folder)) {
    // Sized once before loading: the index keeps nodes of these documents and pointers into
    // files_, so neither list may change afterwards.
    documents_.resize(files_.size());
    const auto index = [this](const auto& self, const pugi::xml_node& node,
                              const Place& place) -> void {
        // Ids must be unique over all files, nested ones included, or a reference could mean two
        // things.
        if (const auto id = node.attribute("id"); id && !byId_.emplace(id.value(), place).second) {
            throw std::runtime_error(place.file->string() + ": the id '" + id.value() +
                                     "' is taken by another part");
        }
        // The place is passed on unchanged, so an id deep inside leads to the outermost part
        // around it. A gradient within a group brings the whole group.
        for (const auto& child : node.children()) self(self, child, place);
    };
    for (std::size_t i = 0; i < files_.size(); ++i) {
        load(documents_[i], files_[i]);
        for (const auto& part : documents_[i].document_element().children()) {
            index(index, part, {part, &files_[i]});
        }
    }
}

pugi::xml_node Parts::find(const std::string& id) const {
    const auto found = byId_.find(id);
    if (found == byId_.end()) return {};
    // Notes the file even though the method is const, which is why used_ is mutable. An unknown id
    // leaves no trace.
    used_.insert(*found->second.file);
    return found->second.part;
}

std::vector<Picture> readDrawing(const std::filesystem::path& file, const Parts& parts,
                                 const Variables& only) {
    pugi::xml_document document;
    load(document, file);
    const auto root = document.document_element();
    std::vector<Picture> pictures;
    // Errors from the expansion are thrown again with the file and the picture's name, since one
    // drawing can make many pictures.
    const auto add = [&](const std::string& name, const Variables& variables) {
        try {
            pictures.push_back({name, Expansion(parts).run(root, variables), file});
        } catch (const std::exception& error) {
            throw std::runtime_error(file.string() + " (" + name + "): " + error.what());
        }
    };
    // Handles one attribute per level, so the last one changes fastest: size="1 2" colour="red
    // blue" gives 1 red, 1 blue, 2 red, 2 blue.
    const auto combine = [&](const auto& self, const pugi::xml_node& family,
                             const pugi::xml_attribute& attribute,
                             const Variables& variables) -> void {
        if (!attribute) {
            add(fillIn(family.attribute("name").value(), variables), variables);
            return;
        }
        // The name waits until all variables are chosen, wherever it stands among the attributes.
        if (std::string_view(attribute.name()) == "name") {
            self(self, family, attribute.next_attribute(), variables);
            return;
        }
        // A list may use the variables of the attributes before it.
        const auto values = listed(fillIn(attribute.value(), variables));
        const auto wanted = only.find(attribute.name());
        for (std::size_t i = 0; i < values.size(); ++i) {
            // Skipped values still count in the index, so a picture made alone gets the same
            // .index and .t as in a full run.
            if (wanted != only.end() && wanted->second != values[i]) continue;
            auto inner = variables;
            choose(inner, attribute.name(), values, i);
            self(self, family, attribute.next_attribute(), inner);
        }
    };
    for (const auto& family : root.children("family")) {
        combine(combine, family, family.first_attribute(), {});
    }
    // Without a family there are no variables to choose, and `only` plays no part.
    if (!root.child("family")) add(file.stem().string(), {});
    return pictures;
}

std::vector<std::filesystem::path> drawingsIn(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.path().extension() == ".svg") files.push_back(entry.path());
    }
    // The order of directory entries is unspecified, and sorting makes the result the same
    // everywhere.
    std::sort(files.begin(), files.end());
    return files;
}

}  // namespace art
