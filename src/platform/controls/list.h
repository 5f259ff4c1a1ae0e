#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "platform/controls/scroller.h"
#include "platform/core/observable.h"

/// What shows one item of a list. Rows are reused without leaving the stage: as the list scrolls or
/// changes, a row gets one item after another.
class ListRow : public LayoutGroup {
public:
    /// The item that it shows; undefined while it waits for its next one.
    const Value& data() const { return data_; }
    /// Called with each new item, and with none when the row is put aside.
    virtual void setData(const Value& data) { data_ = data; }

    /// Its item's place in the list, or -1.
    int index() const { return index_; }

    bool selected() const { return selected_; }
    virtual void setSelected(bool selected) { selected_ = selected; }

    /// Tells the list that the player has chosen this row.
    void trigger() { dispatch(DisplayEvent::Type::Triggered, true); }

private:
    friend class List;

    Value data_;
    int index_ = -1;
    bool selected_ = false;
};

/// Shows the items of a list, each in a row of its kind, and follows the list as it changes. With a
/// layout that goes by sizes alone there are only as many rows as one sees; any other gets them
/// all.
///
/// Each row knows what it takes to choose it, see `ListRow::trigger`. `Change` tells of every new
/// selection.
class List : public Scroller {
public:
    List();
    void init() override;

    const Ref<IList>& items() const { return items_; }
    /// Another list is shown from its beginning, with nothing selected.
    void setItems(Ref<IList> items);

    // ---- Its rows.

    using RowMaker = std::function<Ref<ListRow>()>;
    using KindOf = std::function<std::string(const Value& item)>;
    /// How rows of a kind are made. A list of a single kind needs no name for it.
    void setRowMaker(RowMaker make) { setRowMaker({}, std::move(make)); }
    void setRowMaker(const std::string& kind, RowMaker make);
    /// Tells the kind of an item. Items of a kind without rows aren't shown.
    void setKindOf(KindOf kindOf);

    /// The row that shows the item now, or null.
    ListRow* rowOf(const Value& item) const;
    /// All rows that show an item, in the order of the items.
    std::vector<ListRow*> rows() const;

    /// Brings an item into the middle, as far as the ends allow.
    void scrollToIndex(int index, double seconds = 0);

    // ---- What is selected.

    /// -1 when nothing is.
    int selectedIndex() const { return selection_.empty() ? -1 : selection_.front(); }
    virtual void setSelectedIndex(int index);
    /// Undefined when nothing is.
    Value selectedItem() const;
    void setSelectedItem(const Value& item);
    /// Lets the player choose several. Choosing one again takes it back.
    void setSeveral(bool several) { several_ = several; }
    bool several() const { return several_; }
    /// In the order in which they were chosen.
    const std::vector<int>& selection() const { return selection_; }
    void setSelection(std::vector<int> indices);
    std::vector<Value> selectedItems() const;

    /// Each item that the player chooses, also when that changes nothing.
    Signal<const Value&> itemTriggered;

protected:
    Layout::Result arrangeContent(const ViewPort& port) override;
    void contentMoved() override { invalidate(); }

    /// Whether the player can choose the item.
    virtual bool isChoice(int) const { return true; }
    /// The player has chosen the item.
    virtual void choose(int index);

    int numItems() const { return static_cast<int>(entries_.size()); }
    /// Where an item stands on the content. Rows that nobody has seen are taken for as large as
    /// others of their kind.
    Rectangle placeOf(int index) const;

private:
    struct Kind {
        RowMaker make;
        /// Rows whose item has gone out of sight, the next ones to be used.
        std::vector<Ref<ListRow>> idle;
        /// What a row of this kind measured last.
        Point size;
        bool measured = false;
    };
    struct Entry {
        Kind* kind = nullptr;
        Ref<ListRow> row;
        Point size;
        bool measured = false;
        Rectangle place;
    };

    void follow(const CollectionChange& change);
    void insert(int index, int count);
    void erase(int index, int count);
    void renumber(int from, int distance);
    void readAll();
    void tellSelection();

    Layout::Result arrangeSeen(const BoxLayout& boxes, const ViewPort& port);
    Layout::Result arrangeAll(const ViewPort& port);
    void showRow(int index, const ViewPort& port);
    void putAside(Entry& entry);
    void clearIdleRows();

    Ref<IList> items_;
    Slot itemChanges_;
    std::map<std::string, Kind> kinds_;
    KindOf kindOf_;
    std::vector<Entry> entries_;
    std::vector<int> selection_;
    bool several_ = false;
};

/// A list whose selected item stands in the middle: the player turns it until the right one is
/// there, or chooses one that he sees. Its layout is a `SpinnerLayout`, or one made of it.
class SpinnerList final : public List {
public:
    void init() override;
    void setSelectedIndex(int index) override;

protected:
    void arranged() override;
    void choose(int index) override;
    void contentRests() override;
    Point restNear(const Point& place) const override;

private:
    int nearest(double scrollX) const;
};
