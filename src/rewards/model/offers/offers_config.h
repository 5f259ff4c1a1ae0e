#pragma once

#include "platform/core/context.h"

namespace model::offers {

/// The catalogue of offers, and the windows that show them as cards.
class OffersConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::offers
