#pragma once

#include <functional>

#include "board/model/gameStatus/game_status.h"
#include "platform/core/injector.h"

namespace view::games {

/// Lays a band across the screen that says how the level went. It goes by itself or at a touch,
/// and then `onClosed` is called.
void showResultLine(Injector& injector, const model::gameStatus::GameResult& result,
                    std::function<void()> onClosed);

}  // namespace view::games
