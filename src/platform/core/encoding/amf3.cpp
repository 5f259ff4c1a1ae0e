#include "platform/core/encoding/amf3.h"

#include <deque>

#include "platform/core/error.h"

namespace {

constexpr int maxAmfDepth = 256;

enum Marker : uint8_t {
    Undefined = 0x00,
    Null = 0x01,
    False = 0x02,
    True = 0x03,
    Integer = 0x04,
    Double = 0x05,
    Text = 0x06,
    Date = 0x08,
    List = 0x09,
    Record = 0x0A,
};

class Reader {
public:
    explicit Reader(BytesReader& input) : input_(input) {}

    Value readValue(int depth = 0) {
        if (depth > maxAmfDepth) throw DataError("AMF: nested too deeply");
        const uint8_t marker = input_.readByte();
        switch (marker) {
            case Undefined:
                return {};
            case Null:
                return nullptr;
            case False:
                return false;
            case True:
                return true;
            case Integer:
                return readInteger();
            case Double:
                return input_.readDouble();
            case Text:
                return readText();
            case Date:
                return readDate();
            case List:
                return readList(depth);
            case Record:
                return readRecord(depth);
            default:
                throw DataError("AMF: unknown marker " + std::to_string(marker));
        }
    }

private:
    /// What the fields of a record are called; shared by the records of one kind.
    struct Traits {
        std::vector<std::string> names;
        bool dynamic;
    };

    /// Up to four bytes of 7, 7, 7 and 8 bits.
    uint32_t readUnsigned() {
        uint32_t value = 0;
        for (int i = 0; i < 3; ++i) {
            const uint8_t byte = input_.readByte();
            value = value << 7 | (byte & 0x7F);
            if (byte < 0x80) return value;
        }
        return value << 8 | input_.readByte();
    }

    int32_t readInteger() {
        // 29 bits with a sign.
        return static_cast<int32_t>(readUnsigned() << 3) >> 3;
    }

    /// The lowest bit of a head says what the others are: the index of an earlier value, or
    /// something about a new one.
    template <class T>
    const T* earlier(const std::deque<T>& table, uint32_t& head) {
        const bool isNew = head & 1;
        head >>= 1;
        if (isNew) return nullptr;
        if (head >= table.size()) throw DataError("AMF: reference to nothing");
        return &table[head];
    }
    /// What the head of a list or record says, which must be new: a few that refer to each other
    /// unfold without end, and nobody writes such ones.
    uint32_t readNewHead() {
        const uint32_t head = readUnsigned();
        if (!(head & 1)) throw DataError("AMF: reference to a list or record");
        objects_.emplace_back();
        return head >> 1;
    }

    std::string readText() {
        uint32_t head = readUnsigned();
        if (const std::string* text = earlier(texts_, head)) return *text;
        std::string text = input_.readText(head);
        if (!text.empty()) texts_.push_back(text);
        return text;
    }

    Value readDate() {
        uint32_t head = readUnsigned();
        if (const Value* date = earlier(objects_, head)) return *date;
        objects_.push_back(make<ValueDate>(input_.readDouble()));
        return objects_.back();
    }

    Value readList(int depth) {
        const uint32_t count = readNewHead();
        // Each item takes at least a byte.
        if (count > input_.left()) throw DataError("AMF: list is cut short");
        if (!readText().empty()) throw DataError("AMF: list with named items");
        std::vector<Value> items;
        for (uint32_t i = 0; i < count; ++i) items.push_back(readValue(depth + 1));
        return Value::makeList(std::move(items));
    }

    Value readRecord(int depth) {
        const Traits& traits = readTraits(readNewHead());
        const auto record = make<ValueRecord>();
        for (const std::string& name : traits.names) record->set(name, readValue(depth + 1));
        while (traits.dynamic) {
            const std::string name = readText();
            if (name.empty()) break;
            record->set(name, readValue(depth + 1));
        }
        return record;
    }

    const Traits& readTraits(uint32_t head) {
        if (const Traits* traits = earlier(traits_, head)) return *traits;
        if (head & 1) throw DataError("AMF: object with an encoding of its own");
        const uint32_t count = head >> 2;
        if (count > input_.left()) throw DataError("AMF: record is cut short");
        Traits traits{{}, (head & 2) != 0};
        readText();  // the class name: every object is read as a plain record
        for (uint32_t i = 0; i < count; ++i) traits.names.push_back(readText());
        return traits_.emplace_back(std::move(traits));
    }

