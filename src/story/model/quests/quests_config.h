/*
 * Declares the config through which the context learns about quests.
 */
#pragma once

#include "platform/core/context.h"
#include "utils/package.h"

namespace model::quests {

class QuestsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::quests
