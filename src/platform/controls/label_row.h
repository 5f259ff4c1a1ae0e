#pragma once

#include "platform/controls/list.h"
#include "platform/display/images.h"
#include "platform/display/text_field.h"

/// A row as tools need them: it shows the text and the picture of its item, and a tap chooses it.
class LabelRow : public ListRow {
public:
    void init() override;

    /// The property of an item that is its text. Without one the item itself is the text.
    void setTextField(const std::string& property);
    /// The property that is its picture, a `Texture`. Without one there is none.
    void setIconField(const std::string& property);
    /// `FREE` keeps the picture's own size.
    void setIconSize(double width, double height);
    TextField& label() const { return *label_; }

    void setData(const Value& data) override;
    void setSelected(bool selected) override;

protected:
    Layout::Result arrange(const ViewPort& port) override;

private:
    std::string textField_;
    std::string iconField_;
    Point iconSize_{ViewPort::FREE, ViewPort::FREE};
    Ref<Quad> paper_;
    Ref<Image> icon_;
    Ref<TextField> label_;
};
