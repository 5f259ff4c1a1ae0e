#pragma once

#include <vector>

#include "screens/utils/geom/rectangle_fit_from_ratio.h"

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

/// Comes in from one side and leaves to one. All windows that do it alike share one.
class ShiftRectangle final : public IRectangleFitFromRatio {
public:
    using Curve = double (*)(double);

    static Ref<ShiftRectangle> FromBottomToBottom(Curve show, Curve hide) {
        return shared({0, 1}, {0, 1}, show, hide);
    }
    static Ref<ShiftRectangle> FromTopToBottom(Curve show, Curve hide) {
        return shared({0, -1}, {0, 1}, show, hide);
    }
    static Ref<ShiftRectangle> FromLeftToLeft(Curve show, Curve hide) {
        return shared({-1, 0}, {-1, 0}, show, hide);
    }

    /// Where it comes from and where it goes to, in its own widths and heights.
    ShiftRectangle(const Point& from, const Point& to, Curve show, Curve hide)
        : from_(from), to_(to), show_(show), hide_(hide) {}

    Rectangle apply(double width, double height, double ratio, bool showing) const override {
        const Point& away = showing ? from_ : to_;
        const double share = 1 - (showing ? show_ : hide_)(ratio);
        return {share * away.x * width, share * away.y * height, width, height};
    }

private:
    static Ref<ShiftRectangle> shared(const Point& from, const Point& to, Curve show, Curve hide) {
        static std::vector<Ref<ShiftRectangle>> all;
        for (const auto& each : all) {
            if (each->from_ == from && each->to_ == to && each->show_ == show &&
                each->hide_ == hide) {
                return each;
            }
        }
        return all.emplace_back(make<ShiftRectangle>(from, to, show, hide));
    }

    const Point from_;
    const Point to_;
    const Curve show_;
    const Curve hide_;
};

}  // namespace utils
