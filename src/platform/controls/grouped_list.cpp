/*
 * Flattens groups into the single list of items that List shows. A Header object goes before the
 * children of its group, and its type alone tells headings from items, both for the choice of the
 * row maker and for what can be selected.
 */
#include "platform/controls/grouped_list.h"

#include "platform/controls/control_style.h"
#include "platform/controls/label_row.h"

namespace {

/// A heading, which stands among the items in the list.
struct Header final : Object {
    explicit Header(std::string heading) : text(std::move(heading)) {}
    std::string toString() const override { return text; }

    const std::string text;
};

}  // namespace

void GroupedList::init() {
    List::init();
    setKindOf([](const Value& item) { return item.object<Header>() ? "header" : "item"; });
    setItemRowMaker([] { return make<LabelRow>(); });
    setHeaderRowMaker([] {
        auto row = make<LabelRow>();
        row->setBackgroundSkin(make<Quad>(1, 1, ControlStyle::current().boxColor));
        return row;
    });
}

void GroupedList::setGroups(std::vector<Group> groups) {
    groups_ = std::move(groups);
    // Headings count in the indexes: A with two children and B with one put B's child at 4. A
    // group without a heading adds only its children.
    std::vector<Value> all;
    for (const Group& each : groups_) {
        if (!each.header.empty()) all.emplace_back(make<Header>(each.header));
        all.insert(all.end(), each.children.begin(), each.children.end());
    }
    setItems(make<ArrayList>(std::move(all)));
}

bool GroupedList::isChoice(int index) const {
    return !items()->getItemAt(index).object<Header>();
}
