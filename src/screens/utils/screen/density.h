#pragma once

#include <string>

#include "platform/core/observable.h"
#include "utils/enum.h"

namespace utils {

/// Classes of screens by how many pixels a design unit has.
class Density final : public Enum<Density> {
public:
    static Constant XLDPI, LDPI, MDPI, HDPI, XHDPI, XXHDPI;

    Density(std::string name, double pixels, int dots)
        : Enum(std::move(name)), scale(pixels), dpi(dots) {}

    /// Pictures look best at few scales: the nearest of the steps of 1/16.
    static double getBestScale(double raw);
    static Density* getBestDensity(double scale);

    std::string toString() const override;

    const double scale;
    const int dpi;
};
inline Density::Constant Density::XLDPI = define("xldpi", 0.5, 80);
inline Density::Constant Density::LDPI = define("ldpi", 0.75, 120);
inline Density::Constant Density::MDPI = define("mdpi", 1, 160);
inline Density::Constant Density::HDPI = define("hdpi", 1.5, 240);
inline Density::Constant Density::XHDPI = define("xhdpi", 2, 320);
inline Density::Constant Density::XXHDPI = define("xxhdpi", 3, 480);

using DensityView = ObservableValue<Density*>;

}  // namespace utils
