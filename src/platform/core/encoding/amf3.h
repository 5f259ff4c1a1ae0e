#pragma once

#include <memory>
#include <vector>

#include "platform/core/encoding/bytes.h"
#include "platform/core/value.h"

/// The AMF 3 encoding of one value: undefined, null, booleans, numbers, texts, dates, lists and
/// records. References to texts and dates that came before are understood; those to lists and
/// records are a `DataError`, as is anything malformed.
Value readAmf3(BytesReader& input);
void writeAmf3(BytesWriter& output, const Value& value);
/// A list of values that are written already.
void writeAmf3List(BytesWriter& output, const std::vector<std::shared_ptr<const Bytes>>& written);
