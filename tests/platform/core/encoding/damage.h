#pragma once

#include <functional>
#include <string>

#include "platform/core/error.h"

/// Hands `read` every version of `data` with one byte changed, and every version that is cut short.
/// A `DataError` is the only error allowed. Returns how many versions were refused.
inline int readDamaged(const std::string& data,
                       const std::function<void(const std::string&)>& read) {
    int refused = 0;
    const auto attempt = [&](const std::string& damaged) {
        try {
            read(damaged);
        } catch (const DataError&) {
            ++refused;
        }
    };
    for (size_t i = 0; i < data.size(); ++i) {
        attempt(data.substr(0, i));
        for (const int mask : {0x01, 0x80, 0xFF}) {
            std::string damaged = data;
            damaged[i] = static_cast<char>(damaged[i] ^ mask);
            attempt(damaged);
        }
    }
    return refused;
}
