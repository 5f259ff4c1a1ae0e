#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string>

#include "editor/package.h"
#include "platform/core/encoding/xml.h"
#include "platform/core/value.h"

// The editor opens files that were written by hand: what is missing or no number counts as 0.

namespace view::match3Editor {

inline std::string attributeText(const XmlElement& element, std::string_view name) {
    const std::string* text = element.attribute(name);
    return text ? *text : "";
}

inline double numberIn(std::string_view text) {
    const double number = textToNumber(text);
    return std::isnan(number) ? 0 : number;
}

/// A number that is too large is the largest one.
inline int wholeNumberIn(std::string_view text) {
    return static_cast<int>(std::clamp<double>(numberIn(text), INT32_MIN, INT32_MAX));
}

inline double attributeNumber(const XmlElement& element, std::string_view name) {
    return numberIn(attributeText(element, name));
}

inline int idOf(const XmlElement& element) {
    return wholeNumberIn(attributeText(element, "id"));
}

}  // namespace view::match3Editor
