#pragma once

#include <functional>
#include <map>
#include <string>
#include <tuple>
#include <utility>
#include <vector>

#include "platform/core/value.h"
#include "utils/errors.h"
#include "utils/text/format.h"

namespace utils {

/// Keeps keys apart: objects by identity, anything else by value. The `<` of `Value` can't, as it
/// leaves objects unordered and takes 1 for "1".
struct KeyOrder {
    template <class Key>
    bool operator()(const Key& a, const Key& b) const {
        return std::less<Key>()(a, b);
    }
    bool operator()(const Value& a, const Value& b) const { return a.precedesAsKey(b); }
    template <class T>
    bool operator()(const Ref<T>& a, const Ref<T>& b) const {
        return (*this)(a.get(), b.get());
    }
    template <size_t AT = 0, class... Keys>
    bool operator()(const std::tuple<Keys...>& a, const std::tuple<Keys...>& b) const {
        if constexpr (AT == sizeof...(Keys)) {
            return false;
        } else {
            if ((*this)(std::get<AT>(a), std::get<AT>(b))) return true;
            return !(*this)(std::get<AT>(b), std::get<AT>(a)) && operator()<AT + 1>(a, b);
        }
    }
};

/// A map whose keys may be objects or dynamic values.
template <class Key, class T>
using Dictionary = std::map<Key, T, KeyOrder>;

/// Remembers what a function gave for each path of arguments, until it is cleared:
///
///     CachedDictionaryWithPath<Sounds(Effect*, std::string)> found_{[this](…) { … }};
template <class Signature>
class CachedDictionaryWithPath;

template <class Result, class... Args>
class CachedDictionaryWithPath<Result(Args...)> {
public:
    explicit CachedDictionaryWithPath(std::function<Result(const Args&...)> receiver)
        : receiver_(std::move(receiver)) {}

    const Result& recieve(const Args&... args) {
        const std::tuple<Args...> path(args...);
        const auto found = known_.find(path);
        if (found != known_.end()) return found->second;
        Result result = receiver_(args...);
        return known_.insert_or_assign(path, std::move(result)).first->second;
    }
    void clear() { known_.clear(); }

private:
    std::function<Result(const Args&...)> receiver_;
    Dictionary<std::tuple<Args...>, Result> known_;
};

/// The value under a key that has to be there.
template <class Map, class Key>
const auto& getOrThrow(const Map& dictionary, const Key& key) {
    const auto found = dictionary.find(key);
    if (found == dictionary.end()) {
        throw NoMatchError(format("key %s not found in %s", key, "[object Dictionary]"));
    }
    return found->second;
}

/// Several objects read as one: each name comes from the first that has it. Nothing can be written.
class MultiDictionary final : public virtual Object {
public:
    /// A shared list stays its owner's: what is put into it later counts here, too.
    explicit MultiDictionary(const Ref<ValueList>& sources, bool shared = false)
        : sources_(shared ? sources : make<ValueList>(sources->items)) {}

    /// Asked for names that none of the sources has.
    const Value& parent() const { return parent_; }
    void setParent(const Value& parent) { parent_ = parent; }

    bool hasProperty(std::string_view name) const override { return find(name) != nullptr; }
    Value getProperty(std::string_view name) const override;
    /// Every name once, in the order of the sources.
    std::vector<std::string> keys() const;

private:
    const Object* find(std::string_view name) const;

    Ref<ValueList> sources_;
    Value parent_;
};

}  // namespace utils
