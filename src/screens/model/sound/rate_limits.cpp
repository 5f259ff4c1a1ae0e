/*
 * Decides by the clock whether an effect may sound and which copy is free. Limiters spend passing
 * time as a budget, while the pool makes each resource rest after use. Both handle a clock that
 * was put back.
 */
#include "screens/model/sound/rate_limits.h"

#include <algorithm>

namespace model::sound {

// The budget starts empty and the current tick counts as full, so nothing passes at once.
FlowLimiter::FlowLimiter(Ref<time::ITime> time, double intervalMs, int limit, int tickLimit)
    : time_(std::move(time)),
      intervalMs_(intervalMs),
      costMs_(intervalMs / limit),
      tickLimit_(tickLimit),
      spentUntil_(time_->ms()),
      tick_(spentUntil_),
      callsInTick_(tickLimit) {}

bool FlowLimiter::operator()() {
    const double now = time_->ms();
    // A device whose clock was put back mustn't be silent until it has caught up.
    if (now < tick_) spentUntil_ = now - intervalMs_;
    if (now - spentUntil_ < costMs_) return false;
    if (now != tick_) {
        tick_ = now;
        callsInTick_ = 0;
    }
    if (callsInTick_ >= tickLimit_) return false;
    // With 2 calls in 500 ms each costs 250. After a long silence at 10000 this gives 9750, so a
    // call at 10016 passes too and gives 10000; the next must wait until 10250.
    spentUntil_ = std::max(spentUntil_, now - intervalMs_) + costMs_;
    ++callsInTick_;
    return true;
}

TimeLimitedPool::TimeLimitedPool(Ref<time::ITime> time, double restMs,
                                 const std::vector<int>& resources)
    : time_(std::move(time)), restMs_(restMs) {
    for (const int id : resources) resources_.push_back({id});
}

std::optional<int> TimeLimitedPool::take() {
    const double now = time_->ms();
    const auto rested = std::ranges::find_if(resources_, [&](const Resource& each) {
        return now - each.usedAt >= restMs_ || now < each.usedAt;
    });
    if (rested == resources_.end()) return std::nullopt;
    rested->usedAt = now;
    // The used one moves to the end, so the search starts with the one that has waited longest.
    std::rotate(rested, rested + 1, resources_.end());
    return resources_.back().id;
}

EffectLimits::Test EffectLimits::makeTest(int channelId) {
    constexpr double intervalMs = 500;
    std::shared_ptr<FlowLimiter>& channel = channels_[channelId];
    if (!channel) channel = std::make_shared<FlowLimiter>(time_, intervalMs, 6, 1);
    return [own = FlowLimiter(time_, intervalMs, 2, 1), channel]() mutable {
        // The effect's own limit is asked first and stays spent even if the channel then refuses.
        return own() && (*channel)();
    };
}

}  // namespace model::sound
