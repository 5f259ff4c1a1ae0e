/*
 * Percent-encodes text byte by byte, and splits a query or form into decoded pairs. The split
 * comes before the decoding, so an encoded '&' or '=' stays inside its name or value. A blank is
 * written as "%20", while reading takes '+' for a blank, too.
 */
#include "platform/core/encoding/url.h"

#include <charconv>

#include "platform/core/error.h"

namespace {

std::string decode(std::string_view text) {
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '+') {
            result += ' ';
        } else if (text[i] != '%') {
            result += text[i];
        } else {
            const std::string_view digits = text.substr(i + 1, 2);
            uint8_t byte = 0;
            const char* end = digits.data() + digits.size();
            // The parser stops at the first character that is no hex digit, so "%4G" fails just as
            // a cut-off "%4" does.
            if (digits.size() < 2 || std::from_chars(digits.data(), end, byte, 16).ptr != end) {
                throw DataError("Broken URL text");
            }
            result += static_cast<char>(byte);
            i += 2;
        }
    }
    return result;
}

}  // namespace

std::string encodeUrl(std::string_view text) {
    constexpr std::string_view hex = "0123456789ABCDEF";
    std::string result;
    for (const char c : text) {
        if ((c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
            std::string_view("-._~").find(c) != std::string_view::npos) {
            result += c;
        } else {
            // A plain char may be negative, and shifting it would give a negative index.
            const auto byte = static_cast<uint8_t>(c);
            result += {'%', hex[byte >> 4], hex[byte & 15]};
        }
    }
    return result;
}

std::string encodeUrl(const UrlVariables& variables) {
    std::string text;
    for (const auto& [name, value] : variables) {
        if (!text.empty()) text += '&';
        text += encodeUrl(name) + '=' + encodeUrl(value);
    }
    return text;
}

UrlVariables decodeUrlVariables(std::string_view text) {
    UrlVariables variables;
    while (!text.empty()) {
        const std::string_view pair = text.substr(0, text.find('&'));
        // Takes the '&' along; the last pair has none, hence the limit.
        text.remove_prefix(std::min(text.size(), pair.size() + 1));
        if (pair.empty()) continue;
        // Only the first '=' splits: "a=b=c" gives "a" and "b=c", and "a" alone gets an empty
        // value.
        const size_t equals = std::min(pair.find('='), pair.size());
        variables.emplace_back(decode(pair.substr(0, equals)),
                               decode(pair.substr(std::min(equals + 1, pair.size()))));
    }
    return variables;
}
