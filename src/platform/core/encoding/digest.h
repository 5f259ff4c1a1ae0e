#pragma once

#include "platform/core/encoding/bytes.h"

/// The 16 bytes of the MD5 digest: it finds damage, it protects nothing.
Bytes md5(std::span<const uint8_t> bytes);

/// The SHA-256 digest as 64 hexadecimal digits: nobody can make other bytes that have it.
std::string sha256(std::span<const uint8_t> bytes);
