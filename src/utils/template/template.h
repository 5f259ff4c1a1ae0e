#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/value.h"

namespace utils {

/// A piece of a brace template: plain text, or what a list in braces is made of.
struct Token {
    enum class Kind {
        Text,
        /// A quoted text or whatever begins like a number.
        Const,
        /// A name that the environment knows.
        Variable,
        List,
    };

    Kind kind = Kind::Text;
    std::string text = {};
    std::vector<Token> items = {};

    /// As it was written; the elements of a list are joined by commas.
    std::string toString() const;
};

/// Cuts a text such as "Hello, {. name}!" into its tokens. A text that is one list throughout,
/// without braces around it, is read with `inList`. Nothing is malformed: a list that is never
/// closed leaves its tokens one by one.
std::vector<Token> Tokens(std::string_view text, bool inList = false);

/// Evaluates a list in braces. Its first element names an operator of the environment, which gets
/// the others unevaluated and asks for the values that it needs. The tokens must outlive it.
class ListOfTokens {
public:
    explicit ListOfTokens(const std::vector<Token>& tokens, int offset = 0)
        : tokens_(&tokens), offset_(offset) {}

    int length() const;

    /// The operator's result. A list without an operator shows itself.
    Value apply(const Object& env) const;

    /// The value of one element; "(name=?)" for a name that the environment doesn't know.
    Value valueAt(const Object& env, int index) const;
    std::vector<Value> asArray(const Object& env) const;

    /// The element as it was written, or null outside of the list.
    const Token* rawValueAt(int index) const;

    /// The list from this element on.
    ListOfTokens slice(int from = 0) const { return ListOfTokens(*tokens_, offset_ + from); }

private:
    const std::vector<Token>* tokens_;
    int offset_;
};

/// What the environment of templates holds under the name of an operator.
class TemplateOperator final : public virtual Object {
public:
    using Function = std::function<Value(const Object& env, const ListOfTokens& operands)>;

    explicit TemplateOperator(Function function) : apply(std::move(function)) {}
    const Function apply;
};

/// A text with lists in braces that are replaced by their values each time it is shown.
class Template {
public:
    explicit Template(std::string text);

    /// May be called again while it runs, by an operator that shows further texts.
    std::string render(const Object& env) const;

private:
    std::string raw_;
    std::shared_ptr<const std::vector<Token>> tokens_;  // null for a text without braces
};
using ITemplate = Template;

}  // namespace utils
