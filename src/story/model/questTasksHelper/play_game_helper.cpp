#include "story/model/questTasksHelper/play_game_helper.h"

#include "level/view/gameWindows/game_enter_window_view.h"

namespace model::questTasksHelper {

void PlayGameHelper::execute() {
    stopWaiting();
    if (!advice_.empty()) {
        using view::gameWindows::GameEnterWindowView;
        refusal_ = refused_->add(this, [this] { stopWaiting(); });
        window_ = windows_->onCatch<GameEnterWindowView>(this, [this](GameEnterWindowView&) {
            refusal_.remove();
            tips_->advise(advice_);
        });
    }
    play_->call(nullptr, nullptr);
}

void PlayGameHelper::stopWaiting() {
    refusal_.remove();
    if (window_) std::exchange(window_, nullptr)->release();
}

}  // namespace model::questTasksHelper
