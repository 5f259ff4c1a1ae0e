/*
 * Makes the lines that cross the board and the banner for a lost or left level. Both classes keep
 * just a reference to the injector and use it at each call, so it must outlive them.
 */
#pragma once

#include "level/model/gameWindows/game_windows.h"
#include "platform/core/injector.h"

namespace model::gameWindows {

class GameLines final : public IGameLines {
public:
    explicit GameLines(Inject in) : injector_(in.injector()) {}

    Ref<view::IWindow> createTasksLine() override;
    Ref<view::IWindow> createShuffleLine() override;
    Ref<view::IWindow> createWinnerLine() override;

private:
    Injector& injector_;
};

class GameFaultWindow final : public IGameFaultWindow {
public:
    explicit GameFaultWindow(Inject in) : injector_(in.injector()) {}
    Ref<view::IOfferHandle> display(bool lifeLost) override;

private:
    Injector& injector_;
};

}  // namespace model::gameWindows
