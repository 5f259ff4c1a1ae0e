#pragma once

#include "screens/controller/show_screen_base.h"
#include "tutorial/view/welcome_screen_view.h"

namespace controller {

/// Shows the screen of the intro video. It does without the video when there is none.
class ShowWelcomeScreen final : public ShowScreenBase {
public:
    explicit ShowWelcomeScreen(Inject in) : ShowScreenBase(in) {}

protected:
    void prepareScreenGroup(ScreenResources& resources) override {
        const model::ResourceParam video("asseets/video/intro.flv", model::ResourceType::RAW);
        resources.addResource(video.withAlias("video").asOptional());
    }
    Ref<view::IScreenView> createScreen(ScreenResources& resources) override {
        return make<view::WelcomeScreenView>(
            resources.getResource<model::IRawResourceItem>("video"));
    }
};

/// Whether the player is past the welcome. Everybody is: the game begins at home.
class IsWelcomTutorialCompleted : public Guard {
public:
    bool approve() override { return true; }
};
class IsNOTWelcomTutorialCompleted final : public IsWelcomTutorialCompleted {
public:
    bool approve() override { return !IsWelcomTutorialCompleted::approve(); }
};

}  // namespace controller
