/*
 * Turns texts and plain values into blocks of bytes behind a count, and back, and can put a digest
 * behind either. The digest is of the value's JSON text, not of the encoded bytes, so reading
 * decodes the value first and then computes the digest anew.
 */
#include "utils/io/io.h"

#include <algorithm>

#include "platform/core/encoding/amf3.h"
#include "platform/core/encoding/json.h"
#include "platform/core/encoding/utf8.h"
#include "platform/core/error.h"

namespace utils {
namespace {

[[noreturn]] void failAtEnd() {
    throw DataError("Unexpected end of data");
}

/// What the digest is taken of.
Bytes signedBytes(const Value& value, std::string_view suffix) {
    BytesWriter bytes;
    IO::STRING.write(bytes, toJson(value));
    bytes.writeText(suffix);
    return bytes.take();
}

}  // namespace

std::string BinarryString::read(BytesReader& input) const {
    // The count is one of UTF-16 units: as many characters are read as it takes to have that many.
    const int32_t count = input.readInt();
    if (count < 0) failAtEnd();
    auto missing = static_cast<size_t>(count);
    std::string_view rest = textOf(input.rest());
    while (missing > 0) {
        // A character above 0xFFFF is a surrogate pair, two units: "a😀" has the count 3. With the
        // count 2 the pair would be cut in half, which fails like a text that ends too early.
        const size_t units = rest.empty() ? 0 : takeCharacter(rest) > 0xFFFF ? 2 : 1;
        if (units == 0 || units > missing) failAtEnd();
        missing -= units;
    }
    // `input` hasn't moved yet; what `rest` has lost is the text's length in bytes.
    return input.readText(input.left() - rest.size());
}

void BinarryString::write(BytesWriter& output, std::string_view text) const {
    output.writeInt(static_cast<int32_t>(utf16Length(text)));
    output.writeText(text);
}

Value BinnaryObject::read(BytesReader& input) const {
    BytesReader object(input.readBytes(input.readLength()));
    return readAmf3(object);
}

void BinnaryObject::write(BytesWriter& output, const Value& value) const {
    // Encoded apart first, as the count of bytes goes before them.
    BytesWriter object;
    writeAmf3(object, value);
    output.writeInt(static_cast<int32_t>(object.bytes().size()));
    output.writeBytes(object.bytes());
}

Value WithSignature::read(BytesReader& input, const IIO& encoder, const Hash& hash,
                          std::string_view suffix) const {
    const Value value = encoder.binarryRead(input);
    const int32_t length = input.readInt();
    const auto stored = input.readBytes(input.left());
    const Bytes computed = hash(signedBytes(value, suffix));
    if (length != static_cast<int32_t>(computed.size())) {
        throw DataError("Длина хешей не совпадает");
    }
    // Compares only as far as the shorter one goes: a digest that is cut short but right so far
    // fails below, as an early end.
    const auto [inStored, inComputed] = std::ranges::mismatch(stored, computed);
    if (inStored != stored.end() && inComputed != computed.end()) {
        throw DataError("Хеши не совпадают");
    }
    if (stored.size() != computed.size()) failAtEnd();
    return value;
}

void WithSignature::write(BytesWriter& output, const IIO& encoder, const Value& value,
                          const Hash& hash, std::string_view suffix) const {
    // Taken before anything is written, so a hash that throws leaves `output` as it was.
    const Bytes digest = hash(signedBytes(value, suffix));
    encoder.binarryWrite(output, value);
    output.writeInt(static_cast<int32_t>(digest.size()));
    output.writeBytes(digest);
}

}  // namespace utils
