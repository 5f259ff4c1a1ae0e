#pragma once

#include <cstddef>
#include <functional>
#include <utility>
#include <vector>

#include "utils/collections/list_view.h"
#include "utils/trigger/trigger_handler.h"
#include "utils/trigger/viewed_trigger.h"
#include "utils/workflow/suspendable.h"

namespace utils {

using ItemHandler = std::function<void(IListView& list, const Value& item, int index)>;

/// Any function of an item, of an item and its index, or of nothing, as an `ItemHandler`.
template <class Function>
ItemHandler itemHandler(Function function) {
    if constexpr (std::is_constructible_v<ItemHandler, Function>) {
        return function;
    } else if constexpr (std::is_invocable_v<Function&>) {
        return [function](IListView&, const Value&, int) { function(); };
    } else {
        return [function](IListView&, const Value& value, int index) {
            using Item = FirstParameter<Function>;
            if constexpr (std::is_invocable_v<const Function&, Item, int>) {
                function(valueAs<Item>(value), index);
            } else {
                function(valueAs<Item>(value));
            }
        };
    }
}

/// Tells two functions of each item of a list: the one of all that are there and of all that come,
/// the other of all that go. On release the items that are still there go, too, for an owner with
/// both functions.
///
///     hold(make<ListViewWrapper>(gifts, [this](Gift& gift) { add(gift); },
///                                [this](Gift& gift) { remove(gift); }));
class ListViewWrapper final : public ISuspended {
public:
    template <class Added, class Removed = std::nullptr_t>
    explicit ListViewWrapper(Ref<IListView> list, Added added, Removed removed = nullptr)
        : list_(std::move(list)),
          added_(itemHandler(std::move(added))),
          removed_(itemHandler(std::move(removed))) {}
    void init() override;

    void release() override;

private:
    void tellAll(const ItemHandler& handler);

    Ref<IListView> list_;
    ItemHandler added_;
    ItemHandler removed_;
    Slot addedSlot_;
    Slot removedSlot_;
};

/// Holds something for each item of a list for as long as the item is in it: icons of events,
/// resources of a friend's rooms.
class ListViewSuspender final : public ISuspended {
public:
    ListViewSuspender(Ref<IListView> list, Ref<ISuspendable> suspendable)
        : list_(std::move(list)), suspendable_(std::move(suspendable)) {}
    void init() override;

    void release() override { follower_->release(); }

protected:
    void onDestroy() override;

private:
    Ref<IListView> list_;
    Ref<ISuspendable> suspendable_;
    std::vector<std::pair<Ref<Object>, Ref<ISuspended>>> held_;
    Ref<ListViewWrapper> follower_;
};

/// True while a list has an item that passes a filter. The filter must say the same of an item when
/// it comes and when it goes.
class ListViewTrigger final : public ViewedTrigger {
public:
    template <class Filter>
    ListViewTrigger(Ref<IListView> list, Filter filter)
        : list_(std::move(list)), filter_(functionOfValue<bool>(std::move(filter))) {}

protected:
    bool getValue() const override { return count_ > 0; }
    bool calcValue() const override;
    void viewConnected() override;
    void viewDisconnected() override;

private:
    Ref<IListView> list_;
    std::function<bool(const Value&)> filter_;
    int count_ = 0;
    Slot addedSlot_;
    Slot removedSlot_;
};

/// Keeps an item of its own making in a list while a trigger is true.
class ItemInList : public virtual ISuspended {
public:
    ItemInList(Ref<IList> list, Ref<ITrigger> trigger)
        : list_(std::move(list)), trigger_(std::move(trigger)) {}
    void init() override;

    void release() override { follower_->release(); }

protected:
    /// Makes the item, each time anew.
    virtual Ref<Object> getItem() = 0;
    /// Ends an item that was taken out of the list; one that somebody else took out is theirs.
    virtual void removeItem(const Ref<Object>& item) = 0;

    void onDestroy() override { show(false); }

private:
    void show(bool shown);

    Ref<IList> list_;
    Ref<ITrigger> trigger_;
    Ref<Object> item_;
    Ref<TriggerHandler> follower_;
};

}  // namespace utils
