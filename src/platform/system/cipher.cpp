#include "platform/system/cipher.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>

#include "platform/core/error.h"
#include "platform/system/file.h"

namespace {

constexpr size_t keySize = 32;
constexpr size_t nonceSize = 12;
constexpr size_t tagSize = 16;

/// One pass through the cipher: sets it up, feeds it and checks every step.
class Cipher {
public:
    Cipher(const Bytes& key, std::span<const uint8_t> nonce, std::string_view purpose,
           bool encrypts)
        : context_(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free) {
        if (key.size() != keySize) throw Error("The key has a wrong size");
        need(EVP_CipherInit_ex(context_.get(), EVP_aes_256_gcm(), nullptr, key.data(), nonce.data(),
                               encrypts));
        int length = 0;
        need(EVP_CipherUpdate(context_.get(), nullptr, &length, bytesOf(purpose).data(),
                              static_cast<int>(purpose.size())));
    }

    Bytes update(std::span<const uint8_t> data) {
        Bytes result(data.size());
        int length = 0;
        need(EVP_CipherUpdate(context_.get(), result.data(), &length, data.data(),
                              static_cast<int>(data.size())));
        return result;
    }
    bool finish() {
        uint8_t none[tagSize];
        int length = 0;
        return EVP_CipherFinal_ex(context_.get(), none, &length) == 1;
    }
    void tag(int command, uint8_t* tag) {
        need(EVP_CIPHER_CTX_ctrl(context_.get(), command, tagSize, tag));
    }

private:
    static void need(int succeeded) {
        if (succeeded != 1) throw Error("Encryption isn't available");
    }

    std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context_;
};

}  // namespace

Bytes randomBytes(size_t count) {
    Bytes bytes(count);
    if (RAND_bytes(bytes.data(), static_cast<int>(count)) != 1) {
        throw Error("The system gives no random bytes");
    }
    return bytes;
}

Bytes deviceKey() {
    const File file = File::storage().at("secure.key");
    if (file.exists()) {
        try {
            Bytes key = file.read();
            if (key.size() == keySize) return key;
        } catch (const FileError&) {
        }
        // What was encrypted with that key is lost. A new one lets the player go on.
        file.moveTo(File::storage().at("damaged/secure.key"));
    }
    Bytes key = randomBytes(keySize);
    file.write(key, 0600);
    return key;
}

Bytes encrypt(std::span<const uint8_t> data, const Bytes& key, std::string_view purpose) {
    Bytes result = randomBytes(nonceSize);
    Cipher cipher(key, result, purpose, true);
    const Bytes secret = cipher.update(data);
    if (!cipher.finish()) throw Error("Encryption failed");
    Bytes tag(tagSize);
    cipher.tag(EVP_CTRL_GCM_GET_TAG, tag.data());
    result.insert(result.end(), secret.begin(), secret.end());
    result.insert(result.end(), tag.begin(), tag.end());
    return result;
}

Bytes decrypt(std::span<const uint8_t> data, const Bytes& key, std::string_view purpose) {
    if (data.size() < nonceSize + tagSize) throw DataError("Encrypted data is cut short");
    Cipher cipher(key, data.first(nonceSize), purpose, false);
    Bytes result = cipher.update(data.subspan(nonceSize, data.size() - nonceSize - tagSize));
    Bytes tag(data.end() - tagSize, data.end());
    cipher.tag(EVP_CTRL_GCM_SET_TAG, tag.data());
    if (!cipher.finish()) throw DataError("Encrypted data was changed, or belongs to another key");
    return result;
}
