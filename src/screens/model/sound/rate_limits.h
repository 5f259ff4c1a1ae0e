#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "services/model/time/time.h"

namespace model::sound {

/// Lets `limit` calls pass in `intervalMs` on average, and no more than `tickLimit` in one frame.
/// What a quiet spell saves up is one interval's worth at most.
class FlowLimiter {
public:
    FlowLimiter(Ref<time::ITime> time, double intervalMs, int limit, int tickLimit);

    /// Whether a call may go ahead now; if so, it is counted.
    bool operator()();

private:
    Ref<time::ITime> time_;
    double intervalMs_;
    double costMs_;
    int tickLimit_;
    /// Each call spends a share of the time that passes. All up to this moment is spent.
    double spentUntil_;
    double tick_;
    int callsInTick_;
};

/// Hands out its resources in turn, each only after it has had its rest.
class TimeLimitedPool {
public:
    TimeLimitedPool(Ref<time::ITime> time, double restMs, const std::vector<int>& resources);

    /// Nothing while all of them rest.
    std::optional<int> take();

private:
    struct Resource {
        int id;
        double usedAt = 0;
    };

    Ref<time::ITime> time_;
    double restMs_;
    std::vector<Resource> resources_;
};

/// Keeps twenty pieces that burst together from being heard twenty times: each effect has a limit
/// of its own, and shares another with those of its channel.
class EffectLimits {
public:
    /// Tells whether its effect may be played now.
    using Test = std::function<bool()>;

    explicit EffectLimits(Ref<time::ITime> time) : time_(std::move(time)) {}
    Test makeTest(int channelId);

private:
    Ref<time::ITime> time_;
    std::map<int, std::shared_ptr<FlowLimiter>> channels_;
};

}  // namespace model::sound
