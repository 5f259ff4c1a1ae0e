/*
 * Declares a confirm window command that holds the game status, so that it can check for
 * completion before the window opens and go on watching while it is shown.
 */
#pragma once

#include "board/model/gameStatus/game_status.h"
#include "screens/controller/show_confirm_window.h"

namespace controller {

/// Opens the pause window, unless the level is over.
class ShowLeaveGameScreenConfirmWindow final : public ShowConfirmWindow {
public:
    explicit ShowLeaveGameScreenConfirmWindow(Inject in) : ShowConfirmWindow(in), status_(in) {}

protected:
    void beforeExecute() override;
    Ref<view::IWindow> createWindow(const Ref<ClipBinding>&, AssetsGroup&) override;
    void onWindowShow(view::IWindow& window) override;

private:
    Ref<model::gameStatus::IGameStatus> status_;
};

}  // namespace controller
