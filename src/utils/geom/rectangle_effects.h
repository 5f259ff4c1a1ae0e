#pragma once

#include <functional>
#include <utility>

#include "utils/geom/rectangle_fit_from_ratio.h"

namespace utils {

/// Grows out of the middle, and shrinks back into it.
class ScaleRectangle final : public IRectangleFitFromRatio {
public:
    static const Ref<ScaleRectangle> INSTANCE;

    Rectangle apply(double width, double height, double ratio, bool) const override {
        return {width * (1 - ratio) / 2, height * (1 - ratio) / 2, width * ratio, height * ratio};
    }
};
inline const Ref<ScaleRectangle> ScaleRectangle::INSTANCE = make<ScaleRectangle>();

/// Comes in from one side and leaves to one.
class ShiftRectangle final : public IRectangleFitFromRatio {
public:
    using Easing = std::function<double(double)>;

    static Ref<ShiftRectangle> FromBottomToBottom(Easing show, Easing hide) {
        return make<ShiftRectangle>(Point{0, 1}, Point{0, 1}, std::move(show), std::move(hide));
    }
    static Ref<ShiftRectangle> FromTopToBottom(Easing show, Easing hide) {
        return make<ShiftRectangle>(Point{0, -1}, Point{0, 1}, std::move(show), std::move(hide));
    }
    static Ref<ShiftRectangle> FromLeftToLeft(Easing show, Easing hide) {
        return make<ShiftRectangle>(Point{-1, 0}, Point{-1, 0}, std::move(show), std::move(hide));
    }

    /// Where it comes from and where it goes to, in its own widths and heights.
    ShiftRectangle(const Point& from, const Point& to, Easing show, Easing hide)
        : from_(from), to_(to), show_(std::move(show)), hide_(std::move(hide)) {}

    Rectangle apply(double width, double height, double ratio, bool showing) const override {
        const Point& away = showing ? from_ : to_;
        const double share = 1 - (showing ? show_ : hide_)(ratio);
        return {share * away.x * width, share * away.y * height, width, height};
    }

private:
    const Point from_;
    const Point to_;
    const Easing show_;
    const Easing hide_;
};

}  // namespace utils
