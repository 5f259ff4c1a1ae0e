/*
 * Parses texts with lists in braces and renders them against an object that supplies the values.
 * The tokenizer makes a flat row of tokens and folds the end of it into one list token at each
 * closing brace. Rendering copies plain text and applies each list: its head is looked up, and if
 * that is an operator, it gets the remaining tokens. Parsing happens once, in the constructor of
 * `Template`, and `render` can then run with different objects.
 */
#include "utils/template/template.h"

#include "utils/numbers.h"

namespace utils {
namespace {

enum Mode { MODE_RAW, MODE_ESCAPE, MODE_LIST, MODE_LIST_TOKEN, MODE_LIST_STRING };

bool isBlank(char c) {
    return c == ' ' || c == '\t' || c == '\r' || c == '\n';
}
bool isQuote(char c) {
    return c == '\'' || c == '`' || c == '"';
}

/// "12", "-3.5", ".5" and "7abc", but not "x", "." or "+".
bool beginsWithNumber(std::string_view text) {
    if (text.starts_with('+') || text.starts_with('-')) text.remove_prefix(1);
    if (text.starts_with("Infinity")) return true;
    if (text.starts_with('.')) text.remove_prefix(1);
    return !text.empty() && isDigit(text[0]);
}

// Reads one character at a time; the mode says what the next one means. A backslash escapes only
// outside lists, and within a quoted string only the closing quote is special.
class Tokenizer {
public:
    explicit Tokenizer(bool inList) : mode_(inList ? MODE_LIST : MODE_RAW) {}

    void read(char c) {
        switch (mode_) {
            case MODE_RAW:
                if (c == '{') {
                    openList();
                } else if (c == '\\') {
                    mode_ = MODE_ESCAPE;
                } else {
                    append(c);
                }
                return;
            case MODE_ESCAPE:
                append(c);
                mode_ = MODE_RAW;
                return;
            case MODE_LIST_STRING:
                // Only the same kind of quote ends the string, so "it's" can stand in double
                // quotes.
                if (c == quote_) {
                    tokens_.back().kind = Token::Kind::Const;
                    mode_ = MODE_LIST;
                } else {
                    append(c);
                }
                return;
            case MODE_LIST_TOKEN:
                if (!isBlank(c) && !isQuote(c) && c != '{' && c != '}') {
                    append(c);
                    return;
                }
                // Only now is the whole word known: `12` is a constant, `name` is looked up when
                // rendering.
                tokens_.back().kind = beginsWithNumber(tokens_.back().text) ? Token::Kind::Const
                                                                            : Token::Kind::Variable;
                mode_ = MODE_LIST;
                // The character that ended the word still counts: in `{a}` the brace must close
                // the list.
                [[fallthrough]];
            case MODE_LIST:
                readInList(c);
                return;
        }
    }

    std::vector<Token> take() { return std::move(tokens_); }

private:
    void readInList(char c) {
        if (c == '{') {
            openList();
        } else if (c == '}') {
            closeList();
        } else if (isQuote(c)) {
            quote_ = c;
            // Made at once, so that an empty string gives a constant as well.
            tokens_.emplace_back();
            mode_ = MODE_LIST_STRING;
        } else if (!isBlank(c)) {
            tokens_.push_back({Token::Kind::Text, {c}});
            mode_ = MODE_LIST_TOKEN;
        }
    }

    void append(char c) {
        // Extends the last token only while it is text; behind a constant, a name or a list a new
        // one begins.
        if (tokens_.empty() || tokens_.back().kind != Token::Kind::Text) tokens_.emplace_back();
        tokens_.back().text += c;
    }

    void openList() {
        starts_.push_back(tokens_.size());
        mode_ = MODE_LIST;
    }

