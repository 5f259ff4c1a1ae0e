#include "platform/system/window.h"

#include <SDL.h>
#include <malloc.h>

#include <algorithm>
#include <memory>
#include <string_view>

#include "platform/system/application.h"
#include "platform/system/quit_question.h"

namespace {

[[noreturn]] void fail(const std::string& what) {
    throw Error(what + ": " + SDL_GetError());
}

/// Without a screen SDL falls back to a driver that shows nothing. That is fine only for those who
/// asked for it.
bool unseenByAccident() {
    const char* asked = SDL_GetHint(SDL_HINT_VIDEODRIVER);
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return !(asked && *asked) && (driver == "offscreen" || driver == "dummy" || driver == "evdev");
}

Key keyOf(SDL_Keycode code) {
    switch (code) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            return Key::Back;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            return Key::Enter;
        case SDLK_TAB:
            return Key::Tab;
        case SDLK_BACKSPACE:
            return Key::Backspace;
        case SDLK_DELETE:
            return Key::Delete;
        case SDLK_LEFT:
            return Key::Left;
        case SDLK_RIGHT:
            return Key::Right;
        case SDLK_UP:
            return Key::Up;
        case SDLK_DOWN:
            return Key::Down;
        case SDLK_HOME:
            return Key::Home;
        case SDLK_END:
            return Key::End;
        default:
            return Key::Other;
    }
}

KeyInput keyInput(const SDL_KeyboardEvent& event) {
    const SDL_Keysym& pressed = event.keysym;
    KeyInput input;
    input.key = keyOf(pressed.sym);
    if (!(pressed.sym & SDLK_SCANCODE_MASK)) input.character = static_cast<char32_t>(pressed.sym);
    input.shift = (pressed.mod & KMOD_SHIFT) != 0;
    input.control = (pressed.mod & KMOD_CTRL) != 0;
    input.repeated = event.repeat != 0;
    return input;
}

/// The middle of what the system's own bars leave free of the screen, no larger than asked. The
/// place is that of the title bar, and the size that of what is below it.
SDL_Rect placeOnScreen(int width, int height) {
    SDL_Rect free{};
    if (SDL_GetDisplayUsableBounds(0, &free) != 0) {
        return {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height};
    }
    // How high it is, nobody knows before the window is there. The highest ones have 47.
    constexpr int titleBar = 48;
    free.h -= titleBar;
    const double factor =
        std::min({1.0, static_cast<double>(free.w) / width, static_cast<double>(free.h) / height});
    SDL_Rect place{0, 0, static_cast<int>(width * factor), static_cast<int>(height * factor)};
    place.x = free.x + (free.w - place.w) / 2;
    place.y = free.y + (free.h - place.h) / 2;
    return place;
}

/// F11 and Alt+Enter, as everywhere on a desktop.
bool togglesFullScreen(const SDL_Keysym& pressed) {
    const bool enter = pressed.sym == SDLK_RETURN || pressed.sym == SDLK_KP_ENTER;
    return pressed.sym == SDLK_F11 || (enter && (pressed.mod & KMOD_ALT) != 0);
}

}  // namespace

void Window::init() {
    // Graphics drivers take and give back megabytes in every frame. Handing them to the system each
    // time doubles what a frame costs.
    mallopt(M_MMAP_THRESHOLD, 16 << 20);
    mallopt(M_TRIM_THRESHOLD, 64 << 20);

    // A finger is a finger and the mouse is the mouse: neither plays the other as well.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // Who comes back from another window expects his first click to count.
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    SDL_SetHint(SDL_HINT_VIDEO_MINIMIZE_ON_FOCUS_LOSS, "0");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fail("No display");
    if (unseenByAccident()) throw Error("No display: there is no screen to open a window on");

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    SDL_Rect place{SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width_, height_};
    if (opens_ == Opens::WhereItFits) place = placeOnScreen(width_, height_);
    window_ = SDL_CreateWindow(title_.c_str(), place.x, place.y, place.w, place.h,
                               SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window_) fail("No window");
    context_ = SDL_GL_CreateContext(window_);
    if (!context_) fail("No OpenGL ES 3");
    SDL_GL_SetSwapInterval(1);
    SDL_EnableScreenSaver();
    SDL_StopTextInput();
    updateSize();
}

