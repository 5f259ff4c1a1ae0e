#pragma once

#include <string>
#include <string_view>

#include "platform/core/value.h"

/// Reads a JSON text; records keep their order. Anything else is a `DataError` that tells where.
Value parseJson(std::string_view text);

/// Writes the value without blanks. Numbers that JSON lacks become null, dates their milliseconds,
/// other objects their text; undefined fields are left out.
std::string toJson(const Value& value);
