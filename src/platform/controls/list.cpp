/*
 * Shows the items of a collection as rows and, where the layout allows it, keeps rows only for
 * what is in sight. Each item has an Entry with its kind, size and place and, while shown, its
 * row. Changes of the collection become calls of insert and erase, which keep entries, selection
 * and row numbers in step and ask for a new layout. That layout fills rows through showRow and
 * returns those out of sight to the idle stock of their kind. SpinnerList builds on this and keeps
 * the selected item in the middle of the view.
 */
#include "platform/controls/list.h"

#include <algorithm>
#include <cmath>

#include "platform/controls/label_row.h"

namespace {

/// The most passes over the rows in one layout. Rows that come into sight may be smaller than was
/// estimated, and so bring others into sight.
constexpr int MOST_ROUNDS = 5;

constexpr double SPIN_SECONDS = 0.3;

bool isAmong(const std::vector<int>& indices, int index) {
    return std::ranges::find(indices, index) != indices.end();
}

/// Rows without any size count, too: they may be waiting for a picture.
bool isInSight(const Rectangle& place, const Rectangle& window) {
    // Touching edges count: in a window from 0 to 200, a row from 200 to 250 is in sight.
    return place.right() >= window.x && place.x <= window.right() && place.bottom() >= window.y &&
           place.y <= window.bottom();
}

}  // namespace

List::List() {
    kinds_[""].make = [] { return make<LabelRow>(); };
}

void List::init() {
    Scroller::init();
    setLayout(make<VerticalLayout>());
    on(DisplayEvent::Type::Triggered, this, [this](DisplayEvent& event) {
        const auto* row = dynamic_cast<ListRow*>(event.target);
        if (!row || row->parent() != this || row->index() < 0 || !isChoice(row->index())) return;
        // Taken before choose, whose Change event may lead a listener to alter the items and so
        // give this row other data.
        const Value item = row->data();
        choose(row->index());
        itemTriggered.dispatch(item);
    });
}

// ---- Items.

void List::setItems(Ref<IList> items) {
    if (items_ == items) return;
    scrollTo(0, 0);
    itemChanges_.remove();
    items_ = std::move(items);
    if (items_) {
        itemChanges_ = items_->collectionChanged().add(
            this, [this](const CollectionChange& change) { follow(change); });
    }
    readAll();
}

void List::setRowMaker(const std::string& kind, RowMaker make) {
    // Emptying the entries below also empties the selection, so it is saved here and set again at
    // the end.
    const std::vector<int> selected = selection_;
    // Puts all rows aside first, so that every row of this kind is among the idle ones removed
    // next and no entry keeps a row of the old maker.
    erase(0, numItems());
    Kind& changed = kinds_[kind];
    for (const Ref<ListRow>& each : changed.idle) each->removeFromParent(true);
    // With measured false again, the next layout takes a new estimate from a row of the new maker.
    changed = {std::move(make), {}, {}, false};
    readAll();
    setSelection(selected);
}

void List::setKindOf(KindOf kindOf) {
    kindOf_ = std::move(kindOf);
    readAll();
}

void List::follow(const CollectionChange& change) {
    using Change = CollectionChange::Kind;
    const int count = static_cast<int>(change.items.size());
    if (change.kind == Change::Update) {
        for (const Value& each : change.items) {
            // Only items that have a row need this; others are read from the collection when
            // showRow gives them one.
            if (ListRow* row = rowOf(each)) row->setData(each);
        }
    } else if (change.location < 0) {
        readAll();
    } else if (change.kind == Change::Add && numItems() + count == items_->length()) {
        // The count shows whether the entries were in step before this change. With 10 entries and
        // 2 items added, a length of 12 allows an insert; any other length means that more has
        // happened, and everything is read anew.
        insert(change.location, count);
    } else if (change.kind == Change::Remove && numItems() - count == items_->length()) {
        erase(change.location, count);
    } else if (change.kind == Change::Replace && numItems() == items_->length()) {
        const bool selected = isAmong(selection_, change.location);
        erase(change.location, count);
        insert(change.location, count);
        if (selected) setSelection({change.location});
    } else {
        readAll();
    }
}

