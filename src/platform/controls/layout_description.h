#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/core/value.h"

/// An object as a layout describes it, see docs/formats.md. A plain number or text has only a
/// `value`.
struct LayoutNode {
    using Param = std::pair<std::string, LayoutNode>;

    Value value;

    std::string cls;
    /// Made instead of `cls` where the builder knows this class.
    std::string customClass;
    /// A picture by its name, with what stretches of it; or the pictures of a film.
    std::string textureName;
    std::vector<Value> scaleRatio;
    std::string texturePrefix;

    std::vector<LayoutNode> constructorParams;
    /// In the order in which they are set: place, size, scale and rotation come last.
    std::vector<Param> params;
    std::vector<LayoutNode> children;

    /// The key of its text.
    std::string tag;
    /// Another layout that becomes its last child.
    std::string source;

    bool isPicture() const { return !textureName.empty() || !texturePrefix.empty(); }
    /// Null when it isn't given.
    const LayoutNode* param(std::string_view name) const;
    /// The param "name", or an empty text.
    std::string name() const;
};

/// A layout, parsed and ready to be built any number of times.
class LayoutDescription final : public virtual Object {
public:
    /// What isn't a layout is a `DataError` that names `source`.
    LayoutDescription(std::string_view json, const std::string& source);

    const LayoutNode& root() const { return root_; }

private:
    LayoutNode root_;
};
