/*
 * Checks typing, selecting and scrolling in an input field, and at the end the scrolling of a text
 * area. The fixture gives the field the focus and sends text and keys to the stage, which passes
 * them on to whatever is focused. Carets and limits count characters, not bytes. Where a test
 * looks at places on the screen after a change, it lets a tick pass first.
 */
#include "platform/controls/input_field.h"

#include <gtest/gtest.h>

#include "platform/controls/text_area.h"
#include "platform/display/drawing.h"
#include "platform/system/input.h"
#include "tick.h"

namespace {

struct InputFieldTest : testing::Test {
    void SetUp() override {
        useFonts();
        stage->addChild(field);
        stage->advanceTime(TICK);
        field->setFocus();
    }
    // Composing text is what an input method still offers for choice; the field's text leaves it
    // out until it is decided.
    void type(const std::string& text, bool composing = false) {
        stage->textEntered({text, composing});
    }
    void press(Key key, bool shift = false) {
        KeyInput input{key};
        input.shift = shift;
        stage->keyPressed(input);
    }
    void pressControl(char32_t letter) {
        KeyInput input{Key::Other, letter};
        input.control = true;
        stage->keyPressed(input);
    }

    const Ref<Stage> stage = make<Stage>(1000, 1000);
    const Ref<InputField> field = make<InputField>();
};

TEST_F(InputFieldTest, IsWrittenByThePlayer) {
    struct Case {
        const char* what;
        std::function<void()> act;
        const char* text;
        int caret;
    };
    // Each case goes on from the text and caret that the one before it left, so their order
    // matters. "Größ" has its caret at 4; two steps left make it 2, and two typed characters bring
    // it back to 4. Selecting to the beginning then covers "Grんo", which a single "x" replaces. A
    // line break of two characters becomes one space.
    const Case cases[] = {
        {"letters", [&] { type("Größe"); }, "Größe", 5},
        {"backspace", [&] { press(Key::Backspace); }, "Größ", 4},
        {"left and in between", [&] { press(Key::Left), press(Key::Left), type("んo"); }, "Grんoöß",
         4},
        {"delete", [&] { press(Key::Delete); }, "Grんoß", 4},
        {"home, selecting", [&] { press(Key::Home, true); }, "Grんoß", 0},
        {"in place of what is selected", [&] { type("x"); }, "xß", 1},
        {"lines become one", [&] { type("a\r\nb"); }, "xa bß", 4},
        {"all", [&] { pressControl('a'), press(Key::Delete); }, "", 0},
        {"before the beginning", [&] { press(Key::Left), press(Key::Backspace); }, "", 0},
    };
    for (const Case& each : cases) {
        each.act();
        EXPECT_EQ(field->text(), each.text) << each.what;
        EXPECT_EQ(field->caret(), each.caret) << each.what;
    }
}

TEST_F(InputFieldTest, ComposedTextCountsWhenItIsDecided) {
    int changes = 0;
    field->changed.add(nullptr, [&] { ++changes; });
    type("ね", true);
    type("ねこ", true);
    // Goes to the composition, not to the field's own text.
    press(Key::Backspace);
    EXPECT_EQ(field->text(), "");
    type("猫");
    EXPECT_EQ(field->text(), "猫");
    // The two compositions before it report no change; only the decided text does.
    EXPECT_EQ(changes, 1);
    type("い", true);
    // Losing the focus drops what was still being composed.
    stage->setFocus(nullptr);
    EXPECT_EQ(field->text(), "猫");
}

TEST_F(InputFieldTest, TakesNoMoreThanItMay) {
    // Four letters, though these Cyrillic ones take two bytes each in UTF-8.
    field->setMaxLength(4);
    type("привет");
    EXPECT_EQ(field->text(), "прив");
    press(Key::Left);
    type("x");
    EXPECT_EQ(field->text(), "прив");
    press(Key::End);
    // Selects the last letter. Replacing it leaves room for just one, so of "xy" only the "x" gets
    // in.
    press(Key::Left, true);
    type("xy");
    EXPECT_EQ(field->text(), "приx");
    field->setEditable(false);
    type("z");
    EXPECT_EQ(field->text(), "приx");
}

TEST_F(InputFieldTest, AFingerPlacesTheCaret) {
    type("WWWW");
    stage->advanceTime(TICK);
    const auto tap = [&](double x) {
        stage->touchBegan(1, {x, 30});
        stage->touchEnded(1, {x, 30});
    };
    tap(2);
    EXPECT_EQ(field->caret(), 0);
    // Lets time pass so that the next tap isn't taken for the second of a pair. The two taps after
    // it follow each other at once and select the word.
    stage->advanceTime(1);
    tap(390);
    EXPECT_EQ(field->caret(), 4);
    tap(390);
    EXPECT_EQ(field->selectedText(), "WWWW");
    // A touch elsewhere on the stage takes the focus away.
    stage->touchBegan(1, {900, 900});
    EXPECT_FALSE(field->focused());
}

TEST_F(InputFieldTest, TheCaretStaysInSight) {
    type(std::string(100, 'W'));
    stage->advanceTime(TICK);
    const auto& shown = dynamic_cast<TextField&>(*field->childAt(1));
    // The text slides within the field, so its own x has to be added to the caret's place in the
    // text.
    const auto caretX = [&] { return shown.x() + shown.caretPlace(field->caret()).x; };
    EXPECT_NEAR(caretX(), 386, 1);
    press(Key::Home);
    stage->advanceTime(TICK);
    EXPECT_NEAR(caretX(), 14, 1);
}

TEST(TextArea, StaysAtItsEnd) {
    useFonts();
    const auto stage = make<Stage>(1000, 1000);
    const auto area = make<TextArea>();
    area->setWidth(500);
    area->setHeight(300);
    stage->addChild(area);
    for (int i = 0; i < 200; ++i) {
        // Every third line is too long for the width and wraps, so there are more rows than lines.
        area->append("line " + std::to_string(i) +
                     (i % 3 ? "\n" : " and much more than fits in one line\n"));
    }
    stage->advanceTime(TICK);
    EXPECT_GT(area->maxScrollY(), 5000);
    EXPECT_EQ(area->scrollY(), area->maxScrollY());
    EXPECT_NE(area->rowOf("line 199"), nullptr);
    // Once scrolled away from the end, the area must stay where the reader is and not follow what
    // is appended.
    area->setScrollY(0);
    area->append("more");
    stage->advanceTime(TICK);
    EXPECT_EQ(area->scrollY(), 0);
    // Only rows around the visible part exist, however long the text is.
    EXPECT_LE(area->rows().size(), 12u);
    area->setText("a\nb");
    EXPECT_EQ(area->text(), "a\nb");
}

}  // namespace