void Window::onDestroy() {
    SDL_FreeCursor(cursor_);
    if (context_) SDL_GL_DeleteContext(context_);
    if (window_) SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::setSize(int width, int height) {
    const double unit = 1 / pixelRatio();
    SDL_SetWindowSize(window_, static_cast<int>(width * unit), static_cast<int>(height * unit));
    updateSize();
}

void Window::setLeastSize(int width, int height) {
    SDL_SetWindowMinimumSize(window_, width, height);
}

void Window::setIcon(int width, int height, std::span<const uint8_t> picture) {
    // The system wants plain colours.
    std::vector<uint8_t> pixels(picture.begin(), picture.end());
    for (size_t i = 0; i < pixels.size(); ++i) {
        const uint8_t alpha = pixels[i | 3];
        if (i % 4 != 3 && alpha > 0) pixels[i] = static_cast<uint8_t>(pixels[i] * 255 / alpha);
    }
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), width, height, 32,
                                                           width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window_, icon);
    SDL_FreeSurface(icon);
}

void Window::setFullScreen(bool fullScreen) {
    if (!fullScreen_) wasMaximized_ = (SDL_GetWindowFlags(window_) & SDL_WINDOW_MAXIMIZED) != 0;
    SDL_SetWindowFullscreen(window_, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    // The desktop has forgotten it meanwhile.
    if (!fullScreen && wasMaximized_) SDL_MaximizeWindow(window_);
    updateSize();
}

Window::Screen Window::screen() const {
    const int display = std::max(0, SDL_GetWindowDisplayIndex(window_));
    SDL_DisplayMode mode{};
    SDL_GetDesktopDisplayMode(display, &mode);
    constexpr float usualDpi = 96;
    float dpi = 0;
    if (SDL_GetDisplayDPI(display, &dpi, nullptr, nullptr) != 0 || dpi <= 0) dpi = usualDpi;
    return {mode.w, mode.h, dpi};
}

void Window::setHandCursor(bool hand) {
    SDL_Cursor* before = std::exchange(
        cursor_, SDL_CreateSystemCursor(hand ? SDL_SYSTEM_CURSOR_HAND : SDL_SYSTEM_CURSOR_ARROW));
    SDL_SetCursor(cursor_);
    SDL_FreeCursor(before);
}

void Window::startTextInput(double x, double y, double width, double height) {
    const double unit = 1 / pixelRatio();
    const SDL_Rect place{static_cast<int>(x * unit), static_cast<int>(y * unit),
                         static_cast<int>(width * unit), static_cast<int>(height * unit)};
    SDL_SetTextInputRect(&place);
    SDL_StartTextInput();
}

void Window::stopTextInput() {
    SDL_StopTextInput();
}

void Window::show() {
    SDL_GL_SwapWindow(window_);
}

void Window::handleEvents(Application& application, double waitMs) {
    SDL_Event event;
    // Waits for the first event only; SDL takes 0 as "don't wait".
    int wait = std::max(0, static_cast<int>(waitMs));
    while (SDL_WaitEventTimeout(&event, wait)) {
        wait = 0;
        const Turn turn;
        uncaught::guard([&] { handle(application, event); });
    }
}

void Window::handle(Application& application, const SDL_Event& event) {
    using Phase = TouchInput::Phase;
    const double ratio = pixelRatio();
    const auto sendMouse = [&](Phase phase, int x, int y) {
        application.touch({phase, x * ratio, y * ratio});
    };
    const auto sendFinger = [&](Phase phase) {
        const SDL_TouchFingerEvent& finger = event.tfinger;
        application.touch({phase, static_cast<double>(finger.x) * width_,
                           static_cast<double>(finger.y) * height_,
                           numberOfFinger(finger.fingerId, phase == Phase::Ended)});
    };
    switch (event.type) {
        case SDL_QUIT:
            askToQuit(application);
            break;
        case SDL_RENDER_DEVICE_RESET:
            context_ = SDL_GL_GetCurrentContext();
            contextLost.dispatch();
            break;
        case SDL_WINDOWEVENT:
            handleWindow(application, event);
            break;
        case SDL_MOUSEMOTION:
            sendMouse(event.motion.state & SDL_BUTTON_LMASK ? Phase::Moved : Phase::Hover,
                      event.motion.x, event.motion.y);
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button != SDL_BUTTON_LEFT) break;
            sendMouse(event.type == SDL_MOUSEBUTTONDOWN ? Phase::Began : Phase::Ended,
                      event.button.x, event.button.y);
            break;
        case SDL_MOUSEWHEEL:
            application.turnWheel({event.wheel.mouseX * ratio, event.wheel.mouseY * ratio,
                                   event.wheel.preciseX, event.wheel.preciseY});
            break;
        case SDL_FINGERDOWN:
            sendFinger(Phase::Began);
            break;
        case SDL_FINGERMOTION:
            sendFinger(Phase::Moved);
            break;
        case SDL_FINGERUP:
            sendFinger(Phase::Ended);
            break;
        case SDL_KEYDOWN:
            if (!togglesFullScreen(event.key.keysym)) {
                application.pressKey(keyInput(event.key));
            } else if (event.key.repeat == 0) {
                setFullScreen(!fullScreen_);
            }
            break;
        case SDL_TEXTINPUT:
            application.enterText({event.text.text});
            break;
        case SDL_TEXTEDITING:
            application.enterText({event.edit.text, true});
            break;
        case SDL_TEXTEDITING_EXT: {
            const std::unique_ptr<char, void (*)(void*)> text(event.editExt.text, &SDL_free);
            application.enterText({text.get(), true});
            break;
        }
        default:
            break;
    }
}

