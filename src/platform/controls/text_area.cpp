#include "platform/controls/text_area.h"

#include "platform/controls/control_style.h"
#include "platform/display/text_field.h"

namespace {

/// A line, broken where the area ends.
class Paragraph final : public ListRow {
public:
    Paragraph(double fontSize, uint32_t rgb)
        : text_(make<TextField>(0, 0, "", ControlStyle::current().font, fontSize, rgb)) {}

    void init() override {
        text_->setHAlign(HorizontalAlign::Left);
        text_->setAutoSize(TextField::AutoSize::Vertical);
        addChild(text_);
        setLayoutData({.percentWidth = 100});
    }
    void setData(const Value& data) override {
        ListRow::setData(data);
        text_->setText(data.isNone() ? "" : data.toText());
    }

private:
    Layout::Result arrange(const ViewPort& port) override {
        const double width = port.widthFor(0);
        text_->setWidth(width);
        return {width, text_->height(), width, text_->height()};
    }

    Ref<TextField> text_;
};

}  // namespace

void TextArea::init() {
    List::init();
    const ControlStyle& style = ControlStyle::current();
    fontSize_ = style.fontSize;
    color_ = style.textColor;
    setHorizontalPolicy(Policy::Off);
    useRows();
    setItems(lines_);
}

void TextArea::setText(const std::string& text) {
    lines_->removeAll();
    append(text);
    toEnd_ = false;
    setScrollY(0);
}

std::string TextArea::text() const {
    std::string result;
    for (const Value& each : lines_->toArray()) {
        result += (result.empty() ? "" : "\n") + each.text();
    }
    return result;
}

void TextArea::append(const std::string& text) {
    toEnd_ |= scrollY() >= maxScrollY();
    // What is written goes on in the last line.
    std::string line;
    if (lines_->length() > 0) line = lines_->removeItemAt(lines_->length() - 1).text();
    size_t from = 0;
    for (size_t end; (end = text.find('\n', from)) != text.npos; from = end + 1) {
        lines_->addItem(line + text.substr(from, end - from));
        line.clear();
    }
    lines_->addItem(line + text.substr(from));
}

void TextArea::arranged() {
    List::arranged();
    // Each step brings lines into sight that may be longer than they were taken for.
    if (toEnd_ && scrollY() < maxScrollY()) {
        setScrollY(maxScrollY());
    } else {
        toEnd_ = false;
    }
}

void TextArea::setFontSize(double size) {
    fontSize_ = size;
    useRows();
}

void TextArea::setColor(uint32_t rgb) {
    color_ = rgb;
    useRows();
}

void TextArea::useRows() {
    setRowMaker([size = fontSize_, rgb = color_] { return make<Paragraph>(size, rgb); });
}
