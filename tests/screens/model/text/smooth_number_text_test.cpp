/*
 * Checks how a shown number chases its value, and that it moves just while someone listens to the
 * text.
 */
#include "screens/model/text/smooth_number_text.h"

#include "datafiles/model/text/fixture.h"

namespace model::text {
namespace {

using SmoothNumberTextTest = TextTest;

TEST_F(SmoothNumberTextTest, NumbersRunAfterTheirTarget) {
    const auto clock = make<Clock>();
    const auto number = make<ObservableValue<double>>(100);
    const auto text = make<SmoothNumberText>(clock, number);
    const auto shownNumber = [&] { return textToNumber(text->render()); };
    number->setValue(100.5);
    clock->advanceTime(0.02);
    EXPECT_EQ(shownNumber(), 100);
    {
        const Changes changes(text);
        clock->advanceTime(0.02);
        EXPECT_EQ(shownNumber(), 100.5);
        number->setValue(1100.5);
        clock->advanceTime(0.02);
        // One step covers about 43 percent of the way: 100.5 + 0.4255 × 1000 is 526.
        EXPECT_NEAR(shownNumber(), 526, 1);
        EXPECT_EQ(changes.count, 2);
    }
    // The listener went with the block above, so the number stands still.
    clock->advanceTime(0.02);
    EXPECT_NEAR(shownNumber(), 526, 1);
}

}  // namespace
}  // namespace model::text
