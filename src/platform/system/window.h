#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "platform/system/loop_signal.h"

class Application;
struct SDL_Window;
struct SDL_Cursor;
union SDL_Event;

/// The program's window with its OpenGL ES 3 context, which is current as long as the window
/// exists. With SDL's "offscreen" driver nobody sees it, and everything else is the same; that
/// driver must be asked for, or having no screen is an error.
class Window final : public virtual Object {
public:
    enum class Opens {
        AsAsked,
        /// Smaller, in the same shape, on a screen that has no room for it.
        WhereItFits,
    };
    Window(std::string title, int width, int height, Opens opens = Opens::AsAsked)
        : title_(std::move(title)), width_(width), height_(height), opens_(opens) {}
    void init() override;

    /// The size in pixels, which is what one draws on.
    int width() const { return width_; }
    int height() const { return height_; }
    void setSize(int width, int height);
    LoopSignal<> resized;
    /// The player can't make it smaller, in the system's own units.
    void setLeastSize(int width, int height);

    /// A byte each of red, green, blue and alpha, the colours multiplied by alpha.
    void setIcon(int width, int height, std::span<const uint8_t> picture);

    bool fullScreen() const { return fullScreen_; }
    void setFullScreen(bool fullScreen);
    /// The player can also leave full screen by the system's own means.
    LoopSignal<> fullScreenChanged;

    /// The whole screen that the window is on.
    struct Screen {
        int width;
        int height;
        double dpi;
    };
    Screen screen() const;

    /// The mouse as a hand, over what can be pressed, or as the usual arrow.
    void setHandCursor(bool hand);

    /// Lets the player type. The input method shows its choices beside this place, in pixels.
    void startTextInput(double x, double y, double width, double height);
    void stopTextInput();

    /// The system has taken the graphics context away, with all that was in it. A new one is
    /// current.
    LoopSignal<> contextLost;

    /// Hands all waiting events to the application; waits for one at most `waitMs`.
    void handleEvents(Application& application, double waitMs);
    /// Shows what was drawn.
    void show();

protected:
    void onDestroy() override;

private:
    void handle(Application& application, const SDL_Event& event);
    void handleWindow(Application& application, const SDL_Event& event);
    void updateSize();
    /// Pixels for each unit of the system's window coordinates.
    double pixelRatio() const;
    int numberOfFinger(int64_t finger, bool lifted);

    std::string title_;
    int width_;
    int height_;
    Opens opens_;
    bool fullScreen_ = false;
    bool wasMaximized_ = false;
    SDL_Window* window_ = nullptr;
    SDL_Cursor* cursor_ = nullptr;
    void* context_ = nullptr;
    /// The fingers that are down. A finger's number is its place here.
    std::vector<std::optional<int64_t>> fingers_;
};