    BytesReader& input_;
    // What references point to. Among the objects only dates are kept; lists and records are
    // undefined, but count.
    std::deque<std::string> texts_;
    std::deque<Value> objects_;
    std::deque<Traits> traits_;
};

class Writer {
public:
    explicit Writer(BytesWriter& output) : output_(output) {}

    void writeValue(const Value& value, int depth = 0) {
        if (depth > maxAmfDepth) throw Error("AMF: nested too deeply");
        if (value.isUndefined()) {
            output_.writeByte(Undefined);
        } else if (value.isNull()) {
            output_.writeByte(Null);
        } else if (value.isBool()) {
            output_.writeByte(value.toBool() ? True : False);
        } else if (value.isNumber()) {
            writeNumber(value.toNumber());
        } else if (value.isText()) {
            output_.writeByte(Text);
            writeText(value.text());
        } else if (const auto* date = value.object<ValueDate>()) {
            output_.writeByte(Date);
            writeUnsigned(newHead);
            output_.writeDouble(date->ms);
        } else if (const ValueList* list = value.list()) {
            writeList(*list, depth);
        } else if (const ValueRecord* record = value.record()) {
            writeRecord(*record, depth);
        } else {
            throw Error("AMF can't hold " + value.toText());
        }
    }

    void beginList(size_t size) {
        output_.writeByte(List);
        writeHead(size);
        writeText("");
    }

private:
    static constexpr uint32_t newHead = 1;
    /// The head of a record without a class, with no fields but its own.
    static constexpr uint32_t plainRecord = 0x0B;
    static constexpr uint32_t unsignedEnd = 1u << 29;

    void writeUnsigned(uint32_t value) {
        if (value >= unsignedEnd) throw Error("AMF: too long");
        if (value >= 1u << 21) {
            for (const int shift : {22, 15, 8}) {
                output_.writeByte(static_cast<uint8_t>(0x80 | value >> shift));
            }
            output_.writeByte(static_cast<uint8_t>(value));
            return;
        }
        for (const int shift : {14, 7}) {
            if (value >> shift) output_.writeByte(static_cast<uint8_t>(0x80 | value >> shift));
        }
        output_.writeByte(value & 0x7F);
    }

    void writeHead(size_t count) {
        writeUnsigned(static_cast<uint32_t>(std::min<size_t>(count, unsignedEnd)) << 1 | newHead);
    }

    void writeNumber(double number) {
        constexpr double limit = 1 << 28;
        if (number >= -limit && number < limit && number == static_cast<int32_t>(number)) {
            output_.writeByte(Integer);
            writeUnsigned(static_cast<uint32_t>(static_cast<int32_t>(number)) % unsignedEnd);
        } else {
            output_.writeByte(Double);
            output_.writeDouble(number);
        }
    }

    void writeText(std::string_view text) {
        writeHead(text.size());
        output_.writeText(text);
    }

    void writeList(const ValueList& list, int depth) {
        beginList(list.items.size());
        for (const Value& item : list.items) writeValue(item, depth + 1);
    }

    void writeRecord(const ValueRecord& record, int depth) {
        output_.writeByte(Record);
        writeUnsigned(plainRecord);
        writeText("");
        for (const auto& [name, value] : record.fields()) {
            if (name.empty()) throw Error("AMF can't hold a field without a name");
            writeText(name);
            writeValue(value, depth + 1);
        }
        writeText("");
    }

    BytesWriter& output_;
};

}  // namespace

Value readAmf3(BytesReader& input) {
    return Reader(input).readValue();
}

void writeAmf3(BytesWriter& output, const Value& value) {
    Writer(output).writeValue(value);
}

/// Nothing written refers to what came before, so values can be put together in any order.
void writeAmf3List(BytesWriter& output, const std::vector<std::shared_ptr<const Bytes>>& written) {
    Writer(output).beginList(written.size());
    for (const auto& each : written) output.writeBytes(*each);
}