    // In `a{b {c}}` the lists begin at 1 and 2. The first closing brace folds `c` into a list at
    // 2, the second folds `b` and that list into one at 1, which leaves the text `a` and one list.
    void closeList() {
        size_t start = 0;  // a text that is a list throughout has no opening brace
        if (!starts_.empty()) {
            start = starts_.back();
            starts_.pop_back();
        }
        const auto first = tokens_.begin() + static_cast<std::ptrdiff_t>(start);
        Token list{Token::Kind::List};
        list.items.assign(std::make_move_iterator(first), std::make_move_iterator(tokens_.end()));
        tokens_.erase(first, tokens_.end());
        tokens_.push_back(std::move(list));
        // After an inner list the outer one goes on; after the outermost one plain text follows.
        mode_ = starts_.empty() ? MODE_RAW : MODE_LIST;
    }

    std::vector<Token> tokens_;
    std::vector<size_t> starts_;  // where the open lists begin
    Mode mode_;
    char quote_ = 0;
};

}  // namespace

// Nested lists lose their braces: `{a {b c}}` becomes `a,b,c`.
std::string Token::toString() const {
    if (kind != Kind::List) return text;
    std::string result;
    for (const Token& each : items) {
        if (&each != items.data()) result += ',';
        result += each.toString();
    }
    return result;
}

std::vector<Token> Tokens(std::string_view text, bool inList) {
    Tokenizer tokenizer(inList);
    for (const char each : text) tokenizer.read(each);
    return tokenizer.take();
}

int ListOfTokens::length() const {
    // The offset may lie beyond the end; the list is empty then.
    return std::max(static_cast<int>(tokens_->size()) - offset_, 0);
}

const Token* ListOfTokens::rawValueAt(int index) const {
    return index >= 0 && index < length() ? &(*tokens_)[static_cast<size_t>(offset_ + index)]
                                          : nullptr;
}

// The operator gets its arguments as tokens and decides itself which to evaluate. With any other
// head the list shows itself: `{a 5}` gives `( a 5 )`.
Value ListOfTokens::apply(const Object& env) const {
    if (length() == 0) return "( NIL )";
    const Value head = valueAt(env, 0);
    if (const auto* operation = head.object<TemplateOperator>()) {
        return operation->apply(env, slice(1));
    }
    std::string text = "(";
    for (int i = 0; i < length(); ++i) text += " " + rawValueAt(i)->toString();
    return text + " )";
}

// Lists are applied, constants stay text, even numbers, and all else is a property of `env`. An
// unknown `x` shows as `(x=?)`, while null is passed on. An index out of range looks up the name
// `null`.
Value ListOfTokens::valueAt(const Object& env, int index) const {
    const Token* token = rawValueAt(index);
    if (token && token->kind == Token::Kind::List) return ListOfTokens(token->items).apply(env);
    if (token && token->kind == Token::Kind::Const) return token->text;
    const std::string name = token ? token->text : "null";
    Value value = env.getProperty(name);
    return value.isUndefined() ? Value("(" + name + "=?)") : value;
}

std::vector<Value> ListOfTokens::asArray(const Object& env) const {
    std::vector<Value> values;
    for (int i = 0; i < length(); ++i) values.push_back(valueAt(env, i));
    return values;
}

Template::Template(std::string text) : raw_(std::move(text)) {
    // Without a brace there is nothing to apply: `tokens_` stays null and `render` returns the
    // text as it is, backslashes included.
    if (raw_.find('{') == std::string::npos) return;
    tokens_ = std::make_shared<const std::vector<Token>>(Tokens(raw_));
}

std::string Template::render(const Object& env) const {
    // An operator may replace this very template.
    const auto tokens = tokens_;
    if (!tokens) return raw_;
    std::string text;
    for (const Token& each : *tokens) {
        if (each.kind != Token::Kind::List) {
            text += each.text;
            continue;
        }
        const Value value = ListOfTokens(each.items).apply(env);
        // Null and undefined add nothing to the text.
        if (!value.isNone()) text += value.toText();
    }
    return text;
}

}  // namespace utils
