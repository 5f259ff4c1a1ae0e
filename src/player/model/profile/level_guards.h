#pragma once

#include "board/screen/game_view.h"
#include "match3/tasks/game_tasks_list.h"
#include "platform/core/context.h"

// Guards for commands that reward or fine the player when a screen goes. Only the screen of a level
// has goals, so `IsMath3Screen` is asked first.

namespace model::profile {

class IsMath3Screen final : public Guard {
public:
    explicit IsMath3Screen(Inject in) : screen_(in) {}
    bool approve() override { return cast<view::games::GameView>(screen_) != nullptr; }

private:
    Ref<view::IScreenView> screen_;
};

class IsGameWinned : public Guard {
public:
    explicit IsGameWinned(Inject in) : tasks_(in) {}
    bool approve() override { return tasks_->isCompleted(); }

private:
    Ref<match3::IGameTasksList> tasks_;
};

class IsGameFault final : public IsGameWinned {
public:
    using IsGameWinned::IsGameWinned;
    bool approve() override { return !IsGameWinned::approve(); }
};

}  // namespace model::profile
