/*
 * Draws a window that lists the errors of the start, out of plain shapes and text fields over a
 * half dark backdrop. init() builds it once: makeRoundBox() gives the boxes, and makeText() the
 * fields that carry a text of the game with an English fallback. add() then writes each error into
 * the fields that init() has made, so it can't come first. A click on the button only dispatches
 * closed; what follows is up to whoever listens.
 */
#include "app/view/preloader/start_errors_view.h"

#include "data/ui.h"
#include "platform/controls/button.h"
#include "platform/display/images.h"
#include "platform/display/text_field.h"
#include "platform/system/file.h"
#include "screens/view/application/layer.h"

namespace view {
namespace {

constexpr uint32_t PAPER = 0xFFF6E0;
constexpr uint32_t WOOD = 0xC98F52;
constexpr uint32_t BROWN = 0x6F5239;
constexpr uint32_t GREEN = 0x5DBB46;
constexpr uint32_t ORANGE = 0xF08800;
constexpr uint32_t WHITE = 0xFFFFFF;

// Two crossed rectangles leave the four corners open, and a circle fills each. The radius may be
// at most half the shorter side, or a rectangle gets a negative size. For the 500 by 150 button
// with radius 70 the upright one is 360 wide and the flat one 10 high.
Ref<Canvas> makeRoundBox(const Rectangle& box, double radius, uint32_t rgb) {
    const auto shape = make<Canvas>();
    shape->beginFill(rgb);
    shape->drawRectangle(box.x + radius, box.y, box.width - 2 * radius, box.height);
    shape->drawRectangle(box.x, box.y + radius, box.width, box.height - 2 * radius);
    for (const double x : {box.x + radius, box.right() - radius}) {
        for (const double y : {box.y + radius, box.bottom() - radius}) {
            shape->drawCircle(x, y, radius);
        }
    }
    return shape;
}

}  // namespace

void StartErrorsView::init() {
    fillParent(*this);
    setBackgroundSkin(make<Quad>(1, 1, 0x000000));
    backgroundSkin()->setAlpha(0.5);

    messages_ = make<TextField>(1440, 430, "", "normal_ui", 48, BROWN);
    messages_->setName("#errors");
    messages_->setPosition(100, 330);
    messages_->setHAlign(HorizontalAlign::Left);
    messages_->setAutoScale(true);

    fileTrouble_ = makeText(data::Ui::error_no_file_message(*texts_),
                            "Pomki can’t use one of its files.", {100, 220, 1440, 90}, BROWN);
    fileTrouble_->setVisible(false);

    const auto button = make<ContainerButton>();
    button->setName("#button_close");
    button->setPosition(570, 800);
    button->addChild(makeRoundBox({0, 0, 500, 150}, 70, GREEN));
    button->addChild(
        makeText(data::Ui::button_close_text(*texts_), "Close", {40, 10, 420, 130}, WHITE));
    button->clicked.add(this, [this] { closed.dispatch(); });

    const auto window = make<Container>();
    window->setLayoutData({.centerX = 0, .centerY = 0});
    window->addChild(makeRoundBox({0, 0, 1640, 1040}, 90, WOOD));
    // Inset by 24 on each side, so that a rim of WOOD stays in sight: 1640 - 48 = 1592 and 1040 -
    // 48 = 992.
    window->addChild(makeRoundBox({24, 24, 1592, 992}, 68, PAPER));
    window->addChild(makeText(data::Ui::error_no_start_message(*texts_),
                              "Oh dear, something is wrong", {100, 80, 1440, 130}, ORANGE));
    window->addChild(fileTrouble_);
    window->addChild(messages_);
    window->addChild(button);
    addChild(window);
}

Ref<TextField> StartErrorsView::makeText(const Ref<model::text::ITextItem>& text,
                                         const char* english, const Rectangle& place,
                                         uint32_t rgb) {
    const auto field = make<TextField>(place.width, place.height, text->render(nullptr, english),
                                       "normal_ui", 76, rgb);
    field->setPosition(place.x, place.y);
    field->setAutoScale(true);
    // The handler sits in the signal of the text itself, so it takes a plain pointer to it: a Ref
    // there would let the text keep itself alive.
    hold(text)->propertyChangedSignal().add(this, [english, field, live = text.get()] {
        field->setText(live->render(nullptr, english));
    });
    return field;
}

// Rethrows the error to learn its type, since an exception_ptr can't be asked for it. It must not
// be null. Errors of other kinds are caught as well and just add their line.
void StartErrorsView::add(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const FileError&) {
        fileTrouble_->setVisible(true);
    } catch (...) {
    }
    const std::string message = messageOf(error);
    const std::string& before = messages_->text();
    messages_->setText(before.empty() ? message : before + "\n" + message);
}

}  // namespace view
