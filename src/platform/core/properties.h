/*
 * Lets code reach an object's members by text name, converting to and from `Value`. A table is
 * built as a chain of `add` calls on a temporary; each call turns member pointers into plain
 * functions that fit a `Property`. A caller looks a name up with `find`, then calls `get` or `set`
 * with the object. On a write, `fromValue` converts the value to the setter's own argument type.
 */
#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/core/value.h"

/// Turns typed members into values and back.
template <class T>
T fromValue(const Value& value) {
    using Plain = std::remove_cvref_t<T>;
    // The order matters: bool, int32_t and uint32_t are arithmetic too, so they must be picked
    // before the general cast. The 32-bit kinds wrap: -1 read as uint32_t gives 4294967295.
    if constexpr (std::is_same_v<Plain, Value>) {
        return value;
    } else if constexpr (std::is_same_v<Plain, bool>) {
        return value.toBool();
    } else if constexpr (std::is_same_v<Plain, int32_t>) {
        return value.toInt();
    } else if constexpr (std::is_same_v<Plain, uint32_t>) {
        return toUint32(value.toNumber());
    } else if constexpr (std::is_arithmetic_v<Plain>) {
        return static_cast<Plain>(value.toNumber());
    } else if constexpr (std::is_same_v<Plain, std::string>) {
        // Without this test null and undefined would arrive as the words "null" and "undefined".
        return value.isNone() ? std::string() : value.toText();
    } else if constexpr (std::is_pointer_v<Plain>) {
        // Null when the value holds no object of that type. The raw pointer doesn't keep the
        // object alive.
        return value.object<std::remove_pointer_t<Plain>>();
    } else {
        return Plain(value.object<std::remove_pointer_t<decltype(std::declval<Plain>().get())>>());
    }
}

struct Property {
    // Only a view: the characters must outlive the table, as those of a literal do.
    std::string_view name;
    Value (*get)(const Object&);
    // Null for a read-only property, so test it before calling.
    void (*set)(Object&, const Value&);
};

/// The properties that a class offers by name, with those of its base. A class that is read or
/// written by name has one:
///
///     const PropertyTable* properties() const override {
///         static const PropertyTable table = PropertyTable(Base::properties())
///             .add<&Counter::amount, &Counter::setAmount>("amount")
///             .add<&Counter::limit>("limit");
///         return &table;
///     }
class PropertyTable {
public:
    explicit PropertyTable(const PropertyTable* base = nullptr) {
        // A copy, so entries replaced here leave the base's own table as it was.
        if (base) properties_ = base->properties_;
    }

    template <auto Getter, auto Setter = nullptr>
    PropertyTable&& add(std::string_view name) && {
        put({name, &read<Getter>, writer<Setter>()});
        return std::move(*this);
    }

    const Property* find(std::string_view name) const {
        for (const Property& each : properties_) {
            if (each.name == name) return &each;
        }
        return nullptr;
    }
    const std::vector<Property>& all() const { return properties_; }

private:
    // Left undefined for other shapes, so a setter with two arguments, for example, doesn't
    // compile.
    template <class Member>
    struct Owner;
    template <class T, class R>
    struct Owner<R (T::*)() const> {
        using Type = T;
    };
    template <class T, class R>
    struct Owner<R (T::*)()> {
        using Type = T;
    };
    template <class T, class R, class A>
    struct Owner<R (T::*)(A)> {
        using Type = T;
        using Argument = std::remove_cvref_t<A>;
    };

    template <auto Getter>
    static Value read(const Object& object) {
        using T = typename Owner<decltype(Getter)>::Type;
        // The cast must be dynamic because classes may derive virtually from `Object`; it throws
        // `std::bad_cast` for an object of another class. Const is dropped to allow getters that
        // aren't const.
        return Value((dynamic_cast<T&>(const_cast<Object&>(object)).*Getter)());
    }

    template <auto Setter>
    static constexpr auto writer() -> void (*)(Object&, const Value&) {
        if constexpr (std::is_null_pointer_v<decltype(Setter)>) {
            return nullptr;
        } else {
            return [](Object& object, const Value& value) {
                using Member = Owner<decltype(Setter)>;
                (dynamic_cast<typename Member::Type&>(object).*
                 Setter)(fromValue<typename Member::Argument>(value));
            };
        }
    }

    // Keeps names unique. With a and b from the base, adding a and then c gives a, b, c, where a
    // is the new one in its old place.
    void put(const Property& property) {
        for (Property& each : properties_) {
            if (each.name == property.name) {
                each = property;
                return;
            }
        }
        properties_.push_back(property);
    }

    std::vector<Property> properties_;
};
