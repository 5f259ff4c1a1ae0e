#pragma once

#include <utility>

#include "rewards/model/drop/drop_source_info.h"
#include "services/model/events/game_events.h"
#include "utils/subscribe/subscribe_value.h"

namespace model::drop {

/// A reward that the drop window has just shown. Whoever subscribes keeps the window on it; when he
/// leaves, the window goes on by itself.
class DropViewedResult final : public ISubscriptional {
public:
    explicit DropViewedResult(Ref<IDropSourceInfo> info) : info_(std::move(info)) {}

    const Ref<IDropSourceInfo>& dropInfo() const { return info_; }
    /// True while nobody holds it.
    const Ref<SuspendedTrigger>& suspender() const { return suspender_; }

    void subscribe(const Value&) override {
        if (!subscription_) subscription_ = suspender_->suspend(this);
    }
    void unsubscribe(const Value&) override {
        if (subscription_) std::exchange(subscription_, nullptr)->release();
    }

private:
    const Ref<IDropSourceInfo> info_;
    const Ref<SuspendedTrigger> suspender_ = make<SuspendedTrigger>();
    Ref<ISuspended> subscription_;
};
using IDropViewedResult = DropViewedResult;
class NtfDropItemViewed final : public Notice<IDropViewedResult&> {};

/// Tells the story and the tutorial of each reward that is shown, by its name. Meanwhile the
/// container has the viewed result as the `ISubscriptional`.
class DropEvents final : public virtual Object {
public:
    static constexpr const char* EVENTS[] = {"DropViewed"};

    explicit DropEvents(Inject in)
        : injector_(in.injector()), viewed_(in), event_(in.named(EVENTS[0])) {}
    void init() override;

private:
    Injector& injector_;
    Ref<NtfDropItemViewed> viewed_;
    Ref<events::IGameEventSignal> event_;
};

}  // namespace model::drop
