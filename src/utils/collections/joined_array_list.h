#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "utils/collections/list_view_wrapper.h"

namespace utils {

/// The items of another list that passed a filter when they came, in the order in which they came.
class FilteredListView final : public AbstractListView, public ISuspended {
public:
    template <class Filter>
    FilteredListView(Ref<IListView> source, Filter filter)
        : source_(std::move(source)), filter_(functionOfValue<bool>(std::move(filter))) {}
    void init() override;

    /// Empties the list, item by item.
    void release() override { follower_->release(); }

private:
    Ref<IListView> source_;
    std::function<bool(const Value&)> filter_;
    Ref<ListViewWrapper> follower_;
};

/// The items of several lists. What comes later comes last, whichever list it comes from.
class JoinedArrayList final : public AbstractListView {
public:
    template <class... Lists>
    explicit JoinedArrayList(const Lists&... lists) : initial_{Ref<IListView>(lists)...} {}
    void init() override;

    void addList(const Ref<IListView>& list);
    void removeList(const Ref<IListView>& list);

private:
    void append(const std::vector<Value>& items);
    void removeItems(const std::vector<Value>& items);

    std::vector<Ref<IListView>> initial_;
    std::vector<std::pair<Ref<IListView>, Slot>> lists_;
};

}  // namespace utils
