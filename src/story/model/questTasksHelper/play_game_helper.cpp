#include "story/model/questTasksHelper/play_game_helper.h"

namespace model::questTasksHelper {

void PlayGameHelper::execute() {
    stopWaiting();
    if (advice_) {
        refusal_ = refused_->add(this, [this] { stopWaiting(); });
        window_ = windows_->onCatch<view::LayoutWindow>(this, [this](view::LayoutWindow&) {
            refusal_.remove();
            tips_->tell(*advice_);
        });
    }
    play_->call(nullptr, nullptr);
}

void PlayGameHelper::stopWaiting() {
    refusal_.remove();
    if (window_) std::exchange(window_, nullptr)->release();
}

}  // namespace model::questTasksHelper
