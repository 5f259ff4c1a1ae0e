#pragma once

#include "home/model/interior/interior.h"
#include "home/model/location/current_location.h"
#include "screens/model/tutorial/tutorial.h"
#include "services/model/assets/game_assets.h"
#include "story/model/questTasksHelper/quest_task_helper.h"
#include "tutorial/view/tutorial/tutorial_steps_window.h"

namespace model::questTasksHelper {

/// Shows in pictures how a wish of the pet is granted.
class WishHelper final : public IQuestTaskHelper {
public:
    explicit WishHelper(Inject in) : loader_(in), window_(in) {}

    bool available() const override { return true; }
    void execute() override;

private:
    Ref<IGameAssets> loader_;
    Ref<tutorial::ITutorialStepsWindow> window_;
};

/// Takes the player to a sofa and marks it for a moment.
class SofaHelper final : public IQuestTaskHelper {
public:
    explicit SofaHelper(Inject in)
        : injector_(in.injector()), location_(in), locations_(in), interiors_(in), tutorial_(in) {}

    /// Only when there is a sofa anywhere.
    bool available() const override { return locationWithSofa() != nullptr; }
    void execute() override;

private:
    bool hasSofa(const Ref<location::LocationAsset>& location) const;
    Ref<location::LocationAsset> locationWithSofa() const;

    Injector& injector_;
    Ref<location::ICurrentLocation> location_;
    Ref<location::LocationAssetsList> locations_;
    Ref<interior::ILocationInterior> interiors_;
    Ref<tutorial::ITutorial> tutorial_;
};

}  // namespace model::questTasksHelper
