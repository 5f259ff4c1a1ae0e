#include "story/model/questTasksHelper/pet_helpers.h"

#include <ranges>

#include "platform/core/random.h"
#include "platform/core/time.h"
#include "screens/model/displayImage/just_image.h"
#include "story/model/questTasksHelper/show_in_scene.h"
#include "tutorial/model/tutorial/tutorial_handle.h"
#include "tutorial/model/tutorial/tutorial_locks.h"

namespace model::questTasksHelper {

void WishHelper::execute() {
    const char* needs[] = {"eat", "happy", "sleep"};
    const std::string need = needs[Random::shared().below(std::size(needs))];
    const auto picture = [this](const std::string& name) {
        return make<displayImage::JustImage>(loader_, "ui_tutor_" + name + ".png");
    };
    window_->display3steps(picture(need + "_1"), picture(need + "_2"), picture("wish_3"));
}

bool SofaHelper::hasSofa(const Ref<location::LocationAsset>& location) const {
    return interiors_->interiorList(location, interior::InteriorPlace::SOFA)->selectedInterior() !=
           nullptr;
}

Ref<location::LocationAsset> SofaHelper::locationWithSofa() const {
    if (hasSofa(location_->location())) return location_->location();
    for (const auto& each : locations_->list() | std::views::reverse) {
        if (hasSofa(each)) return each;
    }
    return nullptr;
}

void SofaHelper::execute() {
    constexpr double A_MOMENT_MS = 1500;
    const Ref<location::LocationAsset> found = locationWithSofa();
    location_->setLocation(found);
    tutorial_->run<tutorial::TutorialWithCallback>(tutorial::TutorialWithCallback::Guide(
        [&injector = injector_](const Ref<tutorial::ITutorialHandle>& handle) {
            tutorial::ITutorialHandle* const step = handle.get();
            step->setTarget(make<tutorial::SofaLock>());
            // The moment begins when he sees it.
            showInScene(injector, *step, "#sofa",
                        [step] { Timers::once(step, A_MOMENT_MS, [step] { step->complete(); }); });
        }));
}

}  // namespace model::questTasksHelper
