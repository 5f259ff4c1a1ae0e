#pragma once

#include <map>
#include <string>
#include <vector>

#include "player/model/profile/profile.h"
#include "screens/module/display/flyaway/fly_away_item.h"
#include "screens/view/effects/presentation.h"
#include "screens/view/effects/track_effects.h"
#include "screens/view/profile/profile_progress_view.h"

namespace model::tutorial {
class ITutorial;
}

namespace view {

class ApplicationView;
class ScreenWorkingStatus;

/// The top panels of a screen: they show the player's nuts and crystals, catch those that fly to
/// them, and make way for every window that doesn't ask for them, unless a lesson does.
class ProfileProgressMediator final : public Mediator,
                                      public module::display::flyaway::IFlyAwayTarget {
public:
    explicit ProfileProgressMediator(Inject in);
    void init() override;

    DisplayObject* getFlyAwayDisplayObjectTarget(const std::string& group) override;
    void flyAwayItemReceived(const std::string& group) override;

private:
    struct Counter {
        Ref<DisplayObject> icon;
        Ref<TrackEffect> bounce;
    };

    void showCoins(model::profile::Currency* currency, assets::ITextField& text, Button& icon);
    void present(assets::PresentationGroup& panel, const Point& hidden, const Point& shown);
    const Counter& counterOf(const std::string& group) const;
    bool wanted() const;
    void update();

    Injector& injector_;
    Ref<IProfileProgressView> view_;
    Ref<ApplicationView> application_;
    Ref<model::profile::IProfile> profile_;
    Ref<model::flags::IFlag> foodBoardActive_;
    Ref<ScreenWorkingStatus> working_;
    Ref<model::tutorial::ITutorial> tutorial_;
    Ref<IActiveClock> clock_;

    /// The counters by the groups of things that fly to them.
    std::map<std::string, Counter> counters_;
    std::vector<Ref<IPresentation>> presentations_;
};

}  // namespace view
