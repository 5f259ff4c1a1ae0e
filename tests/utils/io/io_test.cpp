#include "utils/io/io.h"

#include <gtest/gtest.h>

#include "platform/core/encoding/json.h"
#include "platform/core/error.h"

namespace utils {
namespace {

const Value rows = Value::makeList(
    {Value::makeList({1, "Рекс 🐶", true, nullptr, 2.5}), Value::makeRecord({{"a", Value()}}), ""});

Bytes signedRows() {
    BytesWriter output;
    IO::OBJECT_WITH_SIGNATURE.write(output, rows);
    return output.take();
}

/// The error of reading; "same" when what is read has the JSON text of `rows`, else nothing. That
/// text doesn't tell null from undefined.
std::string errorOfReading(const Bytes& bytes) {
    try {
        BytesReader input(bytes);
        const std::string text = toJson(IO::OBJECT_WITH_SIGNATURE.read(input));
        return text == toJson(rows) ? "same" : "";
    } catch (const DataError& error) {
        return error.message();
    }
}

TEST(IO, TextsCountTheirUtf16Units) {
    BytesWriter output;
    IO::STRING.write(output, "OTS");
    EXPECT_EQ(output.bytes(), (Bytes{0, 0, 0, 3, 'O', 'T', 'S'}));
    for (const std::string text : {"", "Рекс", "🐶a", "broken \xF0\x9F"}) {
        IO::STRING.write(output, text);
    }
    BytesReader input(output.bytes());
    for (const char* text : {"OTS", "", "Рекс", "🐶a", "broken \xF0\x9F"}) {
        EXPECT_EQ(IO::STRING.read(input), text);
    }
    EXPECT_EQ(input.left(), 0u);
}

TEST(IO, RefusesTextsThatAreCutShort) {
    for (const Bytes& bytes : {Bytes{0, 0, 0, 4, 'O', 'T', 'S'}, Bytes{0xFF, 0xFF, 0xFF, 0xFF, 'O'},
                               Bytes{0x7F, 0xFF, 0xFF, 0xFF, 'O'}, Bytes{0, 0},
                               Bytes{0, 0, 0, 1, 0xF0, 0x9F, 0x90, 0xB6}}) {
        BytesReader input(bytes);
        EXPECT_THROW(IO::STRING.read(input), DataError);
    }
}

TEST(IO, SignedValuesComeBackUnchanged) {
    const Bytes bytes = signedRows();
    BytesReader input(bytes);
    EXPECT_EQ(toJson(IO::OBJECT_WITH_SIGNATURE.read(input)), toJson(rows));

    BytesWriter salted;
    IO::WITH_SIGNATURE.write(salted, IO::STRING, "text", ::md5, "salt");
    BytesReader with(salted.bytes()), without(salted.bytes());
    EXPECT_EQ(IO::WITH_SIGNATURE.read(with, IO::STRING, ::md5, "salt"), Value("text"));
    EXPECT_THROW(IO::STRING_WITH_SIGNATURE.read(without), DataError);
}

TEST(IO, FindsEveryDamage) {
    const Bytes sound = signedRows();
    const size_t digest = sound.size() - 16;
    for (size_t i = 0; i < sound.size(); ++i) {
        for (const int change : {0x01, 0x80, 0xFF}) {
            Bytes damaged = sound;
            damaged[i] = static_cast<uint8_t>(damaged[i] ^ change);
            const std::string error = errorOfReading(damaged);
            EXPECT_NE(error, "") << i;
            if (i >= digest) {
                EXPECT_EQ(error, "Хеши не совпадают");
            } else if (i >= digest - 4) {
                EXPECT_EQ(error, "Длина хешей не совпадает");
            }
        }
        EXPECT_NE(errorOfReading(Bytes(sound.begin(), sound.begin() + static_cast<int>(i))), "")
            << i;
    }
    Bytes longer = sound;
    longer.push_back(0);
    EXPECT_EQ(errorOfReading(longer), "Unexpected end of data");
}

}  // namespace
}  // namespace utils
