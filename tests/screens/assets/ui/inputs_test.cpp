/*
 * Checks the number field and the check box. The field gets single letters and keys through the
 * stage: it drops what its mode does not allow while one types, and puts the number in order when
 * Enter is pressed or the focus goes. The check box is set through its property, and what it tells
 * is recorded.
 */
#include "screens/assets/ui/inputs.h"

#include <gtest/gtest.h>

#include "platform/display/drawing.h"
#include "platform/system/input.h"

namespace assets {
namespace {

struct IntInputFieldTest : testing::Test {
    void SetUp() override {
        useFonts();
        stage->addChild(field);
    }
    void press(Key key) {
        KeyInput input{key};
        stage->keyPressed(input);
    }

    const Ref<Stage> stage = make<Stage>(1000, 1000);
    const Ref<IntInputField> field = make<IntInputField>();
};

TEST_F(IntInputFieldTest, TakesNumbersAndTidiesThemUp) {
    // Single bits, so that modes can be joined, as in Real | Signed.
    enum Mode { Plain = 0, Signed = 1, Real = 2, List = 4 };
    // Order is made only at the end: "007" stays as typed until Enter turns it into "7", and
    // 99999999999 is then cut to 2147483647, the greatest 32-bit int. A lone "-" ends as 0, while
    // a list keeps its leading zeros.
    const struct {
        int mode;
        const char *typed, *shown, *atTheEnd;
    } cases[] = {
        {Plain, "12a3", "123", "123"},
        {Plain, "-5", "5", "5"},
        {Plain, "007", "007", "7"},
        {Plain, "1.5", "15", "15"},
        {Plain, "99999999999", "99999999999", "2147483647"},
        {Signed, "--5", "-5", "-5"},
        {Signed, "-", "-", "0"},
        {Real, "1.2.3", "1.23", "1.23"},
        {Real, "007.50", "007.50", "7.5"},
        {Real, "-1.", "1.", "1"},
        {Real, "0.00000001", "0.00000001", "0.00000001"},
        {Real | Signed, "-1.5", "-1.5", "-1.5"},
        {List, "01, 2,3", "01,2,3", "01,2,3"},
    };
    int ends = 0;
    field->enterPressedSignal.add(nullptr, [&] { ++ends; });
    for (const auto& each : cases) {
        field->signedInt = each.mode & Signed;
        field->numberValue = each.mode & Real;
        field->commaAllowed = each.mode & List;
        // Emptied before the focus comes, so that nothing of the case before is left to type
        // behind.
        field->setText({});
        field->setFocus();
        // Sent one by one, so each letter is judged against the text already there, such as a
        // second dot.
        for (const char letter : std::string(each.typed)) stage->textEntered({{letter}, false});
        EXPECT_EQ(field->text(), each.shown);
        press(Key::Enter);
        EXPECT_EQ(field->text(), each.atTheEnd);
        EXPECT_FALSE(field->focused());
        EXPECT_EQ(std::exchange(ends, 0), 1) << each.typed;
    }
}

TEST_F(IntInputFieldTest, AZeroMakesRoomAndARefusedLetterLeavesTheCaret) {
    field->defaultValue = 3;
    // A lone zero is cleared when the field gets the focus. If nothing is typed instead, the
    // default of 3 takes its place.
    field->setText("0");
    field->setFocus();
    EXPECT_EQ(field->text(), "");
    field->clearFocus();
    EXPECT_EQ(field->text(), "3");

    field->setFocus();
    press(Key::Home);
    // The caret stands before the 3. The refused "x" must not move it, so the 1 lands in front and
    // gives "13".
    for (const char* letter : {"x", "1"}) stage->textEntered({letter, false});
    EXPECT_EQ(field->text(), "13");
}

TEST(ObservableCheckBox, TellsOfChangesOnly) {
    useFonts();
    const auto box = make<CheckBox>();
    std::vector<std::string> told;
    box->propertyChangedSignal().add(
        nullptr, [&](INotifyPropertyChanged&, std::string_view name, const Value& value) {
            told.push_back(std::string(name) + " " + value.toText());
        });
    // A new box is not selected, so this sets the value it already has and must not be told.
    box->setProperty("isSelected", false);
    box->setProperty("isSelected", true);
    EXPECT_EQ(told, std::vector<std::string>{"isSelected true"});
}

}  // namespace
}  // namespace assets
