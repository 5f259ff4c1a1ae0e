#pragma once

#include <functional>
#include <string>

#include "home/model/location/current_location.h"
#include "home/view/travel/notify.h"
#include "platform/core/context.h"
#include "player/model/profile/property_scale.h"
#include "screens/model/display/clounds.h"
#include "screens/model/tutorial/tutorial.h"
#include "screens/model/windows/window_catcher.h"
#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "story/model/questTasksHelper/quest_task_helper.h"
#include "tutorial/model/tutorial/tutorial_handle.h"

// Take the player to a place, or to what it takes to get there.

namespace model::questTasksHelper {

using location::LocationAsset;

/// Another helper, which works only at home: the player leaves his friends first.
class HomeLocationHelper final : public IQuestTaskHelper {
public:
    HomeLocationHelper(Inject in, Ref<IQuestTaskHelper> helper)
        : friends_(in), view_(in), clouds_(in), screens_(in), helper_(std::move(helper)) {}

    bool available() const override { return helper_->available(); }
    void execute() override;
    std::string toString() const override {
        return "HomeLocationHelper(" + helper_->toString() + ")";
    }

private:
    Ref<friends::IFriends> friends_;
    Ref<view::IApplicationView> view_;
    Ref<display::IClounds> clouds_;
    Ref<view::IActiveScreenTriggerFabric> screens_;
    const Ref<IQuestTaskHelper> helper_;
};

/// Goes to a place that is open.
class LocationHelper final : public IQuestTaskHelper {
public:
    /// `dialog` is shown on arrival; empty for none.
    LocationHelper(Inject in, Ref<LocationAsset> location, std::string dialog = {})
        : injector_(in.injector()),
          world_(in),
          location_(std::move(location)),
          dialog_(std::move(dialog)) {}

    bool available() const override;
    void execute() override;

private:
    Injector& injector_;
    Ref<location::ICurrentLocation> world_;
    const Ref<LocationAsset> location_;
    const std::string dialog_;
};

/// Opens the map when the place isn't open yet.
class TravelScreenHelper final : public IQuestTaskHelper {
public:
    TravelScreenHelper(Inject in, Ref<LocationAsset> location)
        : world_(in), travel_(in), location_(std::move(location)) {}

    bool available() const override { return !world_->getStatus(location_)->opened(); }
    void execute() override { travel_->call(); }

private:
    Ref<location::ICurrentLocation> world_;
    Ref<view::NtfRequestTravelWindow> travel_;
    const Ref<LocationAsset> location_;
};

/// Brings the map up, as a step of the tutorial, and leaves the rest of the step to a function.
class GotoTravelViewTutorial final : public Command {
public:
    using Guide = std::function<void(const Ref<tutorial::ITutorialHandle>&)>;

    GotoTravelViewTutorial(Inject in, Guide guide)
        : step_(in), travel_(in), screens_(in), guide_(std::move(guide)) {}
    void execute() override;

private:
    const Ref<tutorial::ITutorialHandle> step_;
    Ref<view::NtfRequestTravelWindow> travel_;
    Ref<view::IActiveScreenTriggerFabric> screens_;
    const Guide guide_;
};

/// Points at a place on the map, for one of the reasons why it isn't open.
class ReachLocationHelper final : public IQuestTaskHelper {
public:
    enum class Lacks {
        /// The player has to win more levels: he is told so.
        Level,
        /// He can pay for it, or has to collect first.
        Coins,
        /// It only takes time.
        Time
    };

    ReachLocationHelper(Inject in, Ref<LocationAsset> location, Lacks reason);

    bool available() const override;
    void execute() override;

private:
    void point(const Ref<tutorial::ITutorialHandle>& step);

    Injector& injector_;
    Ref<location::ICurrentLocation> world_;
    Ref<profile::IProfilePropertyScale> level_;
    Ref<tutorial::ITutorial> tutorial_;
    Ref<windows::IWindowCatcher> windows_;
    const Ref<LocationAsset> location_;
    const Lacks reason_;
};

}  // namespace model::questTasksHelper
