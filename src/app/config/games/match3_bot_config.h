#pragma once

#include "platform/core/context.h"

namespace config {

/// The bot in the editor, with its two windows and its files.
class Match3BotConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace config
