/*
 * Checks the sound toggles and the fullscreen button, which a screen shows while the window on top
 * asks for them. Panels plays the screen and hands out the views of both; FlaggedWindow plays a
 * window and carries the set of classes that says what it wants. The tests open and close such
 * windows and look at what is visible after a second, or tap a control and look at the sound
 * groups and the mode of the game window.
 */
#include "platform/display/box.h"
#include "screens/model/sound/sound_system.h"
#include "screens/view/panels/fullscreen_button.h"
#include "screens/view/panels/sound_controls.h"
#include "screens/view/player.h"
#include "screens/view/windows/window_roles.h"
#include "ui/settings_toggle_short.h"

namespace view {
namespace {

/// A screen with both panels.
class Panels final : public Container,
                     public ISoundControlsView,
                     public ISettingsToggleDisplay,
                     public IFullscreenButton,
                     public IFullscreenButtonSlide {
public:
    explicit Panels(Inject in) : injector_(in.injector()) {}
    // Both pictures lie in the button from the start; which of them is visible changes with the
    // mode.
    void init() override {
        addBox(*button, "fullscreen_in");
        addBox(*button, "fullscreen_out");
        group->addChild(button);
        addChild(group);
        sounds->setLayout(make<VerticalLayout>());
        sounds->setScale(0.25);
        sounds->setX(100);
        addChild(sounds);
    }

    DisplayObject* soundControlsPanel() override { return sounds.get(); }
    ISettingsToggleDisplay& soundToggleDisplay() override { return *this; }
    // The toggle goes straight into `sounds` with its image and command; the text isn't used.
    Ref<ISuspended> display(const Ref<model::displayImage::IImage>& image,
                            const Ref<model::text::ITextItem>&,
                            std::function<void()> command) override {
        return make<SettingsToggleShort>(*sounds, ui::settings_toggle_short::create(injector_),
                                         image, std::move(command));
    }
    Button* fullscreenButton() override { return button.get(); }
    DisplayObject* fullscreenButtonGroup() override { return group.get(); }

    const Ref<LayoutGroup> sounds = make<LayoutGroup>();
    const Ref<Container> group = make<Container>();
    const Ref<Button> button = make<ContainerButton>();

private:
    Injector& injector_;
};

// The flags are the very interfaces that the screen implements, used here as keys: the window has
// no panels of its own.
class FlaggedWindow final : public LayoutWindow, public IWindowWithFlags {
public:
    explicit FlaggedWindow(Ref<ISet> flags)
        : LayoutWindow(make<ClipBinding>(make<LayoutGroup>())), flags_(std::move(flags)) {}
    Ref<ISet> windowFlags() override { return flags_; }

private:
    Ref<ISet> flags_;
};

class ScreenPanelsTest : public PlayerTest {
protected:
    void SetUp() override {
        PlayerTest::SetUp();
        arriveHome();
        panels_ = injector().create<Panels>();
        stage().addChild(panels_);
        wait(1);
    }
    void TearDown() override {
        // Clears the field first, and lets the panels go while the game still runs, because they
        // hold a reference to its injector.
        std::exchange(panels_, nullptr)->removeFromParent(true);
        PlayerTest::TearDown();
    }

    template <class... Flags>
    Ref<IWindow> open() {
        const auto window = make<FlaggedWindow>(make<Set>(classOf<Flags>()...));
        windows().appendWindow(window);
        return window;
    }
    /// Those that have slid in.
    std::string shown() {
        // Coming and leaving both take time. With the sounds alone the answer is "sounds ", with
        // the space at its end.
        wait(1);
        return std::string(panels_->sounds->visible() ? "sounds " : "") +
               (panels_->group->visible() ? "fullscreen" : "");
    }

    Ref<Panels> panels_;
};

TEST_F(ScreenPanelsTest, ComeWhileTheWindowOnTopAsksForThem) {
    EXPECT_EQ(shown(), "");
    const auto pause = open<ISoundControlsView, IFullscreenButtonSlide>();
    EXPECT_EQ(shown(), "sounds fullscreen");
    // Only the window on top counts: this one doesn't ask for the sounds, so they go although the
    // window below still wants them, and return when it closes.
    const auto question = open<IFullscreenButtonSlide>();
    EXPECT_EQ(shown(), "fullscreen");
    question->close();
    EXPECT_EQ(shown(), "sounds fullscreen");
    pause->close();
    EXPECT_EQ(shown(), "");
}

TEST_F(ScreenPanelsTest, EachToggleSwitchesItsOwnGroupAndLeavesWithTheScreen) {
    open<ISoundControlsView>();
    wait(1);
    ASSERT_EQ(panels_->sounds->numChildren(), 3);
    // Child 1 switches the ambient sounds; music and effects must stay on.
    tap(*panels_->sounds->childAt(1));
    const auto sounds = injector().get<model::sound::ISoundSystem>();
    EXPECT_FALSE(sounds->ambient()->enabled()->triggerValue());
    EXPECT_TRUE(sounds->music()->enabled()->triggerValue());
    EXPECT_TRUE(sounds->fx()->enabled()->triggerValue());
    // Taken off the stage without `true`: that alone has to clear the toggles out of the group.
    panels_->removeFromParent();
    EXPECT_EQ(panels_->sounds->numChildren(), 0);
}

TEST_F(ScreenPanelsTest, TheFullScreenButtonShowsWhereItLeads) {
    // Fails as well when both pictures are visible or neither is, so that one answer can't hide
    // the other.
    const auto icon = [&] {
        const bool in = panels_->findByName("fullscreen_in")->visible();
        EXPECT_NE(in, panels_->findByName("fullscreen_out")->visible());
        return std::string(in ? "in" : "out");
    };
    open<IFullscreenButtonSlide>();
    wait(1);
    EXPECT_EQ(icon(), "in");
    tap(*panels_->button);
    EXPECT_TRUE(window_->fullScreen());
    EXPECT_EQ(icon(), "out");
    // Changed on the window and not by the button: the picture has to follow the mode, not the
    // taps.
    window_->setFullScreen(false);
    EXPECT_EQ(icon(), "in");

    // The next start is as the player left the game.
    for (const bool full : {true, false}) {
        window_->setFullScreen(full);
        wait(0.1);
        // The old panels go before the game closes and the new ones come after it has started.
        // These aren't added to the stage, so the mode has to come back without that. Trying both
        // values matters, since one of them could be what a fresh start gives anyway.
        panels_->removeFromParent(true);
        close();
        start();
        panels_ = injector().create<Panels>();
        wait(1);
        EXPECT_EQ(window_->fullScreen(), full);
    }
}

}  // namespace
}  // namespace view
