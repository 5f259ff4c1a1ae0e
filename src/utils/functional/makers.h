#pragma once

#include <functional>
#include <map>
#include <memory>
#include <utility>

#include "utils/collections/dictionary.h"

namespace utils {

// Functions with a memory. Their copies share it.

/// Remembers what `compute` gave for the same arguments: `Memoize<std::string, int>(keyOfRank)`.
template <class... Arguments, class Function>
auto Memoize(Function compute) {
    using Result = std::invoke_result_t<Function&, const Arguments&...>;
    using Known = CachedDictionaryWithPath<Result(Arguments...)>;
    return [known = std::make_shared<Known>(compute)](const Arguments&... arguments) -> Result {
        return known->recieve(arguments...);
    };
}

/// The same for objects, which it doesn't keep: what was computed for one is forgotten with it.
template <class T, class Function>
auto MemoizeWeak(Function compute) {
    using Result = std::invoke_result_t<Function&, T&>;
    auto known = std::make_shared<std::map<T*, std::pair<Weak<T>, Result>>>();
    return [known, compute](T& object) -> Result {
        const auto found = known->find(&object);
        if (found != known->end() && found->second.first) return found->second.second;
        std::erase_if(*known, [](const auto& entry) { return !entry.second.first; });
        const Result result = compute(object);
        known->insert_or_assign(&object, std::pair(Weak<T>(&object), result));
        return result;
    };
}

/// Counts its calls: start, start + 1, …
inline auto Counter(int start) {
    // Wraps after the largest number.
    return [next = std::make_shared<uint32_t>(start)](const auto&...) {
        return static_cast<int>((*next)++);
    };
}

/// Splits a total into `count` whole portions, one a call, that differ by one at most and add up to
/// the total exactly; then 0 for ever. A reward of 10 coins flies as 3, 4 and 3.
std::function<int()> Portions(int total, int count);

/// Computes a value at its first call. When that fails, or asks for the value itself, there is an
/// empty one: it is never tried again.
template <class Function>
auto Lazy(Function init) {
    struct State {
        Function init;
        bool done = false;
        std::invoke_result_t<Function&> result{};
    };
    return [state = std::make_shared<State>(State{std::move(init)})](const auto&...) {
        if (!std::exchange(state->done, true)) state->result = state->init();
        return state->result;
    };
}

}  // namespace utils
