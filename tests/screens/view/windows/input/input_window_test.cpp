/*
 * Opens the input window for one request after another and compares the text each request gets
 * back, whether the window is left by its button, the Enter key or a tap at another spot. The
 * cases share one player and one screen, so each must end with no window left before the next
 * begins.
 */
#include "screens/view/windows/input/input_window.h"

#include "screens/view/player.h"

namespace view {
namespace {

using InputWindowTest = PlayerTest;

TEST_F(InputWindowTest, TheRequestGetsWhatThePlayerWroteWhateverClosesTheWindow) {
    arriveHome();
    const auto confirm = [&] { tap("#button_confirm"); };
    // "Lum" is the request's own text, and it is the answer when nothing or only blanks are typed.
    // Outer blanks are cut, inner ones stay, and the 31 characters of the last name come back as
    // 24.
    const struct {
        const char* typed;
        std::function<void()> leave;
        const char* answer;
    } cases[] = {
        {nullptr, confirm, "Lum"},
        {" Пушок {. x} ", confirm, "Пушок {. x}"},
        {"  ", confirm, "Lum"},
        {"Momo", [&] { press(Key::Enter); }, "Momo"},
        {"Bo",
         [&] {
             tapAt({5, 5});
         },
         "Bo"},
        {"Bartholomew the Very Long-Eared", confirm, "Bartholomew the Very Lon"},
    };
    for (const auto& each : cases) {
        const auto request = make<InputRequest>("Lum");
        injector().get<NtfRequestInput>()->call(*request);
        Lines answers;
        request->addCompleteHandler(nullptr, [&] { answers.push_back(*request->resultValue()); });
        wait(1);
        EXPECT_FALSE(find("#button_close").visible());
        if (each.typed) application_->enterText({each.typed, false});
        EXPECT_EQ(answers, Lines{});
        each.leave();
        EXPECT_EQ(answers, Lines{each.answer});
        EXPECT_FALSE(windows().hasWindows()->triggerValue());
    }
}

}  // namespace
}  // namespace view
