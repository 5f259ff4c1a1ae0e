#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

/// Gives room for bytes that are written at once. To clear it first would cost a third as much as
/// to unpack an atlas.
struct UnclearedMemory : std::allocator<uint8_t> {
    template <class T>
    struct rebind {
        using other = UnclearedMemory;
    };
    void construct(uint8_t*) {}
    void construct(uint8_t* at, uint8_t value) { *at = value; }
};

/// Decoded pixels: a byte each of red, green, blue and alpha, the colours multiplied by alpha.
struct Picture {
    int width = 0;
    int height = 0;
    std::vector<uint8_t, UnclearedMemory> pixels;

    Picture() = default;
    /// Fully transparent.
    Picture(int w, int h)
        : width(w), height(h), pixels(static_cast<size_t>(w) * static_cast<size_t>(h) * 4, 0) {}

    const uint8_t* pixel(int x, int y) const {
        return &pixels[(static_cast<size_t>(y) * static_cast<size_t>(width) +
                        static_cast<size_t>(x)) *
                       4];
    }

    /// Reads a PNG or a JPEG. Anything else is a `DataError` that names `source`. Safe to call on a
    /// worker thread.
    static Picture decode(std::span<const uint8_t> data, const std::string& source);
    /// Only the size that the file claims, without pixels. To know it before costs nothing, while a
    /// small file may unpack to a gigabyte.
    static Picture measure(std::span<const uint8_t> data, const std::string& source);
    std::vector<uint8_t> toPng() const;
};
