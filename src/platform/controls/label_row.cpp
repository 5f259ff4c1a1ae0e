/*
 * Shows an item of a list as a picture and a text beside it. setData() reads both from the item,
 * and arrange() lays them out by what it found. The parts are made in init(), so the setters that
 * fill or colour them need it to have run.
 */
#include "platform/controls/label_row.h"

#include <cmath>

#include "platform/controls/control_style.h"

namespace {

constexpr double ROW_MARGIN = 16;

}  // namespace

void LabelRow::init() {
    const ControlStyle& style = ControlStyle::current();
    paper_ = make<Quad>(1, 1, style.paperColor);
    setBackgroundSkin(paper_);
    icon_ = make<Image>();
    addChild(icon_);
    label_ = make<TextField>(0, 0, "", style.font, style.fontSize, style.textColor);
    label_->setWordWrap(false);
    label_->setHAlign(HorizontalAlign::Left);
    addChild(label_);
    setLayoutData({.percentWidth = 100});
    on<TouchEvent>(this, [this](TouchEvent& event) {
        const Touch* ended = event.touch(this, Touch::Phase::Ended);
        // A touch that ends without counting as a tap doesn't choose the row.
        if (ended && ended->tapCount > 0) trigger();
    });
}

void LabelRow::setTextField(const std::string& property) {
    textField_ = property;
    // Reads the present item again, so the new property counts at once.
    setData(data());
}

void LabelRow::setIconField(const std::string& property) {
    iconField_ = property;
    setData(data());
}

void LabelRow::setIconSize(double width, double height) {
    iconSize_ = {width, height};
    invalidate();
}

void LabelRow::setData(const Value& data) {
    ListRow::setData(data);
    const Object* item = data.object();
    // An item that isn't an object, or a row without a property name, shows the value itself.
    const Value text = item && !textField_.empty() ? item->getProperty(textField_) : data;
    label_->setText(text.isNone() ? "" : text.toText());
    const Value picture = item && !iconField_.empty() ? item->getProperty(iconField_) : Value();
    // Anything but a Texture gives null here; the picture is then hidden and takes no room.
    icon_->setTexture(Ref<Texture>(picture.object<Texture>()));
    icon_->setVisible(icon_->texture() != nullptr);
    invalidate();
}

void LabelRow::setSelected(bool selected) {
    ListRow::setSelected(selected);
    const ControlStyle& style = ControlStyle::current();
    paper_->setColor(selected ? style.chosenColor : style.paperColor);
}

Layout::Result LabelRow::arrange(const ViewPort& port) {
    double x = ROW_MARGIN;
    Point icon;
    if (icon_->visible()) {
        // Each side is decided alone: a set width with a free height keeps the height of the
        // texture.
        icon = {isSet(iconSize_.x) ? iconSize_.x : icon_->texture()->width(),
                isSet(iconSize_.y) ? iconSize_.y : icon_->texture()->height()};
        // A picture 40 wide puts the text at 16 + 40 + 16 = 72; without one it begins at 16.
        x += icon.x + ROW_MARGIN;
    }
    const double width = port.widthFor(x + label_->textBounds().width + ROW_MARGIN);
    // A picture higher than the usual row asks for more: 80 instead of 64.
    const double height = port.heightFor(std::max(ControlStyle::current().rowHeight, icon.y));
    if (icon_->visible()) {
        icon_->readjustSize();
        icon_->setWidth(icon.x);
        icon_->setHeight(icon.y);
        placeAt(*icon_, ROW_MARGIN, (height - icon.y) / 2);
    }
    label_->setX(x);
    // In a row narrower than its margins and picture the width would be negative.
    label_->setWidth(std::max(width - x, 0.0));
    label_->setHeight(height);
    return {width, height, width, height};
}
