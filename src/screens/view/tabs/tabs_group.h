#pragma once

#include <vector>

#include "utils/binding/notify_property_changed.h"
#include "utils/package.h"

namespace view::tabs {

/// One page of a window, by the button that shows it.
class ITab : public virtual Object {
public:
    virtual Signal<ITab&>& onClicked() = 0;
    virtual void setSelected(bool selected) = 0;
    /// Whatever its owner wants to know of the selected one.
    virtual Value customData() const = 0;
};

/// Keeps one of its tabs selected, and ends them with itself. It isn't seen; it tells of
/// "tabsCount", "index" and "selectedTab".
class TabsGroup final : public ObservableObject {
public:
    /// The first one is selected at once.
    void addTab(const Ref<ITab>& tab);
    int tabsCount() const { return static_cast<int>(tabs_.size()); }

    /// Null, and -1, while there are no tabs.
    ITab* selectedTab() const { return index_ < 0 ? nullptr : tabs_[size_t(index_)].get(); }
    int index() const { return index_; }
    /// An index that no tab has is an error.
    void setIndex(int index);

    const PropertyTable* properties() const override;

protected:
    void onDestroy() override;

private:
    std::vector<Ref<ITab>> tabs_;
    int index_ = -1;
};
using ITabsGroup = TabsGroup;

}  // namespace view::tabs
