#pragma once

#include <functional>
#include <string>

#include "platform/core/encoding/digest.h"
#include "platform/core/value.h"

namespace utils {

/// How a value stands in a local file. Whatever is damaged or cut short is a `DataError`.
class IIO {
public:
    virtual Value binarryRead(BytesReader& input) const = 0;
    virtual void binarryWrite(BytesWriter& output, const Value& value) const = 0;

protected:
    ~IIO() = default;
};

/// A text: the count of its UTF-16 units, then its UTF-8 bytes.
class BinarryString final : public IIO {
public:
    std::string read(BytesReader& input) const;
    void write(BytesWriter& output, std::string_view text) const;

    Value binarryRead(BytesReader& input) const override { return read(input); }
    void binarryWrite(BytesWriter& output, const Value& value) const override {
        write(output, value.toText());
    }
};

/// Any plain value, lists and records of them included: the count of its bytes, then their AMF 3.
class BinnaryObject final : public IIO {
public:
    Value read(BytesReader& input) const;
    void write(BytesWriter& output, const Value& value) const;

    Value binarryRead(BytesReader& input) const override { return read(input); }
    void binarryWrite(BytesWriter& output, const Value& value) const override {
        write(output, value);
    }
};

/// A value and a digest of its JSON text, by which damage is found. It always comes last in a file:
/// the reader takes everything that is left for the digest.
class WithSignature {
public:
    using Hash = std::function<Bytes(std::span<const uint8_t>)>;

    Value read(BytesReader& input, const IIO& encoder, const Hash& hash = ::md5,
               std::string_view suffix = {}) const;
    void write(BytesWriter& output, const IIO& encoder, const Value& value,
               const Hash& hash = ::md5, std::string_view suffix = {}) const;
};

/// One kind of value with its digest.
template <class Encoder>
class Signed {
public:
    Value read(BytesReader& input) const { return WithSignature().read(input, Encoder()); }
    void write(BytesWriter& output, const Value& value) const {
        WithSignature().write(output, Encoder(), value);
    }
};
using BinarryStringWithSignature = Signed<BinarryString>;
using BinarryObjectWithSignature = Signed<BinnaryObject>;

/// The encodings by name: `IO::STRING.write(output, "OTS")`.
struct IO {
    static constexpr BinarryString STRING{};
    static constexpr BinnaryObject OBJECT{};
    static constexpr WithSignature WITH_SIGNATURE{};
    static constexpr BinarryStringWithSignature STRING_WITH_SIGNATURE{};
    static constexpr BinarryObjectWithSignature OBJECT_WITH_SIGNATURE{};
};

}  // namespace utils
