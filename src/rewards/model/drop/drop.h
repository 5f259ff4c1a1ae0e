#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "rewards/model/drop/drop_source.h"
#include "utils/async/async_result.h"
#include "utils/trigger/trigger.h"

namespace model::drop {

/// One reward of a result. It is paid at once, unless somebody holds it: the drop window does,
/// until its picture has landed.
class DropItem final : public ISuspendable {
public:
    explicit DropItem(Ref<IDropSourceInfo> info) : info_(std::move(info)) {}

    /// Null once it is paid.
    const Ref<IDropSourceInfo>& info() const { return info_; }
    Ref<ISuspended> suspend(Object* owner) override;
    bool held() const { return !free_->triggerValue(); }

    /// Pays now, or when the last hold is released.
    void apply(const EventContext& context);

private:
    friend class Drop;

    Ref<IDropSourceInfo> info_;
    const Ref<SuspendedTrigger> free_ = make<SuspendedTrigger>();
};
using IDropItem = DropItem;

/// What has dropped on one occasion, in the order in which it did.
class IDropResult : public virtual Object {
public:
    /// May be null.
    const Ref<IDropRequestGroup>& group() const { return group_; }
    const std::vector<Ref<IDropItem>>& dropItems() const { return items_; }
    /// A result is complete from the start.
    void addCompleteHandler(const std::function<void(IDropResult&)>& handler) { handler(*this); }

    std::string toString() const override;

protected:
    explicit IDropResult(Ref<IDropRequestGroup> group) : group_(std::move(group)) {}
    void append(const DropInfos& infos);

private:
    const Ref<IDropRequestGroup> group_;
    std::vector<Ref<IDropItem>> items_;
};

/// Sent before the result is paid, so that its items can be held.
class NtfDropHappened final : public Notice<IDropResult&> {};

/// A drop window, for whoever opened it.
class IDropWindowHandle : public virtual Object {
public:
    /// Succeeds when everything has landed, and so is paid.
    virtual Ref<IAsyncResult> dropEffectComplete() const = 0;
    /// Succeeds earlier: when the player has seen the last reward.
    virtual Ref<IAsyncResult> windowResult() const = 0;
};

/// Every reward that is rolled, or shown as a gift, goes through here. What was won is the player's
/// from that moment: it is paid when its picture lands or, should the game end before, at the next
/// start. A group may be null.
class IDrop : public virtual Object {
public:
    // ---- Drops whose window waits until nothing else goes on at home.

    /// Rolls what the modules offer for the occasion.
    Ref<IDropResult> createDrop(const Ref<IDropRequestGroup>& group) {
        return createDropResult(group, {});
    }
    /// Rolls the caller's own sources, and then what the modules offer for the occasion.
    virtual Ref<IDropResult> createDropResult(const Ref<IDropRequestGroup>& group,
                                              const DropSources& sources) = 0;
    /// Rolls these sources alone.
    virtual Ref<IDropResult> createDropContextResult(const Ref<IDropRequestGroup>& group,
                                                     const EventContext& context,
                                                     const DropSources& sources) = 0;
    /// Drops all of `infos`, without a roll.
    virtual void displayDrop(const Ref<IDropRequestGroup>& group, const DropInfos& infos) = 0;

    // ---- Rewards that are shown at a moment of the caller's choosing.

    /// Opens the window now, on any screen, with all of them, important or not.
    virtual Ref<IDropWindowHandle> displayDropWindow(const EventContext& context,
                                                     const DropInfos& infos) = 0;
    /// For rewards that are earned now and shown later: call it in the transaction that earns them,
    /// and show or apply what it returns in their place. Each of those pays once.
    virtual DropInfos promise(const EventContext& context, const DropInfos& infos) = 0;
};

/// Gives without showing, and can't roll.
class SilenceDrop final : public IDrop {
public:
    Ref<IDropResult> createDropResult(const Ref<IDropRequestGroup>&, const DropSources&) override;
    Ref<IDropResult> createDropContextResult(const Ref<IDropRequestGroup>&, const EventContext&,
                                             const DropSources&) override;
    void displayDrop(const Ref<IDropRequestGroup>& group, const DropInfos& infos) override;
    Ref<IDropWindowHandle> displayDropWindow(const EventContext& context,
                                             const DropInfos& infos) override;
    DropInfos promise(const EventContext&, const DropInfos& infos) override { return infos; }
};

/// Why the player got something: it dropped.
class DropContext final : public journal::IEventContext {
public:
    explicit DropContext(const Ref<IDropRequestGroup>& group)
        : IEventContext("drop",
                        {{"group", group ? Value(group->dropGroupName()) : Value(nullptr)}}) {}
};

}  // namespace model::drop
