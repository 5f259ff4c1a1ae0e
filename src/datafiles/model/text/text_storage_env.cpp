/*
 * Supplies the operators that text templates call by name. Small functions and factories wrap the
 * work as callables over an environment and its operands, two static tables give them their words,
 * and the constructor of TextStorageEnv turns the rows into TemplateOperator values that
 * getProperty finds. Plural forms and intervals need the locale or the texts, so they are bound to
 * the object and not listed in the tables. TextItemDictionary puts two sets of values behind one
 * lookup, where the first goes before the second. ToCompact makes the duration writer that the
 * interval operator builds on first use and keeps.
 */
#include "datafiles/model/text/text_storage_env.h"

#include <charconv>
#include <cmath>
#include <limits>

#include "datafiles/model/text/text_storage.h"
#include "platform/core/random.h"
#include "utils/date/duration_text.h"
#include "utils/date/interval_units.h"
#include "utils/text/format.h"

namespace model::text {
namespace {

using Operator = TemplateOperator::Function;

constexpr double NaN = std::numeric_limits<double>::quiet_NaN();

/// Objects count as their text.
Value plain(const Value& value) {
    return value.isObject() ? Value(value.toText()) : value;
}

// An object operand counts as the number that its text gives, because it passes through plain
// first.
double numberAt(const Object& env, const ListOfTokens& operands, int index) {
    return plain(operands.valueAt(env, index)).toNumber();
}

std::string_view withoutBlanks(std::string_view text) {
    // For a text of nothing but blanks the search gives npos. The minimum brings that down to the
    // size, as removing more than the text holds is undefined.
    text.remove_prefix(std::min(text.find_first_not_of(" \t\r\n"), text.size()));
    return text;
}

/// The whole number at the start of a text: 12 of "12 coins".
double leadingInt(std::string_view text) {
    text = withoutBlanks(text);
    const bool negative = text.starts_with('-');
    if (negative || text.starts_with('+')) text.remove_prefix(1);
    int base = 10;
    if (text.starts_with("0x") || text.starts_with("0X")) {
        text.remove_prefix(2);
        base = 16;
    }
    // Stays NaN until the first digit is read, so a text without a leading number gives NaN and
    // not 0.
    double number = NaN;
    for (const char& each : text) {
        int digit = 0;
        // Reads one character at a time. A character that is no digit in this base ends the
        // number: "f" is 15 in base 16, but stops a decimal number.
        if (std::from_chars(&each, &each + 1, digit, base).ec != std::errc()) break;
        // "12 coins" goes 1, then 1 * 10 + 2 = 12, and the blank stops it. "0x1F" goes 1, then 1 *
        // 16 + 15 = 31. The sum is a double, so a long row of digits loses precision instead of
        // overflowing.
        number = (std::isnan(number) ? 0 : number) * base + digit;
    }
    return negative ? -number : number;
}

/// The number at the start of a text: 2.5 of "2.5 km".
double leadingFloat(std::string_view text) {
    text = withoutBlanks(text);
    const bool negative = text.starts_with('-');
    if (negative || text.starts_with('+')) text.remove_prefix(1);
    double number = NaN;
    if (text.starts_with("Infinity")) {
        number = std::numeric_limits<double>::infinity();
    } else if (!text.empty() && (text[0] == '.' || (text[0] >= '0' && text[0] <= '9'))) {
        // By itself from_chars would also take "inf", "nan" and a minus sign, so the condition
        // lets only a digit or a point through, and "--5" stays NaN. So does a lone ".", since a
        // text that doesn't match leaves the number untouched.
        std::from_chars(text.data(), text.data() + text.size(), number);
    }
    return negative ? -number : number;
}

/// Joins all operands.
Value print(const Object& env, const ListOfTokens& operands) {
    std::string text;
    for (const Value& each : operands.asArray(env)) {
        if (!each.isNone()) text += each.toText();
    }
    return text;
}

/// One of the operands, another one each time.
Value printAny(const Object& env, const ListOfTokens& operands) {
    // The draws don't depend on each other, so the same operand may come twice in a row.
    return operands.valueAt(env, Random::shared().below(operands.length()));
}

// The first operand is the pattern and the others fill it. A pattern alone is fine, since the rest
// is then an empty span, but without operands there is no values[0] to read.
Value printFormat(const Object& env, const ListOfTokens& operands) {
    const std::vector<Value> values = operands.asArray(env);
    if (values.empty()) return "";
    return formatList(values[0].toText(), std::span(values).subspan(1));
}

// Ignores its operands: both numbers come from the environment, so progress 3 and progressTotal 10
// give "3/10".
Value taskProgress(const Object& env, const ListOfTokens&) {
    return std::to_string(env.getProperty("progress").toInt()) + '/' +
           std::to_string(env.getProperty("progressTotal").toInt());
}

/// The first operand, changed by each of the others in turn.
template <class Change>
Operator math(Change change) {
    // Works from left to right, so 10, 3 and 2 under minus give (10 - 3) - 2 = 5. A single operand
    // comes back as a number without any change, and no operand at all gives NaN.
    return [change](const Object& env, const ListOfTokens& operands) -> Value {
        if (operands.length() == 0) return NaN;
        double result = numberAt(env, operands, 0);
        for (int i = 1; i < operands.length(); ++i) {
            result = change(result, numberAt(env, operands, i));
        }
        return result;
    };
}

/// A number made of the first operand.
template <class Change>
Operator number(Change change) {
    return [change](const Object& env, const ListOfTokens& operands) -> Value {
        return change(numberAt(env, operands, 0));
    };
}
Operator leading(double (*read)(std::string_view)) {
    // Hands the operand's text to the parser, which decides how much of it counts: of "2.7",
    // leadingInt takes 2 because the point ends the digits, and leadingFloat takes 2.7.
    return [read](const Object& env, const ListOfTokens& operands) -> Value {
        return read(operands.valueAt(env, 0).toText());
    };
}

using Test = bool (*)(const Value& a, const Value& b);

// Compares operands 0 and 1 for both comparison and choice. Objects are replaced by their text
// first, so two different objects with the same text compare like two equal texts.
bool test(Test holds, const Object& env, const ListOfTokens& operands) {
    const Value a = plain(operands.valueAt(env, 0));
    return holds(a, plain(operands.valueAt(env, 1)));
}
Operator comparison(Test holds) {
    return [holds](const Object& env, const ListOfTokens& operands) -> Value {
        return test(holds, env, operands);
    };
}
/// One of two operands behind a comparison. The other one is never evaluated.
Operator choice(Test holds) {
    // Operands 0 and 1 are compared, 2 is the result if the test holds and 3 if it doesn't: with
    // 5, 3, 'a' and 'b', ">?" gives 'a'.
    return [holds](const Object& env, const ListOfTokens& operands) -> Value {
        return operands.valueAt(env, test(holds, env, operands) ? 2 : 3);
    };
}

struct Row {
    const char* word;
    const char* also;
    Operator function;
};

// A null second word marks an operator with a single name. The rounding of "round" sends halves
// upwards, also below zero: -2.5 becomes floor(-2.0) = -2, where std::round would give -3.
const Row table[] = {
    {".", "print", &print},
    {".any", "printAny", &printAny},
    {".f", "printFormat", &printFormat},
    {"format", "printFormat", &printFormat},
    {".taskProgress", nullptr, &taskProgress},

    {"int", "toInt", leading(&leadingInt)},
    {"float", "toFloat", leading(&leadingFloat)},
    {"floor", nullptr, number([](double x) { return std::floor(x); })},
    {"ceil", nullptr, number([](double x) { return std::ceil(x); })},
    {"round", nullptr, number([](double x) { return std::floor(x + 0.5); })},
    {"+", "matchPlus", math(std::plus())},
    {"-", "matchMinus", math(std::minus())},
    {"*", "matchMult", math(std::multiplies())},
    {"/", "matchDiv", math(std::divides())},

    {"?", "opIf",
     [](const Object& env, const ListOfTokens& operands) {
         // The condition is one operand, so the results stand at 1 and 2, not at 2 and 3 as in
         // choice. It is read as a boolean directly, without turning an object into text first.
         return operands.valueAt(env, operands.valueAt(env, 0).toBool() ? 1 : 2);
     }},
};

// One test that serves two operators: the first pair of words gives its outcome as a value, the
// second pair uses it to choose between two operands.
struct Comparison {
    const char* word;
    const char* also;
    const char* choiceWord;
    const char* choiceAlso;
    Test holds;
};

const Comparison comparisons[] = {
    {"=", "eq", "=?", "opIfEq", [](const Value& a, const Value& b) { return a.looseEquals(b); }},
    {"!", "neq", "!?", "opIfNEq", [](const Value& a, const Value& b) { return !a.looseEquals(b); }},
    {">", "gt", ">?", "opIfGt", [](const Value& a, const Value& b) { return a > b; }},
    {"<", "lt", "<?", "opIfLt", [](const Value& a, const Value& b) { return a < b; }},
    {">=", "ge", ">=?", "opIfGe", [](const Value& a, const Value& b) { return a >= b; }},
    {"<=", "le", "<=?", "opIfLe", [](const Value& a, const Value& b) { return a <= b; }},
};

}  // namespace

bool TextItemDictionary::hasProperty(std::string_view name) const {
    return (first_ && first_->hasProperty(name)) || (second_ && second_->hasProperty(name));
}

// The first object that has the name decides, even if its value there is undefined; the second
// isn't asked then. Turning undefined into null keeps such a name apart from one that neither
// object has, for which a default Value is returned.
Value TextItemDictionary::getProperty(std::string_view name) const {
    for (const Object* each : {first_, second_}) {
        if (!each || !each->hasProperty(name)) continue;
        Value value = each->getProperty(name);
        return value.isUndefined() ? Value(nullptr) : value;
    }
    return {};
}

TextStorageEnv::TextStorageEnv(Inject in) : locale_(in), texts_(in) {
    const auto add = [this](const char* word, const char* also, Operator function) {
        // Both words lead to the same operator value. A word that is already in the map keeps its
        // first entry, as emplace doesn't replace: "printFormat" stands in two rows of the table,
        // and the earlier one stays.
        const Value value = make<TemplateOperator>(std::move(function));
        operators_.emplace(word, value);
        if (also) operators_.emplace(also, value);
    };
    for (const Row& each : table) add(each.word, each.also, each.function);
    for (const Comparison& each : comparisons) {
        add(each.word, each.also, comparison(each.holds));
        add(each.choiceWord, each.choiceAlso, choice(each.holds));
    }
    // These two operators hold a bare pointer to this object, so they may be called only while it
    // lives.
    add("plural", nullptr,
        [this](const Object& env, const ListOfTokens& operands) { return plural(env, operands); });
    add(".fInterval", nullptr, [this](const Object& env, const ListOfTokens& operands) {
        return interval(env, operands);
    });
}

Value TextStorageEnv::getProperty(std::string_view name) const {
    const auto found = operators_.find(name);
    return found == operators_.end() ? Value() : found->second;
}

/// A number, then a pattern for each form of the language.
Value TextStorageEnv::plural(const Object& env, const ListOfTokens& operands) const {
    // The forms count from 0 and operand 0 is the number, hence the + 1: form 0 takes operand 1
    // and form 1 takes operand 2. If the locale gives form 1 for 5, '%d coins' becomes "5 coins".
    const int n = toInt32(numberAt(env, operands, 0));
    return format(operands.valueAt(env, locale_->getPluralForm(n) + 1).toText(), n);
}

/// A count, the word of its unit and, if there are several such durations, their number.
Value TextStorageEnv::interval(const Object& env, const ListOfTokens& operands) {
    const double count = numberAt(env, operands, 0);
    // The unit is read as it is written, so a bare word such as min isn't looked up as a name in
    // the environment.
    const Token* unit = operands.rawValueAt(1);
    const double factor = operands.length() > 2 ? numberAt(env, operands, 2) : 1;
    // A count of 90 minutes with no third operand is 90 * 60,000 * 1 = 5,400,000 ms.
    const double ms = IntervalUnits::parse(unit ? unit->text : "")->toMS(count) * factor;
    // Made at the first use and not in the constructor: the texts have this table in turn, so
    // building them from there would go round in a circle.
    if (!compact_) compact_ = ToCompact(*texts_);
    return compact_(ms);
}

std::function<std::string(double ms)> ToCompact(TextStorage& texts) {
    // Fetched once and captured, so each later call only renders it.
    const Ref<ITextItem> days = texts.getText("text", {"time", "days"});
    return [days](double ms) {
        const double count = ms / IntervalUnits::DAY->ms;
        // From one and a half days on the count is rounded up: 36 hours are 1.5 and show as 2
        // days, 2.1 shows as 3. The form for one day is therefore not reached; 30 hours are 1.25
        // and still go to the clock format.
        if (count < 1.5) return toHHMMorMMSS(std::trunc(ms));
        // The text reads the count under the name "days". The record is a temporary that lasts
        // until this statement ends, by which time render has returned a finished string.
        return days->render(
            make<ValueRecord>(std::vector<ValueRecord::Field>{{"days", std::ceil(count)}}).get());
    };
}

}  // namespace model::text
