#pragma once

#include <string>
#include <utility>
#include <vector>

#include "platform/core/value.h"

/// One object of a layout, as its file tells it (docs/formats.md).
struct LayoutNode {
    using Param = std::pair<std::string, LayoutNode>;

    /// What stands for itself. It is undefined for everything that has to be made.
    Value value;

    std::string cls;
    /// Pictures are taken by name; these two replace a class.
    std::string textureName;
    std::string texturePrefix;
    std::vector<double> scaleRatio;

    std::vector<LayoutNode> constructorParams;
    /// In the order in which they are set: sizes before scales, and so on.
    std::vector<Param> params;
    std::vector<LayoutNode> children;

    /// The key of its text.
    std::string tag;
    /// The name of another layout that is built into it.
    std::string source;

    const LayoutNode* param(const std::string& name) const;
};

/// A layout as it is described, ready to be built any number of times.
class LayoutDescription final : public virtual Object {
public:
    /// What isn't a layout is a `DataError` that names `source`.
    LayoutDescription(const Value& json, const std::string& source);
    static Ref<LayoutDescription> parse(std::string_view text, const std::string& source);

    const LayoutNode& root() const { return root_; }

private:
    LayoutNode root_;
};
