/*
 * Implements the conversions and comparisons of dynamic values, and the lists and records they can
 * hold. Most rules rest on two conversions: `toNumber`, which reads texts through `textToNumber`,
 * and `toText`, which writes numbers through `numberToText`. Loose equality and ordering fall back
 * on `toNumber` when the kinds differ, while `==` and `precedesAsKey` never convert between kinds.
 * Reading something absent gives undefined or null instead of an error; only `call` throws, when
 * the value isn't a function.
 */
#include "platform/core/value.h"

#include <algorithm>
#include <charconv>
#include <limits>

#include "platform/core/error.h"

namespace {

constexpr double NaN = std::numeric_limits<double>::quiet_NaN();

std::string_view trimmed(std::string_view text) {
    constexpr std::string_view blanks = " \t\n\r\f\v";
    const size_t first = text.find_first_not_of(blanks);
    // A text of blanks only must end here, since `substr` throws for a start at npos.
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

}  // namespace

uint32_t toUint32(double number) {
    // Casting not-a-number or an infinity to an integer is undefined behaviour.
    if (!std::isfinite(number)) return 0;
    constexpr double range = 4294967296.0;
    double wrapped = std::fmod(std::trunc(number), range);
    // `fmod` keeps the sign, so negatives are moved up by one range: -1.5 is cut to -1 and becomes
    // 4294967295.
    if (wrapped < 0) wrapped += range;
    return static_cast<uint32_t>(wrapped);
}

int32_t toInt32(double number) {
    // The upper half turns negative: 3000000000 gives -1294967296.
    return static_cast<int32_t>(toUint32(number));
}

std::string numberToText(double number) {
    if (std::isnan(number)) return "NaN";
    if (std::isinf(number)) return number > 0 ? "Infinity" : "-Infinity";
    // Catches negative zero too, which would otherwise be written as "-0".
    if (number == 0) return "0";
    char buffer[64];
    const double size = std::abs(number);
    const auto format =
        size >= 1e-6 && size < 1e21 ? std::chars_format::fixed : std::chars_format::scientific;
    const auto end = std::to_chars(buffer, buffer + sizeof buffer, number, format).ptr;
    std::string text(buffer, end);
    // An exponent is written without leading zeros: "1e-7".
    if (const size_t e = text.find('e'); e != std::string::npos) {
        while (e + 3 < text.size() && text[e + 2] == '0') text.erase(e + 2, 1);
    }
    return text;
}

double textToNumber(std::string_view text) {
    text = trimmed(text);
    if (text.empty()) return 0;
    double sign = 1;
    // The sign is taken off by hand because `from_chars` doesn't accept a plus. A second sign
    // fails the digit test below, so "+-5" is not a number.
    if (text[0] == '+' || text[0] == '-') {
        if (text[0] == '-') sign = -1;
        text.remove_prefix(1);
        if (text.empty()) return NaN;
    }
    if (text == "Infinity") return sign * std::numeric_limits<double>::infinity();
    if (text.size() > 2 && text[0] == '0' && (text[1] == 'x' || text[1] == 'X')) {
        uint64_t whole = 0;
        const auto [end, fault] =
            std::from_chars(text.data() + 2, text.data() + text.size(), whole, 16);
        // Digits must reach the end and fit 64 bits, or the result is not a number. "-0x10" gives
        // -16.
        return fault == std::errc() && end == text.data() + text.size()
                   ? sign * static_cast<double>(whole)
                   : NaN;
    }
    // from_chars would also take "inf" and "nan".
    if (text[0] != '.' && (text[0] < '0' || text[0] > '9')) return NaN;
    double number = 0;
    const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Anything left over spoils the whole text: "12px" is not a number, nor is "0x" without
    // digits.
    if (end != text.data() + text.size()) return NaN;
    if (fault == std::errc::result_out_of_range) {
        // Too large or too small: what follows "e-" tells which.
        return text.find("e-") == text.npos && text.find("E-") == text.npos
                   ? sign * std::numeric_limits<double>::infinity()
                   : 0;
    }
    return fault == std::errc() ? sign * number : NaN;
}

Value Value::makeList(std::vector<Value> items) {
    return make<ValueList>(std::move(items));
}

Value Value::makeRecord(std::initializer_list<std::pair<std::string, Value>> fields) {
    return make<ValueRecord>(std::vector<ValueRecord::Field>(fields));
}

Value Value::makeFunction(Function function) {
    return make<ValueFunction>(std::move(function));
}

bool Value::isFunction() const {
    return object<ValueFunction>() != nullptr;
}

bool Value::toBool() const {
    if (const auto* value = std::get_if<bool>(&data_)) return *value;
    if (const auto* value = std::get_if<double>(&data_)) return *value != 0 && !std::isnan(*value);
    if (const auto* value = std::get_if<std::string>(&data_)) return !value->empty();
    // An object counts as true whatever it holds, even an empty list.
    return !isNone();
}

double Value::toNumber() const {
    if (const auto* value = std::get_if<double>(&data_)) return *value;
    if (const auto* value = std::get_if<bool>(&data_)) return *value ? 1 : 0;
    if (const auto* value = std::get_if<std::string>(&data_)) return textToNumber(*value);
    // Dates are the one kind of object with a number, which lets them be ordered by time.
    if (const auto* date = object<ValueDate>()) return date->ms;
    return isNull() ? 0 : NaN;
}

std::string Value::toText() const {
    if (const auto* value = std::get_if<std::string>(&data_)) return *value;
    if (const auto* value = std::get_if<double>(&data_)) return numberToText(*value);
    if (const auto* value = std::get_if<bool>(&data_)) return *value ? "true" : "false";
    if (isClass()) return classValue() ? "[class " + classValue()->name() + "]" : "null";
    // Safe to follow, because the constructor stores an empty reference as null and not as an
    // object.
    if (const auto* value = std::get_if<Ref<Object>>(&data_)) return (*value)->toString();
    return isNull() ? "null" : "undefined";
}

const std::string& Value::text() const {
    // Static, so that the returned reference stays valid for values that aren't text.
    static const std::string none;
    const auto* value = std::get_if<std::string>(&data_);
    return value ? *value : none;
}

ValueList* Value::list() const {
    return object<ValueList>();
}
ValueRecord* Value::record() const {
    return object<ValueRecord>();
}

Class Value::classValue() const {
    const auto* value = std::get_if<Class>(&data_);
    return value ? *value : nullptr;
}

Value Value::call(std::span<const Value> arguments) const {
    const auto* function = object<ValueFunction>();
    if (!function) throw Error("Not a function: " + toText());
    return function->call(arguments);
}

bool Value::operator==(const Value& other) const {
    return data_ == other.data_;
}

bool Value::looseEquals(const Value& other) const {
    // Decided before any conversion: null counts as 0 in `toNumber`, yet must not equal 0 here.
    if (isNone() || other.isNone()) return isNone() && other.isNone();
    if (data_.index() == other.data_.index()) return data_ == other.data_;
    if (isObject() || other.isObject() || isClass() || other.isClass()) return false;
    // Only booleans, numbers and texts of differing kinds get here: true and "1" both become 1 and
    // are equal.
    return toNumber() == other.toNumber();
}

std::partial_ordering Value::operator<=>(const Value& other) const {
    // "10" comes before "9" as text, but the text "10" against the number 9 compares as 10 and
    // comes after it.
    if (isText() && other.isText()) return text() <=> other.text();
    return toNumber() <=> other.toNumber();
}

bool Value::precedesAsKey(const Value& other) const {
    if (data_.index() != other.data_.index()) return data_.index() < other.data_.index();
    if (isText()) return text() < other.text();
    // `std::less` gives a total order even for unrelated pointers, which a bare < doesn't promise.
    if (isObject()) return std::less<>()(object(), other.object());
    if (isClass()) return std::less<>()(classValue(), other.classValue());
    const double mine = toNumber();
    const double theirs = other.toNumber();
    // Not-a-number goes before all other numbers and is equivalent to itself. A plain < would make
    // it equivalent to every number and break sorted containers.
    return std::isnan(mine) ? !std::isnan(theirs) : mine < theirs;
}

Value ValueList::getProperty(std::string_view name) const {
    return name == "length" ? Value(items.size()) : Value();
}

std::string ValueList::toString() const {
    std::string text;
    for (const Value& item : items) {
        // The address tells the first item from the rest. Null and undefined add no text but keep
        // their comma: 1, null, 2 gives "1,,2".
        if (&item != items.data()) text += ',';
        if (!item.isNone()) text += item.toText();
    }
    return text;
}

// Searches from the front and returns a pointer into the record, good only until fields are added
// or removed. Null means no such field, which `get` can't tell from a field holding undefined.
const Value* ValueRecord::find(std::string_view name) const {
    const auto found = std::ranges::find(fields_, name, &Field::first);
    return found == fields_.end() ? nullptr : &found->second;
}

Value ValueRecord::get(std::string_view name) const {
    const Value* value = find(name);
    return value ? *value : Value();
}

void ValueRecord::set(std::string_view name, Value value) {
    const auto found = std::ranges::find(fields_, name, &Field::first);
    if (found != fields_.end()) {
        // Overwriting keeps the field's place; only a new name goes to the end.
        found->second = std::move(value);
    } else {
        fields_.emplace_back(name, std::move(value));
    }
}

void ValueRecord::remove(std::string_view name) {
    std::erase_if(fields_, [&](const Field& field) { return field.first == name; });
}
