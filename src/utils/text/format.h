#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>

#include "platform/core/value.h"

namespace utils {

/// Fills a pattern with arguments: "%s_%s" with ui and button gives "ui_button". A directive is
///
///     %  (name)  [condition]  position$  width align :pad  .precision  conversion
///
/// where all but the conversion is optional: "%0$2:0M" is the minute of the first argument, two
/// digits wide, filled up with zeros. It is close to the printf of C, but
/// - positions count from 0, and without one each directive takes the next argument, "%%" included;
/// - a leading zero of a width is just a digit: zeros come from the pad character;
/// - an unknown conversion takes its argument and stays in the text as written.
///
/// Conversions: s text, f number, d o x whole number (decimal, octal, hexadecimal), n line feed,
/// and of a date D day, m month, Y y year, H I hour, p half of the day, M minutes, S seconds, c
/// everything.
///
/// A single argument that is a list is the list of arguments.
///
/// It is an object, since a call to a function of this name would find `std::format`, too.
struct FormatText {
    template <class... Args>
    std::string operator()(std::string_view pattern, const Args&... args) const;
};
inline constexpr FormatText format;

/// The same with named values: "%(name)s" is the value itself, "%[amount>1?coins:coin]s" the one
/// text or the other.
template <class... Args>
std::string formatd(const ValueRecord& values, std::string_view pattern, const Args&... args);

/// The same for arguments that are in a list already.
std::string formatList(std::string_view pattern, std::span<const Value> arguments,
                       const ValueRecord* values = nullptr);

/// A pattern as a function: `Format("%s.png")` turns a name into that of its picture.
class Format {
public:
    explicit Format(std::string pattern) : pattern_(std::move(pattern)) {}

    template <class... Args>
    std::string operator()(const Args&... args) const {
        return format(pattern_, args...);
    }

private:
    std::string pattern_;
};

/// A message argument that becomes JSON only when the message is turned into text.
class JsonObject final : public virtual Object {
public:
    explicit JsonObject(Value value) : value_(std::move(value)) {}
    std::string toString() const override;

private:
    Value value_;
};

/// Whether the text has more than blanks, for lists split from attributes.
bool removeEmptyStrings(std::string_view text);

/// How texts say yes: only "true" is true, in any letter case.
bool isTrue(std::string_view text);

template <class... Args>
std::string FormatText::operator()(std::string_view pattern, const Args&... args) const {
    const std::array<Value, sizeof...(Args)> list{Value(args)...};
    return formatList(pattern, list);
}

template <class... Args>
std::string formatd(const ValueRecord& values, std::string_view pattern, const Args&... args) {
    const std::array<Value, sizeof...(Args)> list{Value(args)...};
    return formatList(pattern, list, &values);
}

}  // namespace utils
