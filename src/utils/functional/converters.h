#pragma once

#include <functional>
#include <regex>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/core/value.h"

namespace utils {

// Functions of one value, for filters, triggers and bindings:
//
//     ValueTrigger(moves, "value", IsEq(5))
//
// Whatever comes after the value is ignored, so each also fits where an item comes with its index.

using Converter = std::function<Value(const Value&)>;
using Predicate = std::function<bool(const Value&)>;

/// What a predicate of any kind says: false, 0, not-a-number, the empty text and none mean no.
inline bool holds(bool result) {
    return result;
}
inline bool holds(const Value& result) {
    return result.toBool();
}

/// Whether there is nothing: null, undefined, an empty reference or a null pointer.
inline bool isAbsent(const Value& value) {
    return value.isNone();
}
template <class T>
bool isAbsent(const Ref<T>& object) {
    return !object;
}
template <class T>
bool isAbsent([[maybe_unused]] const T& value) {
    if constexpr (std::is_pointer_v<T> || std::is_null_pointer_v<T>) {
        return value == nullptr;
    } else {
        return false;
    }
}

// ---- Converters ---------------------------------------------------------------------------------

inline constexpr auto Id = [](const auto& value, const auto&...) { return value; };
inline constexpr auto Void = [](const auto&...) { return Value(); };
inline constexpr auto True = [](const auto&...) { return true; };
inline constexpr auto False = [](const auto&...) { return false; };
/// The result of the value, which is a function.
inline constexpr auto Call = [](const Value& function, const auto&...) {
    return function.call({});
};

template <class T>
auto Const(T value) {
    return [value](const auto&...) { return value; };
}

template <class T>
auto If(T yes, T no) {
    return [yes, no](const Value& value, const auto&...) { return value.toBool() ? yes : no; };
}

/// The property of an object, the field of a record, the element of a list; undefined when it has
/// none. Nothing at all has no properties: that is an error.
Value valueAt(const Value& container, const Value& key);

inline auto Take(Value key) {
    return [key](const Value& value, const auto&...) { return valueAt(value, key); };
}
inline auto propertyGetter(std::string name) {
    return Take(std::move(name));
}

/// Follows the names into the object; the default when one is missing on the way.
Value defValueIn(const Value& object, const Value& byDefault, const std::vector<Value>& names);

template <class... Names>
Value defValue(const Value& object, const Value& byDefault, const Names&... names) {
    return defValueIn(object, byDefault, {Value(names)...});
}
template <class... Names>
auto defValueRouter(Value byDefault, const Names&... names) {
    return [byDefault, path = std::vector<Value>{Value(names)...}](
               const Value& value, const auto&...) { return defValueIn(value, byDefault, path); };
}

/// Each function, from first to last, gets what the one before it gave.
inline auto Compose() {
    return Id;
}
template <class First, class... Rest>
auto Compose(First first, Rest... rest) {
    return [first, next = Compose(rest...)](const auto& value, const auto&...) {
        return next(first(value));
    };
}

// ---- Predicates ---------------------------------------------------------------------------------

inline constexpr auto IsNull = [](const Value& value, const auto&...) { return value.isNone(); };
inline constexpr auto IsNotNull = [](const Value& value, const auto&...) {
    return !value.isNone();
};
inline constexpr auto notNull = IsNotNull;

/// Equal without conversion.
inline auto IsEq(Value other) {
    return [other](const Value& value, const auto&...) { return value == other; };
}
inline auto IsNe(Value other) {
    return [other](const Value& value, const auto&...) { return !(value == other); };
}
inline auto IsGe(Value other) {
    return [other](const Value& value, const auto&...) { return value >= other; };
}
inline auto IsGt(Value other) {
    return [other](const Value& value, const auto&...) { return value > other; };
}
inline auto IsLe(Value other) {
    return [other](const Value& value, const auto&...) { return value <= other; };
}
inline auto IsLt(Value other) {
    return [other](const Value& value, const auto&...) { return value < other; };
}

inline constexpr auto objectsCompare = [](const Value& a, const Value& b, const auto&...) {
    return a.looseEquals(b);
};

inline auto isInstanceOf(Class type) {
    return [type](const Value& value, const auto&...) { return type->isInstance(value.object()); };
}
inline auto InstanceOf(Class type) {
    return isInstanceOf(type);
}
/// The other way round: accepts the classes that `instance` is of.
inline auto IsImplementsBy(Value instance) {
    return [instance](Class type, const auto&...) { return type->isInstance(instance.object()); };
}

/// `Not(value)` is the opposite of a value, `Not(IsEq(5))` that of a predicate.
struct Negation {
    bool operator()(const Value& value, const auto&...) const { return !value.toBool(); }

    template <class Test>
    requires(!std::is_convertible_v<Test, Value>) auto operator()(Test test, const auto&...) const {
        return [test](const auto&... arguments) { return !holds(test(arguments...)); };
    }
};
inline constexpr Negation Not;

template <class... Tests>
auto And(Tests... tests) {
    return [tests...](const auto&... arguments) { return (holds(tests(arguments...)) && ...); };
}
template <class... Tests>
auto Or(Tests... tests) {
    return [tests...](const auto&... arguments) { return (holds(tests(arguments...)) || ...); };
}

// ---- Functions of texts and lists ---------------------------------------------------------------

/// Where the text begins in another one, in bytes; -1 when it isn't there.
inline auto StringIndexOf(std::string part) {
    return [part](std::string_view text, const auto&...) {
        const size_t index = text.find(part);
        return index == std::string_view::npos ? -1 : static_cast<int>(index);
    };
}

std::vector<std::string> split(std::string_view text, std::string_view delimiter, size_t limit);
std::vector<std::string> split(std::string_view text, const std::regex& delimiter, size_t limit);

/// Cuts a text at each delimiter, a text or a regular expression, and gives the first `limit`
/// parts.
template <class Delimiter>
auto StringSplit(Delimiter delimiter, size_t limit = 4294967295) {
    return [delimiter, limit](std::string_view text, const auto&...) {
        return split(text, delimiter, limit);
    };
}

/// The first index of a list at which `compare(element, item)` holds, or -1.
template <class Compare, class Item>
auto ArrayIndexOf(Compare compare, Item element) {
    return [compare, element](const auto& list, const auto&...) {
        for (size_t i = 0; i < list.size(); ++i) {
            if (holds(compare(element, list[i]))) return static_cast<int>(i);
        }
        return -1;
    };
}
template <class Compare, class Item>
auto ArrayIncludesAll(Compare compare, std::vector<Item> required) {
    return [compare, required](const auto& list, const auto&...) {
        for (const Item& each : required) {
            if (ArrayIndexOf(compare, each)(list) < 0) return false;
        }
        return true;
    };
}

// ---- Functions of any arguments -----------------------------------------------------------------

/// Calls the function with its arguments from index `from` up to `to`; negative ones count from the
/// end.
Value::Function sliceArguments(int from, int to, Value::Function function);
/// Calls the function without its first arguments.
Value::Function skipAndApply(int count, Value::Function function);
inline Value::Function applyFirst(int count, Value::Function function) {
    return skipAndApply(count, std::move(function));
}

}  // namespace utils
