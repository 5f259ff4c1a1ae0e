#pragma once

#include <utility>
#include <vector>

#include "utils/collections/list_view.h"

namespace utils {

/// Makes what a list control shows for an item of a model.
class ICollectionConverter : public virtual Object {
public:
    virtual Value createCollectionItem(const Value& item) = 0;
    virtual void releaseCollectionItem(const Value& item, const Value& uiItem) = 0;
};

/// Shows a list in a list control: keeps the control's own list equal to it. Without a converter
/// the items themselves go there; with one, each gets one stand-in, however often it occurs.
class ListToControlsCollectionBinding final : public ISuspended {
public:
    ListToControlsCollectionBinding(Ref<IListView> source, Ref<IList> target,
                                    Ref<ICollectionConverter> converter = nullptr)
        : source_(std::move(source)),
          target_(std::move(target)),
          converter_(std::move(converter)) {}
    void init() override;

    /// Stops following. What is in the control's list stays there.
    void release() override;

protected:
    void onDestroy() override { release(); }

private:
    struct Mapped {
        Value item;
        Value uiItem;
        int count;
    };

    std::vector<Mapped>::iterator find(const Value& item);
    void add(const Value& item, int index);
    void remove(const Value& item);

    Ref<IListView> source_;
    Ref<IList> target_;
    Ref<ICollectionConverter> converter_;
    std::vector<Mapped> mapped_;
    Slot slot_;
};

}  // namespace utils
