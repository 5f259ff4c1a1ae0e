#pragma once

#include <functional>
#include <type_traits>
#include <utility>

#include "platform/core/properties.h"

namespace utils {

// Properties and list items come as values. Whoever handles them writes plain functions of what
// they are:
//
//     make<ValueHandle>(purse, "coins", [this](int coins) { show(coins); })

[[noreturn]] void throwNotA(Class type, const Value& value);

/// The value as a parameter of type `T`: an object by reference, anything else as `fromValue` gives
/// it.
template <class T>
decltype(auto) valueAs(const Value& value) {
    using Plain = std::remove_cvref_t<T>;
    if constexpr (std::is_base_of_v<Object, Plain>) {
        Plain* object = value.object<Plain>();
        if (!object) throwNotA(classOf<Plain>(), value);
        return *object;
    } else {
        return fromValue<Plain>(value);
    }
}

template <class Result, class First, class... Rest>
First firstParameterOf(const std::function<Result(First, Rest...)>&);

/// The type of a function's first parameter. The function can't be a template.
template <class Function>
using FirstParameter = decltype(firstParameterOf(std::function(std::declval<Function>())));

/// Any function of one argument, or of none, as a function of a value.
template <class Result = void, class Function>
std::function<Result(const Value&)> functionOfValue(Function function) {
    if constexpr (std::is_constructible_v<std::function<Result(const Value&)>, Function>) {
        return function;
    } else if constexpr (std::is_invocable_r_v<Value, Function&, const Value&>) {
        return [function](const Value& value) { return Value(function(value)).toBool(); };
    } else if constexpr (std::is_invocable_r_v<Result, Function&>) {
        return [function](const Value&) { return function(); };
    } else {
        return [function](const Value& value) -> Result {
            return function(valueAs<FirstParameter<Function>>(value));
        };
    }
}

}  // namespace utils
