/*
 * Builds the home screen from a coloured ground and two round-ended buttons, and fits them to the
 * stage. init() creates the parts once, the ground first so that it lies behind, and arrange()
 * sizes and places them, at the start and again on a resize. Labels render their text anew when
 * its signal fires.
 */
#include "view/first_screen.h"

#include <algorithm>

#include "platform/controls/button.h"
#include "platform/display/images.h"

namespace view {
namespace {

constexpr uint32_t MEADOW = 0xBFE3A0;
constexpr uint32_t GREEN = 0x5DBB46;
constexpr uint32_t ORANGE = 0xF08800;
constexpr double BUTTON_WIDTH = 560;
constexpr double BUTTON_HEIGHT = 170;

/// A box with round ends.
Ref<Canvas> makePill(double width, double height, uint32_t rgb) {
    const auto pill = make<Canvas>();
    const double radius = height / 2;
    pill->beginFill(rgb);
    pill->drawCircle(radius, radius, radius);
    pill->drawCircle(width - radius, radius, radius);
    // At 560 by 170 the circles have radius 85 and centres at x 85 and 475, and the box between
    // them is 390 wide. The width must not be less than the height.
    pill->drawRectangle(radius, 0, width - height, height);
    return pill;
}

}  // namespace

void HomeScreen::init() {
    setName("#home");
    meadow_ = make<Quad>(1, 1, MEADOW);
    addChild(meadow_);
    play_ = addButton("#play", texts_->getText("text", {"button", "play"}), GREEN);
    settings_ =
        addButton("#settings", texts_->getText("text", {"window_settings", "title"}), ORANGE);
    stage_->on(DisplayEvent::Type::Resize, this, [this] { arrange(); });
    // Only now are all three parts there that arrange() dereferences.
    arrange();
}

Ref<DisplayObject> HomeScreen::addButton(const std::string& name,
                                         const Ref<model::text::ITextItem>& text, uint32_t rgb) {
    const auto button = make<ContainerButton>();
    button->setName(name);
    button->addChild(makePill(BUTTON_WIDTH, BUTTON_HEIGHT, rgb));
    const auto label = make<TextField>(BUTTON_WIDTH, BUTTON_HEIGHT, text->render(), "basic", 72);
    text->propertyChangedSignal().add(button.get(),
                                      [text, label] { label->setText(text->render()); });
    button->addChild(label);
    button->alignPivot();
    addChild(button);
    return button;
}

void HomeScreen::arrange() {
    const double width = stage_->stageWidth();
    const double height = stage_->stageHeight();
    meadow_->setWidth(width);
    meadow_->setHeight(height);
    // The smaller ratio wins, so the buttons shrink with whichever side is short: 1024 by 768
    // gives 0.5, and so does 1024 by 1536.
    const double scale = std::min(width / 2048, height / 1536);
    for (const auto& [button, row] : {std::pair(play_, -0.5), std::pair(settings_, 0.5)}) {
        button->setScale(scale);
        // At scale 0.5 on a stage 768 high, the rows lie 59.5 above and below the middle, at 324.5
        // and 443.5.
        button->setPosition(width / 2, height / 2 + row * scale * BUTTON_HEIGHT * 1.4);
    }
}

}  // namespace view
