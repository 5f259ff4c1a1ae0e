/*
 * Renders small templates against one record and compares the text, then checks the tokenizer and
 * the pattern matcher on their own. The fixture fills the record with two operators and three
 * values; render() parses a text and evaluates it against that record. An operator gets the
 * environment and its operands unevaluated, so the operator decides what is worked out. Several
 * expected texts fix what broken input gives, such as an unclosed brace or an unknown name.
 */
#include "utils/template/template.h"

#include <gtest/gtest.h>

#include "utils/template/template_matcher.h"

namespace utils {
namespace {

using Operands = ListOfTokens;

/// Knows "." (joins its operands), "first" (evaluates one of them) and some values.
class TemplateTest : public testing::Test {
protected:
    TemplateTest() {
        env_->set(".", make<TemplateOperator>([](const Object& env, const Operands& operands) {
                      std::string text;
                      for (const Value& each : operands.asArray(env)) text += each.toText();
                      return Value(text);
                  }));
        // Asks for operand 0 and leaves the rest alone, which is why {first 'a' {explode}} gives a
        // although nothing is called explode.
        env_->set("first", make<TemplateOperator>([](const Object& env, const Operands& operands) {
                      return operands.valueAt(env, 0);
                  }));
        env_->set("name", "Ann");
        env_->set("count", 4);
        env_->set("none", nullptr);
    }
    std::string render(const std::string& text) { return Template(text).render(*env_); }

    Ref<ValueRecord> env_ = make<ValueRecord>();
};

TEST_F(TemplateTest, RendersTexts) {
    // A text without tags keeps its backslashes. Once there is a tag, a backslash outside the tags
    // gives way to the character behind it, and one at the very end is dropped.
    const std::pair<const char*, const char*> cases[] = {
        {"Hello", "Hello"},
        {"C:\\dir}", "C:\\dir}"},
        {"{. 1}\\d}\\", "1d}"},
        {"\\{{. name}\\}", "{Ann}"},
        {"{. 'Hello, ' name}!", "Hello, Ann!"},
        {"{. \"a{b}'`\\\" '' `c`}", "a{b}'`\\c"},
        {"{.'a'name\tcount\n{. x}}", "aAnn4(x=?)"},
        {"{first 'a' {explode}}", "a"},
        {"{first}", "(null=?)"},
        {"a{first none}b", "ab"},
        {"{}", "( NIL )"},
        {"{name}", "( name )"},
        {"{what {. 1 {2}} 'a b'}", "( what .,1,2 a b )"},
        {"a{b c", "abc"},
        {"a {. x", "a .x"},
        {"a{b 'c", "abc"},
        {"{a {. 1} b", "a1b"},
    };
    for (const auto& [text, expected] : cases) {
        EXPECT_EQ(render(text), expected) << text;
    }
}

TEST_F(TemplateTest, RendersWithinARender) {
    Template greeting("{first {. '<' {self} '>'}}");
    int depth = 0;
    env_->set("self", make<TemplateOperator>([&](const Object& env, const Operands&) {
                  // Depth 3 replaces the template while three renders of the old one are still
                  // under way. Those must finish with their own tokens and add their closing
                  // brackets, while the render started here already gives the new text.
                  if (++depth == 3) greeting = Template("replaced meanwhile");
                  return Value(depth < 4 ? greeting.render(env) : "end");
              }));
    EXPECT_EQ(greeting.render(*env_), "<<<replaced meanwhile>>>");
}

TEST(Tokens, TellNumbersFromNames) {
    using Kind = Token::Kind;
    const std::pair<const char*, Kind> cases[] = {
        {"12", Kind::Const},    {"-3.5", Kind::Const},     {".5", Kind::Const},
        {"7abc", Kind::Const},  {"Infinity", Kind::Const}, {"'x'", Kind::Const},
        {"x", Kind::Variable},  {".", Kind::Variable},     {"+", Kind::Variable},
        {"=?", Kind::Variable}, {"-.x", Kind::Variable}};
    for (const auto& [text, kind] : cases) {
        // The added space ends the token; a bare word at the very end of a text stays Kind::Text,
        // as day does in the next test.
        EXPECT_EQ(Tokens(std::string(text) + " ", true).at(0).kind, kind) << text;
    }
}

TEST(Tokens, ReadATextThatIsAList) {
    const std::vector<Token> limit = Tokens("100 {linear 1 0}", true);
    ASSERT_EQ(limit.size(), 2u);
    EXPECT_EQ(limit[0].text, "100");
    EXPECT_EQ(limit[1].toString(), "linear,1,0");
    const std::vector<Token> interval = Tokens("1 day", true);
    ASSERT_EQ(interval.size(), 2u);
    EXPECT_EQ(interval[1].kind, Token::Kind::Text) << "nothing told that it had ended";
    EXPECT_EQ(Tokens("a b } c", true).at(0).toString(), "a,b");
}

TEST(TemplateMatcher, AcceptsWhatThePatternSays) {
    struct Case {
        const char *pattern, *accepted, *refused;
    };
    // The dot is plain text, so a.b refuses aab, and a lone star accepts even the empty text.
    for (const Case& each : {Case{"*", "", nullptr}, Case{"android|ios", "ios", "android|ios"},
                             Case{"world_*|home", "world_1", "world"}, Case{"a.b", "a.b", "aab"}}) {
        EXPECT_TRUE(templateMatcher(each.pattern)(each.accepted)) << each.pattern;
        if (each.refused) {
            EXPECT_FALSE(templateMatcher(each.pattern)(each.refused)) << each.pattern;
        }
    }
    for (const char* bad : {"*a", "a?", "a*b", "a**", "?", "a|*b"}) {
        EXPECT_THROW(templateMatcher(bad), TemplateMatcherError) << bad;
    }
    for (const char* bad : {"", "a||b", "a|"}) {
        // Caught by hand because the message is checked as well, which EXPECT_THROW can't do.
        try {
            templateMatcher(bad);
            ADD_FAILURE() << bad;
        } catch (const TemplateMatcherError& error) {
            EXPECT_EQ(error.message(), "can't match empty template");
        }
    }
}

}  // namespace
}  // namespace utils