void Window::handleWindow(Application& application, const SDL_Event& event) {
    switch (event.window.event) {
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_HIDDEN:
            application.setActive(false);
            break;
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_MAXIMIZED:
        case SDL_WINDOWEVENT_SHOWN:
            application.setActive(true);
            break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            application.cancelTouches();
            break;
        case SDL_WINDOWEVENT_SIZE_CHANGED:
        case SDL_WINDOWEVENT_DISPLAY_CHANGED:
            updateSize();
            application.requestDraw();
            break;
        case SDL_WINDOWEVENT_EXPOSED:
            application.requestDraw();
            break;
        default:
            break;
    }
}

void Window::updateSize() {
    const bool wasFullScreen = fullScreen_;
    const std::pair before(width_, height_);
    SDL_GL_GetDrawableSize(window_, &width_, &height_);
    fullScreen_ = (SDL_GetWindowFlags(window_) & SDL_WINDOW_FULLSCREEN_DESKTOP) != 0;
    if (std::pair(width_, height_) != before) resized.dispatch();
    if (fullScreen_ != wasFullScreen) fullScreenChanged.dispatch();
}

double Window::pixelRatio() const {
    int width = 0;
    SDL_GetWindowSize(window_, &width, nullptr);
    return width > 0 ? static_cast<double>(width_) / width : 1;
}

int Window::numberOfFinger(int64_t finger, bool lifted) {
    auto place = std::ranges::find(fingers_, std::optional(finger));
    if (place == fingers_.end()) place = std::ranges::find(fingers_, std::optional<int64_t>());
    if (place == fingers_.end()) place = fingers_.insert(place, std::nullopt);
    *place = lifted ? std::nullopt : std::optional(finger);
    return static_cast<int>(place - fingers_.begin()) + 1;
}
