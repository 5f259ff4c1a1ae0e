#pragma once

#include <memory>

#include "platform/display/picture.h"
#include "platform/display/stage.h"

class Application;
class Renderer;
class Window;

/// Shows a stage in the program's window: what the player does becomes touches and typing, ticks
/// move the stage, and a picture is drawn when something has changed. One stage unit is one pixel.
///
/// In a hidden window and on virtual time all of this works the same.
class Display final : public virtual Object {
public:
    Display(Ref<Application> application, Ref<Window> window);
    ~Display() override;
    void init() override;

    Application& application() { return *application_; }
    Window& window() { return *window_; }
    Stage& stage() { return *stage_; }
    /// The stage as it would be drawn now.
    Picture screenshot();
    /// How many draw calls the last picture took.
    int drawCalls() const;

protected:
    void onDestroy() override;

private:
    void touch(const struct TouchInput& input);

    Ref<Application> application_;
    Ref<Window> window_;
    Ref<Stage> stage_;
    std::unique_ptr<Renderer> renderer_;
};
