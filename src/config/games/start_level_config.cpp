#include "config/games/start_level_config.h"

#include "model/gameLevels/game_levels.h"
#include "notify/game/game_signals.h"
#include "view/notify.h"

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
