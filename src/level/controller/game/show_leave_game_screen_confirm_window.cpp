#include "level/controller/game/show_leave_game_screen_confirm_window.h"

#include "screens/view/panels/fullscreen_button.h"
#include "screens/view/panels/sound_controls.h"
#include "screens/view/windows/confirm_window.h"
#include "screens/view/windows/window_roles.h"
#include "utils/flags/flag_set.h"

namespace controller {
namespace {

using view::WindowResult;

class LeaveWindowView final : public view::ConfirmWindowView, public view::IWindowWithFlags {
public:
    explicit LeaveWindowView(Ref<ClipBinding> clip)
        : ConfirmWindowView(std::move(clip),
                            {WindowResult::SUCCESS, WindowResult::DISCARD, WindowResult::CLOSE}) {}

    Ref<ISet> windowFlags() override { return flags_; }

private:
    Ref<ISet> flags_ =
        make<Set>(classOf<view::ISoundControlsView>(), classOf<view::IFullscreenButtonSlide>());
};

}  // namespace

void ShowLeaveGameScreenConfirmWindow::beforeExecute() {
    if (status_->isGameCompleted()->triggerValue()) cancel();
}

Ref<view::IWindow> ShowLeaveGameScreenConfirmWindow::createWindow(const Ref<ClipBinding>& clip,
                                                                  AssetsGroup&) {
    const auto window = make<LeaveWindowView>(clip);
    window->message()->setLocalizableText(
        texts_->getText("text", {"game_leave_window", "message"}));
    return window;
}

/// The board plays on behind it, and may bring the level to its end.
void ShowLeaveGameScreenConfirmWindow::onWindowShow(view::IWindow& window) {
    onTriggered(&window, status_->isGameCompleted(), [&window] { window.close(); });
}

void ShowLeaveGameScreenConfirmWindow::onWindowResult(const Value& result) {
    if (result == WindowResult::SUCCESS) status_->leaveGame();
}

}  // namespace controller
