#pragma once

#include "platform/core/encoding/bytes.h"

/// The 16 bytes of the MD5 digest: it finds damage, it protects nothing.
Bytes md5(std::span<const uint8_t> bytes);
