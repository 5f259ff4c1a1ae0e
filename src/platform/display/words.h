/*
 * Translates enumeration values to the words used in layouts and back. Both ways rest on WORDS,
 * where a word's position is the number of its value, so the enumerations must count from 0
 * without gaps. A further enumeration needs its own WORDS and its own fromValue.
 */
#pragma once

#include <algorithm>
#include <iterator>
#include <string>
#include <string_view>

#include "platform/core/error.h"
#include "platform/core/properties.h"
#include "platform/display/layout_data.h"

/// What layouts write for the values of an enumeration, in their order.
template <class E>
constexpr std::string_view WORDS[] = {""};
template <>
inline constexpr std::string_view WORDS<HorizontalAlign>[] = {"left", "center", "right"};
template <>
inline constexpr std::string_view WORDS<VerticalAlign>[] = {"top", "middle", "bottom"};

template <class E>
std::string wordOf(E value) {
    // There is no check of the range: the value must have a word.
    return std::string(WORDS<E>[static_cast<size_t>(value)]);
}

/// Any other word is an error.
template <class E>
E fromWord(const Value& value) {
    const std::string word = value.toText();
    const auto found = std::ranges::find(WORDS<E>, word);
    if (found == std::end(WORDS<E>)) throw Error("\"" + word + "\" isn't among the values");
    return static_cast<E>(found - std::begin(WORDS<E>));
}

template <>
inline HorizontalAlign fromValue(const Value& value) {
    return fromWord<HorizontalAlign>(value);
}
template <>
inline VerticalAlign fromValue(const Value& value) {
    // "center" is accepted besides "middle", but wordOf never writes it for a vertical alignment.
    return value.toText() == "center" ? VerticalAlign::Center : fromWord<VerticalAlign>(value);
}
