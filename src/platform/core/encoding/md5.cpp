/*
 * Hashes a whole buffer in one OpenSSL call; a failure of the library becomes an `Error`.
 */
#include "platform/core/encoding/md5.h"

#include <openssl/evp.h>

#include "platform/core/error.h"

Bytes md5(std::span<const uint8_t> bytes) {
    Bytes digest(16);
    if (!EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, EVP_md5(), nullptr)) {
        throw Error("MD5 isn't available");
    }
    return digest;
}
