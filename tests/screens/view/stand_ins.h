/*
 * Gives tests windows and a screen with next to no content, and a fixture that sits at home and
 * uses them. open() queues a window and returns it, so that a test can still ask for its result()
 * and `ends` after it has closed. travel() runs ShowPlainScreen, which makes a PlainScreen and
 * reports its steps through onStep. Other helpers read the state of the game or what a finger
 * would reach. errors() also empties the list for which PlayerTest would fail the test at its end.
 */
#pragma once

#include <functional>

#include "data/ui.h"
#include "datafiles/model/text/text_storage.h"
#include "platform/controls/button.h"
#include "platform/display/images.h"
#include "screens/controller/show_screen_base.h"
#include "screens/model/displayImage/just_image.h"
#include "screens/view/application/layer.h"
#include "screens/view/application/notify.h"
#include "screens/view/player.h"
#include "screens/view/windows/window_roles.h"

// The plainest windows and screens, for tests of what the game does with any of them.

/// A small square in the middle of the screen.
class PlainWindow : public view::LayoutWindow {
public:
    PlainWindow() : LayoutWindow(make<ClipBinding>(view::makeLayer())) {}
    void init() override {
        const auto square = make<Quad>(200, 200);
        // Zero offsets from the middle, so the square stays centred whatever the size of the
        // layer.
        square->setLayoutData({.centerX = 0, .centerY = 0});
        dynamic_cast<Container*>(windowRoot())->addChild(square);
    }
    // Counted and not just noted, so that a test can tell a window that ended twice from one that
    // ended once.
    void destroyWindow() override { ++ends; }

    /// "open" while it has none.
    std::string result() {
        const auto* known = windowResult().value().object<view::WindowResult>();
        return known ? known->name() : "open";
    }

    int ends = 0;
};

class WindowInLayer final : public PlainWindow, public view::IWindowFromCustomLayout {
public:
    explicit WindowInLayer(std::string layer) : layer_(std::move(layer)) {}
    // Hands on the name as it was given; nothing here checks that there is such a layer.
    std::string customLayoutName() const override { return layer_; }

private:
    std::string layer_;
};

/// "travel", with a back button and nothing else.
class PlainScreen final : public view::IScreenView {
public:
    void init() override {
        // The button is empty by itself; the square gives it an area to tap.
        back_->addChild(make<Quad>(200, 200));
        root_->addChild(back_);
        root_->addChild(windows_);
    }
    std::string screenName() const override { return "travel"; }
    DisplayObject* screenRoot() override { return root_.get(); }
    Container* windowsContainer() override { return windows_.get(); }
    Button* backButton() override { return back_.get(); }

private:
    const Ref<LayoutGroup> root_ = view::makeLayer();
    const Ref<Button> back_ = make<ContainerButton>();
    const Ref<LayoutGroup> windows_ = view::makeLayer();
};

class ShowPlainScreen final : public controller::ShowScreenBase {
public:
    explicit ShowPlainScreen(Inject in, std::vector<std::string> atlases = {})
        : ShowScreenBase(in, std::move(atlases)) {
        mapScreenTo<PlainScreen>();
    }

    /// Told of "prepare", "create", "added" and "result" as they happen.
    std::function<void(const std::string& step)> onStep = [](const std::string&) {};

protected:
    // Until a test sets onStep it holds a function that does nothing, so the steps can call it
    // without asking. An empty std::function would throw.
    void prepareScreenGroup(ScreenResources&) override { onStep("prepare"); }
    Ref<view::IScreenView> createScreen(ScreenResources&) override {
        // Told before the screen is made, so a listener can't find the new screen yet.
        onStep("create");
        return make<PlainScreen>();
    }
    void onScreenAdded(view::IScreenView&, ScreenResources&) override { onStep("added"); }
    void onScreenResult() override { onStep("result"); }
};

/// A player at home, and all that opens windows and changes screens.
class ScreensTest : public PlayerTest {
protected:
    static constexpr Point BESIDE_WINDOWS = {5, 470};

    void SetUp() override {
        PlayerTest::SetUp();
        arriveHome();
    }

    template <class T>
    T& get() const {
        return *injector().get<T>();
    }
    view::IApplicationView& root() const { return get<view::IApplicationView>(); }
    std::string screenName() const { return root().activeScreen()->screenName(); }
    bool isClear() const { return get<model::display::IClounds>().clearStatus()->triggerValue(); }
    bool isOpen() const { return windows().hasWindows()->triggerValue(); }

    template <class T = PlainWindow, class... Args>
    Ref<T> open(Args&&... args) {
        const auto window = make<T>(std::forward<Args>(args)...);
        windows().appendWindow(window);
        return window;
    }
    // Makes a new command each time, with the onStep that does nothing. A test that wants to hear
    // of the steps has to create the command itself.
    void travel() { injector().create<ShowPlainScreen>()->execute(); }
    void goHome() { get<view::NtfRequestHomeScreen>().call(); }

    /// How many seconds pass until something is so; 10 when it never is.
    double timeUntil(const std::function<bool()>& isSo) {
        // The question comes before each tick, so the answer is 0 when it is so already. After
        // tick 600 it isn't asked again: 10 also comes out when that very tick made it so.
        int ticks = 0;
        for (; ticks < 600 && !isSo(); ++ticks) wait(Application::tickSeconds);
        return ticks * Application::tickSeconds;
    }
    /// Whether a finger there would find anything of `object`.
    bool reaches(const Point& place, const DisplayObject& object) const {
        // The hit test gives the one object that takes the touch, so whatever covers `object`
        // there makes this false, while a child of `object` counts as part of it.
        return stage().hitTest(place)->isInside(&object);
    }
    bool canPlay() const {
        const DisplayObject* play = stage().findByName("#game_button");
        // The point is in the button's own coordinates and so moves and scales with it. Without
        // such a button the answer is false.
        return play && reaches(play->localToGlobal({180, 150}), *play);
    }

    Ref<model::text::ITextItem> words() const {
        return data::Ui::game_5_steps_left_title_text(get<model::text::ITextStorage>());
    }
    Ref<model::displayImage::IImage> picture() const {
        return make<model::displayImage::JustImage>(injector().get<model::IGameAssets>(),
                                                    "ui_information_panel_only5moves.png");
    }
    /// What was thrown since the last question.
    Lines errors() { return std::exchange(uncaught_, {}); }
};
