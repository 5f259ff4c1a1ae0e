/*
 * Follows a confirm window through its life: held back, shown, answered and at last rid of its
 * assets. Ask is a command that adds a word to its story at each of these stages, so one
 * comparison of text checks which stages came, in what order and how often. The tests end the
 * command by its buttons, by taking the window away or by cancelling it.
 */
#include "screens/controller/show_confirm_window.h"

#include "screens/view/stand_ins.h"
#include "screens/view/windows/confirm_window.h"

namespace controller {
namespace {

using view::ConfirmWindowView;
using view::WindowResult;

class Ask final : public ShowConfirmWindow {
public:
    Ask(Inject in, ConfirmWindowView::Buttons buttons)
        : ShowConfirmWindow(in, DEFAULT_WINDOW), buttons_(std::move(buttons)) {}
    using ShowConfirmWindow::cancel;
    using ShowConfirmWindow::suspendWindowShow;

    // A full run reads "shown close released". The spaces belong to the first and last words, so a
    // question that ends without being shown leaves " released" with its space in front.
    std::string story;

protected:
    Ref<view::IWindow> createWindow(const Ref<ClipBinding>& clip, AssetsGroup&) override {
        return make<ConfirmWindowView>(clip, buttons_);
    }
    void onWindowShow(view::IWindow&) override { story += "shown "; }
    void onWindowResult(const Value& result) override {
        story += result.object<WindowResult>()->name();
    }
    void onRelaseAssets() override { story += " released"; }

private:
    ConfirmWindowView::Buttons buttons_;
};

class ShowConfirmWindowTest : public ScreensTest {
protected:
    Ref<Ask> ask(ConfirmWindowView::Buttons buttons = {}) {
        return injector().create<Ask>(std::move(buttons));
    }
};

TEST_F(ShowConfirmWindowTest, EachButtonHasItsAnswer) {
    // The confirm button is there without being asked for; only the other two are named in the
    // list.
    for (const auto& [button, answer] :
         {std::pair("#button_confirm", "success"), std::pair("#button_close", "close"),
          std::pair("#button_discard", "discard")}) {
        const auto question = ask({WindowResult::CLOSE, WindowResult::DISCARD});
        question->execute();
        wait(1);
        tap(button);
        EXPECT_EQ(question->story, std::string("shown ") + answer + " released");
    }
}

TEST_F(ShowConfirmWindowTest, KeepsItsLayoutUntilItHasLeft) {
    const auto question = ask();
    question->execute();
    wait(1);
    EXPECT_FALSE(find("#button_discard").shown());
    // Kept by a Ref, so that it can still be asked whether it was disposed after the window has
    // gone.
    const Ref<DisplayObject> button = &find("#button_confirm");
    windows().removeTopWindow();
    // The answer was already given when the window was removed, so cancelling now must not add a
    // second one.
    question->cancel();
    // The answer comes at once, but the assets stay while the window is leaving: still there after
    // 0.1, gone after 0.4.
    wait(0.1);
    EXPECT_EQ(question->story, "shown close");
    EXPECT_FALSE(button->disposed());
    wait(0.3);
    EXPECT_EQ(question->story, "shown close released");
}

TEST_F(ShowConfirmWindowTest, WaitsForARealScreenAndForWhoeverHoldsIt) {
    travel();
    timeUntil([this] { return screenName() == "preloader"; });
    // One is free to open, one is held back, and one is cancelled before a real screen has come.
    const auto question = ask(), held = ask(), cancelled = ask();
    const Ref<ISuspended> hold = held->suspendWindowShow(nullptr);
    for (const Ref<Ask>& each : {question, held, cancelled}) each->execute();
    wait(0.05);
    cancelled->cancel();
    EXPECT_FALSE(isOpen());
    wait(3);
    // The first adds "shown ", the held one nothing and the cancelled one " released", hence the
    // two spaces.
    EXPECT_EQ(question->story + held->story + cancelled->story, "shown  released");
    hold->release();
    // Letting go is enough to show the window at once, without another execute or a wait.
    EXPECT_EQ(held->story, "shown ");
}

TEST_F(ShowConfirmWindowTest, CancelledWhileItIsHeldBackItEnds) {
    Ref<Ask> question = ask();
    // The returned hold is not kept, and still the question stays back: its story never gets a
    // "shown".
    question->suspendWindowShow(nullptr);
    question->execute();
    wait(1);
    question->cancel();
    // The second call must do nothing, or the assets would be released twice.
    question->cancel();
    EXPECT_EQ(question->story, " released");
    // Gives up the test's own reference, so the weak one goes empty only if nothing else still
    // holds the ended command.
    const Weak<Ask> watched = std::exchange(question, nullptr).get();
    wait(0.1);
    EXPECT_FALSE(watched);
}

}  // namespace
}  // namespace controller
