/*
 * Keeps at most one radio item selected, whether the change comes from the index or from an item.
 * `setIndex` writes to the items, and their "selected" notices come back through
 * `selectionChanged`, which calls `setIndex` again. That loop ends because `index_` is set before
 * any item is touched and an equal index returns at once. `TabButton` is such an item, and is
 * silent when nothing changes.
 */
#include "screens/assets/ui/tabs_group.h"

#include <algorithm>

#include "utils/text/format.h"

namespace assets {

// ---- Groups.

void TabsGroup::childAdded(DisplayObject& child) {
    LayoutGroup::childAdded(child);
    auto* item = dynamic_cast<IRadioItem*>(&child);
    // Other children may lie among the tabs; they take no index.
    if (!item) return;
    const auto changed = [this, item](INotifyPropertyChanged&, std::string_view property,
                                      const Value&) {
        if (property == "selected") selectionChanged(*item);
    };
    tabs_.push_back({item, item->propertyChangedSignal().add(this, changed)});
    // Applies whenever nothing is selected, so an item added after the choice was taken back
    // selects the first tab again.
    if (index_ < 0) setIndex(0);
}

void TabsGroup::childRemoved(DisplayObject& child) {
    const auto gone = std::ranges::find(tabs_, dynamic_cast<IRadioItem*>(&child), &Tab::item);
    if (gone != tabs_.end()) {
        // The listener holds a bare pointer to the item, so it must go along with the entry.
        gone->changes.remove();
        tabs_.erase(gone);
    }
    LayoutGroup::childRemoved(child);
}

IRadioItem* TabsGroup::getTabByIndex(int index) const {
    const int count = static_cast<int>(tabs_.size());
    // Checked before the cast to an unsigned type. With three tabs, 2 is the last index that
    // passes; -1 throws here, though `setIndex` accepts it.
    if (index < 0 || index >= count) {
        throw RangeError(
            format("%s:: Некорректный индекс вкладки. Ожидался в диапазоне [%s; %s], "
                   "а получен '%s'.",
                   classInfo()->qualifiedName(), 0, count, index));
    }
    return tabs_[static_cast<size_t>(index)].item;
}

void TabsGroup::setIndex(int index) {
    if (index_ == index) return;
    // Looked up before anything changes, so a wrong index throws and leaves the old choice in
    // place.
    IRadioItem* chosen = index >= 0 ? getTabByIndex(index) : nullptr;
    index_ = index;
    // The new one first: as long as one is selected, nobody takes this for two changes.
    if (chosen) chosen->setSelected(true);
    // Going from 0 to 2, tab 2 is already selected when tab 0 is switched off, so
    // `selectionChanged` finds one selected and does nothing. Had tab 2 refused, it would find
    // none and set -1.
    for (size_t i = 0; i < tabs_.size(); ++i) {
        if (static_cast<int>(i) != index) tabs_[i].item->setSelected(false);
    }
    if (index_ != index) return;  // the item has refused, and that was told
    indexChanged.dispatch(*this, index);
    notify("index", index);
}

void TabsGroup::selectionChanged(const IRadioItem& item) {
    if (item.selected()) {
        const auto place = std::ranges::find(tabs_, &item, &Tab::item);
        setIndex(static_cast<int>(place - tabs_.begin()));
    } else if (std::ranges::none_of(tabs_, [](const Tab& each) { return each.item->selected(); })) {
        // Reached when the last selected item is switched off by itself, as by a click with
        // `autoToggle`.
        setIndex(-1);
    }
}

const SignalTable* TabsGroup::signals() const {
    static const SignalTable table = SignalTable().add<&TabsGroup::indexChanged>("indexChanged");
    return &table;
}

const PropertyTable* TabsGroup::properties() const {
    static const PropertyTable table = PropertyTable(LayoutGroup::properties())
                                           .add<&TabsGroup::index, &TabsGroup::setIndex>("index");
    return &table;
}

// ---- Buttons.

void TabButton::setSelected(bool selected) {
    if (selected == Toggle::selected()) return;
    // Must come before the notice, because the group reads `selected` as soon as it hears of it.
    Toggle::setSelected(selected);
    notify("selected", selected);
}

bool TabButton::toggle() {
    setSelected(!selected());
    return selected();
}

const PropertyTable* TabButton::properties() const {
    static const PropertyTable table =
        PropertyTable(Toggle::properties())
            .add<&TabButton::autoToggle, &TabButton::setAutoToggle>("autoToggle");
    return &table;
}

}  // namespace assets
