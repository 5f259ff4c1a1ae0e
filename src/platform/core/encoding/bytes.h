#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

using Bytes = std::vector<uint8_t>;

inline std::span<const uint8_t> bytesOf(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}
inline std::string_view textOf(std::span<const uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

/// Reads big-endian data front to back. Whatever claims more bytes than are left is a `DataError`,
/// and nothing is allocated before that is known. The bytes must outlive the reader.
class BytesReader {
public:
    explicit BytesReader(std::span<const uint8_t> bytes) : rest_(bytes) {}

    uint8_t readByte() { return readBytes(1)[0]; }
    int32_t readInt();
    double readDouble();
    std::span<const uint8_t> readBytes(size_t count);
    std::string readText(size_t count) { return std::string(textOf(readBytes(count))); }
    /// A count (32 bits) of bytes that follow it.
    size_t readLength();

    /// What wasn't read yet.
    std::span<const uint8_t> rest() const { return rest_; }
    size_t left() const { return rest_.size(); }

private:
    std::span<const uint8_t> rest_;
};

/// Collects big-endian data.
class BytesWriter {
public:
    void writeByte(uint8_t value) { bytes_.push_back(value); }
    void writeInt(int32_t value);
    void writeDouble(double value);
    void writeBytes(std::span<const uint8_t> bytes) {
        bytes_.insert(bytes_.end(), bytes.begin(), bytes.end());
    }
    void writeText(std::string_view text) { writeBytes(bytesOf(text)); }

    const Bytes& bytes() const { return bytes_; }
    Bytes take() { return std::move(bytes_); }

private:
    Bytes bytes_;
};
