#pragma once

#include "board/model/gameStatus/game_status.h"
#include "datafiles/model/text/text_storage.h"
#include "screens/controller/show_confirm_window.h"

namespace controller {

/// Asks whether the player really wants to give the level up. The switches for sound and full
/// screen are at hand meanwhile.
class ShowLeaveGameScreenConfirmWindow final : public ShowConfirmWindow {
public:
    explicit ShowLeaveGameScreenConfirmWindow(Inject in)
        : ShowConfirmWindow(in, DEFAULT_WINDOW), status_(in), texts_(in) {}

protected:
    void beforeExecute() override;
    Ref<view::IWindow> createWindow(const Ref<ClipBinding>& clip, AssetsGroup&) override;
    void onWindowShow(view::IWindow& window) override;
    void onWindowResult(const Value& result) override;

private:
    Ref<model::gameStatus::IGameStatus> status_;
    Ref<model::text::ITextStorage> texts_;
};

}  // namespace controller
