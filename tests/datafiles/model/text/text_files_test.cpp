/*
 * Checks the project's own text files against each other and against what the code expects of
 * them. `textsIn` gathers a language's folder into one map, and `collectNeeds` walks the parsed
 * tokens of a text to find its values and plural forms. The tests then demand the same keys in
 * each language, the same values as in English and the right number of plural forms. The last one
 * shows that generated functions for the interface find their texts.
 */
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

#include "data/ui.h"
#include "datafiles/model/text/fixture.h"

namespace model::text {
namespace {

using Texts = std::map<std::string, std::string>;

// Relative, so the tests depend on the folder they are started from.
const std::filesystem::path folder = "asseets/data/text";

std::string contentOf(const std::filesystem::path& file) {
    std::stringstream content;
    // A file that cannot be opened gives an empty string here, not an error.
    content << std::ifstream(file).rdbuf();
    return content.str();
}

/// All texts of a language; those of one platform begin with its name. A key that comes twice fails
/// the test.
Texts textsIn(Language* language) {
    Texts texts;
    const std::filesystem::path root = folder / language->name();
    for (const auto& file : std::filesystem::recursive_directory_iterator(root)) {
        if (file.is_directory()) continue;
        // A file directly in the language's folder gives "." and its keys stay bare. One in a
        // subfolder "ios" would give keys such as "ios/title", so the same key may exist for each
        // platform.
        const std::string platform = file.path().parent_path().lexically_relative(root);
        for (const auto& key : XmlElement::parse(contentOf(file))->all("key")) {
            const std::string name =
                (platform == "." ? "" : platform + "/") + *key->attribute("name");
            // `emplace` keeps the first text and reports false for a second one of the same name.
            EXPECT_TRUE(texts.emplace(name, key->text).second) << file.path() << " " << name;
        }
    }
    return texts;
}

/// What a text needs: the values that it names and how many plural forms it has.
void collectNeeds(const std::vector<Token>& tokens, std::set<std::string>& values,
                  std::set<size_t>& forms) {
    for (const Token& each : tokens) {
        if (each.kind != Token::Kind::List) {
            // Operators stand at the head of their list.
            if (each.kind == Token::Kind::Variable && &each != &tokens.front()) {
                // The head is told by its place and not by its text, so a value named like an
                // operator still counts further on in the list.
                values.insert(each.text);
            }
            continue;
        }
        if (!each.items.empty() && each.items[0].text == "plural") {
            // The operator and its number are not forms: {plural n 'a' 'b'} has four items and two
            // forms.
            forms.insert(each.items.size() - 2);
        }
        // Lists may be nested, so a plural inside another operator is found as well.
        collectNeeds(each.items, values, forms);
    }
}

TEST(TextFiles, EachLanguageHasEachText) {
    std::map<Language*, Texts> all;
    std::set<std::string> keys;
    for (Language* language : Language::getList()) {
        all[language] = textsIn(language);
        // Keys are gathered from all languages before any is judged, so one that stands in a
        // single language is missed in the others.
        for (const auto& [key, text] : all[language]) keys.insert(key);
    }
    EXPECT_FALSE(keys.empty()) << "run from the project's folder";
    for (Language* language : Language::getList()) {
        for (const std::string& key : keys) {
            // The lookup adds an empty text for a missing key, so missing and empty ones fail
            // alike.
            EXPECT_FALSE(all[language][key].empty()) << language->name() << " lacks " << key;
        }
    }
}

TEST(TextFiles, TranslationsNameTheSameValues) {
    const Texts english = textsIn(Language::EN);
    for (Language* language : Language::getList()) {
        for (const auto& [key, text] : textsIn(language)) {
            std::set<std::string> values, expected;
            // The forms of the English text are set aside, because their number depends on the
            // language.
            std::set<size_t> forms, ignored;
            collectNeeds(Tokens(text), values, forms);
            // A key that English lacks makes `at` throw, which ends the test.
            collectNeeds(Tokens(english.at(key)), expected, ignored);
            // Sets are compared, so a translation may reorder or repeat its values.
            EXPECT_EQ(values, expected) << language->name() << " " << key;
            for (const size_t count : forms) {
                EXPECT_EQ(count, static_cast<size_t>(language->pluralFormsNum))
                    << language->name() << " " << key;
            }
        }
    }
}

using UiTest = TextTest;

TEST_F(UiTest, TextsOfTheInterfaceHaveFunctions) {
    const auto close = data::Ui::button_close_text(*texts());
    // While no library has the text, its key is shown in its place.
    EXPECT_EQ(close->render(), "text:button:close");
    EXPECT_NE(close, data::Ui::button_close_text(*texts()));
    EXPECT_EQ(data::Ui::error_no_saving_message(*texts())->render(), "message:error:no_saving");

    // The path must be what the library "ui" asks for in German, "%s/ui" with "de".
    files_->files["de/ui"] = contentOf(folder / "de/ui.xml");
    locale()->setLanguage(Language::DE);
    library("ui");
    files_->arrive();
    // The item was made before the library was registered, and it still finds the text.
    EXPECT_EQ(close->render(), "Schließen");
}

}  // namespace
}  // namespace model::text