void List::readAll() {
    // This drops the selection as well, since erase removes the chosen indices along with their
    // entries.
    erase(0, numItems());
    if (items_) insert(0, items_->length());
}

void List::insert(int index, int count) {
    std::vector<Entry> added(static_cast<size_t>(count));
    for (int i = 0; i < count; ++i) {
        const auto kind =
            kinds_.find(kindOf_ ? kindOf_(items_->getItemAt(index + i)) : std::string());
        // An item of an unknown kind keeps a null kind: it holds its index, but gets no row and no
        // place.
        if (kind != kinds_.end()) added[static_cast<size_t>(i)].kind = &kind->second;
    }
    renumber(index, count);
    entries_.insert(entries_.begin() + index, std::make_move_iterator(added.begin()),
                    std::make_move_iterator(added.end()));
    invalidate();
}

void List::erase(int index, int count) {
    const auto begin = entries_.begin() + index;
    // Rows go back to their kind before the entries that hold them disappear.
    for (auto each = begin; each != begin + count; ++each) putAside(*each);
    entries_.erase(begin, begin + count);
    const size_t selected = selection_.size();
    // Has to come before renumber. Erasing 3 items from index 2 turns a selection of 1, 3, 6 into
    // 1, 6 and then 1, 3; renumbered first, the shifted 3 would be taken for an erased item.
    std::erase_if(selection_, [&](int each) { return each >= index && each < index + count; });
    renumber(index + count, -count);
    invalidate();
    // Indices that merely shift still mean the same items, so only a lost one is told.
    if (selection_.size() != selected) tellSelection();
}

/// The items from index `from` on have moved by `distance`.
void List::renumber(int from, int distance) {
    for (int& each : selection_) each += each >= from ? distance : 0;
    for (ListRow* each : rows()) each->index_ += each->index_ >= from ? distance : 0;
}

// ---- Rows.

std::vector<ListRow*> List::rows() const {
    std::vector<ListRow*> result;
    for (const Ref<DisplayObject>& each : children()) {
        auto* row = dynamic_cast<ListRow*>(each.get());
        // Idle rows stay children with index -1 and are left out here.
        if (row && row->index_ >= 0) result.push_back(row);
    }
    std::ranges::sort(result, {}, &ListRow::index_);
    return result;
}

ListRow* List::rowOf(const Value& item) const {
    for (ListRow* each : rows()) {
        if (each->data() == item) return each;
    }
    return nullptr;
}

void List::putAside(Entry& entry) {
    if (!entry.row) return;
    // The row stays visible for now, so one that is taken again in the same layout isn't hidden
    // and shown in between. clearIdleRows hides what is left over.
    entry.row->index_ = -1;
    entry.kind->idle.push_back(std::move(entry.row));
    entry.row = nullptr;
}

void List::clearIdleRows() {
    for (auto& [name, kind] : kinds_) {
        for (const Ref<ListRow>& each : kind.idle) {
            // A hidden idle row has been cleared already.
            if (!each->visible()) continue;
            each->setVisible(false);
            each->setSelected(false);
            each->setData({});
        }
    }
}

void List::showRow(int index, const ViewPort& port) {
    Entry& entry = entries_[static_cast<size_t>(index)];
    if (!entry.row) {
        std::vector<Ref<ListRow>>& idle = entry.kind->idle;
        if (idle.empty()) {
            entry.row = entry.kind->make();
            addChild(entry.row);
        } else {
            entry.row = std::move(idle.back());
            idle.pop_back();
        }
        entry.row->index_ = index;
        entry.row->setVisible(true);
        entry.row->setData(items_->getItemAt(index));
        // Needed only when a row is taken on; after that tellSelection keeps it up to date.
        entry.row->setSelected(isAmong(selection_, index));
    }
    // A row can be as wide or as high as the list.
    const LayoutData& data = entry.row->layoutData();
    // In a room 300 wide, a percentWidth of 50 gives 150. A FREE room or an unset FREE percentage
    // stays FREE, as NaN passes through the arithmetic.
    entry.row->stretch(port.explicitWidth * data.percentWidth / 100,
                       port.explicitHeight * data.percentHeight / 100);
    const Rectangle now = entry.row->parentBounds();
    // The size also becomes the estimate for items of this kind that haven't been measured, so the
    // row measured last sets it.
    entry.size = entry.kind->size = {now.width, now.height};
    entry.measured = entry.kind->measured = true;
}

