/*
 * Keeps a row of tabs with one selected, and tells listeners of each change. A click on a tab goes
 * through setIndex, as does the selection of the first one.
 */
#include "screens/view/tabs/tabs_group.h"

#include <algorithm>

#include "utils/errors.h"

namespace view::tabs {

void TabsGroup::addTab(const Ref<ITab>& tab) {
    if (!tab) throw NoMatchError("tab is null");
    if (std::ranges::count(tabs_, tab) > 0) throw AlreadyCalled("group contains this tab already");
    // The place is captured by the click handler. It stays right because tabs are only appended
    // until the group is destroyed.
    const int place = tabsCount();
    tabs_.push_back(tab);
    tab->onClicked().add(this, [this, place] { setIndex(place); });
    notify("tabsCount", tabsCount());
    if (!selectedTab()) setIndex(place);
}

void TabsGroup::setIndex(int index) {
    if (index < 0 || index >= tabsCount()) {
        throw RangeError("There is no tab " + std::to_string(index));
    }
    // A click on the selected tab ends here, without notices.
    if (index == index_) return;
    if (ITab* before = selectedTab()) before->setSelected(false);
    index_ = index;
    selectedTab()->setSelected(true);
    notify("index", index_);
    notify("selectedTab", selectedTab());
}

void TabsGroup::onDestroy() {
    // Reset before the list is emptied, so selectedTab() gives null rather than reading past the
    // end.
    index_ = -1;
    for (const Ref<ITab>& each : std::exchange(tabs_, {})) each->destroy();
    notify("tabsCount", 0);
}

const PropertyTable* TabsGroup::properties() const {
    static const PropertyTable table = PropertyTable()
                                           .add<&TabsGroup::tabsCount>("tabsCount")
                                           .add<&TabsGroup::index, &TabsGroup::setIndex>("index")
                                           .add<&TabsGroup::selectedTab>("selectedTab");
    return &table;
}

}  // namespace view::tabs
