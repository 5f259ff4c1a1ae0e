#include "platform/core/encoding/base64.h"

#include <array>

#include "platform/core/error.h"

namespace {

constexpr std::string_view base64Digits =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr auto digitValues = [] {
    std::array<int8_t, 256> values{};
    values.fill(-1);
    for (size_t i = 0; i < base64Digits.size(); ++i) {
        values[static_cast<uint8_t>(base64Digits[i])] = static_cast<int8_t>(i);
    }
    return values;
}();

}  // namespace

std::string encodeBase64(std::span<const uint8_t> bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (size_t i = 0; i < bytes.size(); i += 3) {
        const size_t count = std::min<size_t>(3, bytes.size() - i);
        uint32_t group = 0;
        for (size_t k = 0; k < 3; ++k) group = group << 8 | (k < count ? bytes[i + k] : 0u);
        for (size_t k = 0; k < 4; ++k) {
            text += k <= count ? base64Digits[group >> (18 - 6 * k) & 63] : '=';
        }
    }
    return text;
}

Bytes decodeBase64(std::string_view text) {
    if (text.size() % 4 != 0) throw DataError("Base64 text is cut short");
    const size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    Bytes bytes;
    bytes.reserve(text.size() / 4 * 3);
    for (size_t i = 0; i < text.size(); i += 4) {
        const size_t count = i + 4 == text.size() ? 4 - padding : 4;
        uint32_t group = 0;
        for (size_t k = 0; k < 4; ++k) {
            const int value = k < count ? digitValues[static_cast<uint8_t>(text[i + k])] : 0;
            if (value < 0) throw DataError("Not a Base64 text");
            group = group << 6 | static_cast<uint32_t>(value);
        }
        for (size_t k = 0; k + 1 < count; ++k) {
            bytes.push_back(static_cast<uint8_t>(group >> (16 - 8 * k)));
        }
    }
    return bytes;
}