Layout::Result List::arrangeContent(const ViewPort& port) {
    const auto* boxes = dynamic_cast<const BoxLayout*>(layout().get());
    // Places can be worked out from sizes alone only for a box layout that doesn't depend on the
    // scroll position. Any other layout gets real rows for all items.
    const bool bySizes = boxes && !boxes->requiresLayoutOnScroll();
    const Layout::Result result = bySizes ? arrangeSeen(*boxes, port) : arrangeAll(port);
    clearIdleRows();
    return result;
}

Layout::Result List::arrangeSeen(const BoxLayout& boxes, const ViewPort& port) {
    const auto& margin = boxes.padding();
    ViewPort room = port;
    room.explicitWidth -= margin.left + margin.right;
    room.explicitHeight -= margin.top + margin.bottom;
    Layout::Result result;
    // Each pass places all items by known or estimated sizes, then measures those in sight. If 50
    // was estimated and the rows turn out 20 high, the next pass moves them together and more come
    // into sight. After the last pass the places stand as they are.
    for (int round = 0; round < MOST_ROUNDS; ++round) {
        BoxLayout::Boxes places;
        places.reserve(entries_.size());
        for (int i = 0; i < numItems(); ++i) {
            Entry& entry = entries_[static_cast<size_t>(i)];
            if (!entry.kind) continue;
            // The first item of a kind gets a row even if it lies out of sight, because there is
            // no other estimate for its kind.
            if (!entry.kind->measured) showRow(i, room);
            const Point& size = entry.measured ? entry.size : entry.kind->size;
            places.push_back({0, 0, size.x, size.y});
        }
        result = boxes.arrange(places, port);

        const Rectangle window{port.scrollX, port.scrollY, result.viewPortWidth,
                               result.viewPortHeight};
        std::vector<int> inSight;
        size_t next = 0;
        for (int i = 0; i < numItems(); ++i) {
            Entry& entry = entries_[static_cast<size_t>(i)];
            if (!entry.kind) continue;
            // places has no element for entries without a kind, so it needs a counter of its own
            // beside i.
            entry.place = places[next++];
            if (isInSight(entry.place, window)) {
                inSight.push_back(i);
            } else {
                // Rows are put aside before the loop below shows any, so that scrolling reuses
                // them instead of making new ones.
                putAside(entry);
            }
        }
        bool asExpected = true;
        for (int each : inSight) {
            showRow(each, room);
            const Entry& entry = entries_[static_cast<size_t>(each)];
            placeAt(*entry.row, entry.place.x, entry.place.y);
            // A row that measures other than its place was laid out for shifts what follows it,
            // which calls for another pass.
            asExpected &= entry.size == Point{entry.place.width, entry.place.height};
        }
        if (asExpected) break;
    }
    // On a shelf, a notch of the wheel moves a card.
    if (dynamic_cast<const HorizontalLayout*>(&boxes) && !entries_.empty()) {
        // Cards 120 wide with a gap of 10 give a step of 130.
        setWheelStep(entries_.front().place.width + boxes.gap());
    }
    return result;
}

Layout::Result List::arrangeAll(const ViewPort& port) {
    Layout::Items shown;
    for (int i = 0; i < numItems(); ++i) {
        if (!entries_[static_cast<size_t>(i)].kind) continue;
        showRow(i, port);
        ListRow* row = entries_[static_cast<size_t>(i)].row.get();
        // Rows that take no room keep their entry, but the layout doesn't see them.
        if (row->takesRoom()) shown.push_back(row);
    }
    if (!layout()) return Scroller::arrangeContent(port);
    const Layout::Result result = layout()->layout(shown, port);
    for (Entry& each : entries_) {
        if (each.row) each.place = each.row->parentBounds();
    }
    return result;
}

