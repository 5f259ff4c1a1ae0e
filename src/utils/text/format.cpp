/*
 * Expands "%" directives in a single pass over the pattern. formatList tries readUnit at each "%";
 * a directive that parses fills a SubUnit, picks its value by name, condition, position or turn,
 * and goes through convert and padded into the result. Whatever fails to parse or convert is
 * copied as it stands, so a bad pattern yields odd text, not an error. The views in a SubUnit
 * point into the pattern or a constant, so the pattern must outlive them.
 */
#include "utils/text/format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <ctime>

#include "platform/core/encoding/json.h"
#include "platform/core/encoding/utf8.h"
#include "utils/date/date.h"
#include "utils/numbers.h"

namespace utils {
namespace {

constexpr char STRING_FORMATTER = 's';
constexpr char FLOAT_FORMATER = 'f';
constexpr char INTEGER_FORMATER = 'd';
constexpr char OCTAL_FORMATER = 'o';
constexpr char HEXA_FORMATER = 'x';
constexpr char PERCENT_SIGN = '%';
constexpr char NEW_LINE_SIGN = 'n';
constexpr char DATE_DAY_FORMATTER = 'D';
constexpr char DATE_FULLYEAR_FORMATTER = 'Y';
constexpr char DATE_YEAR_FORMATTER = 'y';
constexpr char DATE_MONTH_FORMATTER = 'm';
constexpr char DATE_HOUR24_FORMATTER = 'H';
constexpr char DATE_HOUR_FORMATTER = 'I';
constexpr char DATE_HOUR_AMPM_FORMATTER = 'p';
constexpr char DATE_TOLOCALE_FORMATTER = 'c';
constexpr char DATE_MINUTES_FORMATTER = 'M';
constexpr char DATE_SECONDS_FORMATTER = 'S';

constexpr std::string_view DEFAULT_PADDING_CHAR = " ";
// Keeps the output of fixed within its buffer, and is also what toWhole gives for a number too
// large for an int.
constexpr int MAX_PRECISION = 20;

bool isLetter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}
bool isWordPart(char c) {
    return isLetter(c) || isDigit(c) || c == '_';
}

/// One directive of a pattern: where it stands and what it asks for.
struct SubUnit {
    // The index of the "%"; endIndex is one past the conversion, so the two bound the text that
    // gets replaced.
    size_t startIndex = 0;
    size_t endIndex = 0;
    std::string_view name;
    std::string_view condition;
    // Counts from 0, so -1 stands for a directive without a position.
    int position = -1;
    int width = 0;
    bool alignLeft = false;
    std::string_view padding = DEFAULT_PADDING_CHAR;
    // Stays -1 when none is given, which is different from ".0": convert then leaves the number of
    // decimals to numberToText.
    int precision = -1;
    char conversion = 0;
};

/// Reads the parts of a directive or a condition one after another; each is optional.
class Scanner {
public:
    Scanner(std::string_view text, size_t index) : text_(text), index_(index) {}

    size_t index() const { return index_; }
    std::string_view rest() const { return text_.substr(index_); }
    // The '\0' at the end is neither a letter nor a sign that the grammar uses, so callers need no
    // check of their own for the end.
    char peek() const { return index_ < text_.size() ? text_[index_] : '\0'; }

