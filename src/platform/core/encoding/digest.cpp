#include "platform/core/encoding/digest.h"

#include <openssl/evp.h>

#include "platform/core/error.h"

namespace {

Bytes digest(std::span<const uint8_t> bytes, const EVP_MD* kind) {
    Bytes result(static_cast<size_t>(EVP_MD_get_size(kind)));
    if (!EVP_Digest(bytes.data(), bytes.size(), result.data(), nullptr, kind, nullptr)) {
        throw Error(std::string(EVP_MD_get0_name(kind)) + " isn't available");
    }
    return result;
}

}  // namespace

Bytes md5(std::span<const uint8_t> bytes) {
    return digest(bytes, EVP_md5());
}

std::string sha256(std::span<const uint8_t> bytes) {
    std::string text;
    for (const uint8_t each : digest(bytes, EVP_sha256())) {
        text += "0123456789abcdef"[each >> 4];
        text += "0123456789abcdef"[each & 15];
    }
    return text;
}
