#pragma once

#include "platform/controls/list.h"
#include "platform/display/images.h"
#include "platform/display/text_field.h"

/// A row of a tool's list: the item's text and its picture.
class LabelRow : public ListRow {
public:
    /// Which of the item's properties is the text, and which the picture (a `Texture`). Without a
    /// name for the text an item shows itself; an empty picture name shows none.
    void setFields(const std::string& text, const std::string& icon = {});
    /// `FREE` keeps the picture's own size.
    void setIconSize(double width, double height);
    /// In the middle of the row, or at its beginning.
    void setIconCentered(bool centered);

    void init() override;
    void setData(const Value& data) override;
    void setSelected(bool selected) override;

protected:
    Layout::Result arrange(const ViewPort& port) override;

private:
    void show();

    std::string textField_;
    std::string iconField_;
    double iconWidth_ = ViewPort::FREE;
    double iconHeight_ = ViewPort::FREE;
    bool iconCentered_ = false;
    Ref<Quad> paper_;
    Ref<TextField> text_;
    Ref<Image> icon_;
};

/// A list whose items belong to groups with a heading each. Headings can't be selected.
class GroupedList : public List {
public:
    struct Group {
        std::string header;
        std::vector<Value> children;
    };

    void init() override;

    const std::vector<Group>& groups() const { return groups_; }
    void setGroups(std::vector<Group> groups);

    /// How the rows of the items are made, and those of the headings, whose item is their text.
    void setItemRowMaker(RowMaker make);
    void setHeaderRowMaker(RowMaker make);

protected:
    void choose(int index) override;

private:
    std::vector<Group> groups_;
};
