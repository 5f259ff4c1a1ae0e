#pragma once

#include <string>

#include "home/model/hidddenObject/hidden_objects.h"
#include "screens/model/tutorial/tutorial.h"
#include "screens/model/tutorialTip/advice.h"
#include "story/model/questTasksHelper/quest_task_helper.h"
#include "tutorial/model/tutorial/tutorial_handle.h"

namespace model::questTasksHelper {

/// Points at a hidden object until the player has found it.
class HiddenObjectViewTutorial final : public Command {
public:
    HiddenObjectViewTutorial(Inject in, std::string object)
        : injector_(in.injector()), step_(in), clicked_(in), object_(std::move(object)) {}
    void execute() override;

private:
    Injector& injector_;
    const Ref<tutorial::ITutorialHandle> step_;
    Ref<hidddenObject::NtfHiddenObjectClicked> clicked_;
    const std::string object_;
};

/// Tells the player to look around. With `tutorial` it shows him the very thing.
class HiddenObjectHelper final : public IQuestTaskHelper {
public:
    HiddenObjectHelper(Inject in, std::string object, bool tutorial)
        : tutorial_(in), tips_(in), object_(std::move(object)), points_(tutorial) {}

    bool available() const override { return true; }
    void execute() override;

private:
    Ref<tutorial::ITutorial> tutorial_;
    Ref<tutorialTip::IAdvice> tips_;
    const std::string object_;
    const bool points_;
};

}  // namespace model::questTasksHelper
