#pragma once

#include "platform/core/context.h"

namespace model::dropModf {

/// The modifiers "limit" and "colldown", and the curves that limits name.
class DropModfConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::dropModf
