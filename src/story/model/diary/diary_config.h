#pragma once

#include "platform/core/context.h"

namespace model::diary {

/// Dialogs, their cast and the diaries.
class DiaryConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::diary
