#pragma once

#include "platform/controls/button.h"
#include "screens/view/panels/flagged_panel_mediator.h"

class Window;

namespace model::platform {
class DeviceClass;
}

namespace view {

/// A screen with a button that fills the whole display with the game, and undoes that. Inside the
/// button lie the icons "fullscreen_in" and "fullscreen_out".
class IFullscreenButton : public virtual Object {
public:
    virtual Button* fullscreenButton() = 0;
};

/// A screen whose full-screen button is out of sight unless the window on top names this class in
/// its flags.
class IFullscreenButtonSlide : public virtual Object {
public:
    virtual DisplayObject* fullscreenButtonGroup() = 0;
};

/// Makes the button work, or hides it on a device that has no windows.
class FullscreenButtonMediator final : public Mediator {
public:
    explicit FullscreenButtonMediator(Inject in);
    void init() override;

private:
    void updateIcon();

    Ref<Button> button_;
    Ref<Window> window_;
    Ref<model::platform::DeviceClass> device_;
};

class FullscreenButtonSlideMediator final : public FlaggedPanelMediator {
public:
    explicit FullscreenButtonSlideMediator(Inject in)
        : FlaggedPanelMediator(in, in.get<IFullscreenButtonSlide>()->fullscreenButtonGroup(),
                               classOf<IFullscreenButtonSlide>()) {}
};

}  // namespace view
