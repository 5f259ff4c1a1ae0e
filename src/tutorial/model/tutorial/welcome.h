#pragma once

#include "pet/model/character/character_info.h"
#include "screens/model/video/display_video.h"
#include "screens/view/application/notify.h"
#include "tutorial/model/tutorial/tutorial_handle.h"
#include "tutorial/view/welcome_screen_view.h"

namespace model::tutorial {

/// Plays the intro film, if the build has one, gives the pet its name and takes the player home.
class StartWelcomeTutorial final : public Command {
public:
    StartWelcomeTutorial(Inject in, Ref<IRawResourceItem> film)
        : handle_(in), films_(in), pet_(in), goHome_(in), film_(std::move(film)) {}
    void execute() override;

private:
    void finish();

    const Ref<ITutorialHandle> handle_;
    const Ref<video::IDisplayVideo> films_;
    const Ref<character::ICharacterInfo> pet_;
    const Ref<view::NtfRequestHomeScreen> goHome_;
    const Ref<IRawResourceItem> film_;
};

/// Begins that step when the welcome screen is there.
class WelcomeScreenMediator final : public Mediator {
public:
    explicit WelcomeScreenMediator(Inject in) : view_(in), tutorial_(in) {}
    void init() override { tutorial_->run<StartWelcomeTutorial>(view_->videoResource()); }

private:
    const Ref<view::WelcomeScreenView> view_;
    const Ref<ITutorial> tutorial_;
};

}  // namespace model::tutorial
