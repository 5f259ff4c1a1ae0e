#pragma once

#include "platform/core/context.h"
#include "screens/model/sound/sound_system.h"
#include "screens/model/tutorial/tutorial.h"
#include "screens/view/application/application_view.h"
#include "screens/view/application/back_button_service.h"
#include "screens/view/windows/window_roles.h"
#include "screens/view/windows/window_with_back_key.h"

// What windows do because of the roles that they have, a mediator for each.

namespace view {

/// Gives a window the back key, from when it is shown until it has its result. While the tutorial
/// guides the player, the key is used up and does nothing.
class WindowBackButtonMediator : public Mediator, public IBackButtonReciever {
public:
    void init() override;

    Ref<ITrigger> backButtonEnabled() const override { return StaticTrigger::TRUE; }
    void backButtonClicked() override;

protected:
    WindowBackButtonMediator(Inject in, Ref<IWindow> window)
        : window_(std::move(window)), view_(in), service_(in), tutorial_(in) {}

    /// Tells whether the window has dealt with the key; otherwise it is closed.
    virtual bool askWindow() { return false; }
    void onDestroy() override { service_->removeReciever(this); }

private:
    Ref<IWindow> window_;
    Ref<IApplicationView> view_;
    Ref<IBackButtonService> service_;
    Ref<model::tutorial::ITutorial> tutorial_;
};

class WindowWithOutButtonBackMediator final : public WindowBackButtonMediator {
public:
    explicit WindowWithOutButtonBackMediator(Inject in)
        : WindowBackButtonMediator(in, in.get<IWindow>()),
          asked_(cast<IWindowWithBackKey>(in.get<IWindow>())) {}

    Ref<ITrigger> backButtonVisible() const override { return StaticTrigger::FALSE; }

protected:
    bool askWindow() override {
        if (asked_) asked_->backKeyPressed();
        return asked_ != nullptr;
    }

private:
    /// Null for most windows.
    Ref<IWindowWithBackKey> asked_;
};

class WindowWithButtonBackMediator final : public WindowBackButtonMediator {
public:
    explicit WindowWithButtonBackMediator(Inject in)
        : WindowBackButtonMediator(in, in.get<IWindowWithButtonBack>()), asked_(in) {}

    Ref<ITrigger> backButtonVisible() const override { return StaticTrigger::TRUE; }

protected:
    bool askWindow() override { return asked_->backButtonClicked(); }

private:
    Ref<IWindowWithButtonBack> asked_;
};

class WindowWithPresentationSoundMediator final : public Mediator {
public:
    explicit WindowWithPresentationSoundMediator(Inject in) : window_(in), sounds_(in) {}
    void init() override { sounds_->play("window_opened", window_->windowPresentationSoundName()); }

private:
    Ref<IWindowWithPresentationSound> window_;
    Ref<model::sound::ISoundSystem> sounds_;
};

class WindowClosedOnTouchMediator final : public Mediator {
public:
    explicit WindowClosedOnTouchMediator(Inject in)
        : window_(cast<IWindow>(in.get<IWindowClosedOnTouch>())), sounds_(in) {}
    void init() override;

private:
    Ref<IWindow> window_;
    Ref<model::sound::ISoundSystem> sounds_;
};

class WindowWithAutoCloseMediator final : public Mediator {
public:
    explicit WindowWithAutoCloseMediator(Inject in) : window_(in) {}
    void init() override;

private:
    Ref<IWindowWithAutoClose> window_;
};

/// Lets the picture of a line jump up and settle again while the line comes in.
class LineWindowWithPresentationEffectMediator final : public Mediator {
public:
    explicit LineWindowWithPresentationEffectMediator(Inject in)
        : line_(in), clock_(in.named(MAIN_CLOCK)) {}
    void init() override;

protected:
    void onDestroy() override { clock_->remove(jump_.get()); }

private:
    Ref<ILineWindowWithPresentationEffect> line_;
    Ref<Clock> clock_;
    Ref<IAnimatable> jump_;
};

/// Mediators of windows that close at a tap or by themselves, and of lines with a picture, for the
/// modes in which levels are played.
class LineBehavioursConfig final : public Config {
public:
    using Config::Config;
    void configure() override {
        mediator<IWindowClosedOnTouch, WindowClosedOnTouchMediator>();
        mediator<IWindowWithAutoClose, WindowWithAutoCloseMediator>();
        mediator<ILineWindowWithPresentationEffect, LineWindowWithPresentationEffectMediator>();
    }
};

}  // namespace view
