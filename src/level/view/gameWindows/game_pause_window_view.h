#pragma once

#include "board/model/gameStatus/game_status.h"
#include "board/notify/game/game_signals.h"
#include "platform/core/injector.h"
#include "screens/view/windows/window_roles.h"

namespace ui {
class I_game_pause_window;
}

namespace view::gameWindows {

/// How far the level has come, and three ways on: home, back to the board, once more from the
/// start. The switches for sound and full screen are at hand meanwhile.
class GamePauseWindowView final : public LayoutWindow, public IWindowWithFlags {
public:
    GamePauseWindowView(Inject in, const Ref<ui::I_game_pause_window>& clip);
    void init() override;

    void destroyWindow() override { destroy(); }
    Ref<ISet> windowFlags() override { return flags_; }

private:
    Injector& injector_;
    const Ref<ui::I_game_pause_window> clip_;
    const Ref<notify::IGameScreenRequest> level_;
    const Ref<model::gameStatus::IGameStatus> status_;
    const Ref<ISet> flags_;
};

}  // namespace view::gameWindows
