#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

/// Decoded pixels: a byte each of red, green, blue and alpha, the colours multiplied by alpha.
struct Picture {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> pixels;

    Picture() = default;
    /// Fully transparent.
    Picture(int w, int h)
        : width(w), height(h), pixels(static_cast<size_t>(w) * static_cast<size_t>(h) * 4) {}

    const uint8_t* pixel(int x, int y) const {
        return &pixels[(static_cast<size_t>(y) * static_cast<size_t>(width) +
                        static_cast<size_t>(x)) *
                       4];
    }

    /// Reads a PNG or a JPEG. Anything else is a `DataError` that names `source`. Safe to call on a
    /// worker thread.
    static Picture decode(std::span<const uint8_t> data, const std::string& source);
    std::vector<uint8_t> toPng() const;
};
