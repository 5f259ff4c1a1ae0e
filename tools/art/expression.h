#pragma once

#include <map>
#include <string>
#include <string_view>

namespace art {

/// What the names in a recipe stand for. All values are texts ("07" keeps its zero in a picture's
/// name); arithmetic reads them as numbers.
using Variables = std::map<std::string, std::string, std::less<>>;

/// Replaces each {expression} of a text by its value. Expressions know numbers, 'texts', names,
/// + - * / %, comparisons, && ||, a ? b : c and the functions listed in art/README.md. Angles are
/// degrees. Throws std::runtime_error with the expression when it is wrong.
std::string fillIn(std::string_view text, const Variables& variables);

/// The value of one expression without its braces.
std::string evaluate(std::string_view expression, const Variables& variables);

/// Whether a condition holds: it is neither empty nor 0.
bool holds(std::string_view expression, const Variables& variables);

}  // namespace art
