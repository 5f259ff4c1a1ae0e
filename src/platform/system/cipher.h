#pragma once

#include "platform/core/encoding/bytes.h"

/// Bytes that nobody can guess.
Bytes randomBytes(size_t count);

/// A key for `encrypt`, kept in a file of its own that only the player can read. It is made when it
/// is first needed, and made anew when the file is damaged or can't be read.
Bytes deviceKey();

/// AES-256-GCM: unreadable without the key, and any change to it is noticed. `purpose` is a part of
/// it, so that data can't be passed off as other data.
Bytes encrypt(std::span<const uint8_t> data, const Bytes& key, std::string_view purpose);
/// Anything but what `encrypt` made is a `DataError`.
Bytes decrypt(std::span<const uint8_t> data, const Bytes& key, std::string_view purpose);
