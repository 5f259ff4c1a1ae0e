#include "datafiles/model/text/text_storage.h"

#include "datafiles/model/text/fixture.h"
#include "utils/workflow/suspended.h"

namespace model::text {
namespace {

using TextStorageTest = TextTest;

TEST_F(TextStorageTest, MissingTextsShowTheirKey) {
    EXPECT_EQ(texts()->getText("text", {"x", "y"})->render(), "text:x:y");
    EXPECT_EQ(texts()->getText("name")->render(), "name");
    EXPECT_EQ(texts()->getText("text", {"x", "y"})->render(nullptr, "0"), "0");
    EXPECT_EQ(texts()->getText("text", {"x", "y"})->render(nullptr, ""), "");
}

TEST_F(TextStorageTest, TextsFillInWhenTheirLibraryLoads) {
    file("en/ui", "text:button:close", "Close&#13;\nit");
    const auto close = texts()->getText("text", {"button", "close"});
    const Changes changes(close);
    library("ui");
    EXPECT_EQ(close->render(), "text:button:close");
    files_->arrive();
    EXPECT_EQ(close->render(), "Close\nit");
    EXPECT_EQ(changes.count, 1);
}

TEST_F(TextStorageTest, TheFirstLibraryWithAKeyHasTheWord) {
    file("en/a", "text:both", "a");
    file("en/b", "text:both", "b");
    const auto both = texts()->getText("text", {"both"});
    library("a");
    library("b");
    files_->arrive();
    EXPECT_EQ(both->render(), "a");

    file("en/a", "text:both", "");
    locale()->setLanguage(Language::EN);
    files_->arrive();
    EXPECT_EQ(both->render(), "text:both");
}

TEST_F(TextStorageTest, AnotherLanguageChangesOnlyWhatDiffers) {
    files_->files["en/ui"] = "<t><key name='a'>one</key><key name='b'>OK</key></t>";
    files_->files["ru/ui"] = "<t><key name='a'>один</key><key name='b'>OK</key></t>";
    library("ui");
    files_->arrive();
    const auto a = texts()->getText("a");
    const auto b = texts()->getText("b");
    const Changes changesOfA(a), changesOfB(b);
    locale()->setLanguage(Language::DE);
    locale()->setLanguage(Language::RU);
    EXPECT_EQ(a->render(), "one");
    files_->arrive();  // the German file, which is missing, comes last
    EXPECT_EQ(a->render(), "один");
    EXPECT_EQ(changesOfA.count, 1);
    EXPECT_EQ(changesOfB.count, 0);
}

/// The start waits until each library has answered, whatever the answer is.
TEST_F(TextStorageTest, ABadFileHoldsNothingUp) {
    std::string reported;
    const auto before = uncaught::setHandler(
        [&](std::exception_ptr error) { reported += messageOf(error) + "\n"; });
    files_->files["en/twice"] = "<t><key name='a'>1</key><key name='a'>2</key></t>";
    files_->files["en/broken"] = "<t><key>";
    int ready = 0;
    for (const char* name : {"none", "twice", "broken"}) {
        library(name, make<SuspendedWithCallback>([&] { ++ready; }));
    }
    files_->arrive();
    uncaught::setHandler(before);
    EXPECT_EQ(ready, 3);
    EXPECT_NE(reported.find("en/twice, key \"a\": Entity a already in"), std::string::npos);
    EXPECT_EQ(texts()->getText("a")->render(), "a");
}

TEST_F(TextStorageTest, ForgetsTextsThatNobodyHolds) {
    texts();
    const int before = Object::livingCount();
    for (int i = 0; i < 1000; ++i) texts()->getText("text", {std::to_string(i)});
    EXPECT_EQ(Object::livingCount(), before);
}

}  // namespace
}  // namespace model::text
