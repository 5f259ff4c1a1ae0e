#pragma once

#include <functional>
#include <tuple>
#include <utility>
#include <vector>

#include "utils/trigger/trigger.h"

namespace utils {

/// Makes triggers out of a question about the owner's state. The owner asks it anew for all of them
/// with `update()` whenever that state may have changed.
template <class... Args>
class TriggersProvider final : public virtual Object {
public:
    explicit TriggersProvider(std::function<bool(Args...)> status) : status_(std::move(status)) {}

    /// A new trigger each time. It is kept up to date for as long as somebody holds it.
    Ref<ITrigger> getTrigger(Args... args) {
        std::erase_if(made_, [](const auto& each) { return !each.first; });
        const Ref<Trigger> trigger = make<Trigger>(status_(args...));
        made_.push_back({trigger, std::tuple(std::move(args)...)});
        return trigger;
    }
    void update() {
        for (const auto& [made, args] : std::vector(made_)) {
            if (made) made->setTriggerValue(std::apply(status_, args));
        }
    }

private:
    std::function<bool(Args...)> status_;
    std::vector<std::pair<Weak<Trigger>, std::tuple<Args...>>> made_;
};

}  // namespace utils