    bool take(char expected) {
        if (index_ >= text_.size() || text_[index_] != expected) return false;
        ++index_;
        return true;
    }
    template <class Test>
    std::string_view takeWhile(Test test, size_t limit = std::string_view::npos) {
        const size_t start = index_;
        while (index_ < text_.size() && index_ - start < limit && test(text_[index_])) ++index_;
        return text_.substr(start, index_ - start);
    }
    // Empty unless a letter comes first; digits and underscores count only after it.
    std::string_view takeName() { return isLetter(peek()) ? takeWhile(isWordPart) : ""; }
    std::string_view takeCharacter() {
        // The global function shortens the view from the front; the difference in size tells how
        // many bytes the character takes, which may be more than one.
        std::string_view after = rest();
        ::takeCharacter(after);
        const std::string_view character = rest().substr(0, rest().size() - after.size());
        index_ += character.size();
        return character;
    }

private:
    std::string_view text_;
    size_t index_;
};

// Expects at least one digit. Positions and widths are read with at most two digits, so only a
// precision can overflow, and that is capped at the same maximum anyway.
int toWhole(std::string_view digits) {
    int number = 0;
    const auto read = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return read.ec == std::errc() ? number : MAX_PRECISION;
}

/// What follows the width and its alignment.
bool readEnd(Scanner scanner, bool hasWidth, SubUnit& unit) {
    // The scanner is a copy, so a failed attempt doesn't move that of the caller. A pad character
    // counts only after a width.
    if (hasWidth && scanner.take(':')) {
        if (scanner.peek() == '\n' || scanner.peek() == '\r') return false;
        unit.padding = scanner.takeCharacter();
    }
    if (scanner.take('.')) {
        const std::string_view digits = scanner.takeWhile(isDigit);
        if (digits.empty()) return false;
        unit.precision = std::min(toWhole(digits), MAX_PRECISION);
    }
    unit.conversion = scanner.peek();
    // Any letter passes here, even one without a meaning: convert decides about that later, when
    // the argument has been taken already.
    if (!isLetter(unit.conversion) && unit.conversion != PERCENT_SIGN) return false;
    unit.endIndex = scanner.index() + 1;
    return true;
}

/// Reads the directive that begins with the "%" at `start`; false when none does.
bool readUnit(std::string_view pattern, size_t start, SubUnit& unit) {
    unit.startIndex = start;
    Scanner scanner(pattern, start + 1);
    if (scanner.take('(')) {
        unit.name = scanner.takeName();
        if (unit.name.empty() || !scanner.take(')')) return false;
    }
    if (scanner.take('[')) {
        unit.condition = scanner.takeWhile([](char c) { return c != ']'; });
        const size_t name = unit.condition.starts_with('!') ? 1 : 0;
        // After an optional "!" there must be a letter and at least one character more, so "[a]"
        // makes no directive.
        if (unit.condition.size() < name + 2 || !isLetter(unit.condition[name])) return false;
        if (!scanner.take(']')) return false;
    }
    // Whether these digits are a position or a width shows only at the "$". In "%0$2:0M" the 0
    // becomes the position and the 2 is read as the width; minute 5 then gives "05". With "%123d"
    // only 12 is taken, the 3 is no conversion, and the whole stays plain text.
    std::string_view digits = scanner.takeWhile(isDigit, 2);
    if (!digits.empty() && scanner.take('$')) {
        unit.position = toWhole(digits);
        digits = scanner.takeWhile(isDigit, 2);
    }
    if (digits.empty()) return readEnd(scanner, false, unit);
    unit.width = toWhole(digits);

    // A letter that could be the alignment is the conversion when nothing fitting comes after it.
    if (std::string_view("lLrR").find(scanner.peek()) != std::string_view::npos) {
        // Tries the letter as alignment on a copy first. "%5ls" is a left-aligned text; in "%5l "
        // a space follows, so "l" itself becomes the conversion.
        Scanner aligned = scanner;
        unit.alignLeft = aligned.peek() == 'l' || aligned.peek() == 'L';
        aligned.take(aligned.peek());
        if (readEnd(aligned, true, unit)) return true;
        unit.alignLeft = false;
    }
    return readEnd(scanner, true, unit);
}

/// Compares a named value with the text of a condition, which is read as what the value is.
bool compare(const Value& value, std::string_view operation, std::string_view text) {
    Value other = text;
    // Against a bool, every text but "false" means true.
    if (value.isBool()) other = text != "false";
    if (value.isNumber()) {
        const double number = textToNumber(text);
        // A whole value is compared with a whole number: 2 against "1.5" is compared with 1, while
        // 2.5 is compared with 1.5.
        const bool whole = value.toNumber() == toInt32(value.toNumber());
        other = whole ? toInt32(number) : number;
    }
    if (operation == "=") return value.looseEquals(other);
    if (operation == "<>") return !value.looseEquals(other);
    if (operation == "<") return value < other;
    if (operation == ">") return value > other;
    if (operation == "<=") return value <= other;
    if (operation == ">=") return value >= other;
    // Two signs in another order, such as "=<", get here.
    return false;
}

/// "!name>1?yes:no": the one text or the other; any other text stands for itself.
std::string_view choose(std::string_view condition, const ValueRecord* values) {
    Scanner scanner(condition, 0);
    const bool inverted = scanner.take('!');
    const std::string_view name = scanner.takeName();
    const std::string_view operation =
        scanner.takeWhile([](char c) { return c == '<' || c == '>' || c == '='; }, 2);
    const std::string_view text =
        scanner.takeWhile([](char c) { return isWordPart(c) || c == '.'; });
    // Without a "?" or a text after it, the condition is returned unchanged, "!" included.
    if (!scanner.take('?')) return condition;
    const std::string_view yes = scanner.takeWhile([](char c) { return c != ':'; });
    if (yes.empty()) return condition;
    // The second text is optional: "[amount>1?coins]" gives nothing for an amount of 1. Only the
    // first ":" separates, further ones belong to the second text.
    scanner.take(':');

    const Value value = values ? values->get(name) : Value();
    // When the sign or the text to compare with is missing, the truth of the value itself decides.
    const bool compares = !operation.empty() && !text.empty();
    const bool outcome = compares ? compare(value, operation, text) : value.toBool();
    // For "amount>1?coins:coin" and 3 the outcome is true and gives "coins"; a leading "!" would
    // turn that into "coin".
    return outcome != inverted ? yes : scanner.rest();
}

std::string fixed(double number, int precision) {
    if (!std::isfinite(number)) return numberToText(number);
    // Enough for the largest double: a sign, 309 digits, the point and MAX_PRECISION decimals make
    // 331 characters.
    char buffer[400];
    const auto end =
        std::to_chars(buffer, buffer + sizeof buffer, number, std::chars_format::fixed, precision);
    return std::string(buffer, end.ptr);
}

std::string inBase(int base, const char* prefix, int64_t number) {
    // A 64-bit number takes at most 23 characters in octal, sign included; base 2 could need 65
    // and wouldn't fit.
    char buffer[40];
    const auto end = std::to_chars(buffer, buffer + sizeof buffer, number, base);
    return prefix + std::string(buffer, end.ptr);
}

std::string toLocaleText(const Date::Fields& date) {
    tm fields{};
    // tm counts years from 1900, but months from 0 just as the date does, so only the year is
    // shifted.
    fields.tm_year = date.year - 1900;
    fields.tm_mon = date.month;
    fields.tm_mday = date.day;
    fields.tm_hour = date.hours;
    fields.tm_min = date.minutes;
    fields.tm_sec = date.seconds;
    timegm(&fields);  // finds the day of the week
    char buffer[128];
    // strftime returns the length written, or 0 if the buffer is too small, which gives an empty
    // text. The form of "%c" depends on the C locale.
    return std::string(buffer, std::strftime(buffer, sizeof buffer, "%c", &fields));
}

/// The value as the directive wants it; false for an unknown conversion.
bool convert(const SubUnit& unit, const Value& value, std::string& text) {
    // Called only by the date conversions, so other values are never read as a time.
    const auto date = [&] { return Date(value.toNumber()).local(); };
    switch (unit.conversion) {
        case STRING_FORMATTER:
            text = value.toText();
            return true;
        case FLOAT_FORMATER:
            text = unit.precision < 0 ? numberToText(value.toNumber())
                                      : fixed(value.toNumber(), unit.precision);
            return true;
        case INTEGER_FORMATER:
            text = std::to_string(value.toInt());
            return true;
        case OCTAL_FORMATER:
            text = inBase(8, "0", value.toInt());
            return true;
        case HEXA_FORMATER:
            text = inBase(16, "0x", value.toInt());
            return true;
        case PERCENT_SIGN:
            text = "%";
            return true;
        case NEW_LINE_SIGN:
            text = "\n";
            return true;
        case DATE_DAY_FORMATTER:
            text = std::to_string(date().day);
            return true;
        case DATE_FULLYEAR_FORMATTER:
            text = std::to_string(date().year);
            return true;
        case DATE_YEAR_FORMATTER: {
            const std::string year = std::to_string(date().year);
            // Drops the first two digits: 2024 gives "24".
            text = year.size() > 2 ? year.substr(2, 2) : "";
            return true;
        }
        case DATE_MONTH_FORMATTER:
            // Months count from 0 in the date, but from 1 in the text.
            text = std::to_string(date().month + 1);
            return true;
        case DATE_HOUR24_FORMATTER:
            text = std::to_string(date().hours);
            return true;
        case DATE_HOUR_FORMATTER:
            // Maps 0 to 12, 12 to 12 and 13 to 1: (13 + 11) % 12 + 1 = 1.
            text = std::to_string((date().hours + 11) % 12 + 1);
            return true;
        case DATE_HOUR_AMPM_FORMATTER:
            text = date().hours >= 12 ? "p.m" : "a.m";
            return true;
        case DATE_TOLOCALE_FORMATTER:
            text = toLocaleText(date());
            return true;
        case DATE_MINUTES_FORMATTER:
            text = std::to_string(date().minutes);
            return true;
        case DATE_SECONDS_FORMATTER:
            text = std::to_string(date().seconds);
            return true;
        default:
            return false;
    }
}

std::string padded(const SubUnit& unit, const std::string& text) {
    std::string padding;
    // Width is counted in UTF-16 units, not bytes, and each pad character counts as one. A text
    // that is already wide enough is never cut.
    for (size_t length = utf16Length(text); length < static_cast<size_t>(unit.width); ++length) {
        padding += unit.padding;
    }
    return unit.alignLeft ? text + padding : padding + text;
}

}  // namespace

