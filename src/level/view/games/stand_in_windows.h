#pragma once

#include "platform/core/context.h"

namespace view::games {

/// The least that keeps the road of a level open: no start window, no offer, no reward window.
class StandInWindowsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace view::games
