#pragma once

#include "platform/controls/list.h"

/// A list whose items belong to groups, each with a heading, which can't be selected.
class GroupedList : public List {
public:
    struct Group {
        std::string header;
        std::vector<Value> children;
    };

    void init() override;

    const std::vector<Group>& groups() const { return groups_; }
    void setGroups(std::vector<Group> groups);

    void setItemRowMaker(RowMaker make) { setRowMaker("item", std::move(make)); }
    /// How the rows of headings are made. The item of such a row reads as the text of its heading.
    void setHeaderRowMaker(RowMaker make) { setRowMaker("header", std::move(make)); }

protected:
    bool isChoice(int index) const override;

private:
    std::vector<Group> groups_;
};
