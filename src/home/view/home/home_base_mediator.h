#pragma once

#include <vector>

#include "board/notify/game/game_signals.h"
#include "home/view/home/home_view.h"
#include "player/model/flags/flags.h"
#include "screens/module/display/flyaway/fly_away_item.h"
#include "screens/view/windows/settings/settings.h"
#include "social/model/friends/friends.h"

namespace model::tutorial {
class ITutorial;
}

namespace view {

class ScreenWorkingStatus;

/// Answers the home screen's own buttons, and lets the panels at its sides make way for what needs
/// the player's eyes.
class HomeBaseMediator final : public Mediator, public module::display::flyaway::IFlyAwayTarget {
public:
    explicit HomeBaseMediator(Inject in);
    void init() override;

    /// Things of the group "play" fly to the play button.
    DisplayObject* getFlyAwayDisplayObjectTarget(const std::string& group) override;
    void flyAwayItemReceived(const std::string&) override {}

protected:
    void onDestroy() override;

private:
    void present(assets::PresentationGroup& panel, const Point& hidden, const Point& shown);
    bool wantsPanels() const;
    void updatePanels();
    void letPlayButtonShine();

    Injector& injector_;
    Ref<HomeBaseView> view_;
    Ref<ApplicationView> application_;
    Ref<ScreenWorkingStatus> working_;
    Ref<model::flags::IFlag> foodBoardActive_;
    Ref<model::friends::IFriends> friends_;
    Ref<model::tutorial::ITutorial> tutorial_;
    Ref<IActiveClock> clock_;
    Ref<notify::NtfGameButtonClicked> play_;
    Ref<ISettingsWindow> settings_;
    Ref<module::display::flyaway::NtfRequestFlyAwayTarget> targets_;

    std::vector<Ref<IPresentation>> panels_;
};

}  // namespace view
