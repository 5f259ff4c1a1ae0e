#pragma once

#include "platform/core/context.h"

namespace model::diaryCharactersVirual {

/// Says who speaks where a line leaves the choice: "fairy_or_witch_or_spirit" and its kin.
class DiaryCharactersVirualConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::diaryCharactersVirual
