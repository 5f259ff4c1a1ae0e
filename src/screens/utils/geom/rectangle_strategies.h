#pragma once

#include <algorithm>
#include <string>
#include <utility>

#include "platform/display/geometry.h"
#include "utils/enum.h"

namespace utils {

/// How large something becomes in a box. Where it lies is decided afterwards, by an align strategy.
class RectangleFitStragegy final : public Enum<RectangleFitStragegy> {
public:
    static Constant NONE, FIT, FIT_ALL, EXTEND, SCALE, ONLY_WIDTH;

    using Scale = Point (*)(double kx, double ky);

    RectangleFitStragegy(std::string name, Scale scale, bool centred = false)
        : Enum(std::move(name)), scale_(scale), centred_(centred) {}

    Rectangle apply(const Rectangle& box, const Rectangle& rect) const {
        if (rect.empty()) return rect;
        const Point scale = scale_(box.width / rect.width, box.height / rect.height);
        const double width = rect.width * scale.x, height = rect.height * scale.y;
        if (!centred_) return {rect.x, rect.y, width, height};
        return {(box.width - width) / 2, (box.height - height) / 2, width, height};
    }

private:
    static Point both(double scale) { return {scale, scale}; }
    static Point none(double, double) { return both(1); }
    static Point fit(double kx, double ky) { return both(std::min({1.0, kx, ky})); }
    static Point fitAll(double kx, double ky) { return both(std::max(kx, ky)); }
    static Point extend(double kx, double ky) { return both(std::min(kx, ky)); }
    static Point stretch(double kx, double ky) { return {kx, ky}; }
    static Point onlyWidth(double kx, double) { return both(kx); }

    /// Makes the content's scale of the two at which it would fill the box in width and in height.
    const Scale scale_;
    /// Whether the result lies in the middle of the box, which begins at (0, 0) then.
    const bool centred_;
};
inline RectangleFitStragegy::Constant RectangleFitStragegy::NONE = define("none", &none);
/// Fits into the box, and is never enlarged.
inline RectangleFitStragegy::Constant RectangleFitStragegy::FIT = define("fit", &fit);
/// Covers the box.
inline RectangleFitStragegy::Constant RectangleFitStragegy::FIT_ALL =
    define("fit_all", &fitAll, true);
inline RectangleFitStragegy::Constant RectangleFitStragegy::EXTEND =
    define("extend", &extend, true);
/// Out of shape, if need be.
inline RectangleFitStragegy::Constant RectangleFitStragegy::SCALE = define("scale", &stretch);
inline RectangleFitStragegy::Constant RectangleFitStragegy::ONLY_WIDTH =
    define("only_width", &onlyWidth);
using IRectangleFitStragegy = RectangleFitStragegy;

/// Where something lies in a box.
class RectangleAlignStrategy final : public Enum<RectangleAlignStrategy> {
public:
    static Constant CENTER, BOTTOM, BOTTOM_LEFT, RIGHT;

    /// The shares of the free room that are left of it and above it.
    RectangleAlignStrategy(std::string name, double left, double above)
        : Enum(std::move(name)), left_(left), above_(above) {}

    Rectangle apply(const Rectangle& box, const Rectangle& rect) const {
        return {box.x + (box.width - rect.width) * left_,
                box.y + (box.height - rect.height) * above_, rect.width, rect.height};
    }

private:
    const double left_;
    const double above_;
};
inline RectangleAlignStrategy::Constant RectangleAlignStrategy::CENTER = define("center", 0.5, 0.5);
inline RectangleAlignStrategy::Constant RectangleAlignStrategy::BOTTOM = define("bottom", 0.5, 1);
inline RectangleAlignStrategy::Constant RectangleAlignStrategy::BOTTOM_LEFT =
    define("bottom_left", 0, 1);
inline RectangleAlignStrategy::Constant RectangleAlignStrategy::RIGHT = define("right", 1, 0.5);
using IRectangleAlignStrategy = RectangleAlignStrategy;

}  // namespace utils
