#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "platform/controls/scroller.h"
#include "platform/core/observable.h"

class List;

/// What shows one item of a list. Rows are reused: as the list scrolls or changes, a row gets one
/// item after another.
class ListRow : public LayoutGroup {
public:
    /// The item that it shows; undefined while it waits for the next one.
    const Value& data() const { return data_; }
    /// Called for each new item, and with none when the row is put aside.
    virtual void setData(const Value& data) { data_ = data; }

    /// Its place in the list, or -1.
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

/// Shows items of a list, each by a row of its kind, and follows the list as it changes. With a
/// layout that goes by sizes alone it has only as many rows as one sees; any other layout gets them
/// all.
///
/// Rows are chosen by the player when they say so, see `ListRow::trigger`. `Change` tells of a new
/// selection.
class List : public Scroller {
public:
    List();
    void init() override;

    const Ref<IList>& items() const { return items_; }
    /// A new list is shown from its beginning, and nothing of it is selected.
    void setItems(Ref<IList> items);

    // ---- Its rows.

    using RowMaker = std::function<Ref<ListRow>()>;
    using KindOf = std::function<std::string(const Value& item)>;
    /// How rows of a kind are made. Lists with a single kind need no name for it.
    void setRowMaker(RowMaker make, const std::string& kind = {});
    /// Tells the kind of an item. One whose kind has no rows isn't shown.
    void setKindOf(KindOf kindOf);

    /// The row that shows the item now, or null.
    ListRow* rowOf(const Value& item) const;
    /// All that are shown, in the order of their items.
    const std::vector<ListRow*>& rows() const { return shown_; }

    void scrollToIndex(int index, double seconds = 0);

    // ---- What is selected.

    /// The first selected one, or -1.
    int selectedIndex() const { return selection_.empty() ? -1 : selection_.front(); }
    virtual void setSelectedIndex(int index);
    /// Undefined when nothing is selected.
    Value selectedItem() const;
    void setSelectedItem(const Value& item);
    /// Lets the player choose several; choosing one again takes it back.
    void setSeveral(bool several) { several_ = several; }
    /// In the order in which they were chosen.
    const std::vector<int>& selection() const { return selection_; }
    void setSelection(std::vector<int> indices);

    /// Sent for each row that the player chooses, also when that changes nothing.
    Signal<const Value&> itemTriggered;

protected:
    void onDestroy() override;

    Layout::Result arrange(const ViewPort& port) override;
    void scrolled() override;
    /// Where an item stands on the content, as far as its size is known.
    Rectangle placeOf(int index) const;
    virtual void choose(int index);

private:
    struct Kind {
        RowMaker make;
        std::vector<Ref<ListRow>> spare;
        /// What a row of this kind measured last, for those that nobody has seen.
        Point size;
        bool measured = false;
    };
    /// One for each item.
    struct Entry {
        Kind* kind = nullptr;
        Ref<ListRow> row;
        Point size;
        bool measured = false;
    };

    void changed(const CollectionChange& change);
    void read();
    void showRows(const ViewPort& port);
    void putAside(Entry& entry);

    Ref<IList> items_;
    Slot itemChanges_;
    std::map<std::string, Kind> kinds_;
    KindOf kindOf_;
    std::vector<Entry> entries_;
    std::vector<Rectangle> places_;
    std::vector<ListRow*> shown_;
    std::vector<int> selection_;
    bool several_ = false;
};

/// A list in which one item always stands in the middle and is the selected one. It is turned until
/// the right one is there, or the player touches it.
class SpinnerList final : public List {
public:
    void setSelectedIndex(int index) override;
};
