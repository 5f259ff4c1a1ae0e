#pragma once

#include <cairo.h>

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>

namespace art {

/// A picture in memory: 32 bits a pixel, colours multiplied by alpha.
class Surface {
public:
    Surface() = default;
    Surface(int width, int height);
    static Surface load(const std::filesystem::path& png);

    int width() const;
    int height() const;
    const std::uint32_t* row(int y) const;
    std::uint32_t* row(int y);
    cairo_surface_t* cairo() const { return surface_.get(); }
    void save(const std::filesystem::path& file) const;

private:
    std::shared_ptr<cairo_surface_t> surface_;
};

/// A pen on a surface.
class Pen {
public:
    explicit Pen(const Surface& surface) : cairo_(cairo_create(surface.cairo()), cairo_destroy) {}
    operator cairo_t*() const { return cairo_.get(); }

private:
    std::shared_ptr<cairo_t> cairo_;
};

struct Box {
    int x = 0, y = 0, width = 0, height = 0;
};

/// Draws an SVG document at 1:1 times the scale, from twice the pixels, so that edges are smooth.
Surface render(const std::string& svg, const std::string& name, double scale = 1);

/// The part of a picture that can be seen at all, with a rim of one transparent pixel where there
/// is room: so its edges stay soft when it's turned. One pixel when nothing can be seen.
Box visiblePart(const Surface& surface);

Surface crop(const Surface& surface, const Box& box);

}  // namespace art
