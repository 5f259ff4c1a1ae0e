#include "story/model/questTasksHelper/hidden_object_helper.h"

#include "data/dialogs.h"
#include "home/assets/ui/hidden_object.h"
#include "story/model/questTasksHelper/show_in_scene.h"
#include "tutorial/model/tutorial/tutorial_locks.h"

namespace model::questTasksHelper {

void HiddenObjectViewTutorial::execute() {
    step_->setTarget(tutorial::TypeAndNameLock::of<::assets::HiddenObject>(object_));
    showInScene(injector_, *step_, object_);
    clicked_->add(step_.get(),
                  [step = step_.get(), object = object_](const auto&, const std::string& found) {
                      if (found == object) step->complete();
                  });
}

void HiddenObjectHelper::execute() {
    tips_->advise(data::Dialogs::Hint_hidden_object);
    if (points_) tutorial_->run<HiddenObjectViewTutorial>(object_);
}

}  // namespace model::questTasksHelper
