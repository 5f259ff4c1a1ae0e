/*
 * Sends registered items to their targets, with one view for each item that can fly. `apply()`
 * takes the collected items, asks once per group for targets through `NtfRequestFlyAwayTarget`,
 * and gives the views their targets in turn, along with a delay. Each view receives a suspension
 * of the handle's `landed` trigger, and the complete handlers wait for that trigger.
 */
#include "screens/module/display/flyaway/fly_away_config.h"

#include <algorithm>
#include <map>

#include "platform/core/logger.h"
#include "screens/module/display/flyaway/fly_away.h"
#include "screens/module/display/flyaway/fly_away_effect.h"
#include "utils/trigger/on_triggered.h"

namespace module::display {
namespace flyaway {
namespace {

/// The targets of one group. They take turns.
class FlyAwayTargetRequest final : public IFlyAwayTargetRequest {
public:
    explicit FlyAwayTargetRequest(std::string group) : group_(std::move(group)) {}

    const std::string& flyAwayDropTargetGroup() const override { return group_; }
    void register_(IFlyAwayTarget* target) override { targets_.push_back(target); }

    const std::vector<Ref<IFlyAwayTarget>>& targets() const { return targets_; }
    // With two targets, the turns 0, 1, 2 give the first, the second and the first again. Null
    // when nobody answered for the group.
    IFlyAwayTarget* next() {
        return targets_.empty() ? nullptr : targets_[turn_++ % targets_.size()].get();
    }

private:
    const std::string group_;
    std::vector<Ref<IFlyAwayTarget>> targets_;
    size_t turn_ = 0;
};

class FlyAwayHandle final : public IFlyAwayHandle {
public:
    void addCompleteHandler(Object* owner, std::function<void()> handler) override {
        onTriggered(owner, landed, std::move(handler));
    }

    /// Each flight holds it.
    const Ref<SuspendedTrigger> landed = make<SuspendedTrigger>();
};

class FlyAway final : public IFlyAway {
public:
    explicit FlyAway(Inject in) : requestTargets_(in), logger_(in) {}

    void register_(IFlyAwayItem* item) override { items_.push_back(item); }

    Ref<IFlyAwayHandle> apply(double maxSpread, Easing easing) override {
        // Taken out as a whole, so items registered from now on belong to the next flight.
        const std::vector<Ref<IFlyAwayItem>> items = std::exchange(items_, {});
        std::map<std::string, Ref<FlyAwayTargetRequest>> groups;
        for (const Ref<IFlyAwayItem>& item : items) {
            const std::string group = item->flyAwayDropTargetGroup();
            if (!groups.contains(group)) groups[group] = findTargets(group);
        }

        const auto count = static_cast<double>(items.size());
        // With the default maximum, three items spread over min(2, 0.75) = 0.75 seconds and twenty
        // over min(2, 5) = 2.
        const double spread = std::min(maxSpread, count * SECONDS_APART);
        const auto handle = make<FlyAwayHandle>();
        // The last one lies on top of the heap, and so it leaves first.
        for (size_t turn = 0; turn < items.size(); ++turn) {
            const Ref<IFlyAwayItem>& item = items[items.size() - 1 - turn];
            IFlyAwayTarget* target = groups.at(item->flyAwayDropTargetGroup())->next();
            if (!FlyAwayEffectView::canFly(*item)) continue;
            // The share stays below 1: four items with linear easing and a spread of 1 leave at 0,
            // 0.25, 0.5 and 0.75. `count` can't be zero inside the loop.
            const double delay = easing(static_cast<double>(turn) / count) * spread;
            const auto view =
                make<FlyAwayEffectView>(item, target, delay, handle->landed->suspend(this));
        }
        return handle;
    }

private:
    static constexpr double SECONDS_APART = 0.25;

    Ref<FlyAwayTargetRequest> findTargets(const std::string& group) const {
        const auto request = make<FlyAwayTargetRequest>(group);
        requestTargets_->call(*request);
        // This list serves the log line; the flight uses the request itself.
        const auto found = make<ValueList>();
        for (const Ref<IFlyAwayTarget>& each : request->targets()) found->items.push_back(each);
        logger_->debug("Для группы {0} найдено {1} целей: {2}",
                       {group, static_cast<int>(found->items.size()), found});
        return request;
    }

    const Ref<NtfRequestFlyAwayTarget> requestTargets_;
    const Ref<ILogger> logger_;
    std::vector<Ref<IFlyAwayItem>> items_;
};

}  // namespace
}  // namespace flyaway

void FlyAwayConfig::configure() {
    using namespace flyaway;
    injector().ensure<NtfRequestFlyAwayTarget>();
    // A type rather than a singleton, as `items_` has to collect for one user alone.
    map<IFlyAway>().toType<FlyAway>();
    mediator<FlyAwayEffectView, FlyAwayEffectMediator>();
}

}  // namespace module::display
