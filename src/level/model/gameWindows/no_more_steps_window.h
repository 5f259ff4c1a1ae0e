#pragma once

#include "level/model/gameWindows/game_windows.h"
#include "platform/core/injector.h"

namespace model::gameWindows {

/// Each time that moves are bought in a level, the next ones come with a greater booster.
class NoMoreStepsWindow final : public INoMoreStepsWindow {
public:
    explicit NoMoreStepsWindow(Inject in) : injector_(in.injector()) {}

    Ref<IAsyncResult> requestMoreSteps(match3::GameTasksList& tasks,
                                       match3::GameStepsCounter& steps,
                                       match3::GamePowerupsManager& powerups) override;

private:
    Injector& injector_;
};

}  // namespace model::gameWindows
