#pragma once

#include "app/config/games/match3_game_config.h"

namespace config {

/// Making levels instead of playing them: the editor's screen, its files and its windows.
class Match3EditorConfig final : public Match3Config {
public:
    using Match3Config::Match3Config;
    void configure() override;
};

}  // namespace config
