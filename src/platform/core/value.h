#pragma once

#include <cmath>
#include <compare>
#include <concepts>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "platform/core/object.h"

class ValueList;
class ValueRecord;

/// Cuts a number to a whole one and wraps it to 32 bits, as integer fields of data and tables do.
/// Not a number and infinities give 0.
int32_t toInt32(double number);
uint32_t toUint32(double number);

/// The shortest text that reads back as the same number: "5", "0.1", "1e+21", "NaN".
std::string numberToText(double number);

/// The whole text as a number: blanks around it are skipped, an empty text is 0, anything that
/// isn't a number gives NaN.
double textToNumber(std::string_view text);

/// What is dynamic: settings, data-file values, table fields, properties read by name. Lists,
/// records and functions are objects, so they are shared and compared by identity.
class Value {
public:
    using Function = std::function<Value(std::span<const Value>)>;

    /// Undefined: no value was ever given.
    Value() = default;
    Value(std::nullptr_t) : data_(nullptr) {}
    /// A boolean or a number. Pointers don't fit: they would pass for true.
    template <class Number>
    requires(std::is_arithmetic_v<Number>) Value(Number value) {
        if constexpr (std::is_same_v<Number, bool>) {
            data_ = value;
        } else {
            data_ = static_cast<double>(value);
        }
    }
    Value(const char* text) : data_(std::string(text)) {}
    Value(std::string text) : data_(std::move(text)) {}
    Value(std::string_view text) : data_(std::string(text)) {}
    Value(Class value) : data_(value) {}
    /// An empty reference is null.
    template <class T>
    Value(const Ref<T>& object) {
        if (object) {
            data_ = Ref<Object>(object);
        } else {
            data_ = nullptr;
        }
    }
    template <std::derived_from<Object> T>
    Value(T* object) : Value(Ref<T>(object)) {}

    static Value makeList(std::vector<Value> items = {});
    static Value makeRecord(std::initializer_list<std::pair<std::string, Value>> fields = {});
    static Value makeFunction(Function function);

    bool isUndefined() const { return std::holds_alternative<std::monostate>(data_); }
    bool isNull() const { return std::holds_alternative<std::nullptr_t>(data_); }
    /// Null or undefined.
    bool isNone() const { return isUndefined() || isNull(); }
    bool isBool() const { return std::holds_alternative<bool>(data_); }
    bool isNumber() const { return std::holds_alternative<double>(data_); }
    bool isText() const { return std::holds_alternative<std::string>(data_); }
    bool isClass() const { return std::holds_alternative<Class>(data_); }
    bool isObject() const { return std::holds_alternative<Ref<Object>>(data_); }
    bool isFunction() const;

    /// False, 0, not-a-number, the empty text, null and undefined count as false.
    bool toBool() const;
    /// Null is 0, undefined and objects are not-a-number, booleans 0 or 1, texts as `textToNumber`.
    double toNumber() const;
    int32_t toInt() const { return toInt32(toNumber()); }
    std::string toText() const;

    /// The text itself, without a copy; empty for other kinds.
    const std::string& text() const;
    /// The object as `T`, or null when the value is something else.
    template <class T = Object>
    T* object() const {
        const auto* held = std::get_if<Ref<Object>>(&data_);
        return held ? dynamic_cast<T*>(held->get()) : nullptr;
    }
    ValueList* list() const;
    ValueRecord* record() const;
    Class classValue() const;

    Value call(std::span<const Value> arguments) const;

    /// Same kind and equal without conversion.
    bool operator==(const Value& other) const;
    /// A number and a text compare as numbers, a boolean as 0 or 1, null equals undefined.
    bool looseEquals(const Value& other) const;
    /// Two texts by their characters, anything else as numbers; unordered with not-a-number.
    std::partial_ordering operator<=>(const Value& other) const;
    /// A strict order in which no two different values are alike, for keys: by kind first, objects
    /// by identity.
    bool precedesAsKey(const Value& other) const;

private:
    std::variant<std::monostate, std::nullptr_t, bool, double, std::string, Ref<Object>, Class>
        data_;
};

/// A plain list of values.
class ValueList final : public virtual Object {
public:
    ValueList() = default;
    explicit ValueList(std::vector<Value> values) : items(std::move(values)) {}

    bool hasProperty(std::string_view name) const override { return name == "length"; }
    Value getProperty(std::string_view name) const override;
    std::string toString() const override;

    std::vector<Value> items;
};

/// A plain record: fields in the order in which they were first set.
class ValueRecord final : public virtual Object {
public:
    using Field = std::pair<std::string, Value>;

    ValueRecord() = default;
    explicit ValueRecord(std::vector<Field> fields) : fields_(std::move(fields)) {}

    const Value* find(std::string_view name) const;
    Value get(std::string_view name) const;
    void set(std::string_view name, Value value);
    void remove(std::string_view name);
    const std::vector<Field>& fields() const { return fields_; }

    bool hasProperty(std::string_view name) const override { return find(name) != nullptr; }
    Value getProperty(std::string_view name) const override { return get(name); }
    void setProperty(std::string_view name, const Value& value) override { set(name, value); }

private:
    std::vector<Field> fields_;
};

/// A moment, in milliseconds since 1970 (UTC).
class ValueDate final : public virtual Object {
public:
    explicit ValueDate(double utcMs) : ms(utcMs) {}
    const double ms;
};

/// A function as a value.
class ValueFunction final : public virtual Object {
public:
    explicit ValueFunction(Value::Function body) : call(std::move(body)) {}
    const Value::Function call;
};
