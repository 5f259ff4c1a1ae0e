#pragma once

#include <algorithm>
#include <vector>

#include "story/model/questTasksHelper/quest_task_helper.h"

namespace model::questTasksHelper {

/// Several ways to help, of which the first that can help does.
class HelperSequence final : public IQuestTaskHelper {
public:
    template <class... Helpers>
    explicit HelperSequence(const Ref<Helpers>&... helpers) : helpers_{helpers...} {}

    bool available() const override { return first() != helpers_.end(); }
    void execute() override {
        if (const auto found = first(); found != helpers_.end()) (*found)->execute();
    }

private:
    std::vector<Ref<IQuestTaskHelper>>::const_iterator first() const {
        return std::ranges::find_if(helpers_, &IQuestTaskHelper::available);
    }

    const std::vector<Ref<IQuestTaskHelper>> helpers_;
};

}  // namespace model::questTasksHelper
