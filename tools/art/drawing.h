#pragma once

#include <filesystem>
#include <map>
#include <pugixml.hpp>
#include <set>
#include <string>
#include <vector>

#include "expression.h"

namespace art {

/// A picture ready to be rendered: a plain SVG document of its own.
struct Picture {
    std::string name;
    std::string svg;
    std::filesystem::path source;
};

/// The shapes, colours and filters that drawings share: everything with an id under art/parts.
class Parts {
public:
    explicit Parts(const std::filesystem::path& folder);

    /// The outermost element that holds the id, or an empty node.
    pugi::xml_node find(const std::string& id) const;

    /// The files that something was found in so far.
    const std::set<std::filesystem::path>& used() const { return used_; }

private:
    struct Place {
        pugi::xml_node part;
        const std::filesystem::path* file;
    };

    std::vector<std::filesystem::path> files_;
    std::vector<pugi::xml_document> documents_;
    std::map<std::string, Place> byId_;
    mutable std::set<std::filesystem::path> used_;
};

/// Reads a drawing and makes all pictures of it: one named as the file, or one for each
/// combination that its <family> elements list. Where `only` gives a value for one of these
/// variables, just the pictures with that value.
std::vector<Picture> readDrawing(const std::filesystem::path& file, const Parts& parts,
                                 const Variables& only = {});

/// The drawings of a folder and the folders in it, in the order of their paths.
std::vector<std::filesystem::path> drawingsIn(const std::filesystem::path& folder);

}  // namespace art
