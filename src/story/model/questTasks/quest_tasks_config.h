#pragma once

#include "platform/core/context.h"
#include "utils/package.h"

namespace model::questTasks {

/// The kinds of task, by the `type` that the quest file gives them.
class QuestTasksConfig final : public Config {
public:
    using Config::Config;
    void configure() override;

private:
    template <class Task>
    void kind(const char* type);
};

}  // namespace model::questTasks
