#include "story/model/questTasksHelper/location_helpers.h"

#include "data/dialogs.h"
#include "home/view/location/locked_location_window_view.h"
#include "platform/core/time.h"
#include "story/model/diary/dialog_assets.h"
#include "tutorial/model/tutorial/tutorial_locks.h"
#include "utils/trigger/on_triggered.h"

namespace model::questTasksHelper {

// ---- At home.

void HomeLocationHelper::execute() {
    friends_->setCurrentFriend(nullptr);
    // The change of the scene begins with the next turn.
    Timers::once(this, 0, [this] {
        onTriggered(this,
                    allTrue(screens_->getTrigger("home"), clouds_->clearStatus(),
                            notTrue(view_->windowsQueue().hasWindows())),
                    [helper = helper_] { helper->execute(); });
    });
}

bool LocationHelper::available() const {
    return world_->location() != location_ && world_->getStatus(location_)->opened();
}

void LocationHelper::execute() {
    world_->setLocation(location_);
    if (dialog_.empty()) return;
    injector_.get<diary::DialogAssetsList>()->getAsset(dialog_)->build(true, true)->show();
}

// ---- On the map.

void GotoTravelViewTutorial::execute() {
    travel_->call();
    const Ref<ITrigger> there = screens_->getTriggerWithFilter(
        [](view::IScreenView* screen) { return screen && screen->screenName() == "travel"; });
    onTriggered(nullptr, there, [step = step_, guide = guide_] { guide(step); });
}

ReachLocationHelper::ReachLocationHelper(Inject in, Ref<LocationAsset> location, Lacks reason)
    : injector_(in.injector()),
      world_(in),
      level_(in.named("level")),
      tutorial_(in),
      windows_(in),
      location_(std::move(location)),
      reason_(reason) {}

bool ReachLocationHelper::available() const {
    if (reason_ == Lacks::Level) return level_->value() < location_->unlockLevel;
    const auto status = world_->getStatus(location_);
    return reason_ == Lacks::Coins ? !status->unlocked() : status->unlocked() && !status->opened();
}

void ReachLocationHelper::execute() {
    tutorial_->run<GotoTravelViewTutorial>(GotoTravelViewTutorial::Guide(
        [self = Ref(this)](const Ref<tutorial::ITutorialHandle>& step) {
            if (self->reason_ == Lacks::Time) return step->complete();
            self->point(step);
        }));
}

void ReachLocationHelper::point(const Ref<tutorial::ITutorialHandle>& step) {
    step->setTarget(tutorial::TypeAndNameLock::of<Button>(location_->name()));
    // Not for a window that he opens when the step is long over.
    using Window = view::LockedLocationWindowView;
    windows_->onCatch<Window>(step.get(), [self = Ref(this), step = step.get()](Window&) {
        step->complete();
        if (self->reason_ != Lacks::Level) return;
        self->injector_.get<diary::IDialogs>()
            ->dialog(data::Dialogs::Not_enough_location_level, true)
            ->onScreen("travel")
            ->show();
    });
}

}  // namespace model::questTasksHelper
