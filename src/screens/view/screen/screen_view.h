#pragma once

#include <string>

#include "platform/controls/button.h"
#include "platform/controls/clip_binding.h"
#include "screens/view/application/clocks.h"
#include "utils/async/async_result.h"
#include "utils/package.h"

namespace view {

/// What the player is on: home, a level, the travel map.
class IActiveScreen : public virtual Object {
public:
    /// "home", "travel", "game", "welcome", "editor", "levelsSequence", "preloader" or
    /// "staticPreloader".
    virtual std::string screenName() const = 0;
    virtual DisplayObject* screenRoot() = 0;
    /// Where the windows of the screen are shown; all that lies below it is theirs to cover.
    virtual Container* windowsContainer() = 0;
};

/// A screen as the application view shows it.
class IScreenView : public virtual IActiveScreen {
public:
    /// Called once, when its root has left the stage and was disposed of.
    virtual void destroyScreen() {}
    /// The layout that it is made of, if any.
    virtual ClipBinding* clipBinding() { return nullptr; }
    /// A button that does the same as the back key, if there is one. It comes and goes by itself.
    virtual Button* backButton() { return nullptr; }
};

/// Whether the player can do anything there: it is a screen, and neither of the preloaders.
inline bool isRealScreen(const IScreenView* screen) {
    return screen && screen->screenName() != "preloader" &&
           screen->screenName() != "staticPreloader";
}

/// Builds a screen in two steps, for `IApplicationView::navigateToScreen`.
class IScreenViewFactory : public virtual Object {
public:
    /// Loads what the screen needs. The result is the `ISuspended` that holds it; it is released
    /// when the screen goes.
    virtual Ref<IAsyncResult> produceResources(const Ref<IActiveClock>& clock) = 0;
    /// `clock` is that of the new screen.
    virtual Ref<IScreenView> produceView(const Ref<IActiveClock>& clock, ISuspended& resources) = 0;
};

}  // namespace view
