#include "platform/display/text_field.h"

#include <gtest/gtest.h>

#include "platform/core/missing.h"
#include "platform/display/drawing.h"
#include "platform/display/text_layout.h"

namespace {

class TextTest : public testing::Test {
protected:
    void SetUp() override { useFonts(); }
    void TearDown() override { MissingContent::setStrict(false); }

    static double widthOf(const std::string& text) { return TextLayout(text, 40, 1e9).width(); }
};

TEST_F(TextTest, BreaksLinesWhereReadersExpectIt) {
    const struct {
        const char* text;
        const char* longestLine;
        std::vector<int> firstLetters;
    } cases[] = {
        {"one two three", "one two th", {0, 8}}, {"one\ntwo\r\nsix", "one two three", {0, 4, 9}},
        {"one    two", "one", {0, 7}},           {"well-known", "well-kno", {0, 5}},
        {"aaaaaaa", "aaa", {0, 3, 6}},           {"あいうえお", "あいう", {0, 3}},
        {"あいう。お", "あいう", {0, 2}},  // no line begins with a full stop
        {"あい「え」", "あいう", {0, 2}},  // and none ends with an opening bracket
        {"가나 다라마", "가나 다라", {0, 3}},
    };
    for (const auto& [text, longestLine, firstLetters] : cases) {
        const TextLayout layout(text, 40, widthOf(longestLine) + 2);
        std::vector<int> found;
        for (const TextLayout::Line& each : layout.lines()) found.push_back(each.first);
        EXPECT_EQ(found, firstLetters) << text;
    }
}

TEST_F(TextTest, KnowsItsSizeInTheSameFrame) {
    const auto field = make<TextField>(10, 10, "one", "plain", 40);
    field->setAutoSize(TextField::AutoSize::Both);
    const double oneLine = field->height();
    field->setText("one two three");
    EXPECT_NEAR(field->width(), widthOf("one two three"), 1);
    EXPECT_EQ(field->height(), oneLine);

    field->setAutoSize(TextField::AutoSize::Vertical);
    field->setWidth(widthOf("three") + 5);
    EXPECT_GT(field->height(), 3 * oneLine);
}

TEST_F(TextTest, ShrinksIntoItsBoxButNeverGrows) {
    const auto field = make<TextField>(200, 60, "Ok", "plain", 40);
    field->setAutoScale(true);
    EXPECT_NEAR(field->textBounds().width, widthOf("Ok"), 1);
    field->setText("Spieleinstellungen zurücksetzen");
    EXPECT_LE(field->textBounds().width, 200);
    EXPECT_LE(field->textBounds().height, 60);
    EXPECT_GT(field->textBounds().width, 150);
}

TEST_F(TextTest, StandsWhereItsAlignmentSays) {
    const auto field = make<TextField>(300, 200, "one", "plain", 40);
    EXPECT_NEAR(field->textBounds().x, 150 - widthOf("one") / 2, 1);
    field->setHAlign(HorizontalAlign::Right);
    field->setVAlign(VerticalAlign::Bottom);
    EXPECT_NEAR(field->textBounds().right(), 300, 1);
    EXPECT_NEAR(field->textBounds().bottom(), 200, 1);
}

TEST_F(TextTest, HasTheOutlineOfItsFont) {
    const auto pixelsOf = [](const std::string& font, uint32_t rgb) {
        const auto stage = make<Stage>(100, 100);
        stage->setColor(0);
        stage->addChild(make<TextField>(100, 100, "O", font, 80));
        const Picture picture = draw(*stage);
        int count = 0;
        for (int i = 0; i < 100 * 100; ++i) count += colourAt(picture, i % 100, i / 100) == rgb;
        return count;
    };
    EXPECT_GT(pixelsOf("plain", 0xFFFFFF), 500);
    EXPECT_EQ(pixelsOf("plain", 0x287542), 0);
    EXPECT_GT(pixelsOf("ui_80_outline", 0x287542), 100);
}

TEST_F(TextTest, ALetterThatNoFontHasIsABoxForPlayersAndAnErrorForTests) {
    std::string warning;
    MissingContent::setWarning([&](const std::string& text) { warning += text; });
    EXPECT_GT(widthOf("\U00013000\U00013000"), 0);
    MissingContent::setWarning(nullptr);
    EXPECT_EQ(warning, "Missing letter U+13000");
    MissingContent::setStrict(true);
    EXPECT_THROW(widthOf("\U00013001"), MissingContent);
}

}  // namespace