std::string formatList(std::string_view pattern, std::span<const Value> arguments,
                       const ValueRecord* values) {
    // Only one level is unpacked; a list among several arguments remains a single value.
    if (arguments.size() == 1 && arguments[0].list()) arguments = arguments[0].list()->items;

    // A missing argument reads as an empty text, so too few arguments leave gaps and surplus ones
    // are ignored.
    const auto argument = [&](size_t position) {
        return position < arguments.size() ? arguments[position] : Value("");
    };
    size_t nextArgument = 0;
    std::string result;
    // The end of the part of the pattern that is dealt with. For "%s_%s" it is 2 after the first
    // directive, so the "_" is added together with the second.
    size_t copied = 0;
    for (size_t index = 0; index < pattern.size();) {
        SubUnit unit;
        if (pattern[index] != '%' || !readUnit(pattern, index, unit)) {
            // Moves on by one character only, since a directive may begin inside the failed one,
            // as in "%(%s".
            ++index;
            continue;
        }
        index = unit.endIndex;

        // Only the last case advances the counter: "%1$s %s" with a and b gives "b a".
        const Value value = !unit.name.empty()        ? (values ? values->get(unit.name) : Value())
                            : !unit.condition.empty() ? Value(choose(unit.condition, values))
                            : unit.position >= 0      ? argument(static_cast<size_t>(unit.position))
                                                      : argument(nextArgument++);
        std::string replacement;
        // As `copied` stays behind, the directive goes into the result as written with the next
        // piece.
        if (!convert(unit, value, replacement)) continue;
        result += pattern.substr(copied, unit.startIndex - copied);
        result += padded(unit, replacement);
        copied = unit.endIndex;
    }
    return result += pattern.substr(copied);
}

bool removeEmptyStrings(std::string_view text) {
    return text.find_first_not_of(" \t\n\r\f\v") != std::string_view::npos;
}

bool isTrue(std::string_view text) {
    // Setting bit 0x20 turns capital letters into small ones. Lengths must agree, so "true " is
    // not true.
    return std::ranges::equal(text, std::string_view("true"),
                              [](char a, char b) { return (a | 0x20) == b; });
}

std::string JsonObject::toString() const {
    return toJson(value_);
}

}  // namespace utils
