#include "platform/system/application.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <mutex>

#include "platform/system/jobs.h"
#include "platform/system/machine.h"
#include "platform/system/window.h"

namespace {

using namespace std::chrono_literals;
using Log = std::vector<std::string>;
using Phase = TouchInput::Phase;

class ApplicationTest : public testing::Test {
protected:
    void SetUp() override {
        TimeSource::setCurrent(time_);
        application_ = make<Application>();
    }
    void TearDown() override {
        Timers::clear();
        TimeSource::setCurrent(nullptr);
        uncaught::setHandler(nullptr);
    }
    std::function<void()> write(const std::string& text) {
        return [this, text] { log_.push_back(text); };
    }

    Ref<VirtualTime> time_ = make<VirtualTime>();
    Ref<Application> application_;
    Log log_;
};

TEST_F(ApplicationTest, TicksSteadilyWhileTimersTakeTurns) {
    int ticks = 0;
    application_->ticked.add(nullptr, [&](double seconds) {
        EXPECT_DOUBLE_EQ(seconds, 1.0 / 60);
        ++ticks;
    });
    Timers::once(nullptr, 100, [&] { EXPECT_EQ(ticks, 5); });
    Timers::once(nullptr, 101, [&] { EXPECT_EQ(ticks, 6); });
    application_->advance(1000);
    EXPECT_EQ(ticks, 60);
    for (int i = 0; i < 100; ++i) application_->advance(10);
    EXPECT_EQ(ticks, 120);
    EXPECT_NEAR(time_->uptimeMs(), 2000, 0.001);
}

TEST_F(ApplicationTest, IsNotHeldUpByCallsThatStartEachOther) {
    int calls = 0;
    std::function<void()> again = [&] {
        ++calls;
        Timers::once(nullptr, 0, again);
    };
    again();
    application_->advance(100);
    EXPECT_GE(calls, 50);
    EXPECT_LE(calls, 200);
}

TEST_F(ApplicationTest, GoesOnAfterAThrow) {
    int reported = 0;
    uncaught::setHandler([&](std::exception_ptr) { ++reported; });
    int ticks = 0;
    application_->ticked.add(nullptr, [] { throw Error("tick"); });
    application_->ticked.add(nullptr, [&] { ++ticks; });
    Timers::once(nullptr, 10, [] { throw Error("timer"); });
    Jobs::start(
        nullptr, []() -> int { throw Error("job"); },
        [](std::future<int> result) { result.get(); });
    application_->advance(100);
    EXPECT_EQ(ticks, 6);
    EXPECT_EQ(reported, 8);
}

TEST_F(ApplicationTest, UrgentWorkOvertakesTheRestAndNobodyDoesWhatWasReleased) {
    std::promise<void> start, urgent;
    const auto held = start.get_future().share();
    const auto urgentBegan = urgent.get_future().share();
    std::mutex writing;
    std::string begun;
    const auto add = [&](char name, Jobs::Urgency urgency) {
        const auto work = [&, name] {
            const bool wasHeld = held.wait_for(0s) != std::future_status::ready;
            held.wait();
            // A busy machine may let the urgent one rest before it has written a letter.
            if (name == 'b' && !wasHeld) urgentBegan.wait_for(20s);
            const std::lock_guard lock(writing);
            begun += name;
            if (name == 'n') urgent.set_value();
        };
        return Jobs::start(
            nullptr, work, [](std::future<void>) {}, urgency);
    };
    // More than there are threads.
    for (int i = 0; i < 20; ++i) (void)add('b', Jobs::Urgency::Background);
    const Ref<ISuspended> released = add('r', Jobs::Urgency::Background);
    (void)add('n', Jobs::Urgency::Normal);
    released->release();
    start.set_value();
    application_->advance(10);
    EXPECT_EQ(begun.size(), 21u);
    EXPECT_LT(begun.find('n'), 9u) << begun;
    EXPECT_EQ(begun.find('r'), begun.npos);
}

TEST_F(ApplicationTest, RestsWhileNobodyCanSeeIt) {
    int ticks = 0;
    application_->ticked.add(nullptr, [&] { ++ticks; });
    application_->activated.add(nullptr, write("activated"));
    application_->deactivated.add(nullptr, write("deactivated"));
    application_->touched.add(nullptr, [this](const TouchInput& touch) {
        log_.push_back(touch.phase == Phase::Began ? "began" : "cancelled");
    });
    application_->touch({Phase::Began, 1, 2});
    application_->setActive(false);
    application_->setActive(false);
    application_->touch({Phase::Ended, 1, 2});
    Timers::once(nullptr, 1000, write("timer"));
    application_->advance(2000);
    EXPECT_EQ(ticks, 0);
    application_->setActive(true);
    application_->advance(100);
    EXPECT_EQ(ticks, 6);
    EXPECT_EQ(log_, (Log{"began", "cancelled", "deactivated", "timer", "activated"}));
}

TEST_F(ApplicationTest, LetsEverybodySaveBeforeItEnds) {
    application_->deactivated.add(nullptr, write("deactivated"));
    application_->ending.add(nullptr, [] { throw Error("can't save"); });
    application_->ending.add(nullptr, write("saved"));
    uncaught::setHandler([](std::exception_ptr) {});
    Timers::once(nullptr, 50, [this] { application_->quit(); });
    Timers::once(nullptr, 200, write("too late"));
    application_->advance(1000);
    application_->advance(1000);
    EXPECT_EQ(log_, (Log{"deactivated", "saved"}));
    EXPECT_EQ(application_->exitCode(), 0);
}

TEST(Application, NeverTellsAnErrorAsSuccess) {
    for (const auto& [errorId, exitCode] :
         std::vector<std::pair<int, int>>{{3, 3}, {0, 1}, {256, 1}, {2048, 1}, {2032, 240}}) {
        const auto application = make<Application>();
        application->fail(errorId);
        application->fail(7);
        application->quit();
        EXPECT_EQ(application->exitCode(), exitCode) << errorId;
    }
}

TEST_F(ApplicationTest, LeavesByTheBackKeyUnlessSomebodyTakesIt) {
    const Slot taken =
        application_->keyPressed.add(nullptr, [](KeyInput& key) { key.preventDefault(); });
    application_->pressKey({Key::Back});
    EXPECT_FALSE(application_->ended());
    Slot(taken).remove();
    application_->pressKey({Key::Enter});
    application_->pressKey({.key = Key::Back, .repeated = true});
    EXPECT_FALSE(application_->ended()) << "holding the key isn't pressing it again";
    application_->pressKey({Key::Back});
    EXPECT_TRUE(application_->ended());
}

/// Each screen rate must give 60 ticks a second; one of about 60 gives exactly one for each
/// picture.
TEST(TickClock, IsSteadyOnEveryScreen) {
    for (const double rate :
         {24.0, 30.0, 50.0, 59.94, 60.0, 60.05, 75.0, 90.0, 120.0, 144.0, 240.0}) {
        TickClock clock(0);
        int ticks = 0, uneven = 0;
        double now = 0;
        const int pictures = static_cast<int>(rate * 60);
        for (int i = 1; i <= pictures; ++i) {
            now = i * 1000 / rate + (i * 7919 % 100) * 0.01;  // up to a millisecond late
            const int due = clock.ticksDue(now);
            ticks += due;
            if (due != 1) ++uneven;
        }
        EXPECT_NEAR(ticks, 3600, 5) << rate;
        const bool isOrdinary = std::abs(rate - 60) < 0.1;
        EXPECT_EQ(uneven == 0, isOrdinary) << rate;
    }
    TickClock stalled(0);
    EXPECT_LE(stalled.ticksDue(60000), 5) << "no race to catch up";
}

class WindowTest : public testing::Test {
protected:
    void SetUp() override {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        window_ = make<Window>("test", 640, 480);
        application_ = make<Application>();
    }

