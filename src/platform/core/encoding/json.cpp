#include "platform/core/encoding/json.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "platform/core/encoding/utf8.h"
#include "platform/core/error.h"

namespace {

constexpr int maxJsonDepth = 256;

class Parser {
public:
    explicit Parser(std::string_view text) : text_(text) {}

    Value parse() {
        Value value = readValue();
        skipBlanks();
        if (at_ < text_.size()) fail();
        return value;
    }

private:
    [[noreturn]] void fail() const {
        throw DataError("JSON: unexpected " +
                        (at_ < text_.size() ? "text at byte " + std::to_string(at_) : "end"));
    }

    char peek() const { return at_ < text_.size() ? text_[at_] : '\0'; }
    void skipBlanks() {
        while (peek() == ' ' || peek() == '\n' || peek() == '\r' || peek() == '\t') ++at_;
    }
    bool take(char wanted) {
        skipBlanks();
        if (peek() != wanted) return false;
        ++at_;
        return true;
    }
    void need(char wanted) {
        if (!take(wanted)) fail();
    }
    Value word(std::string_view expected, Value value) {
        if (!text_.substr(at_).starts_with(expected)) fail();
        at_ += expected.size();
        return value;
    }

    Value readValue() {
        skipBlanks();
        switch (peek()) {
            case '{':
                return readRecord();
            case '[':
                return readList();
            case '"':
                return readText();
            case 't':
                return word("true", true);
            case 'f':
                return word("false", false);
            case 'n':
                return word("null", nullptr);
            default:
                return readNumber();
        }
    }

    Value readRecord() {
        enter();
        std::vector<ValueRecord::Field> fields;
        if (!take('}')) {
            do {
                skipBlanks();
                if (peek() != '"') fail();
                std::string name = readText();
                need(':');
                fields.emplace_back(std::move(name), readValue());
            } while (take(','));
            need('}');
        }
        --depth_;
        dropRepeated(fields);
        return make<ValueRecord>(std::move(fields));
    }

    /// Of repeated names the last one counts.
    static void dropRepeated(std::vector<ValueRecord::Field>& fields) {
        std::vector<std::string_view> names;
        for (const auto& [name, value] : fields) names.push_back(name);
        std::ranges::sort(names);
        if (std::ranges::adjacent_find(names) == names.end()) return;

        std::unordered_map<std::string, size_t> last;
        for (size_t i = 0; i < fields.size(); ++i) last[fields[i].first] = i;
        size_t index = 0;
        std::erase_if(fields, [&](const auto& field) { return last[field.first] != index++; });
    }

    Value readList() {
        enter();
        std::vector<Value> items;
        if (!take(']')) {
            do {
                items.push_back(readValue());
            } while (take(','));
            need(']');
        }
        --depth_;
        return Value::makeList(std::move(items));
    }

    void enter() {
        ++at_;
        if (++depth_ > maxJsonDepth) throw DataError("JSON: nested too deeply");
    }

    Value readNumber() {
        const size_t start = at_;
        const auto digits = [this] {
            if (peek() < '0' || peek() > '9') fail();
            while (peek() >= '0' && peek() <= '9') ++at_;
        };
        if (peek() == '-') ++at_;
        if (peek() == '0') {
            ++at_;
        } else {
            digits();
        }
        if (peek() == '.') {
            ++at_;
            digits();
        }
        if (peek() == 'e' || peek() == 'E') {
            ++at_;
            if (peek() == '+' || peek() == '-') ++at_;
            digits();
        }
        return textToNumber(text_.substr(start, at_ - start));
    }

    std::string readText() {
        ++at_;
        std::string result;
        while (true) {
            const size_t start = at_;
            while (at_ < text_.size() && text_[at_] != '"' && text_[at_] != '\\' &&
                   static_cast<unsigned char>(text_[at_]) >= ' ') {
                ++at_;
            }
            result.append(text_, start, at_ - start);
            if (peek() == '"') {
                ++at_;
                return result;
            }
            if (peek() != '\\') fail();
            ++at_;
            readEscape(result);
        }
    }

    void readEscape(std::string& result) {
        constexpr std::string_view names = "\"\\/bfnrt";
        constexpr std::string_view characters = "\"\\/\b\f\n\r\t";
        const size_t known = names.find(peek());
        if (known != names.npos) {
            ++at_;
            result += characters[known];
            return;
        }
        char32_t character = readHex();
        if (character >= 0xD800 && character < 0xDC00 && text_.substr(at_).starts_with("\\u")) {
            const size_t before = at_++;
            const char32_t second = readHex();
            if (second >= 0xDC00 && second < 0xE000) {
                character = 0x10000 + ((character - 0xD800) << 10) + (second - 0xDC00);
            } else {
                at_ = before;
            }
        }
        appendCharacter(result, character);
    }

    char32_t readHex() {
        if (peek() != 'u') fail();
        ++at_;
        char32_t value = 0;
        for (int i = 0; i < 4; ++i) {
            const size_t digit = std::string_view("0123456789abcdefABCDEF").find(peek());
            if (digit == std::string_view::npos) fail();
            value = value << 4 | static_cast<char32_t>(digit < 16 ? digit : digit - 6);
            ++at_;
        }
        return value;
    }

    std::string_view text_;
    size_t at_ = 0;
    int depth_ = 0;
};

void writeText(std::string& out, std::string_view text) {
    constexpr std::string_view hex = "0123456789abcdef";
    out += '"';
    for (const char c : text) {
        switch (c) {
            case '"':
                out += "\\\"";
                break;
            case '\\':
                out += "\\\\";
                break;
            case '\n':
                out += "\\n";
                break;
            case '\r':
                out += "\\r";
                break;
            case '\t':
                out += "\\t";
                break;
            default:
                if (static_cast<unsigned char>(c) >= ' ') {
                    out += c;
                } else {
                    out += "\\u00";
                    out += hex[static_cast<size_t>(c) >> 4];
                    out += hex[static_cast<size_t>(c) & 15];
                }
        }
    }
    out += '"';
}

void write(std::string& out, const Value& value, int depth) {
    if (depth > maxJsonDepth) throw Error("JSON: nested too deeply");
    if (value.isText()) {
        writeText(out, value.text());
    } else if (value.isNumber() || value.object<ValueDate>()) {
        const double number = value.toNumber();
        out += std::isfinite(number) ? numberToText(number) : "null";
    } else if (value.isBool()) {
        out += value.toBool() ? "true" : "false";
    } else if (const ValueList* list = value.list()) {
        out += '[';
        for (const Value& item : list->items) {
            if (&item != list->items.data()) out += ',';
            write(out, item, depth + 1);
        }
        out += ']';
    } else if (const ValueRecord* record = value.record()) {
        out += '{';
        for (const auto& [name, field] : record->fields()) {
            if (field.isUndefined()) continue;
            if (out.back() != '{') out += ',';
            writeText(out, name);
            out += ':';
            write(out, field, depth + 1);
        }
        out += '}';
    } else if (value.isNone() || value.isFunction()) {
        out += "null";
    } else {
        writeText(out, value.toText());
    }
}

}  // namespace

Value parseJson(std::string_view text) {
    return Parser(text).parse();
}

std::string toJson(const Value& value) {
    std::string text;
    write(text, value, 0);
    return text;
}
