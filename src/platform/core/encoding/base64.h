#pragma once

#include "platform/core/encoding/bytes.h"

std::string encodeBase64(std::span<const uint8_t> bytes);
/// Anything but Base64 with its padding is a `DataError`.
Bytes decodeBase64(std::string_view text);
