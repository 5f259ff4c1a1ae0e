#pragma once

#include <cmath>

#include "screens/model/display/clounds.h"
#include "screens/view/application/application_view.h"
#include "screens/view/application/back_button_service.h"
#include "services/model/time/time.h"

namespace model::platformSystemKeys {

/// Gives the back key to the game. When nothing there wants it, the system gets the second of two
/// quick presses, which leaves the game. While clouds cover the game, only a window above them
/// hears of the key.
class ApplicationBackButtonMediator final : public Mediator {
public:
    explicit ApplicationBackButtonMediator(Inject in)
        : application_(in), view_(in), clouds_(in), time_(in), backButton_(in) {}

    void init() override {
        application_->keyPressed.add(this, [this](KeyInput& input) {
            if (input.key == Key::Back) handle(input);
        });
    }

private:
    void handle(KeyInput& input) {
        const bool clouded = !clouds_->clearStatus()->triggerValue();
        const bool heard = !clouded || view_->windowsQueue().hasWindows()->triggerValue();
        if ((heard && backButton_->backButtonClicked()) || clouded) {
            input.preventDefault();
            return;
        }
        constexpr double quickMs = 500;
        const double now = time_->ms();
        if (std::abs(now - lastUnclaimedMs_) > quickMs) input.preventDefault();
        lastUnclaimedMs_ = now;
    }

    Ref<Application> application_;
    Later<view::IApplicationView> view_;
    Later<display::IClounds> clouds_;
    Ref<time::ITime> time_;
    Ref<view::IBackButtonService> backButton_;
    double lastUnclaimedMs_ = 0;
};

class PlatformSystemKeysConfig final : public Config {
public:
    using Config::Config;
    void configure() override { mediator<view::IApplicationView, ApplicationBackButtonMediator>(); }
};

}  // namespace model::platformSystemKeys
