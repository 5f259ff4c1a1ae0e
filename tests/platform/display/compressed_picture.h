#pragma once

#include "platform/core/encoding/bytes.h"

/// A compressed picture that is red all over.
inline Bytes redPicture(uint32_t width, uint32_t height) {
    Bytes file = {0xAB, 'K', 'T', 'X', ' ', '1', '1', 0xBB, '\r', '\n', 0x1A, '\n'};
    const auto add = [&](uint32_t number) {
        for (int shift = 0; shift < 32; shift += 8) file.push_back(uint8_t(number >> shift));
    };
    const uint32_t blocks = (width + 3) / 4 * ((height + 3) / 4);
    for (const uint32_t each : {0x04030201u, 0u, 1u, 0u, 0x9278u, 0x1908u, width, height, 0u, 0u,
                                1u, 1u, 0u, blocks * 16}) {
        add(each);
    }
    // Opaque, then red without any difference between the pixels.
    for (uint32_t i = 0; i < blocks; ++i) {
        for (const uint32_t each : {0x000000FFu, 0u, 0x000000FFu, 0u}) add(each);
    }
    return file;
}
