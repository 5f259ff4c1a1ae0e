/*
 * Runs a whole Display in an offscreen window, with an Application that is driven by hand. The
 * fixture puts virtual time in place and builds application, window and display in that order. The
 * tests then advance time or pass in input, and look at screenshots or at the events that arrive
 * at the stage. Teardown gives back the GL context and the clock that other tests rely on.
 */
#include "platform/display/display.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "platform/display/drawing.h"
#include "platform/display/images.h"
#include "platform/display/text_field.h"
#include "platform/display/tween.h"
#include "platform/system/application.h"
#include "platform/system/window.h"

namespace {

struct DisplayTest : testing::Test {
    void SetUp() override {
        TimeSource::setCurrent(make<VirtualTime>());
        // The 0 leaves a driver alone that the environment has already chosen.
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        application = make<Application>();
        window = make<Window>("test", 200, 100);
        display = make<Display>(application, window);
    }
    void TearDown() override {
        display->destroy();
        window->destroy();
        // Other tests draw in a window of their own.
        SDL_GL_MakeCurrent(otherWindow, otherContext);
        Timers::clear();
        TimeSource::setCurrent(nullptr);
    }
    // Takes a new screenshot at each call. The leading :: reaches the free function, which this
    // method would otherwise hide.
    uint32_t colourAt(int x, int y) const { return ::colourAt(display->screenshot(), x, y); }

    // Initialised when the fixture is constructed, before SetUp makes a window and changes what is
    // current.
    SDL_Window* otherWindow = SDL_GL_GetCurrentWindow();
    SDL_GLContext otherContext = SDL_GL_GetCurrentContext();
    Ref<Application> application;
    Ref<Window> window;
    Ref<Display> display;
};

TEST_F(DisplayTest, MovesAndShowsTheStageAsTimePasses) {
    Stage& stage = display->stage();
    const auto quad = make<Quad>(50, 50, 0x00FF00);
    stage.addChild(quad);
    const auto tween = make<Tween>(quad.get(), 0.5);
    tween->animate(Tween::X, 100);
    stage.clock().add(tween);
    // Half of the tween's 0.5 s, so the quad covers x from 50 to 100. The next step passes the
    // end, and it stays at 100 to 150.
    application->advance(250);
    EXPECT_NEAR(quad->x(), 50, 1e-6);
    EXPECT_EQ(colourAt(75, 25), 0x00FF00u);
    EXPECT_EQ(colourAt(25, 25), 0xFFFFFFu);
    application->advance(300);
    EXPECT_EQ(colourAt(125, 25), 0x00FF00u);
}

TEST_F(DisplayTest, ShowsTheSameAfterTheContextWasLost) {
    useFonts();
    int restored = 0;
    const auto green = [] { return paint(8, 8, [](int, int) { return 0xFF00FF00; }); };
    // The function passed in supplies the pixels again when the GPU has lost them. The first
    // picture comes from calling green() directly, so restored counts only losses.
    display->stage().addChild(make<Image>(Texture::fromPicture(green(), 1, [&] {
        ++restored;
        return green();
    })));
    display->stage().addChild(make<TextField>(200, 100, "Back", "basic", 60));
    const Picture before = display->screenshot();

    // Asked for while the old context is still current. The context is then replaced without the
    // display's knowledge, and SDL's reset event is what tells it.
    SDL_Window* own = SDL_GL_GetCurrentWindow();
    SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());
    SDL_GL_CreateContext(own);
    SDL_Event event{.type = SDL_RENDER_DEVICE_RESET};
    SDL_PushEvent(&event);
    window->handleEvents(*application, 0);

    EXPECT_EQ(display->screenshot().pixels, before.pixels);
    EXPECT_EQ(colourAt(4, 4), 0x00FF00u);
    EXPECT_EQ(restored, 1);
}

TEST_F(DisplayTest, PassesOnWhatThePlayerDoes) {
    Stage& stage = display->stage();
    const auto quad = make<Quad>(50, 50);
    stage.addChild(quad);
    std::vector<Touch::Phase> phases;
    quad->on<TouchEvent>(nullptr,
                         [&](TouchEvent& event) { phases.push_back(event.touches.front().phase); });
    using Input = TouchInput::Phase;
    for (const Input phase :
         {Input::Hover, Input::Began, Input::Moved, Input::Ended, Input::Began, Input::Cancelled}) {
        // x grows with each event that has arrived, so the touches differ in place.
        application->touch({phase, 10.0 + static_cast<double>(phases.size()), 10});
    }
    using enum Touch::Phase;
    // A cancelled touch reaches the stage as an ended one.
    EXPECT_EQ(phases, (std::vector{Hover, Began, Moved, Ended, Began, Ended}));

    std::string typed;
    quad->on<TextEvent>(nullptr, [&](TextEvent& event) { typed += event.input.text; });
    quad->on<KeyEvent>(nullptr, [&](KeyEvent& event) {
        typed += "<";
        // Without this, the Back key would go on to its default action; the application must not
        // have ended.
        event.input.preventDefault();
    });
    // Nothing has the focus yet, so this "a" is lost and typed begins with "b".
    application->enterText({"a"});
    stage.setFocus(quad.get());
    EXPECT_TRUE(SDL_IsTextInputActive());
    application->enterText({"b"});
    application->pressKey({Key::Back});
    EXPECT_FALSE(application->ended());
    stage.setFocus(nullptr);
    EXPECT_FALSE(SDL_IsTextInputActive());
    EXPECT_EQ(typed, "b<");
}

}  // namespace
