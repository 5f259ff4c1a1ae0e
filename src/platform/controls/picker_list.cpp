#include "platform/controls/picker_list.h"

#include <cmath>

#include "platform/controls/control_style.h"
#include "platform/controls/label_row.h"
#include "platform/display/stage.h"

namespace {

/// The room between the open list and the edges of the stage, in the list's own units.
constexpr double PICKER_MARGIN = 20;

}  // namespace

void PickerList::init() {
    TextureButton::init();
    list_ = make<List>();
    list_->setBackgroundSkin(make<Quad>(1, 1, ControlStyle::current().paperColor));
    list_->setHorizontalPolicy(Scroller::Policy::Off);
    list_->on(DisplayEvent::Type::Change, this, [this] {
        showChoice();
        dispatch(DisplayEvent::Type::Change);
    });
    list_->itemTriggered.add(this, [this] {
        if (!list_->several()) close();
    });
    on(DisplayEvent::Type::RemovedFromStage, this, [this] { close(); });
    setTextField({});
}

void PickerList::onDestroy() {
    close();
    TextureButton::onDestroy();
}

void PickerList::setTextField(const std::string& property) {
    textField_ = property;
    list_->setRowMaker([property] {
        auto row = make<LabelRow>();
        row->setTextField(property);
        return row;
    });
    showChoice();
}

void PickerList::setPrompt(const std::string& prompt) {
    prompt_ = prompt;
    showChoice();
}

void PickerList::setOnlyPrompt(bool only) {
    onlyPrompt_ = only;
    showChoice();
}

void PickerList::showChoice() {
    const Value item = selectedItem();
    if (onlyPrompt_ || item.isNone()) {
        setText(prompt_);
        return;
    }
    const Object* object = item.object();
    setText((object && !textField_.empty() ? object->getProperty(textField_) : item).toText());
}

void PickerList::open() {
    if (isOpen() || !stage()) return;
    popUp_ = make<Container>();
    // Catches the touch beside the list that closes it.
    const auto floor = make<Quad>(stage()->stageWidth(), stage()->stageHeight(), 0x000000);
    floor->setAlpha(drawer_ ? 0.3 : 0);
    floor->on<TouchEvent>(this, [this, floor = floor.get()](TouchEvent& event) {
        if (event.touch(floor, Touch::Phase::Ended)) close();
    });
    popUp_->addChild(floor);
    popUp_->addChild(list_);
    placeList();
    stage()->addChild(popUp_);
    if (selectedIndex() >= 0) list_->scrollToIndex(selectedIndex());
    dispatch(DisplayEvent::Type::Open);
}

void PickerList::placeList() {
    const Rectangle button = bounds(stage());
    const double scale = button.width / std::max(ownBounds().width, 1.0);
    const double width = stage()->stageWidth() / scale, height = stage()->stageHeight() / scale;
    list_->setScale(scale);
    if (drawer_) {
        list_->setWidth(stage()->stageWidth());
        list_->setMaxHeight(height / 2);
        list_->setPosition(0, stage()->stageHeight() - list_->height());
        return;
    }
    // Where there is more room: below the button or above it.
    const double above = button.y / scale - PICKER_MARGIN;
    const double below = height - button.bottom() / scale - PICKER_MARGIN;
    const bool hangs = below >= std::min(above, list_->minHeight());
    list_->setMaxHeight(hangs ? below : above);
    // The rows of the list are as wide as the widest of them.
    list_->setWidth(ViewPort::FREE);
    list_->setWidth(std::max(list_->width(), button.width));
    const double x = std::min(button.x, (width - PICKER_MARGIN) * scale - list_->width());
    list_->setPosition(std::max(x, 0.0), hangs ? button.bottom() : button.y - list_->height());
}

void PickerList::close() {
    if (!isOpen()) return;
    Turn turn;
    popUp_->removeChild(list_.get());
    popUp_->removeFromParent(true);
    popUp_ = nullptr;
    dispatch(DisplayEvent::Type::Close);
}
