#include "platform/controls/toggle.h"

#include <algorithm>

#include "platform/controls/control_style.h"
#include "platform/core/error.h"

namespace {

/// The side of a box, and the room around it.
constexpr double BOX = 44;
constexpr double TOGGLE_MARGIN = 12;

}  // namespace

void Toggle::setSelected(bool selected) {
    if (selected_ == selected) return;
    selected_ = selected;
    showState();
    dispatch(DisplayEvent::Type::Change);
}

const PropertyTable* Toggle::properties() const {
    static const PropertyTable table =
        PropertyTable(TextureButton::properties())
            .add<&Toggle::selected, &Toggle::setSelected>("selected");
    return &table;
}

// ---- Check boxes.

void CheckBox::init() {
    Toggle::init();
    setBackgroundSkin(nullptr);
    setIcons(makeIcon(false), makeIcon(true));
}

Ref<DisplayObject> CheckBox::makeIcon(bool ticked) const {
    const ControlStyle& style = ControlStyle::current();
    auto icon = make<Canvas>();
    icon->beginFill(style.borderColor);
    icon->drawRectangle(0, 0, BOX, BOX);
    icon->beginFill(style.paperColor);
    icon->drawRectangle(4, 4, BOX - 8, BOX - 8);
    if (ticked) {
        icon->beginFill(style.textColor);
        icon->drawPolygon({{9, 22}, {15, 16}, {20, 23}, {32, 8}, {37, 13}, {20, 36}});
    }
    return icon;
}

void CheckBox::setIcons(Ref<DisplayObject> plain, Ref<DisplayObject> ticked) {
    for (const Ref<DisplayObject>& each : {plain_, ticked_}) {
        if (each) removeChild(each.get());
    }
    plain_ = std::move(plain);
    ticked_ = std::move(ticked);
    for (const Ref<DisplayObject>& each : {plain_, ticked_}) {
        if (each) addChild(each);
    }
    setIconScale(iconScale_);
}

void CheckBox::setIconScale(double scale) {
    iconScale_ = scale;
    for (const Ref<DisplayObject>& each : {plain_, ticked_}) {
        if (each) each->setScale(scale);
    }
    invalidate();
}

void CheckBox::setSelected(bool selected) {
    Toggle::setSelected(selected);
    invalidate();
}

Layout::Result CheckBox::arrange(const ViewPort& port) {
    DisplayObject* shown = selected() ? ticked_.get() : plain_.get();
    for (const Ref<DisplayObject>& each : {plain_, ticked_}) {
        if (each) each->setVisible(each == shown);
    }
    const Rectangle icon = shown ? shown->parentBounds() : Rectangle();
    const double textWidth = text().empty() ? 0 : TOGGLE_MARGIN + label().textBounds().width;
    const double width = port.widthFor(icon.width + textWidth);
    const double height = port.heightFor(std::max(icon.height, ControlStyle::current().rowHeight));
    // Without a text the box stands alone, in the middle.
    if (shown) {
        placeAt(*shown, text().empty() ? (width - icon.width) / 2 : 0, (height - icon.height) / 2);
    }
    label().setHAlign(HorizontalAlign::Left);
    label().setX(icon.width + TOGGLE_MARGIN);
    label().setWidth(std::max(width - icon.width - TOGGLE_MARGIN, 0.0));
    label().setHeight(height);
    return {width, height, width, height};
}

const PropertyTable* CheckBox::properties() const {
    static const PropertyTable table =
        PropertyTable(Toggle::properties())
            .add<&CheckBox::iconScale, &CheckBox::setIconScale>("iconScale");
    return &table;
}

Ref<DisplayObject> Radio::makeIcon(bool ticked) const {
    const ControlStyle& style = ControlStyle::current();
    auto icon = make<Canvas>();
    icon->beginFill(style.borderColor);
    icon->drawCircle(BOX / 2, BOX / 2, BOX / 2);
    icon->beginFill(style.paperColor);
    icon->drawCircle(BOX / 2, BOX / 2, BOX / 2 - 4);
    if (ticked) {
        icon->beginFill(style.textColor);
        icon->drawCircle(BOX / 2, BOX / 2, BOX / 4);
    }
    return icon;
}

// ---- Groups.

void ToggleGroup::add(const Ref<Toggle>& toggle) {
    toggles_.push_back(toggle);
    toggle->on(DisplayEvent::Type::Change, this, [this, added = toggle.get()] { toggled(*added); });
    if (toggle->selected() || selected_ < 0) {
        setSelectedIndex(static_cast<int>(toggles_.size()) - 1);
    }
}

void ToggleGroup::setSelectedIndex(int index) {
    if (index < 0 || index >= static_cast<int>(toggles_.size())) {
        throw RangeError("There is no toggle " + std::to_string(index));
    }
    if (selected_ == index) return;
    selected_ = index;
    for (const Ref<Toggle>& each : toggles_) {
        each->setSelected(each == toggles_[static_cast<size_t>(selected_)]);
    }
    changed.dispatch(selected_);
}

void ToggleGroup::toggled(const Toggle& toggle) {
    const auto found = std::ranges::find(toggles_, &toggle, &Ref<Toggle>::get);
    const int index = static_cast<int>(found - toggles_.begin());
    if (toggle.selected()) {
        setSelectedIndex(index);
    } else if (index == selected_) {
        (*found)->setSelected(true);
    }
}
