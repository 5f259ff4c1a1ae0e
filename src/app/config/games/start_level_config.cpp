#include "app/config/games/start_level_config.h"

#include "board/notify/game/game_signals.h"
#include "level/model/gameLevels/game_levels.h"
#include "screens/view/application/notify.h"

namespace config {

void StartLevelConfig::configure() {
    Injector& injector = context_->injector();
    injector.ensure<view::NtfRequestHomeScreen>();
    // Of two screens that are asked for at once, the first one is shown.
    injector.get<view::NtfRequestHomeScreen>()->addOnce(context_, [&injector, index = index_] {
        injector.get<notify::NtfRequestGameScreen>()->callLevel(
            injector.get<model::gameLevels::IGameLevels>()->mainSequence(), index);
    });
}

}  // namespace config
