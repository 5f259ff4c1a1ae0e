#pragma once

#include "platform/core/encoding/bytes.h"
#include "platform/display/picture.h"

/// The picture in the form that stays compressed, roughly: every 4 by 4 pixels have one colour.
inline Bytes compress(const Picture& picture) {
    Bytes file = {0xAB, 'K', 'T', 'X', ' ', '1', '1', 0xBB, '\r', '\n', 0x1A, '\n'};
    const auto width = static_cast<uint32_t>(picture.width);
    const auto height = static_cast<uint32_t>(picture.height);
    const uint32_t blocks = (width + 3) / 4 * ((height + 3) / 4);
    for (const uint32_t each : {0x04030201u, 0u, 1u, 0u, 0x9278u, 0x1908u, width, height, 0u, 0u,
                                1u, 1u, 0u, blocks * 16}) {
        for (int shift = 0; shift < 32; shift += 8) file.push_back(uint8_t(each >> shift));
    }
    file.reserve(file.size() + blocks * 16);
    for (int y = 0; y < picture.height; y += 4) {
        for (int x = 0; x < picture.width; x += 4) {
            const uint8_t* pixel = picture.pixel(x, y);
            // The alpha, then five bits of each colour, each without any difference between pixels.
            const auto bits = [&](int colour) { return uint8_t(pixel[colour] & 0xF8); };
            file.insert(file.end(), {pixel[3], 0, 0, 0, 0, 0, 0, 0});
            file.insert(file.end(), {bits(0), bits(1), bits(2), 2, 0, 0, 0, 0});
        }
    }
    return file;
}

/// A compressed picture that is red all over.
inline Bytes redPicture(int width, int height) {
    Picture red(width, height);
    for (size_t i = 0; i < red.pixels.size(); ++i) red.pixels[i] = i % 4 % 3 == 0 ? 255 : 0;
    return compress(red);
}
