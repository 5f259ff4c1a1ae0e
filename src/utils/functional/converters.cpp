/*
 * Looks up dynamic values by key and cuts texts and argument lists into parts. Both lookups try a
 * key as a list index first, then as a property name; the strict one throws when the container is
 * none, the other tests each step and falls back to a default.
 */
#include "utils/functional/converters.h"

#include <algorithm>

#include "platform/core/encoding/utf8.h"
#include "platform/core/error.h"

namespace utils {
namespace {

/// The element that a list has at the key, or null.
const Value* elementAt(const Value& container, const Value& key) {
    const ValueList* list = container.list();
    const double index = list && !key.isNone() ? key.toNumber() : -1;
    // Written as a negation so that not-a-number fails too, before the cast, which is undefined
    // for it.
    if (!(index >= 0) || index >= static_cast<double>(list->items.size())) return nullptr;
    const auto whole = static_cast<size_t>(index);
    // 1.5 is cut to 1, differs from it and so finds nothing.
    return static_cast<double>(whole) == index ? &list->items[whole] : nullptr;
}

}  // namespace

Value valueAt(const Value& container, const Value& key) {
    if (container.isNone()) {
        throw Error("Can't read " + key.toText() + " of " + container.toText());
    }
    if (const Value* element = elementAt(container, key)) return *element;
    const Object* object = container.object();
    return object ? object->getProperty(key.toText()) : Value();
}

Value defValueIn(const Value& object, const Value& byDefault, const std::vector<Value>& names) {
    Value value = object;
    for (const Value& name : names) {
        const Object* owner = value.object();
        // Tests presence, not content: a property that is there but null doesn't bring the
        // default.
        if (!elementAt(value, name) && !(owner && owner->hasProperty(name.toText()))) {
            return byDefault;
        }
        value = valueAt(value, name);
    }
    return value;
}

std::vector<std::string> split(std::string_view text, std::string_view delimiter, size_t limit) {
    std::vector<std::string> parts;
    while (parts.size() < limit) {
        size_t length = text.find(delimiter);
        if (delimiter.empty()) {
            // Every character is a part.
            std::string_view rest = text;
            takeCharacter(rest);
            // Ends the loop at the last character; otherwise empty parts would follow the "a" and
            // "b" of "ab".
            length = rest.empty() ? std::string_view::npos : text.size() - rest.size();
        }
        parts.emplace_back(text.substr(0, length));
        if (length == std::string_view::npos) break;
        text.remove_prefix(length + delimiter.size());
    }
    return parts;
}

std::vector<std::string> split(std::string_view text, const std::regex& delimiter, size_t limit) {
    std::vector<std::string> parts;
    // -1 selects the stretches between matches. A delimiter at the very end adds no empty part
    // here: "a," gives "a", while the overload above gives "a" and "".
    std::cregex_token_iterator part(text.data(), text.data() + text.size(), delimiter, -1);
    for (; part != std::cregex_token_iterator() && parts.size() < limit; ++part) {
        parts.push_back(part->str());
    }
    return parts;
}

Value::Function sliceArguments(int from, int to, Value::Function function) {
    return [from, to, function](std::span<const Value> arguments) {
        const int count = static_cast<int>(arguments.size());
        const auto index = [count](int at) {
            return std::clamp(at < 0 ? at + count : at, 0, count);
        };
        const int first = index(from);
        // Of five arguments, 1 and -1 select indices 1 to 3. Crossed ends give none, not a
        // negative length.
        const int last = std::max(first, index(to));
        return function(
            arguments.subspan(static_cast<size_t>(first), static_cast<size_t>(last - first)));
    };
}

Value::Function skipAndApply(int count, Value::Function function) {
    return sliceArguments(count, std::numeric_limits<int>::max(), std::move(function));
}

}  // namespace utils
