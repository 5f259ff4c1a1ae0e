#pragma once

#include <string>

#include "screens/model/windows/window_catcher.h"
#include "screens/utils/display/scroll_view.h"
#include "tutorial/model/tutorial/tutorial_handle.h"

// What leads a new player through his first hour at home.

namespace model::quests {
class IQuest;
}

namespace model::tutorial {

/// Shows a place from its sky down to its ground, says something about it, and goes on into the
/// first level.
class StartLocationPresentation final : public Command {
public:
    StartLocationPresentation(Inject in, std::string dialog, bool enterGame);
    void execute() override;

private:
    void present(const Ref<IScrollHandle>& scroll);
    void speak();

    Injector& injector_;
    const Ref<ITutorialHandle> handle_;
    const std::string dialog_;
    const bool enterGame_;
};

/// Points at the events button while it stands for a quest, until its window is open. `forcedClose`
/// then leaves the player nothing but the window's big button.
class ShowEventIcon final : public Command {
public:
    ShowEventIcon(Inject in, std::string quest, bool forcedClose);
    void execute() override;

private:
    void pointAtButton();

    Injector& injector_;
    const Ref<ITutorialHandle> handle_;
    const Ref<windows::IWindowCatcher> windows_;
    const std::string name_;
    const bool forcedClose_;
    Ref<quests::IQuest> quest_;
};

/// Points at the play button, and then at that of the window before the level, if there is one.
class ShowGameButton final : public Command {
public:
    explicit ShowGameButton(Inject in) : injector_(in.injector()), handle_(in), windows_(in) {}
    void execute() override;

private:
    Injector& injector_;
    const Ref<ITutorialHandle> handle_;
    const Ref<windows::IWindowCatcher> windows_;
};

/// Takes the player to the first open task of a quest, as its window would.
class RunQuestHelper final : public Command {
public:
    RunQuestHelper(Inject in, std::string quest)
        : injector_(in.injector()), handle_(in), name_(std::move(quest)) {}
    void execute() override;

private:
    Injector& injector_;
    const Ref<ITutorialHandle> handle_;
    const std::string name_;
};

/// Points at the power of the place, until the player has asked about it.
class ShowEnergy final : public Command {
public:
    explicit ShowEnergy(Inject in) : handle_(in), windows_(in) {}
    void execute() override;

private:
    const Ref<ITutorialHandle> handle_;
    const Ref<windows::IWindowCatcher> windows_;
};

}  // namespace model::tutorial
