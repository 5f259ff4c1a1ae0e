#pragma once

#include <span>
#include <utility>
#include <vector>

#include "platform/core/properties.h"

namespace utils {

/// A class that can be constructed from plain values, for tables and data that name what to make.
struct Constructor {
    Class type;
    Ref<Object> (*make)(std::span<const Value> arguments);
};

namespace detail {

template <class T, class... Args, size_t... I>
Ref<Object> construct(std::span<const Value> arguments, std::index_sequence<I...>) {
    return make<T>(fromValue<Args>(I < arguments.size() ? arguments[I] : Value())...);
}

}  // namespace detail

/// `constructorOf<Door, int, std::string>()` makes doors from a number and a text.
template <class T, class... Args>
Constructor constructorOf() {
    return {classOf<T>(), [](std::span<const Value> arguments) {
                return detail::construct<T, Args...>(arguments, std::index_sequence_for<Args...>());
            }};
}

/// Constructs an object with up to eleven arguments.
Ref<Object> createClass(const Constructor& type, const std::vector<Value>& arguments);

}  // namespace utils
