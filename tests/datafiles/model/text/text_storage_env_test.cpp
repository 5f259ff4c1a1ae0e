/*
 * Tests the small language of operators in braces by rendering texts with given values. The first
 * test is a table of texts and results, edge cases included. The others follow plural forms
 * through changes of language, and durations that take their wording from a library once its file
 * has arrived.
 */
#include "datafiles/model/text/text_storage_env.h"

#include <cmath>

#include "datafiles/model/text/fixture.h"

namespace model::text {
namespace {

using TextStorageEnvTest = TextTest;

TEST_F(TextStorageEnvTest, Operators) {
    struct Case {
        const char* text;
        const char* shown;
        std::vector<ValueRecord::Field> values = {};
    };
    // An unknown name shows as (missing=?), while one known to be null shows as nothing. Two
    // strings compare by characters, so '9' is above '10', but a number on one side makes it a
    // comparison of numbers. Reading a number stops at the first character that does not fit: '
    // -0x1fz' is hexadecimal 1f with a minus, -31. Halves are rounded upwards, so -2.5 gives -2.
    // An operator's name goes before a value of the same name, as with round.
    const Case cases[] = {
        {"C:\\dir", "C:\\dir"},
        {"{. 1}\\d", "1d"},
        {"{. 'Hello, ' name}!", "Hello, Ann!", {{"name", "Ann"}}},
        {"{name}", "( name )", {{"name", "Ann"}}},
        {"{}", "( NIL )"},
        {"{. missing}", "(missing=?)"},
        {"{. empty}-", "-", {{"empty", nullptr}}},
        {"a {. x", "a .x"},
        {"{+ 1 2}", "3"},
        {"{+ count 1}", "5", {{"count", 4}}},
        {"{- 10 2 3} {* 2 3} {/ 1 4} {/ 1 0}", "5 6 0.25 Infinity"},
        {"{- '7'} {+}", "7 NaN"},
        {"{. 007} {+ 007 1}", "007 8"},
        {"{? 0 'a' 'b'}", "a"},
        {"{? flag 'yes'}", "(null=?)", {{"flag", false}}},
        {"{> '9' '10'} {> n '10'} {= n '5'}", "true false true", {{"n", 5}}},
        {"{=? n 1 'one' 'many'} {>=? n 5 'big' 'small'}", "many big", {{"n", 5}}},
        {"{int '12abc'} {int 'abc'} {int ' -0x1fz'} {int '08'}", "12 NaN -31 8"},
        {"{float '2.5e1x'} {float '.5'} {float 'inf'}", "25 0.5 NaN"},
        {"{round 2.5} {round -2.5} {floor -0.5} {ceil 1.2}", "3 -2 -1 2"},
        {"{.f '%d of %s' 3.7 'all'} {format 'x'}", "3 of all x"},
        {"{.taskProgress}", "3/10", {{"progress", 3}, {"progressTotal", 10}}},
        {"{.taskProgress}", "0/0"},
        {"{.any 'x' 'x'}", "x"},
        {"{. round}", "[object TemplateOperator]", {{"round", "mine"}}},
        {"{print {toInt '7'}}", "7"},
    };
    for (const Case& each : cases)
        EXPECT_EQ(shown(each.text, each.values), each.shown) << each.text;
}

TEST_F(TextStorageEnvTest, PluralFormsFollowTheLanguage) {
    const std::string coins = "{plural n '%d coin' '%d coins'}";
    EXPECT_EQ(shown(coins, {{"n", 1}}), "1 coin");
    EXPECT_EQ(shown(coins, {{"n", 0}}), "0 coins");
    locale()->setLanguage(Language::FR);
    // The same text and number now give the first form, since French counts 0 as singular.
    EXPECT_EQ(shown(coins, {{"n", 0}}), "0 coin");
    locale()->setLanguage(Language::JA);
    // Japanese has one form, so the first is used for any number and the second is left over.
    EXPECT_EQ(shown(coins, {{"n", 5}}), "5 coin");
}

TEST_F(TextStorageEnvTest, BriefDurations) {
    // The two largest units are shown: 90 minutes as hours and minutes, but 10 minutes as minutes
    // and seconds.
    EXPECT_EQ(shown("{.fInterval 90 min}"), "1:30");
    // The last number multiplies the duration: 5 minutes twice are 10.
    EXPECT_EQ(shown("{.fInterval 5 min 2}"), "10:00");
    EXPECT_EQ(shown("{.fInterval 59 sec}"), "0:59");
    // Units are matched by their exact names, so the plural "hours" is an error.
    EXPECT_THROW(shown("{.fInterval 2 hours}"), Error);
    // From days on the wording comes from a text, and its key shows until a library has it.
    EXPECT_EQ(shown("{.fInterval 36 hour}"), "text:time:days");
    // Durations that are shown already speak the new language, too.
    file("en/ui", "text:time:days", "{plural days &apos;%d day&apos; &apos;%d days&apos;}");
    library("ui");
    files_->arrive();
    // 36 hours are one and a half days, which are rounded to 2 and so take the plural.
    EXPECT_EQ(shown("{.fInterval 36 hour}"), "2 days");
}

}  // namespace
}  // namespace model::text
