#pragma once

#include "platform/core/context.h"

namespace model::drop {

/// Rewards: how they are rolled, shown and paid.
class DropConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::drop
