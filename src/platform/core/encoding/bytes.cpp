#include "platform/core/encoding/bytes.h"

#include <bit>

#include "platform/core/error.h"

namespace {

template <class Whole>
Whole readBigEndian(std::span<const uint8_t> bytes) {
    Whole value = 0;
    for (const uint8_t byte : bytes) value = value << 8 | byte;
    return value;
}

template <class Whole>
void writeBigEndian(Bytes& bytes, Whole value) {
    for (int shift = sizeof(Whole) * 8 - 8; shift >= 0; shift -= 8) {
        bytes.push_back(static_cast<uint8_t>(value >> shift));
    }
}

}  // namespace

std::span<const uint8_t> BytesReader::readBytes(size_t count) {
    if (count > rest_.size()) throw DataError("Unexpected end of data");
    const auto bytes = rest_.first(count);
    rest_ = rest_.subspan(count);
    return bytes;
}

int32_t BytesReader::readInt() {
    return static_cast<int32_t>(readBigEndian<uint32_t>(readBytes(4)));
}

double BytesReader::readDouble() {
    return std::bit_cast<double>(readBigEndian<uint64_t>(readBytes(8)));
}

size_t BytesReader::readLength() {
    const int32_t length = readInt();
    if (length < 0 || static_cast<size_t>(length) > left()) {
        throw DataError("Unexpected end of data");
    }
    return static_cast<size_t>(length);
}

void BytesWriter::writeInt(int32_t value) {
    writeBigEndian(bytes_, static_cast<uint32_t>(value));
}

void BytesWriter::writeDouble(double value) {
    writeBigEndian(bytes_, std::bit_cast<uint64_t>(value));
}
