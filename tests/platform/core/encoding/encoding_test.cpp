/*
 * Checks the byte, digest, text, JSON, AMF3 and URL codecs by comparing what they write with exact
 * expected output, then reading it back. One `sample()` value feeds both the JSON and the AMF3
 * tests, and AMF3 results are compared as JSON text, so a fault in `toJson` shows up in both.
 * Broken input has to end in a `DataError`: any other exception escapes the test and fails it.
 */
#include <gtest/gtest.h>

#include <limits>

#include "damage.h"
#include "platform/core/encoding/amf3.h"
#include "platform/core/encoding/base64.h"
#include "platform/core/encoding/digest.h"
#include "platform/core/encoding/json.h"
#include "platform/core/encoding/url.h"
#include "platform/core/encoding/utf8.h"

namespace {

// Writes the high half of each byte first, so 0xFE becomes "fe".
std::string hex(std::span<const uint8_t> bytes) {
    std::string text;
    for (const uint8_t byte : bytes) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

// Picks values at the edges of the formats: text that needs escapes, a character beyond 16 bits,
// and 1e21, which is written with an exponent. 268435456 is 2^28, one more than an AMF3 integer
// can hold, while -268435456 is the smallest one that fits.
Value sample() {
    return Value::makeRecord({
        {"name", "Кот \"Лу\"\n\x01😀"},
        {"list", Value::makeList({1, -2.5, 1e21, true, nullptr, "", Value::makeList()})},
        {"record", Value::makeRecord({{"a b", false}, {"z", 268435456}, {"y", -268435456}})},
        {"date", make<ValueDate>(1700000000000.0)},
    });
}
constexpr const char* sampleJson =
    "{\"name\":\"Кот \\\"Лу\\\"\\n\\u0001😀\",\"list\":[1,-2.5,1e+21,true,null,\"\",[]],"
    "\"record\":{\"a b\":false,\"z\":268435456,\"y\":-268435456},\"date\":1700000000000}";

std::string amf(const Value& value) {
    BytesWriter output;
    writeAmf3(output, value);
    return std::string(textOf(output.bytes()));
}

Value fromAmf(std::string_view data) {
    BytesReader input(bytesOf(data));
    return readAmf3(input);
}

// The text is written without a length of its own, so the 3 before it must be written by hand and
// is what `readLength` takes back.
TEST(Bytes, AreBigEndianAndNeverReadPastTheirEnd) {
    BytesWriter output;
    output.writeInt(-2);
    output.writeDouble(1.5);
    output.writeInt(3);
    output.writeText("OTS");
    EXPECT_EQ(hex(output.bytes()), "fffffffe3ff8000000000000000000034f5453");

    BytesReader input(output.bytes());
    EXPECT_EQ(input.readInt(), -2);
    EXPECT_EQ(input.readDouble(), 1.5);
    EXPECT_EQ(input.readText(input.readLength()), "OTS");
    EXPECT_THROW(input.readByte(), DataError);

    BytesReader lying(output.bytes());
    // The first four bytes are -2, which is no length.
    EXPECT_THROW(lying.readLength(), DataError);
    // The largest `size_t` would wrap round if it were added to a position, so the check has to
    // hold without such a sum.
    EXPECT_THROW(lying.readBytes(std::numeric_limits<size_t>::max()), DataError);
}

TEST(Digest, IsTheKnownOne) {
    EXPECT_EQ(hex(md5({})), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(hex(md5(bytesOf("abc"))), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(sha256(bytesOf("abc")),
              "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
}

// Plain texts of zero to four bytes cover each kind of padding. The bytes FF FE FD split into the
// six-bit groups 63, 63, 59 and 61, which are "//79", and show that bytes above 127 are not taken
// as negative.
TEST(Base64, ReadsBackWhatItWritesAndNothingElse) {
    const std::pair<std::string, std::string> cases[] = {
        {"", ""},        {"f", "Zg=="},        {"fo", "Zm8="},
        {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"\xFF\xFE\xFD", "//79"},
    };
    for (const auto& [plain, encoded] : cases) {
        EXPECT_EQ(encodeBase64(bytesOf(plain)), encoded);
        EXPECT_EQ(textOf(decodeBase64(encoded)), plain);
    }
    // Covers missing and surplus padding, a blank, data after the padding and a byte outside the
    // alphabet.
    for (const char* bad : {"Zg=", "Zg", "Z===", "====", "Zm 9", "Zg==Zg==", "Zm9\xFF"}) {
        EXPECT_THROW(decodeBase64(bad), DataError) << bad;
    }
}

// The six bytes after the emoji are an impossible lead byte, an encoded surrogate and a sequence
// cut short. Each byte becomes one U+FFFD, so every call takes at least one byte and the loop
// ends.
TEST(Utf8, TakesMalformedTextApartWithoutHarm) {
    std::string_view text = "aя€😀\xC0\xED\xA0\x80\xF0\x9F";
    std::vector<char32_t> characters;
    while (!text.empty()) characters.push_back(takeCharacter(text));
    const std::vector<char32_t> expected = {'a',    0x44F,  0x20AC, 0x1F600, 0xFFFD,
                                            0xFFFD, 0xFFFD, 0xFFFD, 0xFFFD,  0xFFFD};
    EXPECT_EQ(characters, expected);
    // The emoji needs two UTF-16 units and the others one each: 1 + 1 + 1 + 2 = 5.
    EXPECT_EQ(utf16Length("aя€😀"), 5u);
}

TEST(Json, WritesCompactlyAndReadsBack) {
    EXPECT_EQ(toJson(sample()), sampleJson);
    EXPECT_EQ(toJson(parseJson(sampleJson)), sampleJson);
    // The escapes d83d and de00 are two halves of one character: 0x10000 + 0xF400 + 0x200 =
    // 0x1F600.
    EXPECT_EQ(toJson(parseJson(" { \"b\" : [ 1 , 2 ] , \"a\" : \"\\u0041\\ud83d\\ude00\\/\" } ")),
              "{\"b\":[1,2],\"a\":\"A😀/\"}");
    // A repeated key keeps the later value and takes the later place.
    EXPECT_EQ(toJson(parseJson("{\"a\":1,\"b\":2,\"a\":3}")), "{\"b\":2,\"a\":3}");
    const double infinity = std::numeric_limits<double>::infinity();
    // Inside a list, what JSON can't express becomes null so that later items keep their index; an
    // undefined field of a record is left out instead.
    EXPECT_EQ(toJson(Value::makeList({std::nan(""), infinity, Value()})), "[null,null,null]");
    EXPECT_EQ(toJson(Value::makeRecord({{"none", Value()}, {"a", 1}})), "{\"a\":1}");
}

TEST(Json, RefusesWhatIsNoJson) {
    for (const char* bad :
         {"",    " ",       "{",           "[1,]",   "{\"a\"}", "{a:1}",  "[1 2]",
          "01",  "-",       "1.",          "1e",     ".5",      "+1",     "nul",
          "\"a", "\"\\x\"", "\"\\u12g4\"", "\"\n\"", "[1]]",    "<html>", "NaN"}) {
        EXPECT_THROW(parseJson(bad), DataError) << bad;
    }
    // Nesting must be refused at some depth, because a parser that calls itself for each bracket
    // would run out of stack.
    EXPECT_THROW(parseJson(std::string(1000000, '[')), DataError);
    // Only some refusals are demanded, as a changed letter inside a string still leaves valid
    // JSON.
    EXPECT_GT(readDamaged(sampleJson, [](const std::string& text) { parseJson(text); }), 0);
}

// Integers take seven bits per byte with the top bit meaning "more follows", so 128 is 81 00; a
// fourth byte carries eight bits. Lengths are shifted left by one with the low bit set for inline
// data: "OTS" has length 3, hence 07. 268435456 no longer fits 29 bits and goes out as a double.
TEST(Amf3, WritesTheStandardBytes) {
    const std::pair<Value, const char*> cases[] = {
        {{}, "00"},
        {nullptr, "01"},
        {false, "02"},
        {true, "03"},
        {127, "047f"},
        {128, "048100"},
        {16384, "04818000"},
        {2097152, "0480c08000"},
        {-1, "04ffffffff"},
        {268435456, "0541b0000000000000"},
        {0.5, "053fe0000000000000"},
        {"OTS", "06074f5453"},
        {make<ValueDate>(0.0), "08010000000000000000"},
        {Value::makeList({1, ""}), "09050104010601"},
        {Value::makeRecord({{"a", 1}}), "0a0b010361040101"},
    };
    for (const auto& [value, bytes] : cases) EXPECT_EQ(hex(bytesOf(amf(value))), bytes);
}

TEST(Amf3, ReadsBackWhatItWrites) {
    const std::string data = amf(sample());
    const Value read = fromAmf(data);
    EXPECT_EQ(toJson(read), sampleJson);
    // JSON shows a date as a plain number, so the comparison above can't tell whether the kind
    // survived.
    EXPECT_NE(read.record()->get("date").object<ValueDate>(), nullptr);
}

// A low bit of 0 marks a reference, and the rest is an index. Texts, kinds and objects are counted
// separately: 06 00 is text 0, and 0A 01 is a new record of kind 0. The last 08 06 is object 3,
// after the list and the two records, which are 0 to 2.
TEST(Amf3, FollowsReferencesToTextsKindsAndDates) {
    // ["ab", "ab", {x: 1} with fixed fields, a second of its kind, a date, the date again]
    const std::string data(
        "\x09\x0D\x01\x06\x05"
        "ab\x06\x00\x0A\x13\x01\x03x\x04\x01\x0A\x01\x04\x02"
        "\x08\x01\0\0\0\0\0\0\0\0\x08\x06",
        33);
    const Value list = fromAmf(data);
    const std::vector<Value>& items = list.list()->items;
    EXPECT_EQ(toJson(Value::makeList({items[0], items[1], items[2], items[3]})),
              "[\"ab\",\"ab\",{\"x\":1},{\"x\":2}]");
    EXPECT_TRUE(items[4].object<ValueDate>());
    // Dates compare by identity here, so the reference must give the same object and not an equal
    // copy.
    EXPECT_EQ(items[4], items[5]);
}

// Huge counts must fail against the few bytes that are left. Lists may not be shared or hold
// themselves, unlike the dates above, so what is read is always a tree.
TEST(Amf3, RefusesDamage) {
    const std::pair<const char*, std::string> cases[] = {
        {"a list of 2^27 items", {"\x09\xBF\xFF\xFF\xFF\x01", 6}},
        {"a text of 2^27 bytes", {"\x06\xBF\xFF\xFF\xFF", 5}},
        {"a list that holds itself", {"\x09\x03\x01\x09\x00", 5}},
        {"a list that comes twice", {"\x09\x05\x01\x09\x01\x01\x09\x02", 8}},
        {"a reference to nothing", {"\x06\x04", 2}},
        {"a record of 2^24 fields", {"\x0A\xFF\xFF\xFF\xE3\x01", 6}},
    };
    for (const auto& [name, data] : cases) EXPECT_THROW(fromAmf(data), DataError) << name;
    std::string deep;
    // Each three bytes open a list of one item, which is the next list.
    for (int i = 0; i < 100000; ++i) deep += "\x09\x03\x01";
    EXPECT_THROW(fromAmf(deep), DataError);
    EXPECT_GT(readDamaged(amf(sample()), [](const std::string& data) { fromAmf(data); }), 0);
}

TEST(Url, KeepsForeignCharactersInsideTheirValue) {
    const UrlVariables variables = {{"a b", "1&2=3"}, {"я", "+/%"}, {"empty", ""}};
    const std::string text = "a%20b=1%262%3D3&%D1%8F=%2B%2F%25&empty=";
    EXPECT_EQ(encodeUrl(variables), text);
    EXPECT_EQ(decodeUrlVariables(text), variables);
    // A plus sign reads as a blank although blanks are written as %20. Empty parts are skipped, a
    // name without "=" gets an empty value, and only the first "=" divides.
    EXPECT_EQ(decodeUrlVariables("a+b&&c=d=e"), (UrlVariables{{"a b", ""}, {"c", "d=e"}}));
    // In "%+1" the sign would pass a general number parser; both places must be hex digits.
    for (const char* bad : {"a=%", "a=%4", "a=%zz", "a=%+1"}) {
        EXPECT_THROW(decodeUrlVariables(bad), DataError) << bad;
    }
}

}  // namespace