    static void push(SDL_Event event) { SDL_PushEvent(&event); }
    static void pushWindow(SDL_WindowEventID id) {
        SDL_Event event{};
        event.window = {SDL_WINDOWEVENT, 0, 1, static_cast<Uint8>(id), 0, 0, 0, 0, 0};
        push(event);
    }

    Ref<Window> window_;
    Ref<Application> application_;
};

TEST_F(WindowTest, DrawsOnceForEachRequest) {
    using GetString = const unsigned char* (*)(unsigned);
    const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
    constexpr unsigned version = 0x1F02;
    EXPECT_TRUE(
        std::string(reinterpret_cast<const char*>(getString(version))).starts_with("OpenGL ES 3"));

    int ticks = 0, requests = 0, drawings = 0;
    bool waits = false;
    application_->drawing.add(nullptr, [&] {
        ++drawings;
        waits = false;
    });
    application_->ticked.add(nullptr, [&] {
        if (++ticks % 3 == 0) {
            application_->requestDraw();
            // A slow machine makes up for several ticks at once, and draws once for all of them.
            requests += !std::exchange(waits, true);
        }
        if (ticks == 30) application_->quit();
    });
    const double start = TimeSource::current().uptimeMs();
    EXPECT_EQ(application_->run(*window_), 0);
    EXPECT_NEAR(drawings, requests, 1);
    EXPECT_GT(TimeSource::current().uptimeMs() - start, 400);
    EXPECT_EQ(window_->width(), 640);
    EXPECT_GT(window_->screen().dpi, 0);
}

TEST_F(WindowTest, FillsTheScreen) {
    int sizes = 0, changes = 0;
    window_->resized.add(nullptr, [&] { ++sizes; });
    window_->fullScreenChanged.add(nullptr, [&] { ++changes; });
    window_->setFullScreen(true);
    EXPECT_TRUE(window_->fullScreen());
    EXPECT_EQ(window_->width(), window_->screen().width);
    EXPECT_EQ(sizes, 1);
    window_->setFullScreen(false);
    window_->handleEvents(*application_, 0);
    EXPECT_FALSE(window_->fullScreen());
    EXPECT_EQ(changes, 2);

    application_->keyPressed.add(nullptr, [](KeyInput&) { ADD_FAILURE() << "the game sees it"; });
    const auto press = [&](SDL_Keycode key, Uint16 with, Uint8 repeat) {
        SDL_Event event{};
        event.key = {SDL_KEYDOWN, 0, 1, SDL_PRESSED, repeat, 0, 0, {{}, key, with, 0}};
        push(event);
        window_->handleEvents(*application_, 0);
        return window_->fullScreen();
    };
    EXPECT_TRUE(press(SDLK_F11, KMOD_NONE, 0));
    EXPECT_TRUE(press(SDLK_F11, KMOD_NONE, 1)) << "still held";
    EXPECT_FALSE(press(SDLK_RETURN, KMOD_LALT, 0));
}

TEST_F(WindowTest, OpensNoLargerThanTheScreen) {
    const auto [width, height, dpi] = window_->screen();
    window_ = make<Window>("test", width * 2, height * 2, Window::Opens::WhereItFits);
    EXPECT_LT(window_->height(), height) << "there is room for its title";
    EXPECT_NEAR(window_->width(), window_->height() * width / height, 1) << "of the same shape";
    window_ = make<Window>("test", 320, 240, Window::Opens::WhereItFits);
    EXPECT_EQ(window_->width(), 320);
    EXPECT_EQ(window_->height(), 240);
}

TEST_F(WindowTest, SharesTheClipboard) {
    machine::setClipboardText("текст");
    EXPECT_EQ(machine::clipboardText(), "текст");
}

TEST_F(WindowTest, HandsOnWhatThePlayerDoes) {
    Log log;
    application_->touched.add(nullptr, [&](const TouchInput& touch) {
        log.push_back("touch " + std::to_string(touch.id) + " " + std::to_string(int(touch.phase)) +
                      " " + std::to_string(int(touch.x)) + " " + std::to_string(int(touch.y)));
    });
    application_->keyPressed.add(nullptr, [&](KeyInput& key) {
        log.push_back("key " + std::to_string(int(key.key)) + (key.control ? " control " : " ") +
                      std::string(1, static_cast<char>(key.character)));
        key.preventDefault();
    });
    application_->textEntered.add(nullptr, [&](const TextInput& text) {
        log.push_back((text.composing ? "composing " : "text ") + text.text);
    });
    application_->wheelTurned.add(nullptr, [&](const WheelInput& wheel) {
        log.push_back("wheel " + std::to_string(int(wheel.up)));
    });

    const auto finger = [](Uint32 type, SDL_FingerID id, float x) {
        SDL_Event event{};
        event.tfinger = {type, 0, 1, id, x, 0.5f, 0, 0, 1, 0};
        push(event);
    };
    SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
    SDL_Event event{};
    event.button = {SDL_MOUSEBUTTONDOWN, 0, 1, 0, SDL_BUTTON_LEFT, SDL_PRESSED, 1, 0, 10, 20};
    push(event);
    finger(SDL_FINGERDOWN, 700, 0.25f);
    finger(SDL_FINGERDOWN, 800, 0.5f);
    finger(SDL_FINGERUP, 700, 0.25f);
    finger(SDL_FINGERMOTION, 800, 0.75f);
    finger(SDL_FINGERDOWN, 900, 0);
    event = {};
    event.key = {SDL_KEYDOWN, 0, 1, SDL_PRESSED, 0, 0, 0, {SDL_SCANCODE_C, SDLK_c, KMOD_LCTRL, 0}};
    push(event);
    event.key.keysym = {SDL_SCANCODE_AC_BACK, SDLK_AC_BACK, 0, 0};
    push(event);
    event = {};
    event.text = {SDL_TEXTINPUT, 0, 1, "я"};
    push(event);
    event = {};
    event.edit = {SDL_TEXTEDITING, 0, 1, "か", 0, 0};
    push(event);
    event = {};
    event.wheel.type = SDL_MOUSEWHEEL;
    event.wheel.preciseY = -2;
    push(event);
    window_->handleEvents(*application_, 0);
    EXPECT_EQ(log,
              (Log{"touch 0 1 10 20", "touch 1 1 160 240", "touch 2 1 320 240", "touch 1 3 160 240",
                   "touch 2 2 480 240", "touch 1 1 0 240", "key 0 control c",
                   std::string("key 1 ") + '\0', "text я", "composing か", "wheel -2"}));
}

TEST_F(WindowTest, NothingIsHeldOnceAnotherWindowHasTheFocus) {
    application_->touch({TouchInput::Phase::Began, 10, 20});
    bool cancelled = false;
    application_->touched.add(nullptr, [&](const TouchInput& touch) {
        cancelled = touch.phase == TouchInput::Phase::Cancelled;
    });
    pushWindow(SDL_WINDOWEVENT_FOCUS_LOST);
    window_->handleEvents(*application_, 0);
    EXPECT_TRUE(cancelled);
}

TEST_F(WindowTest, OnlyMinimisingMakesTheProgramInactive) {
    pushWindow(SDL_WINDOWEVENT_FOCUS_LOST);
    window_->handleEvents(*application_, 0);
    EXPECT_TRUE(application_->active());
    pushWindow(SDL_WINDOWEVENT_MINIMIZED);
    window_->handleEvents(*application_, 0);
    EXPECT_FALSE(application_->active());
    pushWindow(SDL_WINDOWEVENT_RESTORED);
    window_->handleEvents(*application_, 0);
    EXPECT_TRUE(application_->active());
    SDL_Event quit{};
    quit.type = SDL_QUIT;
    push(quit);
    EXPECT_EQ(application_->run(*window_), 0);
    EXPECT_FALSE(application_->active());
}

}  // namespace
