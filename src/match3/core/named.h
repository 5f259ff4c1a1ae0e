#pragma once

#include <cstdint>
#include <initializer_list>
#include <iterator>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/error.h"
#include "utils/package.h"
#include "utils/text/format.h"

namespace match3 {

/// The names by which level files, ids and saved states call the members of an enumeration. An
/// enumeration that has them says so next to its declaration, in the order of its members:
///
///     template <>
///     struct Names<LayoutType> {
///         using enum LayoutType;
///         static constexpr std::string_view title = "LayoutType";
///         static constexpr Named<LayoutType> all[] = {{HORIZONTAL, "h"}, {VERTICAL, "v"}};
///     };
template <class E>
struct Names;

template <class E>
struct Named {
    E value;
    std::string_view name;
};

template <class E>
constexpr int countOf() {
    return static_cast<int>(std::size(Names<E>::all));
}

/// Where a member stands in its list, from 0.
template <class E>
constexpr int indexOf(E value) {
    return static_cast<int>(value) - static_cast<int>(Names<E>::all[0].value);
}

template <class E>
consteval bool listedInOrder() {
    for (int i = 0; i < countOf<E>(); ++i) {
        if (indexOf(Names<E>::all[i].value) != i) return false;
    }
    return true;
}

template <class E>
constexpr std::string_view nameOf(E value) {
    static_assert(listedInOrder<E>());
    return Names<E>::all[indexOf(value)].name;
}

template <class E>
constexpr std::optional<E> find(std::string_view name) {
    for (const Named<E>& each : Names<E>::all) {
        if (each.name == name) return each.value;
    }
    return std::nullopt;
}

/// The member of that name; a name that no member bears is an error.
template <class E>
E parse(std::string_view name) {
    if (const std::optional<E> found = find<E>(name)) return *found;
    throw Error(format("Value '%s' not exists in %s", name,
                       "[class " + std::string(Names<E>::title) + "]"));
}
template <class E>
constexpr E parse(std::string_view name, E otherwise) {
    return find<E>(name).value_or(otherwise);
}

/// A set of members of an enumeration with at most 64 of them.
template <class E>
class SetOf {
public:
    constexpr SetOf() = default;
    constexpr SetOf(std::initializer_list<E> members) {
        for (E each : members) bits_ |= bit(each);
    }
    static constexpr SetOf all() {
        SetOf result;
        for (const Named<E>& each : Names<E>::all) result.bits_ |= bit(each.value);
        return result;
    }
    static constexpr SetOf allBut(SetOf others) {
        SetOf result = all();
        result.bits_ &= ~others.bits_;
        return result;
    }

    constexpr bool has(E member) const { return (bits_ & bit(member)) != 0; }
    constexpr bool empty() const { return bits_ == 0; }
    constexpr SetOf operator|(SetOf other) const {
        other.bits_ |= bits_;
        return other;
    }
    constexpr bool operator==(const SetOf&) const = default;

private:
    static constexpr uint64_t bit(E member) { return uint64_t{1} << indexOf(member); }

    uint64_t bits_ = 0;
};

}  // namespace match3
