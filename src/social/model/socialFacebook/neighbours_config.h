#pragma once

#include "platform/core/context.h"

namespace model::socialFacebook {

/// Who plays alone has neighbours in place of a social network.
class NeighboursConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::socialFacebook
