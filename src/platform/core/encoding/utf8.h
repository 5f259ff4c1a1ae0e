#pragma once

#include <cstddef>
#include <string>
#include <string_view>

/// Takes the first character off the text. A malformed byte gives U+FFFD; an empty text gives 0.
char32_t takeCharacter(std::string_view& text);
void appendCharacter(std::string& text, char32_t character);

/// How many UTF-16 units the text has: stored lengths count them.
size_t utf16Length(std::string_view text);
