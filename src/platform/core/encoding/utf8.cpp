/*
 * Converts between UTF-8 and code points, one character at a time. Malformed input doesn't stop
 * the reading: a bad sequence costs one byte and gives the replacement, so loops over a text still
 * come to its end.
 */
#include "platform/core/encoding/utf8.h"

namespace {

constexpr char32_t replacement = 0xFFFD;

bool isSurrogate(char32_t character) {
    return character >= 0xD800 && character < 0xE000;
}

}  // namespace

char32_t takeCharacter(std::string_view& text) {
    if (text.empty()) return 0;
    const auto byteAt = [&](size_t index) { return static_cast<unsigned char>(text[index]); };
    const unsigned char first = byteAt(0);
    // 0 marks bytes that can't start a character: continuation bytes, 0xC0 and 0xC1 (overlong
    // forms only) and those from 0xF5 on (beyond U+10FFFF).
    const size_t length = first < 0x80   ? 1
                          : first < 0xC2 ? 0
                          : first < 0xE0 ? 2
                          : first < 0xF0 ? 3
                          : first < 0xF5 ? 4
                                         : 0;
    if (length <= 1 || length > text.size()) {
        text.remove_prefix(1);
        return length == 1 ? first : replacement;
    }
    // Keeps the payload bits of the first byte. For E2 82 AC the mask is 0x0F, which leaves 2; the
    // other bytes add six bits each, up to 0x20AC.
    char32_t character = first & (0x7F >> length);
    for (size_t i = 1; i < length; ++i) {
        if ((byteAt(i) & 0xC0) != 0x80) {
            text.remove_prefix(1);
            return replacement;
        }
        character = character << 6 | (byteAt(i) & 0x3F);
    }
    // Refuses longer forms than needed: E0 80 80 would otherwise pass for 0.
    const char32_t smallest = length == 2 ? 0x80 : length == 3 ? 0x800 : 0x10000;
    if (character < smallest || character > 0x10FFFF || isSurrogate(character)) {
        text.remove_prefix(1);
        return replacement;
    }
    text.remove_prefix(length);
    return character;
}

void appendCharacter(std::string& text, char32_t character) {
    if (character > 0x10FFFF || isSurrogate(character)) character = replacement;
    const auto tail = [&](int shift) {
        text += static_cast<char>(0x80 | (character >> shift & 0x3F));
    };
    if (character < 0x80) {
        text += static_cast<char>(character);
    } else if (character < 0x800) {
        text += static_cast<char>(0xC0 | character >> 6);
        tail(0);
    } else if (character < 0x10000) {
        text += static_cast<char>(0xE0 | character >> 12);
        tail(6);
        tail(0);
    } else {
        text += static_cast<char>(0xF0 | character >> 18);
        tail(12);
        tail(6);
        tail(0);
    }
}

// Characters from U+10000 on count twice, as their surrogate pair; each malformed byte counts
// once.
size_t utf16Length(std::string_view text) {
    size_t length = 0;
    while (!text.empty()) length += takeCharacter(text) < 0x10000 ? 1 : 2;
    return length;
}
