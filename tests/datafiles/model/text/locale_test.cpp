/*
 * Tests how a language counts and how the locale picks, stores and announces one. Plural forms are
 * checked against a table for several languages. The choice is tried with different stored
 * languages and device locales, using TestDevice as the memory that a new locale reads and writes.
 */
#include "datafiles/model/text/locale.h"

#include "datafiles/model/text/fixture.h"

namespace model::text {
namespace {

TEST(Language, CountsInItsOwnWay) {
    struct Case {
        Language* language;
        int n, form;
    };
    // In Russian the last digit decides, unless the last two are 11 to 14: 21 counts like 1 and 22
    // like 2, but 111 and 112 take the third form. French counts 0 as singular, English as plural.
    const Case cases[] = {
        {Language::RU, 1, 0},   {Language::RU, 21, 0},  {Language::RU, 101, 0},
        {Language::RU, 2, 1},   {Language::RU, 4, 1},   {Language::RU, 22, 1},
        {Language::RU, 104, 1}, {Language::RU, 0, 2},   {Language::RU, 5, 2},
        {Language::RU, 11, 2},  {Language::RU, 12, 2},  {Language::RU, 14, 2},
        {Language::RU, 111, 2}, {Language::RU, 112, 2}, {Language::RU, -1, 2},
        {Language::FR, 0, 0},   {Language::FR, 1, 0},   {Language::FR, 2, 1},
        {Language::EN, 0, 1},   {Language::EN, 1, 0},   {Language::PT, 2, 1},
        {Language::JA, 5, 0},   {Language::KO, 1, 0},
    };
    for (const Case& each : cases) {
        EXPECT_EQ(each.language->getPluralForm(each.n), each.form)
            << each.language->name() << each.n;
        // The form serves as an index into the forms of a text, so it must stay below their
        // number.
        EXPECT_LT(each.form, each.language->pluralFormsNum);
    }
}

using LocaleTest = TextTest;

TEST_F(LocaleTest, BeginsWithTheStoredLanguageOrThatOfTheDevice) {
    struct Case {
        std::optional<std::string> stored;
        const char* device;
        const char* chosen;
    };
    // The region after "-" or "_" is ignored. An unknown stored language leads to English, not to
    // the language of the device: "xx" on a German device gives "en".
    const Case cases[] = {{{}, "pt-BR", "pt"},
                          {{}, "zh-CN", "en"},
                          {{}, "ru_RU.UTF-8", "ru"},
                          {"xx", "de", "en"},
                          {"ja", "de", "ja"}};
    for (const Case& each : cases) {
        device_->stored = each.stored;
        device_->locale = each.device;
        // Makes a new locale for each case, as the shared one would keep its first choice.
        EXPECT_EQ(context_->injector().create<LocaleImpl>()->name(), each.chosen) << each.device;
        // The choice is written back, so a missing or unknown stored name is replaced.
        EXPECT_EQ(device_->stored, each.chosen);
    }
}

TEST_F(LocaleTest, TellsOfEachChoice) {
    int told = 0;
    locale()->propertyChangedSignal().add(
        nullptr, [&](INotifyPropertyChanged&, std::string_view name, const Value& value) {
            told += name == "language" && value.object<Language>() == Language::KO;
        });
    locale()->setLanguage(Language::KO);
    // Emptied so that the second, equal choice has to write it again.
    device_->stored.reset();
    locale()->setLanguage(Language::KO);
    // Choosing the present language once more is told too.
    EXPECT_EQ(told, 2);
    EXPECT_EQ(device_->stored, "ko");
    EXPECT_EQ(locale()->getPluralForm(7), 0);
}

}  // namespace
}  // namespace model::text