Rectangle List::placeOf(int index) const {
    // Called for its effect: it carries out a pending layout, without which the places could be
    // outdated. An index out of range throws at the next line.
    ownBounds();
    return entries_.at(static_cast<size_t>(index)).place;
}

void List::scrollToIndex(int index, double seconds) {
    if (index < 0 || index >= numItems()) return;
    const Point middle = placeOf(index).centre();
    // A row from 400 to 450 in a view 200 high has its middle at 425 and asks for a scroll
    // position of 325.
    scrollTo(middle.x - extent().viewPortWidth / 2, middle.y - extent().viewPortHeight / 2,
             seconds);
}

// ---- The selection.

void List::setSelection(std::vector<int> indices) {
    // An index such as -1 is dropped here, which is how setSelectedIndex(-1) clears the selection.
    // It also means that a selection exists only while there are items.
    std::erase_if(indices, [this](int each) { return each < 0 || each >= numItems(); });
    // The order counts, too: the same indices in another order are a change, as selectedItem gives
    // the first.
    if (indices == selection_) return;
    selection_ = std::move(indices);
    tellSelection();
}

void List::tellSelection() {
    for (ListRow* each : rows()) {
        const bool selected = isAmong(selection_, each->index_);
        if (each->selected() != selected) each->setSelected(selected);
    }
    dispatch(DisplayEvent::Type::Change);
}

void List::setSelectedIndex(int index) {
    setSelection({index});
}

Value List::selectedItem() const {
    return selection_.empty() ? Value() : items_->getItemAt(selection_.front());
}

void List::setSelectedItem(const Value& item) {
    setSelectedIndex(items_ ? items_->getItemIndex(item) : -1);
}

std::vector<Value> List::selectedItems() const {
    std::vector<Value> result;
    for (int each : selection_) result.push_back(items_->getItemAt(each));
    return result;
}

void List::choose(int index) {
    if (!several_) {
        setSelectedIndex(index);
        return;
    }
    std::vector<int> chosen = selection_;
    // Choosing a chosen item again takes it out; a new one goes to the end, so the indices stand
    // in the order of choice.
    if (std::erase(chosen, index) == 0) chosen.push_back(index);
    setSelection(std::move(chosen));
}

// ---- Spinners.

void SpinnerList::init() {
    List::init();
    setLayout(make<SpinnerLayout>());
    setVerticalPolicy(Policy::Off);
}

int SpinnerList::nearest(double scrollX) const {
    const double middle = scrollX + extent().viewPortWidth / 2;
    int best = -1;
    double distance = std::numeric_limits<double>::infinity();
    for (int i = 0; i < numItems(); ++i) {
        const double now = std::abs(placeOf(i).centre().x - middle);
        // Of two items equally near, the one with the lower index wins. Without items the result
        // stays -1.
        if (now < distance) {
            distance = now;
            best = i;
        }
    }
    return best;
}

void SpinnerList::setSelectedIndex(int index) {
    List::setSelectedIndex(index);
    // Asks for the index that was really set: one out of range has cleared the selection, and
    // scrollToIndex then does nothing.
    scrollToIndex(selectedIndex());
}

void SpinnerList::arranged() {
    if (numItems() > 0 && selectedIndex() < 0) List::setSelectedIndex(0);
    // A new size or new items may have moved the selected item from the middle. While the content
    // scrolls this is left alone, or it would break off the movement.
    if (!scrolling()) scrollToIndex(selectedIndex());
    List::arranged();
}

void SpinnerList::choose(int index) {
    // The List version is called because the one of this class would jump to the item before the
    // spin could start.
    List::setSelectedIndex(index);
    scrollToIndex(index, SPIN_SECONDS);
}

void SpinnerList::contentRests() {
    // Selects without scrolling: restNear has the content come to rest with an item in the middle.
    List::setSelectedIndex(nearest(scrollX()));
}

Point SpinnerList::restNear(const Point& place) const {
    // In a view 300 wide with items 100 wide from 0 on, a place of 130 has its middle at 280. The
    // nearest centre is 250, so the content rests at 100.
    const int index = nearest(place.x);
    if (index < 0) return place;
    return {placeOf(index).centre().x - extent().viewPortWidth / 2, place.y};
}
