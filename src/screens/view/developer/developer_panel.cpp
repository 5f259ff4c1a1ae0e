/*
 * Builds two overlays, a log and a sheet of tools with its corner buttons, and mirrors the
 * visibility of each in its shown trigger. init() has to run before lines are appended or the
 * sheet is toggled, because it creates the objects that those calls use. Tools can be registered
 * earlier, since their column exists from construction.
 */
#include "screens/view/developer/developer_panel.h"

#include "platform/controls/button.h"
#include "platform/controls/text_area.h"
#include "platform/display/images.h"
#include "screens/view/application/layer.h"

namespace view {
namespace {

constexpr double TOOL_SCALE = 3;
/// In pixels, whatever the screen's scale.
constexpr double BUTTON_SIZE = 56;

Ref<Quad> makeShade(uint32_t rgb, double alpha) {
    const auto shade = make<Quad>(1, 1, rgb);
    shade->setAlpha(alpha);
    return shade;
}

}  // namespace

void LoggerView::init() {
    fillParent(*this);
    setBackgroundSkin(makeShade(0x040404, 0.8));
    lines_ = make<TextArea>();
    lines_->setFontSize(32);
    lines_->setColor(0xC0C0C0);
    lines_->setLayoutData({.left = 100, .right = 100, .top = 100, .bottom = 100});
    addChild(lines_);
    setOpen(false);
}

std::string LoggerView::text() const {
    return lines_->text();
}

void LoggerView::appendLine(const std::string& line) {
    lines_->append(line + "\n");
}

void LoggerView::setOpen(bool open) {
    setVisible(open);
    setTouchable(open);
    shown->setTriggerValue(open);
}

// Touchability stays as it was: after init() or setOpen(false) it is off, so touches go past the
// log.
void LoggerView::peek() {
    setVisible(true);
    shown->setTriggerValue(true);
}

void DeveloperPanelView::init() {
    fillParent(*this);
    const auto rows = make<VerticalLayout>();
    rows->setGap(4);
    column_->setLayout(rows);
    column_->setScale(TOOL_SCALE);

    const auto flow = make<FlowLayout>();
    flow->setPadding(110 / TOOL_SCALE);
    sheet_ = make<Scroller>();
    sheet_->setLayout(flow);
    sheet_->setLayoutData(WHOLE_PARENT);
    sheet_->setBackgroundSkin(makeShade(0x000000, 0.5));
    sheet_->addChild(column_);
    addChild(sheet_);

    // The buttons are added after the sheet, so they lie above it and can be pressed while it is
    // open.
    const auto tools = addButton("#developer_tools", "~", 0);
    tools->clicked.add(this, [this] { toggle(); });
    if (log_) {
        addButton("#developer_log", "L", tools->width())->clicked.add(this, [this] {
            // Visibility decides, so after peek() the first press closes the log instead of making
            // it touchable.
            log_->setOpen(!log_->visible());
        });
    }
    // The sheet is visible when new, so this call hides it and brings shown, which begins as true,
    // to false.
    toggle();
}

Ref<TextureButton> DeveloperPanelView::addButton(const std::string& name, const std::string& text,
                                                 double x) {
    const auto button = make<TextureButton>(nullptr, text);
    button->setName(name);
    button->setWidth(BUTTON_SIZE);
    button->setHeight(BUTTON_SIZE);
    // Undoes the interface scale. With uiScale_ at 2 the 56 set above shrinks to 28 design units,
    // which are 56 pixels again.
    button->setScale(1 / uiScale_);
    button->setX(x);
    button->setAlpha(0.1);
    addChild(button);
    return button;
}

void DeveloperPanelView::toggle() {
    sheet_->setVisible(!sheet_->visible());
    shown->setTriggerValue(sheet_->visible());
}

void DeveloperPanelView::registerComponent(const Ref<DisplayObject>& tool) {
    column_->addChild(tool);
    componentRegistered.dispatch(*tool);
}

}  // namespace view
