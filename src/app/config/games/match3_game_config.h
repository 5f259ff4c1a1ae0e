#pragma once

#include "platform/core/context.h"

namespace config {

/// The signals of a board, and the chance that fills it: for the game and for the level editor.
class Match3Config : public Config {
public:
    using Config::Config;
    void configure() override;
};

/// Playing levels: opening one, its screen, its start and its end. What lives for a single level is
/// mapped when that is opened, see `controller::OpenGame`.
class Match3GameConfig final : public Match3Config {
public:
    using Match3Config::Match3Config;
    void configure() override;
};

}  // namespace config
