#pragma once

#include <string>

#include "screens/utils/geom/rectangle_fit_from_ratio.h"
#include "screens/view/windows/window.h"
#include "utils/flags/flag_set.h"

// What a window class can be besides an `IWindow`. A plain window lies on its screen, drops in over
// a dark ground, and closes by a touch beside it and by the back key.

namespace view {

// ---- Where it lies.

class IWindowFromCustomLayout : public virtual Object {
public:
    /// "screen" is the screen's own layer, which every other window has, too. Windows in
    /// "application" and "system", the layer above the clouds, don't keep the screen from changing.
    virtual std::string customLayoutName() const = 0;
};

/// Stays above all windows that aren't top-most.
class ITopMostWindow : public virtual Object {
public:
    /// Whether a later one may lie above this one.
    virtual bool canShowWindowOwer(const ITopMostWindow& other) const = 0;
};

// ---- How it comes and goes.

class IWindowWithPresentationEffect : public virtual Object {
public:
    virtual Ref<IRectangleFitFromRatio> showEffect() = 0;
    /// In seconds, each way.
    virtual double getShowEffectDuration(double usual) const { return usual; }
};

/// A line of text with a picture that grows and shrinks again while the line comes in.
class ILineWindowWithPresentationEffect : public virtual IWindowWithPresentationEffect {
public:
    virtual DisplayObject* lineDecorImage() = 0;
};

class IWindowWithPresentationSound : public virtual Object {
public:
    /// Says which sounds of the trigger "window_opened" are heard. With an empty name these are
    /// only those that all windows have.
    virtual std::string windowPresentationSoundName() const = 0;
};

/// Has the animated sun of the store behind its content.
class ISunAnimationWindow : public virtual Object {
public:
    virtual Container* sunContainer() = 0;
};

// ---- What happens to all that lies below it.

class IWindowWithColoredBackground : public virtual Object {
public:
    /// Whether there is a dark ground at all, and how dark it is.
    virtual bool enabledColoredBackgroundAlpha() const { return true; }
    virtual double coloredBackgroundAlpha() const { return 0.5; }
};

/// What a window does to each object below it: usually, it takes no touches.
class IWindowBlurEffect : public virtual Object {
public:
    virtual void apply(DisplayObject& object) = 0;
    virtual void clear(DisplayObject& object) = 0;
};

class IWindowWithCustomEffects : public virtual Object {
public:
    virtual Ref<IWindowBlurEffect> windowBlurEffect() = 0;
};

/// Leaves what is below alone for as long as it is disabled.
class IDisabledWindow : public virtual Object {
public:
    virtual Ref<ITrigger> enabledStatus() = 0;
};

/// The player can open it in the middle of a lesson, and close it again. The lesson waits for him.
class IWindowBesideLessons : public virtual Object {};

/// Asks for parts of the screen to stay while it is on top.
class IWindowWithFlags : public virtual Object {
public:
    /// The interfaces of these parts: `classOf<ISoundControlsView>()`.
    virtual Ref<ISet> windowFlags() = 0;
};

// ---- What closes it.

class IWindowWithTouchOut : public virtual Object {
public:
    /// Called instead of closing it.
    virtual void touchOutOfWindow() = 0;
    /// Whether that counts while the tutorial guides the player.
    virtual bool touchOutInTutorial() const { return false; }
};

/// Handles the back key itself, and leaves the screen's back button in its place.
class IWindowWithButtonBack : public virtual IWindow {
public:
    /// False closes the window after all.
    virtual bool backButtonClicked() = 0;
};

/// Closes by a tap anywhere.
class IWindowClosedOnTouch : public virtual Object {};

class IWindowWithAutoClose : public virtual Object {
public:
    /// In milliseconds; 0 is never.
    virtual int autoCloseTimeout() const = 0;
    virtual void autoCloseApply() = 0;
};

}  // namespace view
