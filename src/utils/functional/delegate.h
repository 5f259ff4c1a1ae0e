#pragma once

#include <functional>
#include <utility>

namespace utils {

/// The function with its first arguments given already.
template <class Function, class... First>
auto Curry(Function function, First... first) {
    return std::bind_front(std::move(function), std::move(first)...);
}

/// The function with its last arguments given already, for handlers: the signal's values come
/// first.
template <class Function, class... Extra>
auto Delegate(Function function, Extra... extra) {
    return [function = std::move(function), extra...](auto&&... own) {
        std::invoke(function, std::forward<decltype(own)>(own)..., extra...);
    };
}

}  // namespace utils
